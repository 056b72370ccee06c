#pragma once

// Fills the tables of all types below Scripts/. Once, after the engine's.
void RegisterGameTypes();
