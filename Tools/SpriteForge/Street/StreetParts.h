#pragma once
#include "Brush.h"
#include "Lettering.h"
#include "PixelMaps/PixelMapsSheet.h"
#include "PixelMaps/Scenery.h"

#include <map>

// Heights of every street, in pixels from the top of the view.
namespace StreetLine {
constexpr int ViewWidth = 320;
constexpr int ViewHeight = 180;
constexpr int Headroom = 40; // painted above the view, for a camera that follows a high jump or shakes
constexpr int Footroom = 12; // painted below it
constexpr int ShopTop = 74;  // the ground floor with its sign band begins
constexpr int Foot = 128;    // house fronts meet the pavement
constexpr int Ground = 146;  // the fighters' feet
constexpr int Kerb = 152;
constexpr int Storey = 38;
constexpr int Overhang = 64; // crowns of trees and pools of light reach into the neighbouring chunk
}

// Colours by name, and whole ramps: "wine" is wine1, wine2 ... as far as they go. A street may swap ramps for its own hour:
// with {dusk: night} all that asks for dusk05 gets night05.
class StreetColours {
public:
    StreetColours(const Forge::Palette& palette, PixelMapsPen::Renames swaps)
        : palette(palette)
        , swaps(std::move(swaps))
    {
    }
    Forge::Pixel operator()(const std::string& name) const;
    Forge::Ramp Ramp(const std::string& name) const;
    const Forge::Palette& All() const { return palette; }
    const PixelMapsPen::Renames& Swaps() const { return swaps; }

private:
    const Forge::Palette& palette;
    PixelMapsPen::Renames swaps;
};

// The words that describe a house, by name: "neon" is "neonPink".
using StreetWords = std::map<std::string, std::string>;
StreetWords WordsOf(const YAML::Node& house, const StreetWords& otherwise = {});

// The pieces of the kit, by name. Each has lines to "draw", and default words for houses that don't set them.
using StreetPieces = std::map<std::string, StreetWords>;
StreetPieces LoadPieces(const YAML::Node& kit);

// What all chunks of a street have in common.
struct StreetTheme {
    const StreetColours& Colours;
    const PixelMapsSheet& Pictures; // things that are drawn as pixel maps
    const YAML::Node PictureNotes;  // by name: "lamp: [x, y, reach, colour]", "hangs: true"
    const StreetPieces Pieces;
    bool IsSnowy = false;
    bool HasTrain = false;
    float Gloss = 0;                                   // how strongly the floor mirrors the fronts
    bool IsWet = false;                                // the road mirrors signs and lamps in streaks
    mutable std::map<std::string, size_t> Placed = {}; // how often each thing has been placed: its kinds take turns

    // Raises an error if there is no such picture.
    const Forge::Picture& Picture(const std::string& name) const;
    const YAML::Node NotesOf(const std::string& picture) const;
    // Draws lines as in a pixel map, in the view's coordinates, over a picture with headroom.
    void Draw(Forge::Picture& picture, const YAML::Node& lines, int overhang = 0) const;
};

// A lamp, a sign, a lit door: warms the walls around it and lies on the pavement as a wet reflection.
struct StreetLight {
    float X, Y;
    float RadiusX, RadiusY;
    Forge::Pixel Colour;
    float Strength;
    float Reflection; // 0: none on the pavement
};

// A part that blinks, drifts or rises: a looping clip over the still picture.
struct StreetMover {
    int X = 0, Y = 0;                   // its top left corner in the view
    std::vector<Forge::Picture> Frames; // an empty picture shows nothing for that time
    std::vector<float> Holds;           // seconds, one a frame
    std::string Layer = "Background_1";
    int Order = 1;
};

// A point in the street that the game looks for.
struct StreetMark {
    std::string Name;
    std::string Trigger; // eTriggerType; none: only a picture
    int X = 0, Y = 0;
    Forge::Picture Image = {}; // shown there, if any; its top left corner lies at (Left, Top) in the view
    int Left = 0, Top = 0;
    int Order = 0;
};

// The result of painting a row of houses.
struct StreetFront {
    Forge::Picture Walls;  // headroom above the view included
    Forge::Picture Things; // on the pavement in front of the walls, with their light; wider by the overhang on both sides
    std::vector<StreetLight> Lights;
    std::vector<StreetMover> Movers;
    std::vector<StreetMark> Marks;
    std::vector<Scenery::Area> Flickering; // signs with a loose contact
};

// Draws a piece of the kit. Places count from the upper left corner of the view. Its lamps shine on the front that it belongs to.
void PaintPiece(Forge::Picture& picture, const StreetTheme& theme, Forge::Dice& dice, const std::string& name,
    Scenery::Area place, const StreetWords& said, StreetFront* front = nullptr);

// Paints house fronts, shops and the things in front of them.
class StreetPainter {
public:
    StreetPainter(const StreetTheme& theme, int width, uint32_t seed);

    void House(int x, int width, const YAML::Node& house);
    void Fence(int x, int width, const std::string& picture);
    void Gap(int x, int width, const std::string& piece, const YAML::Node& gap);
    void Draw(const YAML::Node& lines) { theme.Draw(front.Walls, lines); }
    void DrawOnGround(const YAML::Node& lines) { theme.Draw(front.Things, lines, StreetLine::Overhang); }
    void Blade(const YAML::Node& sign);
    void Thing(const YAML::Node& thing);
    StreetFront Finish();

private:
    void Roof(int x, int y, int width, const StreetWords& said);
    void Windows(int x, int y, int width, const StreetWords& said);
    void FireEscape(int x, int y, int width, int storeys, const StreetWords& said);
    void Piece(Forge::Picture& picture, const std::string& name, Scenery::Area place, const StreetWords& said)
    {
        PaintPiece(picture, theme, dice, name, place, said, &front);
    }
    void PictureThing(const std::string& asked, int x, int y, bool flip);
    void Moving(const std::string& name, int x, int top);
    void Shade(const Forge::Picture& thing, int x, int y);
    void LightGround(Forge::Brush& ground, const StreetLight& light);
    void Blinks(int x, int y, int width, int height);
    void Steam(int x, int y);

    const StreetTheme& theme;
    const StreetColours& colours = theme.Colours;
    Forge::Dice dice;
    StreetFront front;
    Forge::Brush walls, things;
};

// Each of these paints one chunk of another layer: the sky, the skyline, the next row of houses, the floor.
Forge::Picture PaintSky(const StreetTheme& theme, int width, const YAML::Node& sky);
Forge::Picture PaintSkyline(const StreetTheme& theme, int width, const YAML::Node& skyline);
Forge::Picture PaintBackRow(const StreetTheme& theme, int width, const YAML::Node& row);
Forge::Picture PaintFloor(const StreetTheme& theme, int width, const YAML::Node& floor);

// Lays snow on everything that is open to the sky.
void PaintSnow(Forge::Picture& picture, const StreetColours& colours, int depth);
