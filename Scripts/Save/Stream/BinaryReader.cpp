#include "Save/Stream/BinaryReader.h"
#include "Core/Text.h"

constexpr int MostLengthBytes = 5;

std::string BinaryReader::ReadText()
{
    uint64_t length = 0;
    for (int i = 0;; ++i) {
        if (i == MostLengthBytes)
            throw GameError("The length of a text takes too many bytes");
        const auto byte = Read<uint8_t>();
        length |= uint64_t(byte & 0x7F) << 7 * i;
        if (byte < 0x80)
            break;
    }
    const std::string_view text(reinterpret_cast<const char*>(Take(length)), length);
    return Text::IsWellFormed(text) ? std::string(text) : Text::Clean(text);
}
