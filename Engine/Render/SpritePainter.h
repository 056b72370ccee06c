#pragma once
#include "Render/Batch.h"

class Camera;
class SpriteRenderer;
class Transform;

// Paints all live sprites that a camera sees, from back to front.
//
// The world is a picture of few, large pixels, so every sprite is drawn at whole pixels. It must not tremble because of that. A
// thing that stands keeps its pixel of the world while the camera moves. A thing that moves along with the camera (the figure
// that it follows, a far background) keeps its pixel of the screen. Figures and layers are shifted as a whole: their parts never
// move against each other because of it.
class SpritePainter {
public:
    static void Add(SpriteRenderer& sprite);
    static void Remove(SpriteRenderer& sprite);
    static void OrderChanged();
    static bool Shows(const Texture& picture); // whether a live sprite has it

    static void Paint(const Camera& camera, Vec2 targetSize); // in pixels

private:
    static void Sort();
    static void FetchAhead(size_t present);
    void Paint(const SpriteRenderer& sprite, const Transform& transform) const;
    Vec2 Settle(const Transform& transform, Vec2 corner, bool isUpright) const;
    void Follow(const Transform& whole, Vec2 place) const;
    Vec2 WholePixels(Vec2 point) const;

    Batch& batch = Batch::Shared();
    uint32_t mask;
    Vec2 move;  // of the camera since the last picture
    Vec2 shift; // from the camera to the whole pixel that it is set to
    Rect view;
    float pixels; // to a unit
    float unitsPerPixel;
    int frame;
};
