#pragma once
#include "Data/Defs/SpecialEventDef.h"

class UIElement;

// Returns the name of the event's own template for this screen, or of the screen's usual one. Each event may have a window, a
// summary and a bundle of its own.
const std::string& EventTemplate(const UIElement& screen, std::string SpecialEventDef::*name);
