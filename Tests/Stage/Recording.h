#pragma once
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <vector>

// The game's sound as a WAV file. It begins before the game does.
class Recording {
public:
    explicit Recording(const std::filesystem::path& path);
    ~Recording();
    Recording(const Recording&) = delete;

    void Add(double seconds); // which the game has just played

private:
    void WriteHeader();

    std::ofstream file;
    std::vector<int16_t> samples;
    uint32_t bytes = 0;
};
