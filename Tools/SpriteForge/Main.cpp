#include "Forge.h"

#include <fmt/format.h>

#include <string>

// SpriteForge SOURCE FOLDER: draws what the source describes; the ending of its name tells its kind.
// SpriteForge sheet ...: a picture of all frames of a figure, for the artist.
int main(int count, char** arguments)
{
    if (count > 1 && std::string(arguments[1]) == "sheet")
        return DrawContactSheet({arguments + 2, arguments + count});
    if (count != 3) {
        fmt::print(stderr, "usage: SpriteForge SOURCE FOLDER\n");
        return 2;
    }
    const std::filesystem::path source = arguments[1];
    const std::filesystem::path folder = arguments[2];
    const std::string name = source.filename().string();
    try {
        if (name.ends_with(".figure.yaml"))
            ForgeFigure(source, folder);
        else if (name.ends_with(".pixels.yaml"))
            ForgePixelMaps(source, folder);
        else if (name.ends_with(".street.yaml"))
            ForgeStreet(source, folder);
        else
            throw std::runtime_error("unknown kind of source");
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}: {}\n", source.string(), error.what());
        return 1;
    }
    return 0;
}
