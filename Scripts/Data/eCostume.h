#pragma once

// The numbers are saved: a new one goes just before Count, and none ever changes.
enum class eCostume : int {
    None,
    Pumpkin,
    Vampire,
    Thriller,
    Robot,
    Rayden,
    Krampus,
    Reindeer,
    Santa,
    Elf,
    Electron,
    Spirit,
    Reaper,
    Fancy,
    Count,
};
