#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>

// A picture as bundles hold it: in square tiles, each packed by itself, so that only tiles that are shown have to be unpacked.
// A pixel is four bytes; rows and tiles count from the bottom left. The Packer is built with this file, too.
class TiledPicture {
public:
    static constexpr int TileSide = 64; // those at the top and on the right may be smaller
    static constexpr int MaxSide = 4096;
    static constexpr int PixelBytes = 4;

    static std::string Pack(int width, int height, const void* pixels);
    static std::optional<TiledPicture> Read(std::string file); // returns nothing if the file is damaged or no such picture

    static constexpr int TilesIn(int length) { return (length + TileSide - 1) / TileSide; }
    int Width() const { return width; }
    int Height() const { return height; }

    struct Tile {
        int X, Y, Width, Height;
    };
    Tile TileAt(int column, int row) const;

    // Returns the tile's rows, without gaps, valid until the next call. Returns nothing for a damaged tile.
    std::span<const uint8_t> Unpack(int column, int row) const;

private:
    size_t StartOf(int tile) const;

    std::string file;
    int width = 0;
    int height = 0;
};
