/*
 * Turns a street's YAML description into a sprite sheet, a JSON list of chunks and, where
 * something moves, a file of looping clips. ForgeStreet goes through six layers, paints their
 * chunks and hands the pictures to one StreetBook, which puts them in its sheet and notes in the
 * chunk where they stand. Describe reads what has been noted so far, so it has to follow the
 * painting and the traffic. The sheet and the clips grow from chunk to chunk, and are written at
 * the very end. Painted rows count downwards and noted heights upwards, hence the subtractions
 * from Ground.
 */
#include "Forge.h"
#include "Sheet.h"
#include "StreetParts.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>

using namespace Forge;
using namespace StreetLine;

namespace {

struct Renderer {
    std::string Sprite;
    float X = 0, Y = 0; // bottom left corner; ground line 0, y up
    std::string Layer;
    int Order = 0;
    std::string Clip; // a looping clip of the street's storage
};

struct Trigger {
    std::string Type;
    float X = 0, Y = 0;
    std::string Sprite; // the renderer that stands at this very point
};

// The type needs at least four letters, as the sprites' names drop the first four: "ZintCar" gives
// names that end in "_Car_0", "_Car_1".
struct Actor {
    std::string Type;
    float X = 0, Y = 0;
    std::string Layer;
    int Order = 0;
    std::vector<std::string> Sprites;
};

// The count of Renderers numbers the pictures of marks and the clips of movers, so the order in
// which things are added decides their names.
struct Chunk {
    std::string Name;
    int Width = 0;
    std::vector<Renderer> Renderers;
    std::vector<Trigger> Triggers;
    std::vector<Actor> Actors;
    YAML::Node Source;
};

// Pictures are painted with room above and below the view; the sprite keeps only what is drawn.
class StreetBook {
public:
    explicit StreetBook(std::string name)
        : name(std::move(name))
    {
    }

    void Add(Chunk& chunk, const std::string& part, const Picture& painted, const std::string& layer, int order, int overhang = 0)
    {
        // The bounds start inside out, so that the first drawn pixel sets all four. If nothing is
        // drawn, right stays at -1, and the chunk gets neither sprite nor renderer.
        int left = painted.Width, right = -1, top = painted.Height, bottom = -1;
        for (int y = 0; y < painted.Height; ++y)
            for (int x = 0; x < painted.Width; ++x)
                if (painted.Get(x, y).a) {
                    left = std::min(left, x);
                    right = std::max(right, x);
                    top = std::min(top, y);
                    bottom = std::max(bottom, y);
                }
        if (right < 0)
            return;
        // Both bounds belong to the picture: columns 10 to 12 make a width of 3.
        Picture cut(right - left + 1, bottom - top + 1);
        for (int y = top; y <= bottom; ++y)
            for (int x = left; x <= right; ++x)
                cut.Set(x - left, y - top, painted.Get(x, y));
        const std::string sprite = chunk.Name + part;
        sheet.Add({sprite, std::move(cut)});
        // The row below the lowest drawn one, less the headroom, is the sprite's lower edge in the
        // view; if it equals Ground, y is 0. The overhang is a margin that the painting has on its
        // left, so it comes off x.
        chunk.Renderers.push_back({sprite, float(left - overhang), float(Ground - (bottom + 1 - Headroom)), layer, order});
    }

    void Add(Chunk& chunk, const StreetMark& mark)
    {
        // Stays empty for a mark without a picture, and its trigger then names no sprite. A mark
        // without a type is a picture alone.
        std::string sprite;
        if (mark.Image.Width) {
            sprite = fmt::format("{}_Mark_{}", chunk.Name, chunk.Renderers.size());
            sheet.Add({sprite, mark.Image});
            chunk.Renderers.push_back({sprite, float(mark.Left), float(Ground - mark.Top - mark.Image.Height), "Midground", mark.Order});
        }
        if (!mark.Type.empty())
            chunk.Triggers.push_back({mark.Type, float(mark.X), float(Ground - mark.Y), sprite});
    }

