#include "StreetParts.h"

#include <algorithm>
#include <cmath>

using namespace Forge;
using namespace StreetLine;

Pixel StreetColours::operator()(const std::string& name) const
{
    const size_t digits = name.find_last_not_of("0123456789") + 1;
    const auto swap = swaps.find(name.substr(0, digits));
    return palette.At(swap == swaps.end() ? name : swap->second + name.substr(digits));
}

Ramp StreetColours::Ramp(const std::string& asked) const
{
    const auto swap = swaps.find(asked);
    const std::string& name = swap == swaps.end() ? asked : swap->second;
    Forge::Ramp ramp;
    for (int tone = 1; palette.All().contains(name + std::to_string(tone)); ++tone)
        ramp.push_back(palette.At(name + std::to_string(tone)));
    if (ramp.empty())
        throw std::runtime_error("no colours are called \"" + name + "1\" and so on");
    while (ramp.size() < 5) // walls and pavements need that many
        ramp.push_back(Mix(ramp.back(), palette.At("white"), 0.35f));
    return ramp;
}

StreetPainter::StreetPainter(const StreetTheme& theme, int width, uint32_t seed)
    : theme(theme)
    , dice(seed)
    , front{Picture(width, Headroom + ViewHeight), Picture(width + 2 * Overhang, Headroom + ViewHeight + Footroom), {}, {}, {}}
    , walls(front.Walls, 0, Headroom)
    , things(front.Things, Overhang, Headroom)
{
}

// Brick, plaster or panels, lit from the upper left.
void StreetPainter::Wall(int x, int y, int width, int height, const Ramp& wall, const std::string& texture)
{
    const Pixel base = wall[2], joint = Mix(wall[2], wall[1], 0.5f);
    walls.Rect(x, y, width, height, base);
    if (texture == "brick") {
        for (int row = 0; row * 4 < height; ++row)
            for (int brick = -1; brick * 8 < width; ++brick) {
                const int left = x + brick * 8 + (row & 1 ? 4 : 0), top = y + row * 4;
                // Old walls have calm places where the joints can't be seen.
                const bool calm = ((left / 21) * 7 + (top / 13) * 5 + x) % 4 == 0;
                const int roll = dice.Roll(0, 99);
                const Pixel face = roll < 7 ? Mix(base, wall[3], 0.55f) : roll < 15 ? Mix(base, wall[1], 0.45f) : base;
                for (int i = 0; i < 8; ++i)
                    for (int j = 0; j < 4; ++j) {
                        const int column = left + i, line = top + j;
                        if (column < x || column >= x + width || line >= y + height)
                            continue;
                        const bool seam = i == 7 || j == 3;
                        walls.Dot(column, line, seam ? (calm ? Mix(base, wall[1], 0.15f) : joint) : face);
                    }
            }
    } else if (texture == "panel") {
        for (int row = 0; row * 12 < height; ++row) {
            walls.Rect(x, y + row * 12, width, 1, joint);
            if (row * 12 + 1 < height)
                walls.Rect(x, y + row * 12 + 1, width, 1, Mix(base, wall[3], 0.3f));
            for (int column = row & 1 ? 14 : 4; column < width; column += 20)
                walls.Rect(x + column, y + row * 12, 1, std::min(12, height - row * 12), joint);
        }
    } else { // plaster: stains, and bricks where it has come off
        for (int stain = width / 9; stain > 0; --stain)
            walls.Dither(
                x + dice.Roll(1, width - 4), y + dice.Roll(0, height / 2), dice.Roll(1, 3), dice.Roll(6, 18), joint, 0.5f);
        for (int patch = width * height / 2600; patch > 0; --patch) {
            const int left = x + dice.Roll(4, width - 16), top = y + dice.Roll(4, std::max(5, height - 12));
            for (int row = 0; row < 3; ++row)
                for (int brick = 0; brick < 2; ++brick) {
                    const int column = left + brick * 5 + (row & 1 ? 2 : 0);
                    if (row != 1 && dice.Chance(0.3f))
                        continue;
                    walls.Rect(column, top + row * 3, 5, 3, wall[1]);
                    walls.Rect(column, top + row * 3, 4, 2, Mix(wall[2], wall[3], 0.4f));
                }
        }
    }
    walls.Rect(x, y, 1, height, wall[3]);
    walls.Rect(x + width - 2, y, 2, height, wall[1]);
    walls.Rect(x + width - 1, y, 1, height, wall[0]);
}

