#pragma once
#include <filesystem>
#include <string>

// A PNG file as a bundle holds it: see TiledPicture.
std::string TilesOf(const std::filesystem::path& png);
