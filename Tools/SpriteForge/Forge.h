#pragma once
#include <filesystem>

// One function for each kind of source. Each reads its file and writes pictures, sheets and clips into the folder.
void ForgeFigure(const std::filesystem::path& source, const std::filesystem::path& folder);
void ForgePixelMaps(const std::filesystem::path& source, const std::filesystem::path& folder);
void ForgeStreet(const std::filesystem::path& source, const std::filesystem::path& folder);
