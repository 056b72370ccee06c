#pragma once
#include <filesystem>
#include <string>

// Returns the PNG file in the form in which bundles hold pictures: see TiledPicture.
std::string TilesOf(const std::filesystem::path& png);
