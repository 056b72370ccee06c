#pragma once
#include <filesystem>
#include <string>
#include <vector>

// One function for each kind of source. Each reads its file and writes pictures, sheets and clips into the folder.
void ForgeFigure(const std::filesystem::path& source, const std::filesystem::path& folder);
void ForgePixelMaps(const std::filesystem::path& source, const std::filesystem::path& folder);
void ForgeStreet(const std::filesystem::path& source, const std::filesystem::path& folder);

// SpriteForge sheet OUT.png SOURCE.figure.yaml [options]: every clip as a strip, to be judged by eye.
int DrawContactSheet(const std::vector<std::string>& arguments);
