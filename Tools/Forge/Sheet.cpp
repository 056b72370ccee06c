/*
 * Packs sprites in rows into one texture and writes it with a JSON list of their places. Write
 * sorts indices rather than the sprites, so the list keeps the order of adding while Arrange
 * stores each position in its sprite. Those positions must be final before the pixels are copied.
 */
#include "Sheet.h"
#include "../WriteText.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

namespace Forge {

// Sheets up to this size fit on the game's texture pages. A larger sheet needs a draw call of its own.
static constexpr int WidestPage = 2048;
static constexpr int HighestPage = 1024;

// Each call sets all positions anew, so Write can try a second width. Two 8 x 8 sprites at width
// 16 do not share a row: the second would end at 9 + 8 = 17, so it moves to y 9 and the height is
// 17. No sprites still give height 1.
int Sheet::Arrange(const std::vector<size_t>& order, int width)
{
    int x = 0, y = 0, rowHeight = 0;
    for (size_t index : order) {
        Sprite& sprite = sprites[index];
        if (x + sprite.Image.Width > width) {
            x = 0;
            y += rowHeight + 1;
            rowHeight = 0;
        }
        sprite.X = x;
        sprite.Y = y;
        x += sprite.Image.Width + 1;
        rowHeight = std::max(rowHeight, sprite.Image.Height);
    }
    return std::max(1, y + rowHeight);
}

void Sheet::Write(const std::filesystem::path& folder, const std::string& name)
{
    // Puts the tallest sprites into the first rows, in a texture about as wide as high.
    std::vector<size_t> order(sprites.size());
    std::iota(order.begin(), order.end(), 0);
    // The stable sort keeps sprites of equal height in the order of adding, so equal input gives
    // an equal layout.
    std::stable_sort(
        order.begin(), order.end(), [&](size_t a, size_t b) { return sprites[a].Image.Height > sprites[b].Image.Height; });
    long area = 0;
    int widest = 1;
    for (const Sprite& sprite : sprites) {
        area += long(sprite.Image.Width + 1) * (sprite.Image.Height + 1);
        widest = std::max(widest, sprite.Image.Width);
    }
    int width = 16;
    // Ten 16 x 16 sprites need 2890 pixels with their gaps, so the width doubles from 16 to 64.
    while (width < widest || long(width) * width < area)
        width *= 2;
    int height = Arrange(order, width);
    if (height > HighestPage && width < WidestPage)
        height = Arrange(order, width *= 2);

    Picture texture(width, height);
    // In a lookup sheet alpha 0 is a palette index, so empty space must be filled with the clear
    // index first. The copy below uses Set rather than Draw, which would skip pixels with that
    // index.
    if (Lookup)
        for (int row = 0; row < texture.Height; ++row)
            for (int column = 0; column < width; ++column)
                texture.Set(column, row, {0, 0, 0, ClearIndex});
    std::string json = fmt::format("{{\"texture\": \"{}.png\", {}\"sprites\": [", name, Lookup ? "\"lookup\": true, " : "");
    for (size_t i = 0; i < sprites.size(); ++i) {
        const Sprite& s = sprites[i];
        for (int row = 0; row < s.Image.Height; ++row)
            for (int column = 0; column < s.Image.Width; ++column)
                texture.Set(s.X + column, s.Y + row, s.Image.Get(column, row));
        json += fmt::format("{}\n  {{\"name\": \"{}\", \"x\": {}, \"y\": {}, \"w\": {}, \"h\": {}, \"px\": {}, \"py\": {}",
            i ? "," : "", s.Name, s.X, s.Y, s.Image.Width, s.Image.Height, s.PivotX, s.PivotY);
        if (std::any_of(std::begin(s.Border), std::end(s.Border), [](int b) { return b != 0; }))
            json += fmt::format(", \"border\": [{}, {}, {}, {}]", s.Border[0], s.Border[1], s.Border[2], s.Border[3]);
        json += "}";
    }
    json += "\n]}\n";
    texture.WritePng(folder / (name + ".png"));
    WriteText(folder / (name + ".sheet.json"), json);
}

}
