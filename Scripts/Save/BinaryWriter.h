#pragma once
#include <bit>
#include <cstdint>
#include <cstring>
#include <string_view>
#include <type_traits>
#include <vector>

// Collects bytes: numbers with their lowest byte first, texts behind their length.
class BinaryWriter {
public:
    template <class T>
        requires std::is_arithmetic_v<T>
    void Write(T number)
    {
        static_assert(std::endian::native == std::endian::little);
        const size_t end = Bytes.size();
        Bytes.resize(end + sizeof(T));
        std::memcpy(&Bytes[end], &number, sizeof(T));
    }
    void WriteText(std::string_view text); // raises an error for a text that is not well-formed
    void WriteBytes(std::string_view bytes) { Bytes.insert(Bytes.end(), bytes.begin(), bytes.end()); }

    std::vector<uint8_t> Bytes;
};