void StreetPainter::Cornice(int x, int y, int width, const Ramp& wall)
{
    walls.Rect(x - 1, y, width + 2, 1, wall[4]);
    Drift(x - 1, y, width + 2);
    walls.Rect(x - 1, y + 1, width + 2, 2, wall[3]);
    walls.Rect(x, y + 3, width, 1, wall[1]);
    for (int column = x + 2; column < x + width - 3; column += 6) {
        walls.Rect(column, y + 4, 3, 2, wall[3]);
        walls.Dot(column + 2, y + 5, wall[2]);
    }
    walls.Rect(x, y + 6, width, 1, wall[0]);
    walls.Dither(x, y + 7, width, 3, wall[1], 0.5f);
}

void StreetPainter::Window(int x, int y, int width, int height, const Ramp& wall, const std::string& look)
{
    const Ramp glass = colours.Ramp("glass"), room = colours.Ramp("room");
    walls.Rect(x - 1, y - 2, width + 2, height + 3, wall[1]);
    walls.Rect(x - 2, y - 3, width + 4, 2, wall[3]); // lintel
    walls.Rect(x - 2, y - 1, width + 4, 1, wall[0]);
    const int middle = x + width / 2, half = y + height / 2;
    if (look == "dark") {
        walls.Fall(x, y, width, height, {glass[1], glass[0]});
        for (int i = 0; i < height / 2; ++i) { // the sky in the pane
            walls.Dot(x + width - 3 - i / 2, y + i, glass[2]);
            walls.Dot(x + width - 4 - i / 2, y + i, glass[2]);
        }
        if (dice.Chance(0.4f))
            walls.Rect(x, y, width, dice.Roll(4, height / 2), Mix(glass[1], wall[2], 0.5f)); // a blind, half down
    } else if (look == "tv") {
        walls.Fall(x, y, width, height, {glass[2], glass[1], glass[0]});
        walls.Rect(x + 2, y + height - 6, 5, 4, glass[3]);
    } else {
        walls.Fall(x, y, width, height, {room[5], room[4], room[4], room[3]});
        const Pixel cloth = Mix(room[3], wall[3], 0.4f);
        for (int row = 0; row < height; ++row) { // curtains, drawn aside
            const int open = 2 + (row < height / 2 ? row / 4 : (height - row) / 5);
            walls.Rect(x, y + row, std::max(1, 4 - open / 2), 1, cloth);
            walls.Rect(x + width - std::max(1, 4 - open / 2), y + row, std::max(1, 4 - open / 2), 1, Mix(cloth, room[1], 0.4f));
        }
        if (look == "person") {
            const int head = middle + dice.Roll(-2, 1);
            walls.Rect(head - 1, y + height - 11, 4, 5, room[0]);
            walls.Rect(head - 3, y + height - 6, 8, 6, room[0]);
            walls.Rect(head - 1, y + height - 11, 1, 4, room[2]);
        } else if (look == "plant") {
            walls.Rect(middle - 2, y + height - 3, 5, 3, room[1]);
            for (int leaf = -3; leaf <= 3; ++leaf)
                walls.Line(middle, y + height - 4, middle + leaf, y + height - 9 + std::abs(leaf), room[1]);
        } else if (look == "cat") {
            walls.Rect(middle - 2, y + height - 5, 5, 5, room[0]);
            walls.Rect(middle - 2, y + height - 8, 4, 3, room[0]);
            walls.Dot(middle - 2, y + height - 9, room[0]);
            walls.Dot(middle + 1, y + height - 9, room[0]);
            walls.Line(middle + 3, y + height - 2, middle + 5, y + height - 5, room[0]);
        }
        front.Lights.push_back({x + width / 2.f, y + height / 2.f, width * 1.25f, height * 0.95f, colours("room5"), 0.35f, 0});
    }
    walls.Rect(middle, y, 1, height, wall[0]);
    walls.Rect(x, half, width, 1, wall[0]);
    walls.Rect(x, half + 1, width, 1, Mix(wall[2], walls.Get(x + 1, half + 2), 0.5f));
    walls.Rect(x - 2, y + height, width + 4, 1, wall[4]); // sill, and its shade
    Drift(x - 2, y + height, width + 4);
    walls.Rect(x - 2, y + height + 1, width + 4, 1, wall[2]);
    walls.Rect(x - 1, y + height + 2, width + 3, 1, wall[0]);
    walls.Dither(x, y + height + 3, width + 2, 2, wall[1], 0.5f);
}

