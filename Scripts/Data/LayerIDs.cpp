/*
 * Registers layer names; sorting layers run back to front, matching SortLayerIDs.
 */
#include "Data/LayerIDs.h"

#include "Render/Layers.h"

void RegisterLayers()
{
    Layers::Add("IgnoreTransition");
    SortingLayers::Set({"Background_4", "Background_3", "Background_2", "Background_1", "Midground", "Default", "Foreground"});
}
