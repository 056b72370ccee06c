#pragma once
#include <string>

// A pair of whole numbers, mostly the two ends of a range.
struct int2d {
    int Value1 = 0;
    int Value2 = 0;

    int Average_i() const { return int(((long long)Value1 + Value2) / 2); }
    float Average_f() const { return float((double(Value1) + Value2) / 2); }
    std::string ToString() const { return "[" + std::to_string(Value1) + ", " + std::to_string(Value2) + "]"; }
    bool operator==(const int2d&) const = default;
};
