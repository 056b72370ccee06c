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
    float PivotX = 0, PivotY = 0;
    int Border[4] = {0, 0, 0, 0};
};

class PixelMapsSheet {
public:
    PixelMapsSheet(const YAML::Node& source, const Palette& palette)
        : palette(palette)
    {
        for (const auto& letter : source["legend"])
            legend[letter.first.as<std::string>().at(0)] = letter.second.as<std::string>();
    }

    void Add(const std::string& name, const YAML::Node& node)
    {
        Paint(name, node, {});
        for (const auto& variant : node["variants"])
            Paint(variant.first.as<std::string>(), node, variant.second.as<PixelMapsPen::Renames>());
    }

    // Pictures whose names begin with "_" are only used by others.
    Sheet Pack() const
    {
        Sheet sheet;
        for (const std::string& name : order)
            if (name[0] != '_') {
                const Drawn& picture = drawn.at(name);
                for (size_t frame = 0; frame < picture.Frames.size(); ++frame) {
                    Sheet::Sprite sprite{FrameName(name, frame), picture.Frames[frame], picture.PivotX, picture.PivotY};
                    std::copy_n(picture.Border, 4, sprite.Border);
                    sheet.Add(std::move(sprite));
                }
            }
        return sheet;
    }

    size_t FrameCount(const std::string& name) const
    {
        const auto found = drawn.find(name);
        return found == drawn.end() ? 0 : found->second.Frames.size();
    }

    std::string FrameName(const std::string& name, size_t frame) const
    {
        return FrameCount(name) > 1 ? fmt::format("{}_{}", name, frame) : name;
    }

private:
    void Paint(const std::string& name, const YAML::Node& node, const PixelMapsPen::Renames& renames)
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
                pen.Draw(node["draw"].as<std::string>(""));
                if (!letters.empty())
                    pen.Letters(letters, legend);
                pen.Draw(node["then"].as<std::string>(""));
                if (const std::string edge = node["outline"].as<std::string>("outline"); edge != "none")
                    pen.Outline(edge);
                result.Frames.push_back(std::move(pen.Result()));
            }
            Place(result, node, width, height);
            drawn[name] = std::move(result);
            order.push_back(name);
        } catch (const std::exception& error) {
            throw std::runtime_error(name + ": " + error.what());
        }
    }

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
        for (int side = 0; node["border"] && side < 4; ++side)
            picture.Border[side] = node["border"].IsSequence() ? node["border"][side].as<int>() : node["border"].as<int>();
    }

    const Palette& palette;
    std::map<char, std::string> legend;
    std::map<std::string, Drawn> drawn;
    std::vector<std::string> order;
};

// "HitSpark_1: {of: Spark_White, fps: 20, tag: ..., loop: true, hit: 2}": the frames of one picture, or of several in a row.
std::string DescribeClip(const std::string& name, const YAML::Node& clip, const PixelMapsSheet& pictures, const std::string& sheet)
{
    std::vector<std::string> sprites;
    const YAML::Node of = clip["of"] ? clip["of"] : YAML::Node(name);
    for (size_t i = 0; i < (of.IsSequence() ? of.size() : 1); ++i) {
        const std::string picture = of.IsSequence() ? of[i].as<std::string>() : of.as<std::string>();
        const size_t count = pictures.FrameCount(picture);
        if (!count) { // one frame of a picture, by its number
            const size_t line = picture.rfind('_');
            if (line == std::string::npos || !pictures.FrameCount(picture.substr(0, line)))
                throw std::runtime_error("clip " + name + ": no picture is called \"" + picture + "\"");
            sprites.push_back(picture);
        }
        for (size_t frame = 0; frame < count; ++frame)
            sprites.push_back(pictures.FrameName(picture, frame));
    }
    const float hold = 1 / clip["fps"].as<float>(20);
    const int hit = clip["hit"].as<int>(-1), end = clip["switch"].as<int>(-1);
    std::string text = fmt::format("{{\"Name\": \"{}\"", name);
    if (clip["tag"])
        text += fmt::format(", \"Tag\": \"{}\"", clip["tag"].as<std::string>());
    if (clip["loop"].as<bool>(false))
        text += ", \"Flags\": \"Loop\"";
    text += ", \"Frames\": [";
    float start = 0;
    for (size_t i = 0; i < sprites.size(); ++i) {
        const float time = clip["holds"] ? clip["holds"][i].as<float>() : hold;
        text += fmt::format("{}\n   {{\"Texture\": \"{}/{}\", \"Name\": \"{}\", \"StartTime\": {:.4f}, \"HoldTime\": {:.4f}", i ? "," : "", sheet, sprites[i],
            sprites[i], start, time);
        if (int(i) == hit || int(i) == end)
            text += fmt::format(", \"Flags\": \"{}\"", int(i) == hit ? "HitFrame" : "SwitchFrame");
        text += "}";
        start += time;
    }
    return text + "]}";
}

}

void ForgePixelMaps(const std::filesystem::path& source, const std::filesystem::path& folder)
{
    const YAML::Node file = YAML::LoadFile(source.string());
    const Palette palette = Palette::Load(FindPalette(source));
    const std::string fileName = source.filename().string();
    const std::string name = file["sheet"].as<std::string>(fileName.substr(0, fileName.find('.')));

    PixelMapsSheet pictures(file, palette);
    for (const auto& picture : file["pictures"])
        pictures.Add(picture.first.as<std::string>(), picture.second);
    pictures.Pack().Write(folder, name);

    for (const auto& storage : file["storages"]) {
        std::string text = "{\"Type\": \"ZintAnimStorage\", \"Clips\": [";
        bool first = true;
        for (const auto& clip : storage.second) {
            text += (first ? "\n  " : ",\n  ") + DescribeClip(clip.first.as<std::string>(), clip.second, pictures, name);
            first = false;
        }
        std::ofstream(folder / (storage.first.as<std::string>() + ".data.json")) << text << "\n]}\n";
    }
}
