/*
 * Draws the pictures described in a YAML source, packs them into a sheet and writes animation
 * clips that refer to its sprites. Each picture is drawn frame by frame with a pen and may use
 * pictures drawn before it. With palettes, all pictures are drawn again for every row, and the
 * sheet then holds indices instead of colours. Clips come last, because they need the frame counts
 * and the final name of the sheet.
 */
#include "Forge.h"
#include "PixelMapsPen.h"
#include "Sheet.h"

#include <fmt/format.h>
#include <yaml-cpp/yaml.h>

#include <algorithm>
#include <fstream>

using namespace Forge;

namespace {

// All frames of one picture, in one colouring.
struct Drawn {
    std::vector<Picture> Frames;
    // In pixels from the bottom left.
    float PivotX = 0, PivotY = 0;
    int Border[4] = {0, 0, 0, 0};
    // Written as a file of its own and kept out of the sheet.
    bool IsAlone = false;
};

// Holds all pictures of a source in one colouring. The map finds them by name, while order keeps
// the sequence in which they were drawn, which is also the sequence in the sheet. The palette is
// held by reference and must outlive the object.
class PixelMapsSheet {
public:
    PixelMapsSheet(const YAML::Node& source, const Palette& palette, const PixelMapsPen::Renames& row = {})
        : palette(palette)
    {
        // Must be filled before the pictures, whose letters are looked up in it. Only the first
        // character of a key counts.
        for (const auto& letter : source["legend"])
            legend[letter.first.as<std::string>().at(0)] = letter.second.as<std::string>();
        for (const auto& picture : source["pictures"]) {
            Paint(picture.first.as<std::string>(), picture.second, row);
            // A variant is the same description drawn under its own name with its own renames. It
            // follows its picture, so pictures further down can use both.
            for (const auto& variant : picture.second["variants"])
                Paint(variant.first.as<std::string>(), picture.second, variant.second.as<PixelMapsPen::Renames>());
        }
    }

    bool HasSprites() const
    {
        return std::any_of(drawn.begin(), drawn.end(), [](const auto& entry) { return !entry.second.IsAlone; });
    }

    // Pictures that are textures of their own: "alone: true".
    void WriteAlone(const std::filesystem::path& folder) const
    {
        for (const std::string& name : order)
            if (const Drawn& picture = drawn.at(name); picture.IsAlone)
                picture.Frames[0].WritePng(folder / (name + ".png"));
    }

    // Every pixel's colours in all palette rows; together they are one entry of the palette.
    // The rows are the same pictures, drawn in other materials.
    Sheet PackLookup(const std::vector<PixelMapsSheet>& rows, const std::filesystem::path& paletteFile) const
    {
        // The key lists a pixel's colour in each row. Red in both of two rows and red in one but
        // blue in the other are two entries, although the first row shows the same red.
        std::map<std::vector<uint32_t>, uint8_t> entries;
        std::vector<std::vector<Pixel>> palettes(rows.size());
        Sheet sheet = Pack([&](const std::string& name, size_t frame) {
            // The first row gives the shape, so there must be at least one row, and all must hold
            // the same names, frames and sizes. That holds as long as they are built from the same
            // source.
            const Picture& shape = rows[0].drawn.at(name).Frames[frame];
            Picture indices(shape.Width, shape.Height);
            for (int y = 0; y < shape.Height; ++y)
                for (int x = 0; x < shape.Width; ++x) {
                    // Pixels less than half opaque keep this mark. The index travels in the alpha
                    // channel; the colour channels stay zero.
                    indices.Set(x, y, {0, 0, 0, Sheet::ClearIndex});
                    if (shape.Get(x, y).a < 128)
                        continue;
                    std::vector<uint32_t> colours;
                    for (const PixelMapsSheet& row : rows) {
                        const Pixel pixel = row.drawn.at(name).Frames[frame].Get(x, y);
                        colours.push_back(pixel.r << 16 | pixel.g << 8 | pixel.b);
                    }
                    // The size is read before the insertion, so the first new combination gets 0,
                    // the next 1 and so on. A known combination returns its old index.
                    const auto [entry, isNew] = entries.try_emplace(colours, uint8_t(entries.size()));
                    // Entries must stay below ClearIndex, or a colour could not be told from an
                    // empty pixel.
                    if (isNew && entries.size() > Sheet::ClearIndex)
                        throw std::runtime_error("more than 255 colours in one palette");
                    // Every row grows by one colour at once, so that column n of the palette
                    // belongs to index n in all rows.
                    for (size_t row = 0; isNew && row < rows.size(); ++row)
                        palettes[row].push_back(
                            {uint8_t(colours[row] >> 16), uint8_t(colours[row] >> 8), uint8_t(colours[row]), 255});
                    indices.Set(x, y, {0, 0, 0, entry->second});
                }
            return indices;
        });
        sheet.Lookup = true;
        // One column for each entry and one line for each row, so switching the line recolours the
        // whole sheet.
        Picture palette(int(entries.size()), int(rows.size()));
        for (int y = 0; y < palette.Height; ++y)
            for (int x = 0; x < palette.Width; ++x)
                palette.Set(x, y, palettes[y][x]);
        palette.WritePng(paletteFile);
        return sheet;
    }