    void Add(Chunk& chunk, Actor actor, const std::vector<Picture>& pictures)
    {
        // The names' count grows with each picture and so numbers them from 0. They have to be
        // complete before the actor moves into the chunk.
        for (const Picture& picture : pictures) {
            actor.Sprites.push_back(fmt::format("{}_{}_{}", chunk.Name, actor.Type.substr(4), actor.Sprites.size()));
            sheet.Add({actor.Sprites.back(), picture});
        }
        chunk.Actors.push_back(std::move(actor));
    }

    // All frames are cut to one size and share their place.
    void Add(Chunk& chunk, const StreetMover& mover)
    {
        const std::string clip = fmt::format("{}_Clip_{}", chunk.Name, chunk.Renderers.size());
        std::string text = fmt::format("{{\"Name\": \"{}\", \"Flags\": \"Loop\", \"Frames\": [", clip);
        float start = 0;
        std::string still;
        int height = 0;
        for (size_t i = 0; i < mover.Frames.size(); ++i) {
            std::string sprite, texture;
            // A frame without a picture still takes its time in the clip, but names no texture. If
            // it is the first one, the renderer has no sprite of its own, just the clip.
            if (mover.Frames[i].Width) {
                sprite = fmt::format("{}_{}", clip, i);
                texture = fmt::format("{}/{}", name, sprite);
                height = mover.Frames[i].Height;
                sheet.Add({sprite, mover.Frames[i]});
                if (i == 0)
                    still = sprite;
            }
            text += fmt::format("{}\n   {{", i ? "," : "");
            if (!sprite.empty())
                text += fmt::format("\"Texture\": \"{}\", \"Name\": \"{}\", ", texture, sprite);
            // Holds needs a time for each frame. Holds of 0.2 and 0.3 give starts of 0.000 and
            // 0.200.
            text += fmt::format("\"StartTime\": {:.3f}, \"HoldTime\": {:.3f}}}", start, mover.Holds[i]);
            start += mover.Holds[i];
        }
        clips += (clips.empty() ? "\n  " : ",\n  ") + text + "]}";
        chunk.Renderers.push_back({still, float(mover.X), float(Ground - mover.Y - height), mover.Layer, mover.Order, clip});
    }