void StreetPainter::WindowRow(int x, int y, int width, const Ramp& wall, const YAML::Node& house)
{
    const float lit = house["lit"].as<float>(0.4f);
    const int paneWidth = house["pane"].as<int>(14), paneHeight = 22;
    const int count = std::max(1, (width - 8) / (paneWidth + 11));
    const int step = (width - 6) / count;
    for (int i = 0; i < count; ++i) {
        const int left = x + 3 + i * step + (step - paneWidth) / 2;
        static const std::vector<std::string> looks = {"lit", "lit", "person", "plant", "lit", "cat", "person"};
        const std::string look = dice.Chance(lit) ? dice.Pick(looks) : dice.Chance(0.12f) ? "tv" : "dark";
        Window(left, y + 8, paneWidth, paneHeight, wall, look);
        const int extra = dice.Roll(0, 9);
        if (extra == 0) { // air conditioner
            const Ramp iron = colours.Ramp("iron");
            walls.Rect(left + 1, y + 23, 11, 8, iron[3]);
            walls.Rect(left + 1, y + 23, 11, 1, iron[4]);
            for (int slot = 0; slot < 3; ++slot)
                walls.Rect(left + 2, y + 25 + slot * 2, 6, 1, iron[1]);
            walls.Rect(left + 10, y + 25, 1, 4, iron[1]);
            walls.Rect(left + 1, y + 31, 11, 1, iron[0]);
        } else if (extra <= 2) { // flower box
            walls.Rect(left - 1, y + 28, paneWidth + 2, 3, colours("ochre2"));
            walls.Rect(left - 1, y + 28, paneWidth + 2, 1, colours("ochre4"));
            for (int flower = left; flower < left + paneWidth; ++flower) {
                walls.Dot(flower, y + 27, colours(dice.Chance(0.5f) ? "rot2" : "rot1"));
                if (dice.Chance(0.4f))
                    walls.Dot(flower, y + 26, colours(dice.Chance(0.5f) ? "red4" : "rot3"));
            }
        }
    }
}

void StreetPainter::FireEscape(int x, int y, int width, int storeys)
{
    const Ramp iron = colours.Ramp("iron");
    for (int storey = 0; storey < storeys; ++storey) {
        const int floor = y + storey * Storey + 33;
        walls.Dither(x + 1, floor + 2, width, 4, iron[0], 0.5f);
        for (int post = 0; post <= width; post += 4)
            walls.Rect(x + post, floor - 9, 1, 10, post % 8 ? iron[1] : iron[2]);
        walls.Rect(x, floor - 9, width + 1, 1, iron[4]);
        walls.Rect(x, floor - 8, width + 1, 1, iron[1]);
        walls.Rect(x - 1, floor, width + 3, 1, iron[3]);
        walls.Rect(x - 1, floor + 1, width + 3, 1, iron[0]);
        if (storey + 1 == storeys)
            break;
        const int run = width - 8; // stairs down to the next landing, turning at each
        for (int step = 0; step < Storey - 10; ++step) {
            const int along = step * run / (Storey - 10);
            const int column = storey & 1 ? x + 4 + along : x + width - 4 - along;
            walls.Rect(column, floor + 2 + step, 2, 1, iron[2]);
            if (step % 3 == 0)
                walls.Rect(column - 1, floor + 2 + step, 5, 1, iron[3]);
        }
    }
}

