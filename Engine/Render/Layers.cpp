#include "Render/Layers.h"

static List<std::string> sortingLayers{"Default"};
static int defaultLayer = 0;

void SortingLayers::Set(List<std::string> names)
{
    sortingLayers = std::move(names);
    defaultLayer = std::max(0, sortingLayers.IndexOf("Default"));
}

// Numbers count from the default layer, so that it is 0 in every game. Layers behind it have negative numbers.
int SortingLayers::ByName(std::string_view name)
{
    const int index = sortingLayers.IndexOf(std::string(name));
    return index < 0 ? 0 : index - defaultLayer;
}

static List<std::string> layers{"Default", "", "", "", "", "UI", "", ""};

void Layers::Add(std::string name)
{
    if (!layers.Has(name))
        layers.push_back(std::move(name));
}

int Layers::ByName(std::string_view name)
{
    return name.empty() ? -1 : layers.IndexOf(std::string(name));
}
