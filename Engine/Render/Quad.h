#pragma once
#include "Core/Color.h"
#include "Core/Vec.h"

// A corner of a quad. Their order is bottom left, top left, top right, bottom right, unless the quad is mirrored.
struct Vertex {
    Vec2 Position; // in the space of the projection that is set
    Vec2 Point;    // of the texture, 0..1 from its bottom left
    Color32 Color;
};

bool IsUpright(const Vertex (&corners)[4]);
Rect BoundsOf(const Vertex (&corners)[4]);
Rect Overlap(Rect a, Rect b); // has no size if they don't overlap

// Cuts an upright quad down to the part within the area. The two must overlap.
void CutUpright(Vertex (&corners)[4], Rect area);
