#pragma once
#include "Presentation/UIElement.h"

// Somebody talks to the player.
class UIDialog : public UIElement { };