    void Write(const std::filesystem::path& folder, const std::string& chunks)
    {
        // The clips call their textures name/sprite, so the sheet has to go by the same name.
        sheet.Write(folder, name);
        std::ofstream(folder / (name + ".chunks.json")) << chunks;
        if (!clips.empty())
            std::ofstream(folder / (name + "_Animations.data.json")) << "{\"Type\": \"ZintAnimStorage\", \"Clips\": [" << clips << "\n]}\n";
    }

private:
    std::string name;
    std::string clips;
    Sheet sheet;
};

void PaintFront(StreetBook& book, Chunk& chunk, const StreetColours& colours)
{
    StreetPainter painter(colours, chunk.Width, chunk.Source["seed"].as<int>(1));
    int x = 0;
    for (const YAML::Node& part : chunk.Source["row"]) {
        const int width = part["width"].as<int>();
        if (part["alley"])
            painter.Alley(x, width, part);
        else if (part["court"])
            painter.Court(x, width, part);
        else
            painter.House(x, width, part);
        x += width;
    }
    // The parts stand side by side without gaps and have to fill the chunk exactly: 120 and 200
    // suit a width of 320. Otherwise the run stops before the book gets anything from this front.
    if (x != chunk.Width)
        throw std::runtime_error(fmt::format("{}: the houses are {} wide, the chunk {}", chunk.Name, x, chunk.Width));
    for (const YAML::Node& sign : chunk.Source["blades"])
        painter.Blade(sign);
    for (const YAML::Node& thing : chunk.Source["things"])
        painter.Thing(thing);
    const StreetFront front = painter.Finish();
    book.Add(chunk, "_Walls", front.Walls, "Background_1", 0);
    book.Add(chunk, "_Things", front.Things, "Midground", 10, Overhang);
    // Movers come before marks; swapping the loops would change the numbers in their names.
    for (const StreetMover& mover : front.Movers)
        book.Add(chunk, mover);
    for (const StreetMark& mark : front.Marks)
        book.Add(chunk, mark);
}

void AddTraffic(StreetBook& book, Chunk& chunk, const StreetColours& colours)
{
    // The key's presence counts, not its value: "cars: false" brings cars, too. They stand at the
    // chunk's right edge, level with the bottom of the room painted below the view.
    if (chunk.Source["cars"])
        book.Add(chunk, {"ZintCar", float(chunk.Width), float(Ground - ViewHeight - Footroom), "Foreground", 10},
            {PaintCar(colours, "red", false), PaintCar(colours, "gold", true), PaintCar(colours, "teal", false), PaintCar(colours, "slate", false)});
    // The place is a pair: x, and a row that counts downwards.
    if (const YAML::Node blimp = chunk.Source["blimp"])
        book.Add(chunk, {"ZintCrane", blimp[0].as<float>(), float(Ground - blimp[1].as<int>()), "Background_4", 5}, {PaintBlimp(colours)});
}

std::string Describe(const Chunk& chunk)
{
    std::string text = fmt::format("{{\"name\": \"{}\", \"width\": {}, \"renderers\": [", chunk.Name, chunk.Width);
    for (size_t i = 0; i < chunk.Renderers.size(); ++i) {
        const Renderer& r = chunk.Renderers[i];
        text += fmt::format("{}{{\"sprite\": \"{}\", \"x\": {}, \"y\": {}, \"layer\": \"{}\", \"order\": {}, \"clip\": \"{}\"}}",
            i ? ", " : "", r.Sprite, r.X, r.Y, r.Layer, r.Order, r.Clip);
    }
    text += "], \"triggers\": [";
    for (size_t i = 0; i < chunk.Triggers.size(); ++i) {
        const Trigger& t = chunk.Triggers[i];
        text += fmt::format("{}{{\"type\": \"{}\", \"x\": {}, \"y\": {}, \"sprite\": \"{}\"}}", i ? ", " : "", t.Type, t.X, t.Y, t.Sprite);
    }
    text += "], \"actors\": [";
    for (size_t i = 0; i < chunk.Actors.size(); ++i) {
        const Actor& a = chunk.Actors[i];
        // The join puts the quotes and commas between the names, the format those around them: a
        // and b become ["a", "b"].
        text += fmt::format("{}{{\"type\": \"{}\", \"x\": {}, \"y\": {}, \"layer\": \"{}\", \"order\": {}, \"sprites\": [\"{}\"]}}", i ? ", " : "", a.Type,
            a.X, a.Y, a.Layer, a.Order, fmt::join(a.Sprites, "\", \""));
    }
    return text + "]}";
}

}

void ForgeStreet(const std::filesystem::path& source, const std::filesystem::path& folder)
{
    const YAML::Node street = YAML::LoadFile(source.string());
    const Palette palette = Palette::Load(FindPalette(source));
    const StreetColours colours(palette);
    const std::string name = street["street"].as<std::string>();
    StreetBook book(name + "_Street");

    std::string text = "{\"layers\": [";
    for (int layer = 0; layer < 6; ++layer) {
        text += layer ? ",\n [" : "\n [";
        bool first = true;
        int number = 0;
        for (const YAML::Node& node : street["layers"][layer]) {
            static const char* kinds[] = {"Fore", "Front", "Floor", "Back", "Skyline", "Sky"};
            // Numbers start at 0 in each layer. The chunk keeps its node because PaintFront and
            // AddTraffic read more from it.
            Chunk chunk{fmt::format("{}_{}_{}", name, kinds[layer], number++), node["width"].as<int>(ViewWidth), {}, {}, {}, node};
            switch (layer) {
            case 0: book.Add(chunk, "", PaintForeground(colours, chunk.Width, node), "Foreground", 0); break;
            case 1: PaintFront(book, chunk, colours); break;
            case 2: book.Add(chunk, "", PaintFloor(colours, chunk.Width, node), "Midground", 0); break;
            case 3: book.Add(chunk, "", PaintBackRow(colours, chunk.Width, node), "Background_3", 0); break;
            case 4: book.Add(chunk, "", PaintSkyline(colours, chunk.Width, node), "Background_4", 10); break;
            case 5: book.Add(chunk, "", PaintSky(colours, chunk.Width, node), "Background_4", 0); break;
            }
            // Has to come before Describe, or the actors would be missing from the text.
            AddTraffic(book, chunk, colours);
            text += (first ? "\n  " : ",\n  ") + Describe(chunk);
            first = false;
        }
        text += "]";
    }
    book.Write(folder, text + "]}\n");
}