// The sign goes dark for a moment now and then. Taken from the finished wall, so that it keeps its light and shade.
void StreetPainter::Blinks(int x, int y, int width, int height)
{
    Picture dark(width, height);
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column)
            dark.Set(column, row, Mix(walls.Get(x + column, y + row), colours("iron2"), 0.72f));
    const float long1 = dice.Roll(20, 45) / 10.f;
    front.Movers.push_back(
        {x, y, {{}, dark, {}, dark, {}, dark}, {long1, 0.07f, 0.09f, 0.05f, long1 * 0.6f, 0.12f}, "Background_1", 1});
}

void StreetPainter::Steam(int x, int y)
{
    StreetMover steam{x - 16, y - 46, {}, {}, "Midground", 11};
    const int frames = 10;
    for (int frame = 0; frame < frames; ++frame) {
        Picture cloud(32, 48);
        Brush brush(cloud);
        for (int puff = 0; puff < 4; ++puff) {
            const float age = std::fmod(puff / 4.f + frame / float(frames), 1.f);
            brush.Glow(16 + 5 * std::sin(age * 5 + puff * 2), 44 - age * 36, 3 + age * 9, 3 + age * 8, colours("cloth2"),
                0.34f * (1 - age) * std::min(1.f, age * 6), 3);
        }
        steam.Frames.push_back(std::move(cloud));
        steam.Holds.push_back(0.12f);
    }
    front.Movers.push_back(std::move(steam));
}

void StreetPainter::House(int x, int width, const YAML::Node& house)
{
    if (house["shop"].as<std::string>("") == "dojo")
        return Dojo(x, width, house);
    const Ramp wall = colours.Ramp(house["wall"].as<std::string>("wine"));
    const int storeys = house["upper"].as<int>(1);
    const int top = ShopTop - storeys * Storey - (storeys ? 7 : 9);
    if (const std::string roof = house["roof"].as<std::string>(""); !roof.empty())
        PaintRoof(walls, theme, dice, front.Lights, x, top, width, roof);
    Wall(x, top, width, Foot - top, wall, house["texture"].as<std::string>("brick"));
    for (int storey = 0; storey < storeys; ++storey) {
        const int y = ShopTop - (storeys - storey) * Storey;
        if (storey) {
            walls.Rect(x, y - 1, width, 1, wall[3]);
            walls.Rect(x, y, width, 1, wall[1]);
        }
        WindowRow(x, y + 2, width, wall, house);
    }
    Cornice(x, top, width, wall);
    if (house["escape"])
        FireEscape(x + house["escape"].as<int>(), top + 7, std::min(44, width - 20), storeys);
    const std::string kind = house["shop"].as<std::string>("closed");
    if (kind == "cinema")
        Marquee(x, width, house);
    else if (kind == "none")
        BlankWall(x, width, wall, house);
    else
        Shop(x, width, wall, house);
    if (house["posters"])
        for (int i = 0; i < house["posters"].as<int>(); ++i)
            Poster(x + 10 + i * 16 + dice.Roll(-1, 1), Foot - 30 + dice.Roll(-2, 2), dice.Roll(0, 3));
}

