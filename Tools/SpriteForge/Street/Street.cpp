/*
 * Builds a street's sprite sheet, template and animation clips from its YAML file and two kits of
 * things and pieces. LoadStreet first completes a street that is "like" another; ForgeStreet then
 * joins colours, pictures and pieces in one theme and goes through the layers from front to back.
 * Each chunk is made by the StreetBook, painted, and given its parts, while the sprites go to the
 * book's one sheet. Fronts are changed in their YAML nodes before PaintFront reads them. The book
 * writes its files once, after the last chunk.
 */
#include "../../WriteText.h"
#include "Forge.h"
#include "Sheet.h"
#include "StreetParts.h"
#include "StreetTemplates.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <utility>

using namespace Forge;
using namespace StreetLine;

namespace {

enum Layer { Fore, Front, Floor, Back, Skyline, Sky, LayerCount }; // from front to back, as a street's file lists them
// Layer's values index these names, the book's lists and the "layers" of a street's file, so a new
// order has to reach all of them.
constexpr const char* LayerNames[LayerCount] = {"Fore", "Front", "Floor", "Back", "Skyline", "Sky"};

// Collects the pictures, clips and chunks of one street, and writes them all.
class StreetBook {
public:
    explicit StreetBook(const std::string& street)
        : street(street)
        , sheetName(street + "_Street")
        , layers(LayerCount)
    {
    }

    // The reference points into the layer's vector, and adding another chunk to that layer can
    // move it. ForgeStreet therefore finishes a chunk before it asks for the next.
    StreetChunk& AddChunk(int layer, int width)
    {
        const int index = int(layers[layer].size());
        return layers[layer].emplace_back(StreetChunk{fmt::format("{}_{}_{}", street, LayerNames[layer], index), index, width});
    }

    // Pictures are painted with room around the view; the sprite keeps only what is drawn.
    void AddPainting(StreetChunk& chunk, const std::string& part, const Picture& painted, const std::string& layer, int order,
        int overhang = 0)
    {
        // The bounds start inside out, so that the first drawn pixel sets all four. A right of -1
        // afterwards means an empty painting, which adds no part.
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
        Picture cut(right - left + 1, bottom - top + 1);
        for (int y = top; y <= bottom; ++y)
            for (int x = left; x <= right; ++x)
                cut.Set(x - left, y - top, painted.Get(x, y));
        // With no pivot given, x and y are the sprite's lower left corner. The row below the
        // lowest drawn one, less the headroom, is its lower edge in the view; Ground less that is
        // its height above the ground line.
        chunk.Parts.push_back({part, float(left - overhang), float(Ground - (bottom + 1 - Headroom)),
            AddSprite(chunk, part, std::move(cut)), layer, order});
    }

    // The object stands at the point itself, whatever picture it shows.
    void AddMark(StreetChunk& chunk, const StreetMark& mark)
    {
        StreetPart part{mark.Name, float(mark.X), float(Ground - mark.Y)};
        part.Trigger = mark.Trigger;
        if (mark.Image.Width) {
            // The pivot is the mark's point, measured from the picture's lower left corner. For a
            // point at 100, 150 and a picture 24 high with its left at 90 and its top at 130, it
            // is 10, 4. Without a picture the mark still becomes a part, but gets no sprite.
            part.Sprite = AddSprite(chunk, mark.Name, mark.Image, mark.X - mark.Left, mark.Top + mark.Image.Height - mark.Y);
            part.Layer = "Midground";
            part.Order = mark.Order;
        }
        chunk.Parts.push_back(std::move(part));
    }

    // Needs at least one picture, since the first becomes the part's own sprite. The count of
    // sprites numbers them from 0, as in "Car_0".
    void AddActor(StreetChunk& chunk, StreetPart part, const std::vector<Picture>& pictures)
    {
        for (const Picture& picture : pictures)
            part.Sprites.push_back(AddSprite(chunk, fmt::format("{}_{}", part.Name, part.Sprites.size()), picture));
        part.Sprite = part.Sprites[0];
        chunk.Parts.push_back(std::move(part));
    }

