#pragma once
#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

namespace Forge {

struct Pixel {
    uint8_t r = 0, g = 0, b = 0, a = 0;
    bool operator==(const Pixel&) const = default;
};

// A picture in memory, rows from the top. Reading outside gives a clear pixel, writing outside does nothing.
class Picture {
public:
    Picture() = default;
    Picture(int width, int height)
        : Width(width)
        , Height(height)
        , pixels(size_t(width) * height)
    {
    }

    bool Contains(int x, int y) const { return x >= 0 && y >= 0 && x < Width && y < Height; }
    Pixel Get(int x, int y) const { return Contains(x, y) ? pixels[size_t(y) * Width + x] : Pixel{}; }
    void Set(int x, int y, Pixel pixel)
    {
        if (Contains(x, y))
            pixels[size_t(y) * Width + x] = pixel;
    }

    // Copies all pixels of the other picture that are not clear.
    void Draw(const Picture& other, int x, int y, bool flipX = false);
    Picture Enlarged(int factor) const;
    void WritePng(const std::filesystem::path& file) const;

    int Width = 0;
    int Height = 0;

private:
    std::vector<Pixel> pixels;
};

}
