#pragma once
#include "Frame/ZintObject.h"

struct WaveDef;

// A planned wave of the current level.
struct SavedWave : Object {
    int Id = 0; // 0: not chosen yet
    int Index = 0;

    Ref<WaveDef> Data() const;
    std::string ToString() const;

private:
    NOT_RELOADED mutable Ref<WaveDef> CachedData;
};