    void AddMover(StreetChunk& chunk, const StreetMover& mover)
    {
        // The count of parts makes the name unique in the chunk, as each mover adds a part itself.
        const std::string part = fmt::format("Moving_{}", chunk.Parts.size()), clip = chunk.Name + "_" + part;
        // The height stays 0 until a frame with a picture sets it. Each such frame sets it anew,
        // so frames of different heights would leave that of the last one.
        StreetPart object{part, float(mover.X), 0, "", mover.Layer, mover.Order, clip};
        std::string frames;
        float start = 0;
        for (size_t i = 0; i < mover.Frames.size(); ++i) {
            frames += i ? ",\n   {" : "\n   {";
            // An empty frame gets its times but no texture. If the first frame is empty, the part
            // has a clip and no sprite.
            if (const Picture& picture = mover.Frames[i]; picture.Width) {
                const std::string sprite = AddSprite(chunk, fmt::format("{}_{}", part, i), picture);
                frames += fmt::format("\"Texture\": \"{}/{}\", \"Name\": \"{}\", ", sheetName, sprite, sprite);
                object.Y = float(Ground - mover.Y - picture.Height);
                if (i == 0)
                    object.Sprite = sprite;
            }
            // Starts are the sum of the holds before: 0.2 and 0.3 give 0.000 and 0.200. Holds
            // needs a time for each frame.
            frames += fmt::format("\"StartTime\": {:.3f}, \"HoldTime\": {:.3f}}}", start, mover.Holds[i]);
            start += mover.Holds[i];
        }
        clips += fmt::format(
            "{}\n {{\"Name\": \"{}\", \"Flags\": \"Loop\", \"Frames\": [{}]}}", clips.empty() ? "" : ",", clip, frames);
        chunk.Parts.push_back(std::move(object));
    }

    void Write(const std::filesystem::path& folder)
    {
        // The template is told this name and the clips are saved under it, so both have to take it
        // from here. The file is written even if nothing moves, with an empty list.
        const std::string animations = sheetName + "_Animations";
        sheet.Write(folder, sheetName);
        WriteText(folder / (sheetName + ".template.yaml"), DescribeStreet(street, layers, animations));
        WriteText(folder / (animations + ".data.json"), "{\"Type\": \"ZintAnimStorage\", \"Clips\": [" + clips + "\n]}\n");
    }

private:
    // Puts the chunk's name before the part's, so parts need different names just within their
    // chunk. Returns the full name, by which parts and clips refer to the sprite.
    std::string AddSprite(const StreetChunk& chunk, const std::string& part, Picture picture, int pivotX = 0, int pivotY = 0)
    {
        const std::string name = chunk.Name + "_" + part;
        sheet.Add({name, std::move(picture), float(pivotX), float(pivotY)});
        return name;
    }

