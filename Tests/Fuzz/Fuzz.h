#pragma once
#include <cstdint>
#include <span>

// Each fuzz target defines these two functions. Start() makes what all runs share; Run() gets the bytes of one run. The game
// objects that a run creates are deleted after it.
void Start();
void Run(std::span<const uint8_t> bytes);

// Prints the text and ends the program if the condition is false.
void Require(bool condition, const char* what);

// Makes the content and a session without assets or screens: enough to repair a saved game and to reward its player.
void MakeBareSession();

inline std::string_view AsText(std::span<const uint8_t> bytes)
{
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}
