#pragma once

// The numbers are saved: a new one goes just before Count, and none ever changes.
enum class ePet : int {
    None,
    Pup,
    Robot,
    Chicka,
    Dragon,
    Skeleton,
    Samurai,
    Elf,
    Ginger,
    MechaMan,
    Brawler,
    Vincent,
    Artemis,
    Morty,
    IronDude,
    Count,
};
