/*
 * Decodes a PNG file to RGBA bytes through libpng's simplified interface and returns what
 * TiledPicture packs from them.
 */
#include "Pictures.h"
#include "Render/TiledPicture.h"

#include <png.h>

#include <vector>

std::string TilesOf(const std::filesystem::path& png)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&image, png.c_str()))
        throw std::runtime_error(image.message);
    image.format = PNG_FORMAT_RGBA;
    std::vector<uint8_t> pixels(PNG_IMAGE_SIZE(image));
    // With a negative stride libpng puts the bottom row of the picture first in the buffer.
    const int bottomUp = -int(PNG_IMAGE_ROW_STRIDE(image));
    if (!png_image_finish_read(&image, nullptr, pixels.data(), bottomUp, nullptr))
        throw std::runtime_error(image.message);
    return TiledPicture::Pack(int(image.width), int(image.height), pixels.data());
}
