#include "PixelMapsWords.h"

#include <sstream>

namespace PixelMaps {

// Words are parted by blanks; quoted ones may hold them.
Words::Words(const std::string& line, float time, Forge::Dice& chance)
    : time(time)
    , chance(&chance)
{
    for (size_t i = 0; i < line.size();) {
        if (std::isspace(uint8_t(line[i]))) {
            ++i;
            continue;
        }
        const bool quoted = line[i] == '"';
        const size_t end = std::min(quoted ? line.find('"', i + 1) : line.find_first_of(" \t", i), line.size());
        items.push_back(line.substr(i + quoted, end - i - quoted));
        i = end + quoted;
    }
}

std::string Words::Text()
{
    if (!More())
        throw std::runtime_error("something is missing at the end");
    const std::string& word = items[next++];
    if (word.find('|') == std::string::npos)
        return word;
    std::vector<std::string> choices;
    std::istringstream list(word);
    for (std::string choice; std::getline(list, choice, '|');)
        choices.push_back(choice);
    return chance->Pick(choices);
}

float Words::Number()
{
    const std::string word = Text();
    if (const size_t dots = word.find(".."); dots != std::string::npos)
        return float(chance->Roll(std::stoi(word), std::stoi(word.substr(dots + 2))));
    std::vector<float> values;
    for (size_t start = 0; start <= word.size();) {
        const size_t end = std::min(word.find('>', start), word.size());
        size_t read = 0;
        const std::string part = word.substr(start, end - start);
        try {
            values.push_back(std::stof(part, &read));
        } catch (const std::exception&) {
        }
        if (part.empty() || read != part.size())
            throw std::runtime_error("\"" + word + "\" is no number");
        start = end + 1;
    }
    const float place = time * (values.size() - 1);
    const size_t left = std::min(size_t(place), values.size() - 1), right = std::min(left + 1, values.size() - 1);
    return values[left] + (values[right] - values[left]) * (place - left);
}

Point Words::Place()
{
    const std::string word = Text();
    const size_t comma = word.find(',');
    if (comma == std::string::npos)
        throw std::runtime_error("a corner is written x,y");
    return Words(word.substr(0, comma) + " " + word.substr(comma + 1), time, *chance).Corner();
}

bool Words::TakeMark(char mark)
{
    if (!More() || !items[next].ends_with(mark))
        return false;
    items[next].pop_back();
    return true;
}

void Words::Replace(const std::map<std::string, std::string>& others)
{
    for (std::string& word : items)
        if (const auto other = others.find(word); other != others.end())
            word = other->second;
}

}
