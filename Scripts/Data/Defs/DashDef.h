#pragma once
#include "Core/Color.h"
#include "Frame/ZintObject.h"

// How a fast actor or missile leaves afterimages.
struct DashDef : ZintObject {
    int SpawnCount = 4;       // afterimages at a time
    float SpawnRate = 0.015f; // seconds between two afterimages
    float AlphaInitial = 0.4f;
    float CloneLifetime = 0.5f;
    float ScaleTime = 0;
    float ScaleFrom = 1;
    float ScaleTo = 1;
    float ColorTime = 0;     // 0: coloured at once
    List<Color> ColorValues; // each afterimage gets a random one
    int PaletteRow = -1;     // -1: the actor's own
};
