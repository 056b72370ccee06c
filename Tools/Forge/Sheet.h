#pragma once
#include "Picture.h"

namespace Forge {

// Packs pictures into one texture and writes what the Packer reads:
//   NAME.png         the texture
//   NAME.sheet.json  {"texture": "NAME.png", "sprites": [{"name", "x", "y", "w", "h", "px", "py", "border"}]}
// x and y count from the texture's top left corner; the pivot (px, py) from the sprite's BOTTOM left, in pixels;
// border is [left, bottom, right, top], only for sprites that are stretched in nine parts.
class Sheet {
public:
    struct Sprite {
        std::string Name;
        Picture Image;
        float PivotX = 0;
        float PivotY = 0;
        int Border[4] = {0, 0, 0, 0};
        int X = 0, Y = 0; // set by Write
    };

    // Sprites keep the order in which they were added; one pixel stays clear between neighbours.
    void Add(Sprite sprite) { sprites.push_back(std::move(sprite)); }
    void Write(const std::filesystem::path& folder, const std::string& name);

    // A lookup sheet holds palette indices in its alpha channel; 255 is clear.
    static constexpr uint8_t ClearIndex = 255;
    bool Lookup = false;

private:
    int Arrange(const std::vector<size_t>& order, int width); // returns the height

    std::vector<Sprite> sprites;
};

}
