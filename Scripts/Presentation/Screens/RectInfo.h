#pragma once
#include "Scene/RectTransform.h"

// The named points of a rectangle.
struct RectInfo {
    Vec3 Corners[4]; // bottom left, top left, top right, bottom right
    Vec2 TopLeft, TopCenter, TopRight;
    Vec2 BottomLeft, BottomCenter, BottomRight;
    Vec2 MidLeft, MidCenter, MidRight;
    Vec2 Min, Max;
    Vec2 Size;
    Vec2 Extents; // half the size

    RectInfo() = default;
    explicit RectInfo(const RectTransform& rect) { Set(rect); } // its corners in the world
    explicit RectInfo(const Rect& rect) { Set(rect); }
    explicit RectInfo(const Bounds& box) { Set(box); }
    void Set(const RectTransform& rect);
    void Set(const Rect& rect);
    void Set(const Bounds& box);
    void MulSize(float factor); // size and extents; the points stay
    void DrawGizmos(float cornerSize) const;

private:
    void SetPoints();
};
