#pragma once
#include <cstdint>
#include <span>

// Each target defines these two. Start makes what all runs share; Run gets the bytes.
// What a run makes of game objects is taken away after it.
void Start();
void Run(std::span<const uint8_t> bytes);

// Ends the program when something that must hold does not.
void Require(bool condition, const char* what);