    Sheet Pack() const
    {
        return Pack([this](const std::string& name, size_t frame) { return drawn.at(name).Frames[frame]; });
    }

    // Returns 0 for an unknown name instead of throwing; SpritesOf uses this to tell pictures from
    // single frames.
    size_t FrameCount(const std::string& name) const
    {
        const auto found = drawn.find(name);
        return found == drawn.end() ? 0 : found->second.Frames.size();
    }

    // A picture with three frames gives Walk_0 to Walk_2, while one with a single frame keeps its
    // plain name.
    std::string FrameName(const std::string& name, size_t frame) const
    {
        return FrameCount(name) > 1 ? fmt::format("{}_{}", name, frame) : name;
    }

private:
    // Pictures whose names begin with "_" are only used by others.
    template <class F> Sheet Pack(F&& image) const
    {
        // Image supplies the pixels of a frame, so the same loop serves plain sheets and lookup
        // sheets, with equal names, order, pivots and borders.
        Sheet sheet;
        for (const std::string& name : order) {
            const Drawn& picture = drawn.at(name);
            for (size_t frame = 0; name[0] != '_' && !picture.IsAlone && frame < picture.Frames.size(); ++frame) {
                Sheet::Sprite sprite{FrameName(name, frame), image(name, frame), picture.PivotX, picture.PivotY};
                std::copy_n(picture.Border, 4, sprite.Border);
                sheet.Add(std::move(sprite));
            }
        }
        return sheet;
    }

    // Draws all frames of one picture. It is stored only when complete, so a picture cannot use
    // itself, and a failure leaves no half-drawn entry behind.
    void Paint(const std::string& name, const YAML::Node& node, const PixelMapsPen::Renames& renames)
    {
        // Variants share the names with pictures. A second entry would also put the name into
        // order twice.
        if (drawn.contains(name))
            throw std::runtime_error("\"" + name + "\" is drawn twice");
        try {
            Drawn result;
            const std::string letters = node["map"].as<std::string>("");
            int width = 0, height = 0;
            if (node["size"]) {
                width = node["size"][0].as<int>();
                height = node["size"][1].as<int>();
            } else
                for (size_t start = 0; start < letters.size(); ++height) {
                    // Without a size, the letters give it: lines of 2 and 4 letters make a picture
                    // 4 wide and 2 high. A line break at the end adds no row, as start then
                    // reaches the size and the loop ends.
                    const size_t end = std::min(letters.find('\n', start), letters.size());
                    width = std::max(width, int(end - start));
                    start = end + 1;
                }
            const int frames = node["frames"].as<int>(1);
            for (int frame = 0; frame < frames; ++frame) {
                PixelMapsPen pen(
                    palette, width, height, frame, frames, renames, [this](const std::string& other) -> const Picture& {
                        const auto found = drawn.find(other);
                        if (found == drawn.end())
                            throw std::runtime_error("\"" + other + "\" is not drawn above this picture");
                        // Others are used by their first frame. The reference stays valid, since
                        // entries of a std::map do not move when more are added.
                        return found->second.Frames[0];
                    });
                // Each step paints over the one before: first "draw", then the letters, then
                // "then". The outline comes last, so that it surrounds all of them.
                pen.Draw(node["draw"].as<std::string>(""));
                if (!letters.empty())
                    pen.Letters(letters, legend);
                pen.Draw(node["then"].as<std::string>(""));
                // Without an entry the colour called "outline" is used; "none" leaves the edge
                // away.
                if (const std::string edge = node["outline"].as<std::string>("outline"); edge != "none")
                    pen.Outline(edge);
                result.Frames.push_back(std::move(pen.Result()));
            }
            result.IsAlone = node["alone"].as<bool>(false);
            Place(result, node, width, height);
            drawn[name] = std::move(result);
            order.push_back(name);
        } catch (const std::exception& error) {
            // Adds the picture's name, so that the message tells where in the source to look.
            throw std::runtime_error(name + ": " + error.what());
        }
    }

