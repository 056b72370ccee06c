#pragma once
#include "Recipe.h"

#include <filesystem>

// One function for each kind of source. Each reads its file and writes what it makes into the folder.
void ForgeSounds(const YAML::Node& source, Kit& kit, const std::filesystem::path& folder);      // *.sounds.yaml
void ForgeMusic(const YAML::Node& source, Kit& kit, const std::filesystem::path& folder);       // *.music.yaml
void ForgeTable(const YAML::Node& source, Kit& kit, const std::filesystem::path& folder);       // *.table.yaml
