#pragma once
#include <bit>
#include <cstdint>
#include <cstring>
#include <string_view>
#include <type_traits>
#include <vector>

// Collects bytes: numbers with their lowest byte first, texts with their length in front.
class BinaryWriter {
public:
    template <class T>
        requires std::is_arithmetic_v<T>
    void Write(T number)
    {
        static_assert(std::endian::native == std::endian::little);
        std::memcpy(Add(sizeof(T)), &number, sizeof(T));
    }
    void WriteText(std::string_view text); // raises an error for a text that is not well-formed
    void WriteBytes(std::string_view bytes);

    std::vector<uint8_t> Take(); // returns all that was written, and empties the writer

private:
    uint8_t* Add(size_t count)
    {
        if (bytes.size() - used < count) [[unlikely]]
            Grow(count);
        return bytes.data() + std::exchange(used, used + count);
    }
    void Grow(size_t count);

    std::vector<uint8_t> bytes; // larger than the part in use, so that a write seldom needs more memory
    size_t used = 0;
};