    // Reads pivot and border. Without a pivot the centre is used; "foot" keeps the middle in x and
    // moves y to the lower edge.
    static void Place(Drawn& picture, const YAML::Node& node, int width, int height)
    {
        picture.PivotX = width / 2.f;
        picture.PivotY = height / 2.f;
        if (const YAML::Node pivot = node["pivot"]; pivot && pivot.IsSequence()) {
            picture.PivotX = pivot[0].as<float>();
            picture.PivotY = pivot[1].as<float>();
        } else if (pivot && pivot.as<std::string>() == "foot")
            picture.PivotY = 0;
        else if (pivot)
            throw std::runtime_error("a pivot is \"foot\" or [x, y], from the bottom left");
        // A single number stands for all four sides; a list must name each of them.
        for (int side = 0; node["border"] && side < 4; ++side)
            picture.Border[side] = node["border"].IsSequence() ? node["border"][side].as<int>() : node["border"].as<int>();
    }

    const Palette& palette;
    std::map<char, std::string> legend;
    std::map<std::string, Drawn> drawn;
    std::vector<std::string> order;
};

// The sprites of a clip, as "sheet/sprite". A picture stands for all its frames, "Name_3" for one of them,
// "Sheet/Name*6" for six frames of a picture in another sheet.
std::vector<std::string> SpritesOf(const std::string& picture, const PixelMapsSheet& pictures, const std::string& sheet)
{
    std::vector<std::string> sprites;
    // The frames of another sheet are not known here, so the text before the star is taken as it
    // stands: "Sheet/Name*2" gives "Sheet/Name_0" and "Sheet/Name_1".
    if (const size_t star = picture.find('*'); star != std::string::npos) {
        for (int frame = 0; frame < std::stoi(picture.substr(star + 1)); ++frame)
            sprites.push_back(fmt::format("{}_{}", picture.substr(0, star), frame));
        return sprites;
    }
    const size_t count = pictures.FrameCount(picture);
    for (size_t frame = 0; frame < count; ++frame)
        sprites.push_back(sheet + "/" + pictures.FrameName(picture, frame));
    // No picture has this name. It may still be one frame, such as "Walk_2", if the part before
    // the last "_" is a picture; the number itself is not checked. A name with "/" points to
    // another sheet and passes as it is.
    if (!count) {
        const size_t line = picture.rfind('_');
        if (picture.find('/') == std::string::npos
            && (line == std::string::npos || !pictures.FrameCount(picture.substr(0, line))))
            throw std::runtime_error("no picture is called \"" + picture + "\"");
        sprites.push_back(picture.find('/') == std::string::npos ? sheet + "/" + picture : picture);
    }
    return sprites;
}

// Writes one clip as a JSON object, with the start time of each frame summed up from the hold
// times before it.
std::string DescribeClip(
    const std::string& name, const YAML::Node& clip, const PixelMapsSheet& pictures, const std::string& sheet)
{
    std::vector<std::string> sprites;
    // A clip without "of" shows the picture of its own name.
    const YAML::Node of = clip["of"] ? clip["of"] : YAML::Node(name);
    for (size_t i = 0; i < (of.IsSequence() ? of.size() : 1); ++i) {
        const auto more = SpritesOf(of.IsSequence() ? of[i].as<std::string>() : of.as<std::string>(), pictures, sheet);
        sprites.insert(sprites.end(), more.begin(), more.end());
    }
    if (clip["reverse"].as<bool>(false))
        std::reverse(sprites.begin(), sprites.end());
    const float hold = 1 / clip["fps"].as<float>(20);
    // Both count from 0 in the final, possibly reversed order. The default of -1 matches no frame,
    // and if both name the same frame, it becomes the HitFrame.
    const int hit = clip["hit"].as<int>(-1), end = clip["switch"].as<int>(-1);
    std::string text = fmt::format("{{\"Name\": \"{}\"", name);
    if (clip["tag"])
        text += fmt::format(", \"Tag\": \"{}\"", clip["tag"].as<std::string>());
    if (clip["loop"].as<bool>(false))
        text += ", \"Flags\": \"Loop\"";
    text += ", \"Frames\": [";
    float start = 0;
    for (size_t i = 0; i < sprites.size(); ++i) {
        // Either a list with one time for each sprite, also in the final order, or the same time
        // for all: 0.05 seconds at the default of 20 frames per second.
        const float time = clip["holds"] ? clip["holds"][i].as<float>() : hold;
        text += fmt::format("{}\n   {{\"Texture\": \"{}\", \"Name\": \"{}\", \"StartTime\": {:.4f}, \"HoldTime\": {:.4f}",
            i ? "," : "", sprites[i], sprites[i].substr(sprites[i].find('/') + 1), start, time);
        if (int(i) == hit || int(i) == end)
            text += fmt::format(", \"Flags\": \"{}\"", int(i) == hit ? "HitFrame" : "SwitchFrame");
        text += "}";
        start += time;
    }
    return text + "]}";
}

}

