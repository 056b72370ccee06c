/*
 * Reads named colours from a text file and looks them up by name. Load also remembers the file's
 * folder as the home of the assets, and FindPalette climbs from a source file until it meets a
 * palette.
 */
#include "Palette.h"

#include <fstream>
#include <sstream>
#include <stdexcept>

namespace Forge {

Palette Palette::Load(const std::filesystem::path& file)
{
    std::ifstream in(file);
    if (!in)
        throw std::runtime_error("cannot read " + file.string());
    Palette palette;
    palette.home = file.parent_path();
    std::string line;
    for (int number = 1; std::getline(in, line); ++number) {
        std::istringstream words(line);
        std::string name, code;
        if (!(words >> name) || name[0] == '#')
            continue;
        if (!(words >> code) || code.size() != 7 || code[0] != '#')
            throw std::runtime_error(file.string() + ":" + std::to_string(number) + ": expected \"name #rrggbb\"");
        // "#1a2b3c" becomes red 26, green 43 and blue 60, always opaque. A later line with the
        // same name replaces the earlier colour.
        const unsigned value = std::stoul(code.substr(1), nullptr, 16);
        palette.colours[name] = {uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value), 255};
    }
    return palette;
}

Pixel Palette::At(const std::string& name) const
{
    if (name == "-" || name == "clear")
        return {};
    const auto found = colours.find(name);
    if (found == colours.end())
        throw std::runtime_error("no colour is called \"" + name + "\"");
    return found->second;
}

std::filesystem::path FindPalette(const std::filesystem::path& source)
{
    // The path is made absolute so that the climb can reach the root, whose parent is the root
    // itself; that ends the search.
    for (std::filesystem::path folder = std::filesystem::absolute(source).parent_path();; folder = folder.parent_path()) {
        if (std::filesystem::exists(folder / "Master.palette"))
            return folder / "Master.palette";
        if (folder == folder.parent_path())
            throw std::runtime_error("no Master.palette in a folder above " + source.string());
    }
}

}
