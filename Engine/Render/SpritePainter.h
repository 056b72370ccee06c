#pragma once
#include "Core/Vec.h"

class Camera;
class SpriteRenderer;

// Paints all live sprites that a camera sees, from back to front.
//
// The world is a picture of few, large pixels, so everything is set to whole ones, and must not tremble for it. What stands keeps
// its pixel of the street, however the camera moves. What moves along with the camera (the fighter in front of it, far houses)
// keeps its pixel of the screen.
class SpritePainter {
public:
    static void Add(SpriteRenderer& sprite);
    static void Remove(SpriteRenderer& sprite);

    static void Paint(const Camera& camera, Vec2 targetSize); // in pixels

private:
    static void Sort();
    void Paint(SpriteRenderer& sprite) const;
    static void NoteMove(SpriteRenderer& sprite, Vec2 place);
    Vec2 Settle(const SpriteRenderer& sprite, Vec2 corner, bool isUpright) const;

    uint32_t mask;
    Vec2 center;        // of the camera
    Vec2 settledCenter; // on a whole pixel
    bool movesX, movesY; // since the last picture
    Rect view;
    float pixels; // to a unit
};
