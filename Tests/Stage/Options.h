#pragma once
#include "Core/Vec.h"

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

// A press at a time, at a place in shares of the screen from its bottom left.
struct Tap {
    double Second = 0;
    Vec2 Place;
};

struct Shot {
    double Second = 0;
    std::filesystem::path File;
};

struct StageOptions {
    std::filesystem::path SaveFolder; // empty: a fresh one that is removed at the end
    double Seconds = 60;              // simulated
    std::optional<uint64_t> Seed;
    std::vector<Tap> Taps;
    bool HasBot = false;
    std::vector<Shot> Shots; // in the order of their time
    int Width = 1280;
    int Height = 720;
    std::filesystem::path Report;
};

// Prints the usage and ends the program when the arguments do not fit.
StageOptions ReadOptions(int count, char** arguments);
