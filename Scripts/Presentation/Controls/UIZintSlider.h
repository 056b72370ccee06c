#pragma once
#include "UI/Controls.h"

class UIZintSlider : public Slider { };
