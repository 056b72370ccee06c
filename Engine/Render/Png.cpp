#include "Render/Png.h"

#include <png.h>

namespace Png {

constexpr int StrongestCompression = 9;

static std::vector<png_color> Coarsen(const Texture& picture, int bits)
{
    const int steps = (1 << bits) - 1;
    const auto coarse = [&](int value) { return png_byte((value * steps + 127) / 255 * 255 / steps); };
    std::vector<png_color> pixels;
    for (int y = picture.Height() - 1; y >= 0; --y)
        for (int x = 0; x < picture.Width(); ++x) {
            const Color32 pixel = picture.Pixel(x, y);
            pixels.push_back({coarse(pixel.r), coarse(pixel.g), coarse(pixel.b)});
        }
    return pixels;
}

// Returns false when there are too many colours for a palette.
static bool Index(const std::vector<png_color>& pixels, std::vector<png_color>& palette, std::vector<png_byte>& indices)
{
    std::unordered_map<int, png_byte> known;
    for (const png_color pixel : pixels) {
        const auto [entry, isNew] = known.try_emplace(pixel.red << 16 | pixel.green << 8 | pixel.blue, png_byte(palette.size()));
        if (isNew && palette.size() == PNG_MAX_PALETTE_LENGTH)
            return false;
        if (isNew)
            palette.push_back(pixel);
        indices.push_back(entry->second);
    }
    return true;
}

static std::string Write(const std::vector<png_color>& pixels, int width, int height)
{
    std::vector<png_color> palette;
    std::vector<png_byte> indices;
    const bool hasPalette = Index(pixels, palette, indices);

    std::string file;
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    const auto append = [](png_structp png, png_bytep bytes, size_t count) {
        static_cast<std::string*>(png_get_io_ptr(png))->append(reinterpret_cast<const char*>(bytes), count);
    };
    png_set_write_fn(png, &file, append, [](png_structp) {});
    png_set_compression_level(png, StrongestCompression);
    png_set_filter(png, 0, PNG_FILTER_NONE); // flat colours pack best without a filter
    png_set_IHDR(png, info, width, height, 8, hasPalette ? PNG_COLOR_TYPE_PALETTE : PNG_COLOR_TYPE_RGB, PNG_INTERLACE_NONE,
        PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    if (hasPalette)
        png_set_PLTE(png, info, palette.data(), int(palette.size()));
    png_write_info(png, info);
    for (size_t first = 0; first < pixels.size(); first += size_t(width))
        png_write_row(png, hasPalette ? &indices[first] : reinterpret_cast<png_const_bytep>(&pixels[first]));
    png_write_end(png, nullptr);
    png_destroy_write_struct(&png, &info);
    return file;
}

std::string Squeeze(const Texture& picture, size_t mostBytes)
{
    if (picture.Width() <= 0 || picture.Height() <= 0)
        throw GameError("An empty picture cannot be written");
    std::string file;
    for (const int bits : {8, 5, 4, 3, 2, 1}) {
        file = Write(Coarsen(picture, bits), picture.Width(), picture.Height());
        if (file.size() <= mostBytes)
            break;
    }
    return file;
}

}