// Open above: the rooftops behind show through. A fence and the dark close it behind the fighters.
void StreetPainter::Alley(int x, int width, const YAML::Node& alley)
{
    const Ramp wood = colours.Ramp("mauve"), iron = colours.Ramp("iron");
    const int top = alley["top"].as<int>(86);
    walls.Fall(x, top, width, Foot - top, {wood[1], wood[1], wood[0]});
    for (int board = x; board < x + width; board += 6) {
        const int jag = dice.Roll(0, 3);
        const Pixel weathered = Mix(wood[1], colours(dice.Chance(0.5f) ? "ochre3" : "mauve3"), dice.Roll(0, 6) * 0.1f);
        walls.Fall(board, top - jag, 5, Foot - top + jag, {weathered, weathered, wood[1]});
        walls.Rect(board + dice.Roll(2, 3), top + dice.Roll(8, 18), 1, dice.Roll(3, 9), wood[0]);
        walls.Rect(board, top - jag, 1, Foot - top + jag, Mix(wood[1], wood[2], 0.6f));
        walls.Rect(board + 5, top, 1, Foot - top, iron[0]);
        walls.Rect(board, top - jag, 4, 1, Mix(wood[2], colours("dusk10"), 0.6f));
        if (dice.Chance(0.3f))
            walls.Dot(board + 2, top + 5, wood[2]);
    }
    walls.Rect(x, top + 6, width, 1, wood[0]);
    walls.Rect(x, Foot - 9, width, 1, wood[0]);
    for (int wire = 0; wire < alley["wires"].as<int>(2); ++wire)
        for (int column = 0; column < width; ++column) {
            const int sag = int(std::lround((5 + wire * 2) * std::sin(column * 3.14159 / width)));
            walls.Dot(x + column, 24 + wire * 13 + sag, iron[0]);
        }
    if (const std::string lamp = alley["lamp"].as<std::string>(""); !lamp.empty()) {
        walls.Rect(x + width / 2 - 2, top + 3, 5, 3, colours("room6"));
        front.Lights.push_back({x + width / 2.f, top + 6.f, 26, 34, colours(lamp), 0.9f, 0.7f});
    }
}

// Open above like an alley, and closed by a picture that is repeated.
void StreetPainter::Fence(int x, int width, const std::string& picture)
{
    const Picture& piece = theme.Picture(picture);
    for (int row = 0; row < piece.Height; ++row)
        for (int column = 0; column < width; ++column)
            walls.Lay(x + column, Foot - piece.Height + row, piece.Get(column % piece.Width, row));
}

// Snow on a ledge: a white line with soft ends and here and there a heap.
void StreetPainter::Drift(int x, int y, int width)
{
    if (!theme.IsSnowy)
        return;
    walls.Rect(x, y, width, 1, colours("drift5"));
    for (int heap = x + 1; heap + 5 < x + width; heap += dice.Roll(4, 11))
        walls.Rect(heap, y - 1, dice.Roll(2, 5), 1, colours("drift5"));
}

void PaintSnow(Picture& picture, const StreetColours& colours, int depth)
{
    const Picture bare = picture;
    const auto solid = [&](int x, int y) { return bare.Get(x, y).a > 200; };
    for (int x = 0; x < picture.Width; ++x)
        for (int y = 1; y < picture.Height; ++y)
            if (solid(x, y) && !solid(x, y - 1) && (solid(x - 1, y) || solid(x + 1, y))) {
                for (int fall = 0; fall < depth && solid(x, y + fall); ++fall)
                    picture.Set(x, y + fall, colours(fall + 1 < depth || depth == 1 ? "drift5" : "drift4"));
                y += 12; // twigs and rails below stay bare
            }
}

// Only actors have a black line round them: that of a thing becomes its own shade, or a lit edge where it faces the sky.
static Picture InEveningAir(const Picture& thing, const StreetColours& colours)
{
    const Pixel line = colours("outline"), air = colours("plum2");
    Picture aired(thing.Width, thing.Height);
    for (int y = 0; y < thing.Height; ++y)
        for (int x = 0; x < thing.Width; ++x) {
            Pixel pixel = thing.Get(x, y);
            for (const auto& [dx, dy] : {std::pair{0, 1}, {1, 0}, {-1, 0}, {0, -1}})
                if (const Pixel beside = thing.Get(x + dx, y + dy); pixel == line && beside.a == 255 && beside != line)
                    pixel = Mix(beside, line, dx + dy > 0 && !thing.Get(x - dx, y - dy).a ? 0.2f : 0.6f);
            aired.Set(x, y, Mix(pixel, {air.r, air.g, air.b, pixel.a}, 0.16f));
        }
    return aired;
}

