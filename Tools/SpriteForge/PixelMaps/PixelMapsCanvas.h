#pragma once
#include "Palette.h"
#include "PixelMapsWords.h"

#include <functional>
#include <optional>

namespace PixelMaps {

using Renames = std::map<std::string, std::string>; // a recoloured variant: material to material
using Finder = std::function<const Forge::Picture&(const std::string& name)>;

// Where a surface faces: to the right, down, towards us.
struct Direction {
    float X = 0, Y = 0, Z = 1;
};

// A body whose surface takes light.
struct Solid {
    std::function<bool(float x, float y)> Holds;
    std::function<Direction(float x, float y)> Faces; // none: it rises from its edge
    float Bevel = 99;                                 // how far in from the edge it still rises
    struct Box {
        float Left = -9999, Top = -9999, Right = 9999, Bottom = 9999;
    } Bounds; // nothing of it lies outside
};

struct Place {
    int X, Y;
};

// How the shapes after "turn" lie in the picture.
struct Placing {
    bool IsOn = false;
    Point Hinge;
    float Angle = 0;
    Point Shift, Stretch{1, 1};

    Point Source(int x, int y) const; // the place of the shape that this pixel shows
};

// The picture so far, and how the next shape is laid on it.
class Canvas {
public:
    Canvas(const Forge::Palette& palette, int width, int height, const Renames& renames, Finder finder);

    Forge::Picture Painted;
    const Forge::Palette& Palette;
    const Renames& Swaps;         // the variant that is drawn
    const Finder Find;            // another picture of the same file
    Size Extent;                  // what `w` and `h` stand for
    Renames Said;                 // "$neon" on a line stands for what this has under "neon"
    Forge::Dice Chance{1};        // falls alike in all frames
    Forge::Pixel Edge;            // the colour of dark edges
    Forge::Pixel Dipped;          // "dip": the colour "dipped"
    bool IsEdged = false;         // "+": the shape gets such an edge
    bool IsKept = false;          // "~": it stays on what is drawn already
    int OriginX = 0, OriginY = 0; // where 0, 0 lies
    std::optional<Place> Whole;   // where 0, 0 lies of a large painting, of which this is a part
    Placing Turned;               // "turn"

    // A material is a whole ramp or a single colour, as Assets/README.md tells.
    Forge::Ramp Tones(const std::string& material) const;
    // As many tones as asked for at least: where a ramp ends, it goes on lighter.
    Forge::Ramp Tones(const std::string& material, size_t count) const;
    Forge::Pixel One(const std::string& material) const { return Tones(material).back(); }

    // Draws straight on the picture: "turn", "+" and "~" don't hold for it.
    Forge::Brush Pencil() { return PencilFor(Painted); }
    Forge::Brush PencilFor(Forge::Picture& picture) const;
    // A solid is lit from the upper left; a single colour lies flat.
    void Fill(const Solid& solid, const std::string& material);
    // The line ends with colours, and `tone` counts into them at every place; below 0 nothing is drawn.
    void Shade(Words& words, const std::function<float(float x, float y)>& tone);

    Point Source(int x, int y) const { return Turned.Source(x - OriginX, y - OriginY); }
    // Whether the shape may draw on this pixel.
    bool Takes(int x, int y) const { return !IsKept || Painted.Get(x, y).a; }

private:
    struct Mask;

    Mask Cover(const Solid& solid) const;
    void DrawEdge(const Mask& mask);
};

using Shape = std::function<void(Canvas&, Words&)>;
using Shapes = std::map<std::string, Shape>;

}
