#pragma once
#include "Render/Material.h"

struct Vertex {
    Vec2 Position; // in the space of the projection that is set
    Vec2 Point;    // of the texture, 0..1 from its bottom left
    Color32 Color;
};

// Collects quads and draws those together that share texture, material and values. What cameras and canvases paint with.
class Batch {
public:
    static Batch& Shared();

    void SetProjection(Rect view);             // the part of the space that fills the target
    void SetClip(std::optional<Rect> screen);  // in pixels of the target, from the bottom left

    // Corners: bottom left, top left, top right, bottom right. Nothing for a material: the plain one.
    void Quad(const Vertex (&corners)[4], const Texture& texture, const Material* material = nullptr,
        const PropertyBlock* properties = nullptr);
    void Flush();
};