// Behind the fighters nothing may be as bright or as colourful as they are.
static void Calm(Picture& picture)
{
    constexpr float Knee = 96;
    constexpr int Begins = Ground - 62, Whole = Ground - 48;
    for (int y = Begins; y < Ground; ++y)
        for (int x = 0; x < picture.Width; ++x) {
            const Pixel pixel = picture.Get(x, y + Headroom);
            const float peak = std::max({pixel.r, pixel.g, pixel.b});
            if (peak <= Knee)
                continue;
            const float capped = Knee + (peak - Knee) * 0.55f;
            const Pixel dimmed = Mix({0, 0, 0, pixel.a}, pixel, capped / peak);
            const Pixel calm = Mix(dimmed, {104, 88, 124, pixel.a}, 0.25f * (peak - Knee) / (255 - Knee));
            picture.Set(x, y + Headroom, Mix(pixel, calm, std::min(1.f, float(y - Begins) / (Whole - Begins))));
        }
}

// A thing drawn as a pixel map: stands on the pavement, or hangs from its upper left corner.
void StreetPainter::PictureThing(const std::string& asked, int x, int y, bool flip)
{
    std::string name = asked;
    if (const YAML::Node notes = theme.PictureNotes[asked]; notes && notes["kinds"])
        name = notes["kinds"][theme.Placed[asked]++ % notes["kinds"].size()].as<std::string>();
    const Picture* picture = theme.Pictures.Find(name);
    if (!picture)
        throw std::runtime_error("no thing for the pavement is called \"" + name + "\"");
    const YAML::Node notes = theme.PictureNotes[name];
    const bool hangs = notes && notes["hangs"].as<bool>(false);
    const int top = hangs ? y : y + 1 - picture->Height;
    if (const size_t frames = theme.Pictures.FrameCount(name); frames > 1) {
        StreetMover& mover = front.Movers.emplace_back(StreetMover{x, top});
        for (size_t frame = 0; frame < frames; ++frame) {
            mover.Frames.push_back(*theme.Pictures.Find(name, frame));
            mover.Holds.push_back(notes["holds"] ? notes["holds"][frame].as<float>() : notes["hold"].as<float>(0.12f));
        }
    } else {
        Picture turned(picture->Width, picture->Height);
        turned.Draw(*picture, 0, 0, flip);
        if (notes && notes["footprint"]) {
            PaintFootprint(things, colours, x, y, notes["footprint"][1].as<int>());
            Blend(front.Things, turned, x - notes["footprint"][0].as<int>() + Overhang, top + Headroom);
            return;
        }
        for (int column = 0; column < turned.Width && !hangs; ++column) // shade, below what is near the ground
            for (int row = 0; row < 3 && turned.Get(column, turned.Height - 3).a + turned.Get(column, turned.Height - 9).a; ++row)
                things.Lay(x + column + row * 2, y + row, Faded(colours("plum1"), row == 2 ? 0.25f : 0.5f));
        Blend(front.Things, InEveningAir(turned, colours), x + Overhang, top + Headroom);
    }
    if (!notes || !notes["lamp"])
        return;
    const YAML::Node lamp = notes["lamp"];
    const float lampX = x + (flip ? picture->Width - lamp[0].as<float>() : lamp[0].as<float>());
    const float lampY = top + lamp[1].as<float>(), reach = lamp[2].as<float>();
    const Pixel glow = colours(lamp[3].as<std::string>());
    things.Glow(lampX, lampY, reach * 0.5f, reach * 0.5f, glow, 0.3f);
    front.Lights.push_back({lampX, lampY, reach, reach, glow, 0.55f, lamp[4].as<float>(hangs ? 0.5f : 0.9f)});
}

