#pragma once
#include "PixelMapsGeometry.h"
#include "Scenery.h"

#include <map>

namespace PixelMaps {

// What `w` and `h` stand for in a number.
struct Size {
    int Width, Height;
};

// The words of a line, read from left to right. Raises an error if there is no further word, or no number where one is needed.
class Words {
public:
    // Time runs from 0 in the first frame to 1 in the last: numbers may change with it.
    Words(const std::string& line, float time, Size size, Forge::Dice& chance);

    bool More() const { return next < items.size(); }
    void Skip() { ++next; }
    std::string Text(); // "wine|slate": one of them
    float Number();     // "4>11>6": passes through these values from the first frame to the last; "4..9": any of these
    float Number(float otherwise) { return More() ? Number() : otherwise; }
    int Whole() { return int(std::lround(Number())); }
    Point Corner() { return {Number(), Number()}; }
    Point Place(); // "3,4"; each number may change with time
    Scenery::Area Area() { return {Whole(), Whole(), Whole(), Whole()}; }

    float Calculate(const std::string& text) const; // "w-8", "h*2/3+1"; a division rounds down
    // "colour=red3|blue3" gives a name and one of the values, if such a word is next.
    bool TakeSetting(std::string& name, std::string& value);
    // Returns whether the next word ends with this mark, and takes the mark off.
    bool TakeMark(char mark);
    // Replaces "$neon" by the value of "neon", or by "-" if there is none.
    void FillIn(const std::map<std::string, std::string>& said);
    // Replaces words by others, as a variant of the picture asks.
    void Replace(const std::map<std::string, std::string>& others);

private:
    std::string Choose(const std::string& word);
    std::vector<std::string> items;
    size_t next = 0;
    float time;
    Size size;
    Forge::Dice* chance;
};

}
