#pragma once

// Fills the tables of all types below Engine/. Call it once, before anything else runs.
void RegisterEngineTypes();
