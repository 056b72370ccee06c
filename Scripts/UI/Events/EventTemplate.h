#pragma once
#include "Data/Defs/SpecialEventDef.h"

class UIElement;

// Each event may have a window, a summary and a bundle of its own. Gives the name of that template, or of the screen's usual one.
const std::string& EventTemplate(const UIElement& screen, std::string SpecialEventDef::*name);
