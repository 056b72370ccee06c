#pragma once
#include "Picture.h"

#include <map>

namespace Forge {

// The colours of the whole game, by name: Assets/Master.palette, a line each: "name #rrggbb".
// Every picture takes its colours from here, so that figures, streets and screens are one world.
class Palette {
public:
    static Palette Load(const std::filesystem::path& file);

    // An unknown name is an error that names it. "-" and "clear" are the clear pixel.
    Pixel At(const std::string& name) const;
    const std::map<std::string, Pixel>& All() const { return colours; }
    const std::filesystem::path& Home() const { return home; } // the folder of all assets

private:
    std::filesystem::path home;
    std::map<std::string, Pixel> colours;
};

// Master.palette lies in a folder above every source.
std::filesystem::path FindPalette(const std::filesystem::path& source);

}
