#pragma once
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <vector>

// Records the game's sound as a WAV file. Create it before the game starts.
class Recording {
public:
    explicit Recording(const std::filesystem::path& path);
    ~Recording();
    Recording(const Recording&) = delete;

    void Add(double seconds); // writes the sound of the seconds that the game has just played

private:
    void WriteHeader();

    std::ofstream file;
    std::vector<int16_t> samples;
    uint32_t bytes = 0;
};