// A sign that sticks out from a wall, over whatever stands beside it.
void StreetPainter::Blade(const YAML::Node& sign)
{
    Neon(sign["x"].as<int>(), sign["y"].as<int>(), 13, sign["text"].as<std::string>(),
        colours(sign["neon"].as<std::string>("neonCyan")), "blade");
}

// A basketball court behind a wall with a mural, low enough for spectators to look over it.
void StreetPainter::Court(int x, int width, const YAML::Node& court)
{
    const Ramp wall = colours.Ramp("slate"), iron = colours.Ramp("iron");
    const int top = Ground - 49;
    for (int column = x; column < x + width; ++column) // wire netting
        for (int y = 52; y < top; ++y)
            if ((column + y) % 6 == 0 || (column - y + 600) % 6 == 0)
                walls.Dot(column, y, Faded(iron[4], 0.4f));
    for (int post = x + 1; post < x + width; post += 52) {
        walls.Rect(post, 48, 2, top - 48, iron[3]);
        walls.Rect(post, 48, 1, top - 48, iron[4]);
    }
    walls.Rect(x, 51, width, 1, iron[4]);
    Wall(x, top, width, Foot - top, wall, "panel");
    walls.Rect(x, top, width, 1, wall[4]);
    walls.Rect(x, top + 1, width, 2, wall[3]);
    walls.Rect(x, top + 3, width, 1, wall[0]);
    // The mural: a sun, waves, a word. Kept close to the wall's own tones.
    const auto faded = [&](const char* name, float share) { return Mix(wall[2], colours(name), share); };
    const int centre = x + width / 2;
    for (int column = x + 10; column < x + width - 10; ++column) {
        const int crest = int(3 * std::sin(column * 0.11f) + 2 * std::sin(column * 0.05f));
        walls.Rect(column, Foot - 12 + crest, 1, 12 - crest, faded("teal3", 0.6f));
        walls.Dot(column, Foot - 12 + crest, faded("teal5", 0.6f));
    }
    walls.Disc(centre - 60, Foot - 13, 11, 11, faded("night4", 0.45f));
    const std::string word = court["word"].as<std::string>("RUMBLE");
    for (int dx = 0; dx <= 1; ++dx)
        for (int dy = 0; dy <= 1; ++dy)
            DrawText(walls, centre - 30 + dx, top + 9 + dy, word, Lettering::Sign, faded("neonPink", 0.4f), 4);
    walls.Rect(x, Foot - 2, width, 2, wall[0]);
    Hoop(x + court["hoop"].as<int>(width / 2));
}

// A thrown ball passes between the far rim and the near one, so these are pictures of their own.
void StreetPainter::Hoop(int x)
{
    const int rim = Ground - 62, left = x - 18, top = rim - 26;
    Blend(front.Things, theme.Picture("HoopPost"), x - 4 + Overhang, rim - 4 + Headroom);
    front.Marks.push_back({"Hoop", "BallTarget", x, rim, theme.Picture("HoopBoard"), left, top, 12});
    front.Marks.push_back({"Net", "", x, rim, theme.Picture("HoopNet"), left, top, 14}); // the ball and a jumper come between
    front.Marks.push_back({"Ball", "BasketBall", x - 70, Ground - 8});
}

