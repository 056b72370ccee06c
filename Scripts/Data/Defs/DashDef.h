#pragma once
#include "Core/Color.h"
#include "Frame/ZintObject.h"

// How an actor in a hurry leaves afterimages.
struct DashDef : ZintObject {
    int SpawnCount = 4;       // alive at once
    float SpawnRate = 0.015f; // seconds between two
    float AlphaInitial = 0.4f;
    float CloneLifetime = 0.5f;
    float ScaleTime = 0;
    float ScaleFrom = 1;
    float ScaleTo = 1;
    float ColorTime = 0;     // 0: coloured at once
    List<Color> ColorValues; // one is drawn for each
    int PaletteRow = -1;     // -1: the actor's own
};
