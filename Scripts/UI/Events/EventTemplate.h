#pragma once
#include "Data/Defs/SpecialEventDef.h"

class UIElement;

// Each event has a window, a summary and a bundle of its own. The screen's usual template while there is none.
const std::string& EventTemplate(const UIElement& screen, std::string SpecialEventDef::*name);