    std::string street, sheetName;
    std::vector<std::vector<StreetChunk>> layers;
    std::string clips;
    Sheet sheet;
};

void PaintFront(StreetBook& book, StreetChunk& chunk, const StreetTheme& theme, const YAML::Node& source)
{
    StreetPainter painter(theme, chunk.Width, source["seed"].as<int>(1));
    int x = 0;
    for (const YAML::Node& part : source["row"]) {
        const int width = part["width"].as<int>();
        // The first key that is present decides: a part with both "fence" and "alley" becomes a
        // fence. One with none of the three is a house.
        if (part["fence"])
            painter.Fence(x, width, part["fence"].as<std::string>());
        else if (part["alley"])
            painter.Gap(x, width, "Alley", part);
        else if (part["court"])
            painter.Gap(x, width, "Court", part);
        else
            painter.House(x, width, part);
        x += width;
    }
    // A front may do without a row and consist of drawings alone. If it has one, the widths have
    // to add up to the chunk's exactly.
    if (source["row"] && x != chunk.Width)
        throw std::runtime_error(fmt::format("{}: the houses are {} wide, the chunk {}", chunk.Name, x, chunk.Width));
    // "over" comes after "draw", so that a street can add to a front's own drawing; Redress puts
    // it there.
    painter.Draw(source["draw"]);
    painter.Draw(source["over"]);
    painter.DrawOnGround(source["ground"]);
    for (const YAML::Node& sign : source["blades"])
        painter.Blade(sign);
    for (const YAML::Node& thing : source["things"])
        painter.Thing(thing);
    const StreetFront front = painter.Finish();
    book.AddPainting(chunk, "Walls", front.Walls, "Background_1", 0);
    // A train between the wall and the platform needs the wall's things behind it.
    book.AddPainting(chunk, "Things", front.Things, "Midground", theme.HasTrain ? -80 : 10, Overhang);
    // Movers are numbered by the count of parts, so adding marks first would change their names.
    for (const StreetMover& mover : front.Movers)
        book.AddMover(chunk, mover);
    for (const StreetMark& mark : front.Marks)
        book.AddMark(chunk, mark);
}

void AddTraffic(StreetBook& book, StreetChunk& chunk, const StreetTheme& theme, const YAML::Node& source)
{
    // The key's presence counts, not its value: "cars: false" brings cars, too. They stand at the
    // chunk's right edge, level with the bottom of the room below the view.
    if (source["cars"]) {
        StreetPart car{"Car", float(chunk.Width), float(Ground - ViewHeight - Footroom), "", "Foreground", 10};
        car.Actor = "ZintCar";
        std::vector<Picture> kinds;
        for (const YAML::Node& kind : theme.NotesOf("Car")["kinds"])
            kinds.push_back(theme.Picture(kind.as<std::string>()));
        book.AddActor(chunk, car, kinds);
    }
    if (const YAML::Node place = source["blimp"]) {
        StreetPart blimp{"Blimp", place[0].as<float>(), float(Ground - place[1].as<int>()), "", "Background_4", 5};
        blimp.Actor = "ZintCrane";
        book.AddActor(chunk, blimp, {theme.Picture("Blimp")});
    }
}

// The train comes in behind the platform, whose edge hides its wheels. It gets the sorting order of the buffer that stands there.
void AddTrack(StreetBook& book, StreetChunk& chunk, const StreetColours& colours, int x)
{
    const int rail = Foot + 12;
    Picture buffer(12, 10);
    Brush(buffer).Rect(0, 0, 12, 10, colours("iron3"));
    // The buffer is 10 high and its top lies 10 above the rail, so it stands on the rail with its
    // pivot in the lower left corner. Its order, -50, lies between the things of a front with
    // trains at -80 and the floor at 0, all in "Midground".
    book.AddMark(chunk, {"Train", "TrainSpawn", x, rail, std::move(buffer), x, rail - 10, -50});
    book.AddMark(chunk, {"Bomb", "TrainDepart", x, Ground});
}

// Adds a street's pictures. A picture replaces an earlier one of the same name; pictures that are made from that one change, too.
void AddPictures(YAML::Node& pictures, const YAML::Node& street)
{
    for (const auto& picture : street["pictures"])
        pictures[picture.first.as<std::string>()] = picture.second;
}

// Loads a street. If it is "like" another one, it gets that street's chunks wherever it has none of its own.
YAML::Node LoadStreet(const std::filesystem::path& source)
{
    YAML::Node street = YAML::LoadFile(source.string());
    if (!street["like"])
        return street;
    // The other street lies in the same folder and may itself be "like" a third, so the chain has
    // to end in one that is not.
    const YAML::Node base = LoadStreet(source.parent_path() / (street["like"].as<std::string>() + ".street.yaml"));
    for (const auto& entry : base)
        if (const std::string key = entry.first.as<std::string>(); !street[key])
            street[key] = entry.second;
    // A street without layers has just received the whole list. This is for one with a few of its
    // own: if it lists the first two, layers 2 to 5 come from the base.
    for (int layer = 0; layer < LayerCount; ++layer)
        if (!street["layers"][layer])
            street["layers"][layer] = base["layers"][layer];
    // A YAML node is a handle, and the street may by now share the base's pictures. The copy keeps
    // AddPictures from writing to the very map it goes through. The base's pictures go in first,
    // so that the street's own replace them.
    YAML::Node pictures = YAML::Clone(base["pictures"] ? base["pictures"] : YAML::Node());
    AddPictures(pictures, street);
    street["pictures"] = pictures;
    return street;
}

// Changes a front that a street has taken from another one: other words, fewer things, more things, more lines.
void Redress(YAML::Node chunk, const YAML::Node& street, int number)
{
    // The chunk is a handle, too, so the changes reach the street's tree, where PaintFront finds
    // them. "less", "more" and "over" are looked up by the front's number. Names in "less" are
    // compared before words are exchanged, so they have to be the old ones, and a name removes all
    // things that bear it.
    if (const YAML::Node less = street["less"]; less && less[number]) {
        const auto gone = less[number].as<std::vector<std::string>>();
        YAML::Node kept(YAML::NodeType::Sequence);
        for (const YAML::Node& thing : std::as_const(chunk)["things"])
            if (std::ranges::find(gone, thing["is"].as<std::string>()) == gone.end())
                kept.push_back(thing);
        chunk["things"] = kept;
    }
    // A value has to match as a whole; lists and maps read as empty text here. Things from "more"
    // join later and keep their words.
    const auto words = street["words"].as<PixelMapsPen::Renames>(PixelMapsPen::Renames());
    for (const char* list : {"row", "blades", "things"})
        for (YAML::Node part : std::as_const(chunk)[list])
            for (auto entry : part)
                if (const auto other = words.find(entry.second.as<std::string>("")); other != words.end())
                    entry.second = other->second;
    if (const YAML::Node more = street["more"]; more && more[number])
        for (const YAML::Node& thing : more[number])
            chunk["things"].push_back(thing);
    if (const YAML::Node over = street["over"]; over && over[number])
        chunk["over"] = over[number];
}

// Returns the one of six random places that is farthest from the things that stand there already.
int FreePlace(const YAML::Node& chunk, Dice& dice)
{
    // Less than any room, so that the first offer is taken even if it has none.
    int best = 0, mostRoom = -1;
    for (int offer = 0; offer < 6; ++offer) {
        const int x = dice.Roll(16, 270);
        int room = ViewWidth;
        // Distances run from 16 right of a thing's x. With things at 40 and 200, an offer of 100
        // has a room of 44, the smaller of 44 and 116; an offer of 150 has 66 and wins. Without
        // things the first offer stays, as a tie changes nothing.
        for (const YAML::Node& thing : chunk["things"])
            room = std::min(room, std::abs(thing["x"].as<int>() + 16 - x));
        if (room > mostRoom)
            std::tie(best, mostRoom) = std::pair{x, room};
    }
    return best;
}

// Strews seasonal things such as "{Pumpkin: 2}" over a front. Their places are random, and differ from front to front.
void Strew(YAML::Node chunk, const YAML::Node& things, int number)
{
    // The seed depends on nothing but the front's number: 5, 36, 67 for the first three.
    Dice dice(uint32_t(number * 31 + 5));
    for (int i = 0; i < 8; ++i) // skips the first numbers: neighbouring seeds begin alike
        dice.Roll(0, 1);
    for (const auto& entry : things)
        for (int i = 0; i < entry.second.as<int>(); ++i) {
            YAML::Node thing;
            thing["is"] = entry.first.as<std::string>();
            thing["x"] = FreePlace(chunk, dice);
            thing["y"] = Foot + dice.Roll(4, 9);
            // Added at once, so that FreePlace keeps the next thing away from this one as well.
            chunk["things"].push_back(thing);
        }
}

}

