#pragma once
#include "PixelMapsPen.h"
#include "Sheet.h"

#include <yaml-cpp/yaml.h>

// The pictures of a file, painted in the order in which they stand there.
class PixelMapsSheet {
public:
    // Paints all pictures of the file. For a row of a palette, `row` names other materials for the whole file.
    PixelMapsSheet(const YAML::Node& source, const Forge::Palette& palette, const PixelMapsPen::Renames& row = {});

    // Returns null if no picture has that name.
    const Forge::Picture* Find(const std::string& name, size_t frame = 0) const;
    size_t FrameCount(const std::string& name) const;
    std::string FrameName(const std::string& name, size_t frame) const;

    bool HasSprites() const;
    Forge::Sheet Pack() const;
    // Pixels that have the same colours in every palette row share an entry of the palette.
    Forge::Sheet PackLookup(const std::vector<PixelMapsSheet>& rows, const std::filesystem::path& paletteFile) const;
    // Writes the pictures that are textures of their own: "alone: true".
    void WriteAlone(const std::filesystem::path& folder) const;

private:
    // All frames of one picture, in one colouring.
    struct Drawn {
        std::vector<Forge::Picture> Frames;
        float PivotX = 0, PivotY = 0;
        int Border[4] = {0, 0, 0, 0};
        bool IsAlone = false;
        int Factor = 1; // enlarges a picture that is a texture of its own
    };
    using Image = std::function<Forge::Picture(const std::string& name, size_t frame)>;

    Forge::Sheet Pack(const Image& image) const;
    void Paint(const std::string& name, const YAML::Node& node, const PixelMapsPen::Renames& renames);
    static void Place(Drawn& picture, const YAML::Node& node, int width, int height);

    const Forge::Palette& palette;
    std::map<char, std::string> legend;
    std::map<std::string, Drawn> drawn;
    std::vector<std::string> order;
};
