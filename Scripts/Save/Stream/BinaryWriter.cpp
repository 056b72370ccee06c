#include "Save/Stream/BinaryWriter.h"
#include "Core/Text.h"

constexpr size_t FirstSize = 1024;

void BinaryWriter::WriteText(std::string_view text)
{
    if (!Text::IsWellFormed(text))
        throw GameError("A text that is not well-formed cannot be written");
    // Writes the length with seven bits to a byte, the lowest first. The top bit says that another byte follows.
    size_t length = text.size();
    for (; length >= 0x80; length >>= 7)
        Write(uint8_t(length | 0x80));
    Write(uint8_t(length));
    WriteBytes(text);
}

void BinaryWriter::WriteBytes(std::string_view text)
{
    std::ranges::copy(text, Add(text.size()));
}

std::vector<uint8_t> BinaryWriter::Take()
{
    bytes.resize(std::exchange(used, 0));
    return std::exchange(bytes, {});
}

void BinaryWriter::Grow(size_t count)
{
    bytes.resize(std::max(used + count, bytes.size() * 2 + FirstSize));
}
