#pragma once
#include "PixelMapsCanvas.h"

// Draws a small picture from lines of text, a shape a line:
//
//     ball 12 12 9 9 red        a lit ball: centre, radii, material
//   + limb 4 20 18 8 2 3 ochre  "+" puts a dark edge around the shape, "~" keeps it on what is drawn already
//     @2-4 ring 12 12 4>11 2 white    only in frames 2 to 4; the radius grows from 4 to 11 over all frames
//
// A material is a ramp of the palette ("red": red1 to red4), lit from the upper left, or one colour ("red3"), laid flat.
// "red-" and "red+" are a tone darker and lighter; "white*0.3" is 30% opaque; "clear" cuts a hole.
// Assets/ui/Pictures.md lists the shapes, Assets/effects/README.md those of effects; each is a function in a file of Shapes/.
class PixelMapsPen {
public:
    using Renames = PixelMaps::Renames;

    PixelMapsPen(const Forge::Palette& palette, int width, int height, int frame, int frames, const Renames& renames,
        PixelMaps::Finder finder);

    void Draw(const std::string& lines);
    // Adds shapes that only this pen knows.
    void Learn(PixelMaps::Shapes shapes) { learnt = std::move(shapes); }
    // Sets the pixel of the place 0, 0 for all that is drawn from now on.
    void MoveOrigin(int x, int y);
    // Draws rows of letters, a pixel for each. The legend gives each letter's colour.
    void Letters(const std::string& rows, const std::map<char, std::string>& legend);
    void Outline(const std::string& colour);
    Forge::Picture& Result() { return canvas.Painted; }
    PixelMaps::Canvas& Canvas() { return canvas; }

private:
    void Line(const std::string& line);
    void Obey(PixelMaps::Words words);
    bool IsShownIn(const std::string& frames) const;
    bool IsSo(const std::string& claim);
    void Repeat(int times, PixelMaps::Words& words);
    void RepeatUpTo(PixelMaps::Words& words, int PixelMaps::Canvas::*origin);
    void DrawOver(PixelMaps::Words& words);
    void DrawWithin(PixelMaps::Words& words);
    void DrawOnlyWhere(PixelMaps::Words& words, const std::function<bool(int x, int y, Forge::Pixel before)>& isOpen);
    void Turn(PixelMaps::Words& words);

    const PixelMaps::Shape& ShapeCalled(const std::string& name) const;

    PixelMaps::Canvas canvas;
    PixelMaps::Shapes learnt;
    int frame, frames;
};
