#pragma once
#include "Reader.h"

// One source file for each group, and one that registers them all. Files that would not change are left alone.
void WriteTables(
    const std::string& module, const std::filesystem::path& folder, const Headers& headers, const Declarations& declarations);
