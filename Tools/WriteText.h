#pragma once
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <string_view>

// Writes a whole file. Raises an error if that fails, for example on a full disk: the build must not go on with half a file.
inline void WriteText(const std::filesystem::path& file, std::string_view text)
{
    std::ofstream stream(file);
    stream << text;
    stream.close();
    if (!stream)
        throw std::runtime_error(file.string() + " can't be written");
}
