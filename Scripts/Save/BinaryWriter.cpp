#include "Save/BinaryWriter.h"
#include "Core/Text.h"

void BinaryWriter::WriteText(std::string_view text)
{
    if (!Text::IsWellFormed(text))
        throw GameError("A text that is not well-formed cannot be written");
    // Seven bits to a byte, the lowest first; the top bit says that more follow.
    size_t length = text.size();
    for (; length >= 0x80; length >>= 7)
        Bytes.push_back(uint8_t(length | 0x80));
    Bytes.push_back(uint8_t(length));
    WriteBytes(text);
}
