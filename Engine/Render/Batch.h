#pragma once
#include "Render/Material.h"
#include "Render/Quad.h"

// Collects quads and draws as many as possible in one go. Cameras and canvases paint with it.
// Different pictures, palettes and colours cost nothing extra. Clips do, and so do pictures that stand alone (see TexturePages):
// each change of those draws the quads that were collected so far.
class Batch {
public:
    static Batch& Shared();

    // Sets the program's own ways to colour pixels, its manners: text for the shader, in which each function
    // `vec4 NAME(vec4 color)` is a manner. Materials whose Shader has that name are drawn through it. It may read `tint`, and
    // `texel`, the place in the picture. A function `void Prepare(vec4 color)` is called before the manners that stand below it,
    // and can work out once what several of them need. Manners above it are cheaper.
    void SetManners(std::string text);

    void SetProjection(Rect view);            // the part of the space that fills the target
    void SetClip(std::optional<Rect> screen); // in pixels of the target, from the bottom left

    // Without a material, the plain one is used.
    void Quad(const Vertex (&corners)[4], const Texture& texture, const Material* material = nullptr,
        const PropertyBlock* properties = nullptr);
    void Flush();

    int DrawCalls = 0; // since the frame began
    int Quads = 0;

private:
    static constexpr int MaxQuads = 1024;               // this many fit into the processor's cache
    static constexpr float ShareWorthADrawCall = 0.02f; // of the view
    static constexpr uint8_t Alone = 0xff;              // for a layer: the picture stands alone
    static constexpr uint16_t None = 0xffff;
    static constexpr uint16_t White = 0xfffe; // for a palette: glyphs

    struct Source {
        uint8_t Layer = Alone;
        uint8_t Manner = 0;
        uint16_t PaletteX = 0, PaletteY = 0, PaletteLayer = None;
    };

    // A corner of a quad as the shader reads it.
    struct Corner {
        Vec2 Position;
        Vec2 Point; // in pixels of the page; 0..1 of a picture that stands alone
        Color32 Color;
        Source From;
    };

    // There are four shaders: for plain pictures, which are most; for all but palettes and manners; for all but the manners that
    // need Prepare; and for everything. Without a graphics card that saves half the work.
    enum Needs { Plain, NoPalettes, Unprepared, Everything, NeedsCount };
    struct Program {
        unsigned Handle = 0;
        int Projection = -1;
    };

    int MannerOf(const Material* material) const;
    std::string FragmentText(Needs kind) const;
    void MakeRoom(Needs own, const Vertex (&corners)[4]);
    void MakePrograms();
    void Prepare(); // makes the programs and buffers if the context is new

    std::vector<Corner> corners;
    int count = 0; // quads
    Rect view;
    std::optional<Rect> clip;
    unsigned single = 0; // the picture that stands alone
    Needs needs = Plain; // of the collected quads
    float covered = 0;   // the area of the collected quads

    std::string mannersText;
    std::vector<std::string> manners; // names, in order
    size_t prepareAt = 0;             // where Prepare begins in mannersText; the text's end if it has none
    int cheapManners = 0;             // how many manners stand above Prepare
    int context = 0;
    Program programs[NeedsCount];
    unsigned vertexArray = 0;
    unsigned vertexBuffer = 0;
};
