#pragma once

// Fills the tables of all types below Engine/. Once, before anything else runs.
void RegisterEngineTypes();
