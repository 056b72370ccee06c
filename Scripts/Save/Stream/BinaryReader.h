#pragma once
#include "Core/Errors.h"

#include <cstdint>
#include <cstring>
#include <span>

// Reads what a BinaryWriter wrote. The bytes may come from anywhere: reading beyond their end raises an error.
class BinaryReader {
public:
    explicit BinaryReader(std::span<const uint8_t> bytes)
        : bytes(bytes)
    {
    }

    template <class T>
        requires std::is_arithmetic_v<T>
    T Read()
    {
        T number;
        std::memcpy(&number, Take(sizeof(T)), sizeof(T));
        return number;
    }
    std::string ReadText(); // bad bytes become U+FFFD
    void Skip(size_t count) { Take(count); }

    size_t Position() const { return position; }
    size_t Left() const { return bytes.size() - position; }

private:
    const uint8_t* Take(size_t count)
    {
        if (count > Left()) [[unlikely]]
            throw GameError("The bytes end before the value does");
        position += count;
        return bytes.data() + position - count;
    }

    std::span<const uint8_t> bytes;
    size_t position = 0;
};
