#pragma once
#include "Frame/Diagnostics.h"
#include "Presentation/Screens/UIElement.h"

// The offer of the featured pet.
class UIFeaturedSidekick : public UIElement {
public:
    void UpdatePanels() { GameCode::NotImplemented("UIFeaturedSidekick::UpdatePanels"); }
};
