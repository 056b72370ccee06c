#pragma once
#include "Recipe.h"

#include <filesystem>

// One function for each kind of source. Each reads its file and writes what it makes into the folder.
void ForgeSounds(const std::filesystem::path& source, Kit& kit, const std::filesystem::path& folder); // *.sounds.yaml
void ForgeMusic(const std::filesystem::path& source, Kit& kit, const std::filesystem::path& folder);  // *.music.yaml
void ForgeTable(
    const std::filesystem::path& source, Kit& kit, const std::filesystem::path& folder); // *.table.yaml: the table of all sounds
