#pragma once
#include "Core/Color.h"
#include "Core/Vec.h"

// A quad has four: bottom left, top left, top right, bottom right, unless it is mirrored.
struct Vertex {
    Vec2 Position; // in the space of the projection that is set
    Vec2 Point;    // of the texture, 0..1 from its bottom left
    Color32 Color;
};

bool IsUpright(const Vertex (&corners)[4]);
Rect BoundsOf(const Vertex (&corners)[4]);
Rect Overlap(Rect a, Rect b); // of no size where there is none

// Keeps what lies within the area, which it must overlap.
void CutUpright(Vertex (&corners)[4], Rect area);
