/*
 * Turns a YAML file of pixel pictures into sprite sheets and, for each entry under `storages`, a
 * JSON file of animation clips. ForgePixelMaps writes the sheets first and settles the sheet's
 * final name, because the clips refer to their sprites by it. DescribeClip then builds the text of
 * one clip and asks SpritesOf which sprites its words stand for. An error in a clip is thrown on
 * with the clip's name in front.
 */
#include "../../WriteText.h"
#include "Forge.h"
#include "PixelMapsSheet.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <set>

using namespace Forge;

namespace {

// Returns the sprites that a word in a clip stands for, as "sheet/sprite": "Name" for all frames of a picture, "Name_3" for one
// of them, "Sheet/Name*6" for six frames of a picture in another sheet.
std::vector<std::string> SpritesOf(const std::string& picture, const PixelMapsSheet& pictures, const std::string& sheet)
{
    std::vector<std::string> sprites;
    // "Slime*3" gives Slime_0, Slime_1 and Slime_2 without a lookup, since the pictures of another
    // sheet aren't in `pictures`.
    if (const size_t star = picture.find('*'); star != std::string::npos) {
        for (int frame = 0; frame < std::stoi(picture.substr(star + 1)); ++frame)
            sprites.push_back(fmt::format("{}_{}", picture.substr(0, star), frame));
        return sprites;
    }
    const size_t count = pictures.FrameCount(picture);
    for (size_t frame = 0; frame < count; ++frame)
        sprites.push_back(sheet + "/" + pictures.FrameName(picture, frame));
    if (!count) {
        // A word without frames may still be one frame of a picture: for "Walk_3", the part before
        // the last underscore must be a known picture. A word with a slash belongs to another
        // sheet and isn't looked up.
        const size_t line = picture.rfind('_');
        if (picture.find('/') == std::string::npos
            && (line == std::string::npos || !pictures.FrameCount(picture.substr(0, line))))
            throw std::runtime_error("no picture is called \"" + picture + "\"");
        sprites.push_back(picture.find('/') == std::string::npos ? sheet + "/" + picture : picture);
    }
    return sprites;
}

std::string DescribeClip(
    const std::string& name, const YAML::Node& clip, const PixelMapsSheet& pictures, const std::string& sheet)
{
    std::vector<std::string> sprites;
    const YAML::Node of = clip["of"] ? clip["of"] : YAML::Node(name);
    for (size_t i = 0; i < (of.IsSequence() ? of.size() : 1); ++i) {
        const auto more = SpritesOf(of.IsSequence() ? of[i].as<std::string>() : of.as<std::string>(), pictures, sheet);
        sprites.insert(sprites.end(), more.begin(), more.end());
    }
    // Reversed after all pictures are joined, so `hit`, `switch` and `holds` count the frames in
    // the order they play.
    if (clip["reverse"].as<bool>(false))
        std::reverse(sprites.begin(), sprites.end());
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
        // `holds` replaces `fps` and needs a number for each frame, as a missing one throws. Start
        // times add up: at 10 fps they are 0, 0.1, 0.2.
        const float time = clip["holds"] ? clip["holds"][i].as<float>() : hold;
        text += fmt::format("{}\n   {{\"Texture\": \"{}\", \"Name\": \"{}\", \"StartTime\": {:.4f}, \"HoldTime\": {:.4f}",
            i ? "," : "", sprites[i], sprites[i].substr(sprites[i].find('/') + 1), start, time);
        // A frame carries one flag, and the hit wins if both fall on it. The default of -1 matches
        // no frame.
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
    std::string name = file["sheet"].as<std::string>(fileName.substr(0, fileName.find('.')));

    const PixelMapsSheet pictures(file, palette);
    if (const YAML::Node palettes = file["palettes"]) {
        std::vector<PixelMapsSheet> rows;
        for (const YAML::Node& row : palettes)
            rows.emplace_back(file, palette, row.as<PixelMapsPen::Renames>());
        // The palette image uses the plain name, so it is named before the suffix is added. The
        // clips below then refer to the lookup sheet.
        Sheet sheet = pictures.PackLookup(rows, folder / (name + "_Sheet_Pallete.png"));
        name += "_Sheet_Lookup";
        sheet.Write(folder, name);
    } else if (pictures.HasSprites())
        pictures.Pack().Write(folder, name);
    pictures.WriteAlone(folder);

    for (const auto& storage : file["storages"]) {
        std::string text = "{\"Type\": \"ZintAnimStorage\", \"Clips\": [";
        std::set<std::string> told;
        for (const auto& clip : storage.second) {
            const std::string clipName = clip.first.as<std::string>();
            try {
                // Thrown inside the try block, so that a repeated clip is reported with its name
                // too.
                if (!told.insert(clipName).second)
                    throw std::runtime_error("stands there a second time");
                text += (told.size() == 1 ? "\n  " : ",\n  ") + DescribeClip(clipName, clip.second, pictures, name);
            } catch (const std::exception& error) {
                throw std::runtime_error("clip " + clipName + ": " + error.what());
            }
        }
        WriteText(folder / (storage.first.as<std::string>() + ".data.json"), text + "\n]}\n");
    }
}
