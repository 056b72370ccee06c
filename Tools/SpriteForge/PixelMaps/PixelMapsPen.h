#pragma once
#include "Brush.h"
#include "Palette.h"

#include <functional>

// Draws a small picture from lines of text, a shape a line:
//
//     ball 12 12 9 9 red        a lit ball: centre, radii, material
//   + limb 4 20 18 8 2 3 ochre  "+" puts a dark edge around the shape, "~" keeps it on what is drawn already
//     @2-4 ring 12 12 4>11 2 white    only in frames 2 to 4; the radius grows from 4 to 11 over all frames
//
// A material is a ramp of the palette ("red": red1 to red4), lit from the upper left, or one colour ("red3"), laid flat.
// "red-" and "red+" are a tone darker and lighter; "white*0.3" lets the ground through; "clear" cuts a hole. Assets/README.md
// lists the shapes.
class PixelMapsPen {
public:
    struct Point {
        float X = 0, Y = 0;
    };
    using Renames = std::map<std::string, std::string>; // a recoloured variant: material to material
    using Finder = std::function<const Forge::Picture&(const std::string& name)>;

    PixelMapsPen(
        const Forge::Palette& palette, int width, int height, int frame, int frames, const Renames& renames, Finder finder);

    void Draw(const std::string& lines);
    // Where 0, 0 lies for all that is drawn from now on.
    void MoveOrigin(int x, int y) { origin = {x, y}; }
    // Rows of letters; the legend tells the colour of each.
    void Letters(const std::string& rows, const std::map<char, std::string>& legend);
    void Outline(const std::string& colour);
    Forge::Picture& Result() { return picture; }

private:
    struct Words; // what stands on a line, read from left to right
    struct Shape;
    struct Placing { // of the shapes after "turn"
        bool IsOn = false;
        Point Hinge;
        float Angle = 0;
        Point Shift, Stretch{1, 1};

        Point Source(int x, int y) const; // the place of the shape that this pixel shows
    };

    void Line(const std::string& line);
    void Obey(Words words);
    Forge::Brush Pencil() { return Forge::Brush(picture, origin.X, origin.Y); }
    Point Source(int x, int y) const { return placing.Source(x - origin.X, y - origin.Y); }
    void Fill(Shape& shape, const std::string& material);
    Forge::Ramp Tones(std::string material) const;
    Forge::Pixel One(const std::string& material) const { return Tones(material).back(); }

    // The shapes; Assets/README.md tells what follows each.
    void Ball(Words& words);
    void Limb(Words& words);
    void Box(Words& words);
    void Polygon(Words& words, bool isBlob);
    void Curve(Words& words);
    void Turn(Words& words);
    void Star(Words& words);
    void Beams(Words& words);
    void Ring(Words& words, bool isArc);
    void Rectangle(Words& words);
    void Frame(Words& words);
    void Stroke(Words& words);
    void Dots(Words& words);
    void Text(Words& words);
    void Light(Words& words, bool isGlow);
    void Fall(Words& words);
    void OutlineSoFar(Words& words);
    void Fade(Words& words);
    void Thin(Words& words);
    void Mirror(Words& words);
    void Use(Words& words);
    void Portray(Words& words);
    void Sparks(Words& words);
    void Puffs(Words& words);
    void Wipe(Words& words);
    void Leaves(Words& words);
    void Masonry(Words& words);
    void Tint(Words& words);
    void Reflect(Words& words);
    void Rim(Words& words);
    void House(Words& words);
    void Lean(Words& words);
    void OnlyOver(Words& words);
    static std::vector<Point> Path(Words& words, bool isRounded, bool isClosed);

    // Shapes without a surface, in PixelMapsPen.Effects.cpp. Their lines end with colours, from the coldest to the hottest.
    enum class Ending { Curls, Dust, Holes };
    void Smoke(Words& words, Ending ending);
    void Shards(Words& words);
    void Drips(Words& words);
    void Crystal(Words& words);
    void Serpent(Words& words);
    void Burst(Words& words);
    void Bolt(Words& words);
    void Flame(Words& words);
    void Spray(Words& words);
    void Splash(Words& words);
    void Shock(Words& words);
    void Neon(Words& words);
    // `tone` counts into the colours that end the line; below 0 nothing is drawn.
    void Shade(Words& words, const std::function<float(float x, float y)>& tone);

    const Forge::Palette& palette;
    Forge::Picture picture;
    int frame, frames;
    const Renames& renames;
    Finder finder;
    Forge::Pixel edge;
    Placing placing;
    bool edged = false, kept = false;
    struct {
        int X = 0, Y = 0;
    } origin;
    Forge::Dice chance{1}; // falls alike in all frames
};
