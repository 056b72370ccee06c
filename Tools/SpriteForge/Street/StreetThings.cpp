/*
 * Adds the loose objects of a street to the painter's front. Thing reads one entry and passes it
 * on as steam, a piece or a picture; PictureThing paints still pictures into front.Things and
 * leaves those with several frames to Moving, which adds a mover instead. Lamps also go to
 * front.Lights, which Finish lays on the walls and the pavement. The things brush counts from the
 * corner of the view, but Blend works on the bare picture, so Overhang and Headroom are added by
 * hand there.
 */
#include "StreetParts.h"

#include <cmath>

using namespace Forge;
using namespace StreetLine;

// Replaces the black outline of a thing, since only actors have one: by the thing's own shade, or by a lit edge towards the sky.
static Picture InEveningAir(const Picture& thing, const StreetColours& colours)
{
    const Pixel line = colours("outline"), air = colours("plum2");
    Picture aired(thing.Width, thing.Height);
    for (int y = 0; y < thing.Height; ++y)
        for (int x = 0; x < thing.Width; ++x) {
            Pixel pixel = thing.Get(x, y);
            // Below and right are tried first, and the first opaque neighbour settles it, since
            // the pixel then differs from the line. If the side opposite that neighbour is clear,
            // the pixel is an upper or left edge and gets the lighter mix. Reading from thing, not
            // aired, keeps changed pixels out of the test.
            for (const auto& [dx, dy] : {std::pair{0, 1}, {1, 0}, {-1, 0}, {0, -1}})
                if (const Pixel beside = thing.Get(x + dx, y + dy); pixel == line && beside.a == 255 && beside != line)
                    pixel = Mix(beside, line, dx + dy > 0 && !thing.Get(x - dx, y - dy).a ? 0.2f : 0.6f);
            aired.Set(x, y, Mix(pixel, {air.r, air.g, air.b, pixel.a}, 0.16f));
        }
    return aired;
}

// Adds a thing that is drawn as a pixel map. It stands on the pavement, or hangs with its upper left corner at the place.
void StreetPainter::PictureThing(const std::string& asked, int x, int y, bool flip)
{
    std::string name = asked;
    // Variants take turns by a count kept in the theme: with three kinds, the fourth one placed is
    // the first kind again.
    if (const YAML::Node kinds = theme.NotesOf(asked)["kinds"])
        name = kinds[theme.Placed[asked]++ % kinds.size()].as<std::string>();
    const YAML::Node notes = theme.NotesOf(name);
    const Picture& picture = theme.Picture(name);
    const bool hangs = notes["hangs"].as<bool>(false);
    // The lowest row lands on y: 20 rows at y 100 start at 81.
    const int top = hangs ? y : y + 1 - picture.Height;
    Picture turned(picture.Width, picture.Height);
    turned.Draw(picture, 0, 0, flip);
    if (theme.Pictures.FrameCount(name) > 1)
        Moving(name, x, top);
    else if (const YAML::Node footprint = notes["footprint"]) {
        Scenery::Footprint(things, colours("plum1"), x, y, footprint[1].as<int>());
        Blend(front.Things, turned, x - footprint[0].as<int>() + Overhang, top + Headroom);
    } else {
        if (!hangs)
            Shade(turned, x, y);
        Blend(front.Things, InEveningAir(turned, colours), x + Overhang, top + Headroom);
    }
    if (const YAML::Node lamp = notes["lamp"]) {
        // A flipped picture has its lamp mirrored: 6 in a width of 20 becomes 14.
        const float lampX = x + (flip ? picture.Width - lamp[0].as<float>() : lamp[0].as<float>());
        const float lampY = top + lamp[1].as<float>(), reach = lamp[2].as<float>();
        const Pixel glow = colours(lamp[3].as<std::string>());
        things.Glow(lampX, lampY, reach * 0.5f, reach * 0.5f, glow, 0.3f);
        front.Lights.push_back({lampX, lampY, reach, reach, glow, 0.55f, lamp[4].as<float>(hangs ? 0.5f : 0.9f)});
    }
}

void StreetPainter::Moving(const std::string& name, int x, int top)
{
    const YAML::Node notes = theme.NotesOf(name), holds = notes["holds"];
    StreetMover& mover = front.Movers.emplace_back(StreetMover{x, top});
    for (size_t frame = 0; frame < theme.Pictures.FrameCount(name); ++frame) {
        mover.Frames.push_back(*theme.Pictures.Find(name, frame));
        mover.Holds.push_back(holds ? holds[frame].as<float>() : notes["hold"].as<float>(0.12f));
    }
}

// Paints shade on the pavement, below those parts of a thing that are near the ground.
void StreetPainter::Shade(const Picture& thing, int x, int y)
{
    for (int column = 0; column < thing.Width; ++column)
        if (thing.Get(column, thing.Height - 3).a || thing.Get(column, thing.Height - 9).a)
            for (int row = 0; row < 3; ++row)
                things.Lay(x + column + row * 2, y + row, Faded(colours("plum1"), row == 2 ? 0.25f : 0.5f));
}

void StreetPainter::Steam(int x, int y)
{
    StreetMover steam{x - 16, y - 46, {}, {}, "Midground", 11};
    const int frames = 10;
    for (int frame = 0; frame < frames; ++frame) {
        Picture cloud(32, 48);
        Brush brush(cloud);
        for (int puff = 0; puff < 4; ++puff) {
            // Puffs are a quarter of a life apart and wrap at 1: puff 2 in frame 6 would be 1.1
            // and becomes 0.1. Ten frames make one life, which closes the loop.
            const float age = std::fmod(puff / 4.f + frame / float(frames), 1.f);
            brush.Glow(16 + 5 * std::sin(age * 5 + puff * 2), 44 - age * 36, 3 + age * 9, 3 + age * 8, colours("cloth2"),
                0.34f * (1 - age) * std::min(1.f, age * 6), 3);
        }
        steam.Frames.push_back(std::move(cloud));
        steam.Holds.push_back(0.12f);
    }
    front.Movers.push_back(std::move(steam));
}

void StreetPainter::Thing(const YAML::Node& thing)
{
    const std::string kind = thing["is"].as<std::string>();
    const int x = thing["x"].as<int>(), y = thing["y"].as<int>(Foot + 7);
    // A picture wins over a piece of the same name. A name that is neither still goes to
    // PictureThing, which may find kinds for it and otherwise throws.
    if (kind == "steam")
        Steam(x, y);
    else if (!theme.Pictures.Find(kind) && theme.Pieces.contains(kind))
        Piece(front.Things, kind, {x, y, 0, 0}, WordsOf(thing));
    else
        PictureThing(kind, x, y, thing["flip"].as<bool>(false));
}