// A pool that reaches the fighters' feet; upright streaks in a polished floor, a torn one beyond the kerb of a wet street.
void StreetPainter::LightGround(Brush& ground, const StreetLight& light)
{
    const float reach = std::min(light.RadiusX * 1.15f, 58.f), depth = std::min(reach * 0.36f, 17.f);
    ground.Glow(light.X, Foot + 3 + depth * 0.7f, reach, depth, light.Colour, 0.42f * light.Reflection, 5);
    if (light.Reflection > 1) // a lamp's pool has a heart
        ground.Glow(light.X, Foot + 3 + depth * 0.7f, reach * 0.62f, depth * 0.55f, light.Colour, 0.2f * light.Reflection, 2);
    for (int x = -int(reach * 0.4f); theme.Gloss > 0 && x < reach * 0.4f; x += dice.Roll(4, 8)) {
        const int width = dice.Roll(1, 3), length = dice.Roll(34, 50) - std::abs(x);
        for (int row = 0; row < length; ++row)
            for (int column = 0; column < width; ++column)
                ground.Lay(int(light.X) + x + column, Foot + 3 + row,
                    Faded(light.Colour, theme.Gloss * light.Reflection * (4 - row * 4 / length) * 0.14f));
    }
    for (int y = Kerb + 7; theme.IsWet && y < ViewHeight + 4; y += dice.Roll(1, 2)) {
        const float left = 1 - float(y - Kerb) / 44;
        const int half = int(reach * left * dice.Roll(8, 46) / 100), middle = int(light.X) + dice.Roll(-3, 3);
        for (int x = -half; x <= half; ++x)
            ground.Lay(middle + x, y, Faded(light.Colour, light.Reflection * left * (std::abs(x) * 2 < half ? 0.34f : 0.17f)));
    }
}

// Whatever stands on the pavement gets an edge of the nearest lamp's colour, and a dark side away from it.
static void LightThings(Picture& things, const std::vector<StreetLight>& lights, Pixel shade)
{
    const Picture unlit = things;
    const auto isAir = [&](int x, int y) { return unlit.Get(x, y).a < 255; };
    for (int y = 0; y < Headroom + Foot + 6 && !lights.empty(); ++y)
        for (int x = 0; x < things.Width; ++x) {
            if (isAir(x, y))
                continue;
            const auto distance = [&](const StreetLight& light) {
                return std::hypot(x - Overhang - light.X, y - Headroom - light.Y) / (light.RadiusX + 20);
            };
            const StreetLight& lamp = *std::ranges::min_element(lights, {}, distance);
            const int side = lamp.X < x - Overhang ? -1 : 1;
            const float near = std::clamp(1.5f - distance(lamp) * 0.6f, 0.4f, 1.f);
            const Pixel pixel = unlit.Get(x, y);
            const bool isSideLit = isAir(x + side, y) && !isAir(x - side, y), isTopLit = isAir(x, y - 1) && !isAir(x, y + 1);
            if (isSideLit || isTopLit)
                things.Set(x, y, Mix(pixel, lamp.Colour, (isSideLit ? 0.42f : 0.26f) * near));
            else if (!isAir(x + side, y) && (isAir(x - side, y) || isAir(x - 2 * side, y)))
                things.Set(x, y, Mix(pixel, shade, 0.34f));
        }
}

StreetFront StreetPainter::Finish()
{
    // The street is a canyon: the lower, the deeper the shade, so that figures stand out before it.
    walls.Tint(0, 30, front.Walls.Width, Foot - 30, colours("plum1"), 0.f, 0.34f);
    Picture shine(front.Things.Width, front.Things.Height);
    Brush pavement(shine, Overhang, Headroom);
    for (const StreetLight& light : front.Lights) {
        walls.Light(light.X, light.Y, light.RadiusX, light.RadiusY, light.Colour, light.Strength);
        LightGround(pavement, light);
    }
    if (theme.IsSnowy) {
        PaintSnow(front.Walls, colours, 3);
        PaintSnow(front.Things, colours, 2);
    }
    Calm(front.Walls);
    Calm(front.Things);
    LightThings(front.Things, front.Lights, colours("plum1"));
    if (theme.Gloss > 0)
        Scenery::Reflection(walls, pavement, {0, Foot, front.Walls.Width, ViewHeight - Foot}, theme.Gloss, 0);
    for (const auto& [x, y, width, height] : blinking)
        Blinks(x, y, width, height);
    for (int y = 0; y < Foot + Headroom; ++y) // nothing of it on the walls
        for (int x = 0; x < shine.Width; ++x)
            shine.Set(x, y, {});
    Blend(shine, front.Things);
    front.Things = std::move(shine);
    return std::move(front);
}
