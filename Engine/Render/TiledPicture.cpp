#include "Render/TiledPicture.h"

#include <lz4.h>
#include <lz4hc.h>

#include <algorithm>
#include <cstring>
#include <vector>

// The file begins with numbers of 32 bits: the mark, the width, the height, where each tile starts, and where the last one ends.
// The tiles follow row by row, as blocks of LZ4.
enum Place { MarkPlace, WidthPlace, HeightPlace, FirstStartPlace };
static constexpr uint32_t Mark = 0x454c4954; // "TILE"
static constexpr int TileBytes = TiledPicture::TileSide * TiledPicture::TileSide * TiledPicture::PixelBytes;
static constexpr int Effort = 4; // more would cost the build seconds, and save little

// Returns 0 beyond the end of the file.
static uint32_t NumberAt(const std::string& file, size_t place)
{
    uint32_t number = 0;
    if ((place + 1) * sizeof number <= file.size())
        std::memcpy(&number, file.data() + place * sizeof number, sizeof number);
    return number;
}

std::string TiledPicture::Pack(int width, int height, const void* pixels)
{
    TiledPicture picture;
    picture.width = width;
    picture.height = height;
    const int columns = TilesIn(width), count = columns * TilesIn(height);
    std::vector<uint32_t> numbers{Mark, uint32_t(width), uint32_t(height)};
    std::string file(size_t(FirstStartPlace + count + 1) * sizeof(uint32_t), '\0');
    for (int i = 0; i < count; ++i) {
        const Tile tile = picture.TileAt(i % columns, i / columns);
        const int rowBytes = tile.Width * PixelBytes;
        char plain[TileBytes], packed[LZ4_COMPRESSBOUND(TileBytes)];
        for (int y = 0; y < tile.Height; ++y)
            std::copy_n(
                static_cast<const char*>(pixels) + ((tile.Y + y) * width + tile.X) * PixelBytes, rowBytes, plain + y * rowBytes);
        numbers.push_back(uint32_t(file.size()));
        file.append(packed, size_t(LZ4_compress_HC(plain, packed, rowBytes * tile.Height, sizeof packed, Effort)));
    }
    numbers.push_back(uint32_t(file.size()));
    std::memcpy(file.data(), numbers.data(), numbers.size() * sizeof(uint32_t));
    return file;
}

std::optional<TiledPicture> TiledPicture::Read(std::string file)
{
    const uint32_t width = NumberAt(file, WidthPlace), height = NumberAt(file, HeightPlace);
    if (NumberAt(file, MarkPlace) != Mark || width < 1 || height < 1 || width > MaxSide || height > MaxSide)
        return {};
    TiledPicture picture;
    picture.file = std::move(file);
    picture.width = int(width);
    picture.height = int(height);
    const int count = TilesIn(picture.width) * TilesIn(picture.height);
    for (int tile = 0; tile < count; ++tile)
        if (picture.StartOf(tile) >= picture.StartOf(tile + 1))
            return {};
    if (picture.StartOf(count) != picture.file.size())
        return {};
    return picture;
}

size_t TiledPicture::StartOf(int tile) const
{
    return NumberAt(file, size_t(FirstStartPlace + tile));
}

TiledPicture::Tile TiledPicture::TileAt(int column, int row) const
{
    const int x = column * TileSide, y = row * TileSide;
    return {x, y, std::min(TileSide, width - x), std::min(TileSide, height - y)};
}

std::span<const uint8_t> TiledPicture::Unpack(int column, int row) const
{
    static uint8_t pixels[TileBytes];
    const Tile tile = TileAt(column, row);
    const int number = row * TilesIn(width) + column, bytes = tile.Width * tile.Height * PixelBytes;
    const size_t start = StartOf(number);
    const int unpacked = LZ4_decompress_safe(
        file.data() + start, reinterpret_cast<char*>(pixels), int(StartOf(number + 1) - start), sizeof pixels);
    return {pixels, unpacked == bytes ? size_t(bytes) : 0};
}
