#pragma once
#include <cstdint>
#include <span>

// Each target defines these two. Start makes what all runs share; Run gets the bytes.
// What a run makes of game objects is taken away after it.
void Start();
void Run(std::span<const uint8_t> bytes);

// Ends the program when something that must hold does not.
void Require(bool condition, const char* what);

// Content and a session without assets or screens: enough to repair a saved game and to reward its player.
void MakeBareSession();

inline std::string_view AsText(std::span<const uint8_t> bytes)
{
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}