// Writes into the folder the sheet, its palette if there is one, the pictures that stand alone and
// one data file for each storage. Errors are thrown to the caller, and files written before them
// stay.
void ForgePixelMaps(const std::filesystem::path& source, const std::filesystem::path& folder)
{
    const YAML::Node file = YAML::LoadFile(source.string());
    const Palette palette = Palette::Load(FindPalette(source));
    const std::string fileName = source.filename().string();
    // The default is the file name up to its first dot: "hero.pixels.yaml" gives "hero".
    std::string name = file["sheet"].as<std::string>(fileName.substr(0, fileName.find('.')));

    // Needed with palettes too: it names and orders the sprites of the lookup sheet, holds the
    // pictures that stand alone and tells the clips their frame counts.
    const PixelMapsSheet pictures(file, palette);
    if (const YAML::Node palettes = file["palettes"]) {
        std::vector<PixelMapsSheet> rows;
        for (const YAML::Node& row : palettes)
            rows.emplace_back(file, palette, row.as<PixelMapsPen::Renames>());
        Sheet sheet = pictures.PackLookup(rows, folder / (name + "_Sheet_Pallete.png"));
        // Changed before the clips are described, so that their sprites point to the lookup sheet.
        name += "_Sheet_Lookup";
        sheet.Write(folder, name);
    } else if (pictures.HasSprites())
        pictures.Pack().Write(folder, name);
    pictures.WriteAlone(folder);

    for (const auto& storage : file["storages"]) {
        std::string text = "{\"Type\": \"ZintAnimStorage\", \"Clips\": [";
        bool first = true;
        for (const auto& clip : storage.second) {
            try {
                text += (first ? "\n  " : ",\n  ") + DescribeClip(clip.first.as<std::string>(), clip.second, pictures, name);
            } catch (const std::exception& error) {
                throw std::runtime_error("clip " + clip.first.as<std::string>() + ": " + error.what());
            }
            first = false;
        }
        // Opened only after all clips of the storage were described, so a faulty clip does not
        // leave half a file.
        std::ofstream(folder / (storage.first.as<std::string>() + ".data.json")) << text << "\n]}\n";
    }
}
