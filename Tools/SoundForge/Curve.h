#pragma once
#include "Signal.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// A value that moves in time, written as a person says it: "900 > 200 in 0.1 > 200 in 0.3 > 80 in 1".
// Values are numbers or notes ("A3 > A4 in 0.2"). Positive values change by ratio, as the ear hears pitch; others linearly.
class Curve {
public:
    Curve(float value = 0)
        : points{{0, value}}
    {
    }
    explicit Curve(std::string_view text);
    // Reads a curve that is written with other words than numbers, such as vowels. The reader returns the number for a word.
    Curve(std::string_view text, const std::function<float(std::string_view)>& reader);

    float At(float time) const;
    bool IsFixed() const { return points.size() == 1; }
    float First() const { return points.front().value; }

private:
    struct Point {
        float time;
        float value;
    };
    std::vector<Point> points;
};
