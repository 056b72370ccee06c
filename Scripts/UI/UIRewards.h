#pragma once
#include "Presentation/UIElement.h"

// Shows what was won, one after another.
class UIRewards : public UIElement { };
