#include "PixelMapsSheet.h"

#include <fmt/format.h>

#include <algorithm>

using namespace Forge;

PixelMapsSheet::PixelMapsSheet(const YAML::Node& source, const Palette& palette, const PixelMapsPen::Renames& row)
    : palette(palette)
{
    for (const auto& letter : source["legend"])
        legend[letter.first.as<std::string>().at(0)] = letter.second.as<std::string>();
    for (const auto& picture : source["pictures"]) {
        Paint(picture.first.as<std::string>(), picture.second, row);
        for (const auto& variant : picture.second["variants"])
            Paint(variant.first.as<std::string>(), picture.second, variant.second.as<PixelMapsPen::Renames>());
    }
}

const Picture* PixelMapsSheet::Find(const std::string& name, size_t frame) const
{
    const auto found = drawn.find(name);
    return found == drawn.end() ? nullptr : &found->second.Frames[frame];
}

size_t PixelMapsSheet::FrameCount(const std::string& name) const
{
    const auto found = drawn.find(name);
    return found == drawn.end() ? 0 : found->second.Frames.size();
}

std::string PixelMapsSheet::FrameName(const std::string& name, size_t frame) const
{
    return FrameCount(name) > 1 ? fmt::format("{}_{}", name, frame) : name;
}

bool PixelMapsSheet::HasSprites() const
{
    return std::any_of(drawn.begin(), drawn.end(), [](const auto& entry) { return !entry.second.IsAlone; });
}

Sheet PixelMapsSheet::Pack() const
{
    return Pack([this](const std::string& name, size_t frame) { return drawn.at(name).Frames[frame]; });
}

// Leaves out pictures whose names begin with "_": they are only parts of others.
Sheet PixelMapsSheet::Pack(const Image& image) const
{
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

Sheet PixelMapsSheet::PackLookup(const std::vector<PixelMapsSheet>& rows, const std::filesystem::path& paletteFile) const
{
    std::map<std::vector<uint32_t>, uint8_t> entries;
    std::vector<std::vector<Pixel>> palettes(rows.size());
    Sheet sheet = Pack([&](const std::string& name, size_t frame) {
        const Picture& shape = rows[0].drawn.at(name).Frames[frame];
        Picture indices(shape.Width, shape.Height);
        for (int y = 0; y < shape.Height; ++y)
            for (int x = 0; x < shape.Width; ++x) {
                indices.Set(x, y, {0, 0, 0, Sheet::ClearIndex});
                if (shape.Get(x, y).a < 128)
                    continue;
                std::vector<uint32_t> colours;
                for (const PixelMapsSheet& row : rows) {
                    const Pixel pixel = row.drawn.at(name).Frames[frame].Get(x, y);
                    colours.push_back(pixel.r << 16 | pixel.g << 8 | pixel.b);
                }
                const auto [entry, isNew] = entries.try_emplace(colours, uint8_t(entries.size()));
                if (isNew && entries.size() > Sheet::ClearIndex)
                    throw std::runtime_error("more than 255 colours in one palette");
                for (size_t row = 0; isNew && row < rows.size(); ++row)
                    palettes[row].push_back(
                        {uint8_t(colours[row] >> 16), uint8_t(colours[row] >> 8), uint8_t(colours[row]), 255});
                indices.Set(x, y, {0, 0, 0, entry->second});
            }
        return indices;
    });
    sheet.Lookup = true;
    Picture palette(int(entries.size()), int(rows.size()));
    for (int y = 0; y < palette.Height; ++y)
        for (int x = 0; x < palette.Width; ++x)
            palette.Set(x, y, palettes[y][x]);
    palette.WritePng(paletteFile);
    return sheet;
}

void PixelMapsSheet::WriteAlone(const std::filesystem::path& folder) const
{
    for (const std::string& name : order)
        if (const Drawn& picture = drawn.at(name); picture.IsAlone)
            picture.Frames[0].Enlarged(picture.Factor).WritePng(folder / (name + ".png"));
}

void PixelMapsSheet::Paint(const std::string& name, const YAML::Node& node, const PixelMapsPen::Renames& renames)
{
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
                const size_t end = std::min(letters.find('\n', start), letters.size());
                width = std::max(width, int(end - start));
                start = end + 1;
            }
        const int frames = node["frames"].as<int>(1);
        for (int frame = 0; frame < frames; ++frame) {
            PixelMapsPen pen(palette, width, height, frame, frames, renames, [this](const std::string& other) -> const Picture& {
                const auto found = drawn.find(other);
                if (found == drawn.end())
                    throw std::runtime_error("\"" + other + "\" is not drawn above this picture");
                return found->second.Frames[0];
            });
            if (const YAML::Node origin = node["origin"])
                pen.MoveOrigin(origin[0].as<int>(), origin[1].as<int>());
            pen.Draw(node["draw"].as<std::string>(""));
            if (!letters.empty())
                pen.Letters(letters, legend);
            pen.Draw(node["then"].as<std::string>(""));
            if (const std::string edge = node["outline"].as<std::string>("outline"); edge != "none")
                pen.Outline(edge);
            result.Frames.push_back(std::move(pen.Result()));
        }
        result.IsAlone = node["alone"].as<bool>(false);
        result.Factor = node["enlarged"].as<int>(1);
        Place(result, node, width, height);
        drawn[name] = std::move(result);
        order.push_back(name);
    } catch (const std::exception& error) {
        throw std::runtime_error(name + ": " + error.what());
    }
}

void PixelMapsSheet::Place(Drawn& picture, const YAML::Node& node, int width, int height)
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
    for (int side = 0; node["border"] && side < 4; ++side)
        picture.Border[side] = node["border"].IsSequence() ? node["border"][side].as<int>() : node["border"].as<int>();
}
