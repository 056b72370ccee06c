#pragma once
#include "Reader.h"

// Writes a source file for each group, one that registers them all, and the types as JSON. Leaves unchanged files alone.
void WriteTables(
    const std::string& module, const std::filesystem::path& folder, const Headers& headers, const Declarations& declarations);
