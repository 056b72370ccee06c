#pragma once
#include "Presentation/UIElement.h"

enum class eAdLocations : int;

// A chest for watching an ad.
class UIAdOffer : public UIElement {
public:
    bool ShowImmediate = false;
    eAdLocations sourceLocation{};
};
