#pragma once
#include "Core/List.h"

#include <string>
#include <string_view>

// Names of sorting layers, from back to front. An unknown name gives 0, the "Default" layer.
namespace SortingLayers {
void Set(List<std::string> names);
int ByName(std::string_view name);
}

// Names of the layers that cameras choose by: 0 "Default", 5 "UI", and what the game adds from 8 on.
namespace Layers {
void Add(std::string name);
int ByName(std::string_view name); // -1 when unknown
}