void ForgeStreet(const std::filesystem::path& source, const std::filesystem::path& folder)
{
    const YAML::Node street = LoadStreet(source);
    const Palette palette = Palette::Load(FindPalette(source));
    const YAML::Node kit = YAML::LoadFile((source.parent_path() / "Things.kit.yaml").string()),
                     pieces = YAML::LoadFile((source.parent_path() / "Pieces.kit.yaml").string());
    // This is a handle to the kit's own pictures, so the next line adds the street's pictures to
    // the kit itself. That has to happen before the sheet and the theme are made from it.
    YAML::Node things = kit["pictures"];
    AddPictures(things, street);
    const StreetColours colours(palette, street["colours"].as<PixelMapsPen::Renames>(PixelMapsPen::Renames()));
    const PixelMapsSheet pictures(kit, palette, colours.Swaps());
    const StreetTheme theme{colours, pictures, kit["pictures"], LoadPieces(pieces), street["snow"].as<bool>(false),
        street["trains"].as<bool>(false), street["gloss"].as<float>(0), street["wet"].as<bool>(false)};
    StreetBook book(street["street"].as<std::string>());

    using Painter = Picture (*)(const StreetTheme&, int width, const YAML::Node&);
    const auto paint
        = [&](StreetChunk& chunk, const YAML::Node& node, const char* part, Painter painter, const char* layer, int order) {
              // Without a "seed" the painter is left out, and "draw" starts on a blank picture of
              // the same room. The foreground has no painter and so starts blank. What stays blank
              // adds no part.
              Picture picture = painter && node["seed"] ? painter(theme, chunk.Width, node)
                                                        : Picture(chunk.Width, Headroom + ViewHeight + Footroom);
              theme.Draw(picture, node["draw"]);
              // Comes after the drawings, so that they get snow as well; floor and sky are left
              // out.
              if (theme.IsSnowy && painter != PaintFloor && painter != PaintSky)
                  PaintSnow(picture, colours, 2);
              book.AddPainting(chunk, part, picture, layer, order);
          };
    for (int layer = 0; layer < LayerCount; ++layer)
        for (const YAML::Node& node : street["layers"][layer]) {
            StreetChunk& chunk = book.AddChunk(layer, node["width"].as<int>(ViewWidth));
            switch (layer) {
            case Fore:
                paint(chunk, node, "Things", nullptr, "Foreground", 0);
                break;
            case Front:
                // The order matters: Strew looks for room among the things that Redress has left
                // or added, and PaintFront reads the result from the same node.
                Redress(node, street, chunk.Index);
                Strew(node, street["strewn"], chunk.Index);
                PaintFront(book, chunk, theme, node);
                break;
            case Floor:
                paint(chunk, node, "Floor", PaintFloor, "Midground", 0);
                // Each floor chunk gets an entrance at x 200, while exit and track need a key that
                // holds their x.
                book.AddMark(chunk, {"Entrance", "PlayerEntrance", 200, Ground});
                if (node["exit"])
                    book.AddMark(chunk, {"Exit", "PlayerExit", node["exit"].as<int>(), Ground});
                if (node["train"])
                    AddTrack(book, chunk, colours, node["train"].as<int>());
                break;
            case Back:
                paint(chunk, node, "Houses", PaintBackRow, "Background_3", 0);
                break;
            case Skyline:
                paint(chunk, node, "Towers", PaintSkyline, "Background_4", 10);
                break;
            case Sky:
                paint(chunk, node, "Sky", PaintSky, "Background_4", 0);
                break;
            }
            // Stands outside the switch, so a chunk of any layer can have cars or a blimp.
            AddTraffic(book, chunk, theme, node);
        }
    book.Write(folder);
}
