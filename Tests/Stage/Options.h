#pragma once
#include "Core/Vec.h"
#include "Situation/Situation.h"

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

// A press at a time, at a place in shares of the screen from its bottom left.
struct Tap {
    double Second = 0;
    Vec2 Place;
};

struct Pause {
    double Second = 0;
    double Hours = 0;
    bool IsClosed = false; // the game is quit and started again; otherwise its window is only minimised
};

struct Shot {
    double Second = 0;
    std::filesystem::path File;
};

struct StageOptions {
    std::filesystem::path SaveFolder; // empty: a fresh one that is removed at the end
    double Seconds = 60;              // simulated
    double HoursLater = 0;            // than other runs: time away from a kept game
    std::optional<uint64_t> Seed;
    std::optional<Situation> Start; // otherwise from the save, or as a new player
    std::vector<Tap> Taps;
    bool HasBot = false;
    bool HasDiary = false;
    bool HasAbuse = false;
    int Kills = 0;
    std::vector<Pause> Pauses; // in the order of their time
    std::vector<Shot> Shots;   // in the order of their time
    std::filesystem::path Sound;
    std::string Screen;   // of the gallery
    std::string Language; // as the game calls it
    std::string Move;     // to spar with
    bool MovesLeft = false;
    int Width = 1280;
    int Height = 720;
    std::string Settings;       // JSON that is laid over the settings file
    List<std::string> Expected; // of the report's sights
    std::filesystem::path Report;
};

// Prints the usage and ends the program when the arguments do not fit.
StageOptions ReadOptions(int count, char** arguments);
