/*
 * Splits a line into words and turns them, from left to right, into texts, numbers and corners for
 * one moment of an animation. FillIn, Replace and TakeMark change the stored words, so they must
 * run before the words they concern are read. Text takes the next word and settles its choices;
 * Number and Place build on it and leave the arithmetic to Calculate. The dice belong to the
 * caller and must outlive the object.
 */
#include "PixelMapsWords.h"

#include <sstream>

namespace PixelMaps {

// Blanks separate the words. A word in quotes may contain blanks.
Words::Words(const std::string& line, float time, Size size, Forge::Dice& chance)
    : time(time)
    , size(size)
    , chance(&chance)
{
    for (size_t i = 0; i < line.size();) {
        if (std::isspace(uint8_t(line[i]))) {
            ++i;
            continue;
        }
        const bool quoted = line[i] == '"';
        // Without a closing quote, find gives npos and min makes the word run to the end of the
        // line.
        const size_t end = std::min(quoted ? line.find('"', i + 1) : line.find_first_of(" \t", i), line.size());
        items.push_back(line.substr(i + quoted, end - i - quoted));
        i = end + quoted;
    }
}

std::string Words::Text()
{
    if (!More())
        throw std::runtime_error("something is missing at the end");
    return Choose(items[next++]);
}

std::string Words::Choose(const std::string& word)
{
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
        return float(chance->Roll(int(Calculate(word.substr(0, dots))), int(Calculate(word.substr(dots + 2)))));
    std::vector<float> values;
    // The `<=` lets an empty piece after a last '>' reach Calculate, which raises an error for it.
    for (size_t start = 0; start <= word.size();) {
        const size_t end = std::min(word.find('>', start), word.size());
        values.push_back(Calculate(word.substr(start, end - start)));
        start = end + 1;
    }
    // "4>11>6" at time 0.25 gives place 0.5, halfway from 4 to 11: 7.5. At time 1 left and right
    // are both the last value.
    const float place = time * (values.size() - 1);
    const size_t left = std::min(size_t(place), values.size() - 1), right = std::min(left + 1, values.size() - 1);
    return values[left] + (values[right] - values[left]) * (place - left);
}

float Words::Calculate(const std::string& text) const
{
    // Splitting at the last sign keeps the order from left to right: "9-3-2" is (9-3)-2 = 4. With
    // h = 16, "h*2/3+1" becomes 32/3, rounded down to 10, plus 1. A sign at the very start never
    // splits.
    for (const char* signs : {"+-", "*/"}) // the operator that is calculated last splits the text first
        for (size_t at = text.size(); (at = text.find_last_of(signs, at - 1)) != std::string::npos && at > 0;) {
            if (std::string("+-*/").find(text[at - 1]) != std::string::npos)
                continue; // belongs to a number: "h*-1"
            const float left = Calculate(text.substr(0, at)), right = Calculate(text.substr(at + 1));
            return text[at] == '+' ? left + right
                : text[at] == '-'  ? left - right
                : text[at] == '*'  ? left * right
                                   : std::floor(left / right);
        }
    if (text == "w" || text == "-w")
        return float(text == "w" ? size.Width : -size.Width);
    if (text == "h" || text == "-h")
        return float(text == "h" ? size.Height : -size.Height);
    size_t read = 0;
    float value = 0;
    try {
        value = std::stof(text, &read);
    } catch (const std::exception&) {
    }
    // Text left over after the number is an error too, as in "3px".
    if (!read || read != text.size())
        throw std::runtime_error("\"" + text + "\" is no number");
    return value;
}

Point Words::Place()
{
    const std::string word = Text();
    const size_t comma = word.find(',');
    if (comma == std::string::npos)
        throw std::runtime_error("a corner is written x,y");
    // Text has settled '|' already, so "1,2|3,4" picks a whole corner, never a mixture.
    return Words(word.substr(0, comma) + " " + word.substr(comma + 1), time, size, *chance).Corner();
}

bool Words::TakeSetting(std::string& name, std::string& value)
{
    const size_t equals = More() ? items[next].find('=') : std::string::npos;
    if (equals == std::string::npos)
        return false;
    name = items[next].substr(0, equals);
    value = Choose(items[next].substr(equals + 1));
    ++next;
    return true;
}

bool Words::TakeMark(char mark)
{
    // Looks at the word before its choice is made, so the mark in "red|blue~" holds for both
    // colours.
    if (!More() || !items[next].ends_with(mark))
        return false;
    items[next].pop_back();
    return true;
}

void Words::FillIn(const std::map<std::string, std::string>& said)
{
    for (std::string& word : items)
        for (size_t at = word.find('$'); at != std::string::npos; at = word.find('$', at)) {
            // A name consists of letters only: "$neon2" is the value of "neon" followed by a 2.
            size_t end = at + 1;
            while (end < word.size() && std::isalpha(uint8_t(word[end])))
                ++end;
            const auto found = said.find(word.substr(at + 1, end - at - 1));
            word.replace(at, end - at, found == said.end() ? "-" : found->second);
        }
}

void Words::Replace(const std::map<std::string, std::string>& others)
{
    // Compares whole words and replaces each once, so two words can be swapped.
    for (std::string& word : items)
        if (const auto other = others.find(word); other != others.end())
            word = other->second;
}

}
