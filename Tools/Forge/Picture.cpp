/*
 * Copies, enlarges and saves pictures through the bounds-checked Get and Set, apart from saving,
 * which hands the pixel memory to libpng directly.
 */
#include "Picture.h"

#include <png.h>

#include <stdexcept>

namespace Forge {

// Half clear pixels replace the old ones without mixing. When flipped, column 0 reads the other
// picture's last column.
void Picture::Draw(const Picture& other, int x, int y, bool flipX)
{
    for (int row = 0; row < other.Height; ++row)
        for (int column = 0; column < other.Width; ++column) {
            const Pixel pixel = other.Get(flipX ? other.Width - 1 - column : column, row);
            if (pixel.a)
                Set(x + column, y + row, pixel);
        }
}

Picture Picture::Enlarged(int factor) const
{
    Picture result(Width * factor, Height * factor);
    for (int y = 0; y < result.Height; ++y)
        for (int x = 0; x < result.Width; ++x)
            result.Set(x, y, Get(x / factor, y / factor));
    return result;
}

void Picture::WritePng(const std::filesystem::path& file) const
{
    std::filesystem::create_directories(file.parent_path());
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = Width;
    image.height = Height;
    image.format = PNG_FORMAT_RGBA;
    // Stride 0 means tightly packed rows, so Pixel must remain four bytes in the order r, g, b, a.
    if (!png_image_write_to_file(&image, file.c_str(), 0, pixels.data(), 0, nullptr))
        throw std::runtime_error("cannot write " + file.string() + ": " + image.message);
}

}
