#pragma once
#include "Render/Batch.h"

// Puts the quads of one graphic on the screen, and cuts off what lies outside of its scroll view.
class Painter {
public:
    float Alpha = 1;          // of the groups above
    std::optional<Rect> Clip; // in pixels

    Color32 Shade(Color color) const { return Color32(color.WithAlpha(color.a * Alpha)); }

    // Corners in pixels.
    void Quad(Vertex (&corners)[4], const Texture& texture, const Material* material = nullptr) const;
};
