#pragma once
#include "Core/Vec.h"
#include "Situation/Situation.h"

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

// A press. Its place is a share of the screen's size, from the bottom left.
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
    double HoursLater = 0;            // how much later the clock starts, as if the player had been away
    std::optional<uint64_t> Seed;
    std::optional<Situation> Start; // not set: plays on from the save, or as a new player
    std::vector<Tap> Taps;
    bool HasBot = false;
    bool HasDiary = false;
    bool HasAbuse = false;
    int Kills = 0;
    std::vector<Pause> Pauses; // in the order of their time
    Pause Sitting;             // after so many seconds of play he leaves for so many hours, again and again
    std::vector<Shot> Shots;   // in the order of their time
    std::filesystem::path Sound;
    std::string Screen;   // the gallery's screen to open at the start
    std::string Language; // its English name
    std::string Move;     // the ability or pet to show in a crowd
    bool MovesLeft = false;
    int Width = 1280;
    int Height = 720;
    std::string Settings;       // JSON that is laid over the settings file
    List<std::string> Expected; // what the run must have seen
    std::filesystem::path Report;
};

// Prints the usage and ends the program when the arguments do not fit.
StageOptions ReadOptions(int count, char** arguments);
