#pragma once
#include "Picture.h"

#include <map>

namespace Forge {

// The colours of the whole game, by name. Each has a line "name #rrggbb" in Assets/Master.palette.
// Every picture takes its colours from here, so that figures, streets and screens match.
class Palette {
public:
    static Palette Load(const std::filesystem::path& file);

    // Raises an error for an unknown name. "-" and "clear" are the clear pixel.
    Pixel At(const std::string& name) const;
    const std::map<std::string, Pixel>& All() const { return colours; }
    const std::filesystem::path& Home() const { return home; } // the folder of all assets

private:
    std::filesystem::path home;
    std::map<std::string, Pixel> colours;
};

// Returns the path of Master.palette, which lies in one of the folders above the source.
std::filesystem::path FindPalette(const std::filesystem::path& source);

}
