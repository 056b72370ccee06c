#pragma once
#include "PixelMapsPen.h"
#include "Scenery.h"

#include <algorithm>
#include <cmath>
#include <sstream>

// What the files of the pen share.

constexpr float Degrees = 3.14159265f / 180;

inline float DistanceToSegment(float x, float y, float x1, float y1, float x2, float y2, float& along)
{
    const float dx = x2 - x1, dy = y2 - y1, square = dx * dx + dy * dy;
    along = square > 0 ? std::clamp(((x - x1) * dx + (y - y1) * dy) / square, 0.f, 1.f) : 0;
    return std::hypot(x - x1 - along * dx, y - y1 - along * dy);
}

struct PixelMapsPen::Words {
    std::vector<std::string> Items;
    size_t Next = 0;
    float Time = 0; // 0 in the first frame, 1 in the last
    Forge::Dice* Chance = nullptr;

    bool More() const { return Next < Items.size(); }
    std::string Text()
    {
        if (!More())
            throw std::runtime_error("something is missing at the end");
        const std::string& word = Items[Next++];
        if (word.find('|') == std::string::npos)
            return word;
        std::vector<std::string> choices; // "wine|slate": one of them
        std::istringstream list(word);
        for (std::string choice; std::getline(list, choice, '|');)
            choices.push_back(choice);
        return Chance->Pick(choices);
    }
    // "4" or "4>11>6": passes through these values from the first frame to the last.
    float Number()
    {
        const std::string word = Text();
        if (const size_t dots = word.find(".."); dots != std::string::npos) // "4..9": any of these
            return float(Chance->Roll(std::stoi(word), std::stoi(word.substr(dots + 2))));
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
        const float place = Time * (values.size() - 1);
        const size_t left = std::min(size_t(place), values.size() - 1), right = std::min(left + 1, values.size() - 1);
        return values[left] + (values[right] - values[left]) * (place - left);
    }
    float Number(float otherwise) { return More() ? Number() : otherwise; }
    // "3,4", of which either number may run
    Point Place()
    {
        const std::string word = Text();
        const size_t comma = word.find(',');
        if (comma == std::string::npos)
            throw std::runtime_error("a corner is written x,y");
        Words pair{{word.substr(0, comma), word.substr(comma + 1)}, 0, Time, Chance};
        return {pair.Number(), pair.Number()};
    }
    int Whole() { return int(std::lround(Number())); }
    Scenery::Area Area() { return {Whole(), Whole(), Whole(), Whole()}; }
};
