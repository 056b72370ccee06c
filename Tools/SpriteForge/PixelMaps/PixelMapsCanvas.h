#pragma once
#include "Palette.h"
#include "PixelMapsWords.h"

#include <functional>
#include <optional>

namespace PixelMaps {

using Renames = std::map<std::string, std::string>; // a recoloured variant: material to material
using Finder = std::function<const Forge::Picture&(const std::string& name)>;

// Which way a surface faces: X to the right, Y down, Z towards the viewer.
struct Direction {
    float X = 0, Y = 0, Z = 1;
};

// A body whose surface takes light.
struct Solid {
    std::function<bool(float x, float y)> Holds;
    std::function<Direction(float x, float y)> Faces; // empty: the surface rises from the edge
    float Bevel = 99;                                 // how far in from the edge it still rises
    struct Box {
        float Left = -9999, Top = -9999, Right = 9999, Bottom = 9999;
    } Bounds; // the solid lies within these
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

    Point Source(int x, int y) const; // returns the place in the shape that a pixel shows
};

// The picture so far, and how the next shape is laid on it.
class Canvas {
public:
    Canvas(const Forge::Palette& palette, int width, int height, const Renames& renames, Finder finder);

    Forge::Picture Painted;
    const Forge::Palette& Palette;
    const Renames& Swaps;         // the materials of the variant that is drawn
    const Finder Find;            // finds another picture of the same file
    Size Extent;                  // what `w` and `h` stand for
    Renames Said;                 // "$neon" on a line stands for the value of "neon" in this
    Forge::Dice Chance{1};        // gives the same numbers in all frames
    Forge::Pixel Edge;            // the colour of dark edges
    Forge::Pixel Dipped;          // the colour "dipped", which "dip" takes from the picture
    bool IsEdged = false;         // "+": the line's shape gets a dark edge
    bool IsKept = false;          // "~": the line's shape stays on what is drawn already
    int OriginX = 0, OriginY = 0; // the pixel of the place 0, 0
    std::optional<Place> Whole;   // in a part of a large painting: the pixel of the painting's 0, 0
    Placing Turned;               // set by "turn"

    // A material is a whole ramp or a single colour: see Assets/ui/Pictures.md.
    Forge::Ramp Tones(const std::string& material) const;
    // Returns at least `count` tones. A shorter ramp is continued with lighter tones.
    Forge::Ramp Tones(const std::string& material, size_t count) const;
    Forge::Pixel One(const std::string& material) const { return Tones(material).back(); }

    // Returns a brush that draws straight on the picture: "turn", "+" and "~" don't affect it.
    Forge::Brush Pencil() { return PencilFor(Painted); }
    Forge::Brush PencilFor(Forge::Picture& picture) const;
    // A solid is lit from the upper left; a single colour lies flat.
    void Fill(const Solid& solid, const std::string& material);
    // Draws a shape whose line ends with colours. `tone` returns the index of a place's colour; below 0 the place stays clear.
    void Shade(Words& words, const std::function<float(float x, float y)>& tone);

    Point Source(int x, int y) const { return Turned.Source(x - OriginX, y - OriginY); }
    // Returns whether the shape may draw on this pixel.
    bool Takes(int x, int y) const { return !IsKept || Painted.Get(x, y).a; }

private:
    struct Mask;

    Mask Cover(const Solid& solid) const;
    void DrawEdge(const Mask& mask);
};

using Shape = std::function<void(Canvas&, Words&)>;
using Shapes = std::map<std::string, Shape>;

}
