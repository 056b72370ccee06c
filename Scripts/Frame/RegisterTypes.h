#pragma once

// Fills the tables of all types below Scripts/. Call it once, after the engine's.
void RegisterGameTypes();
