#pragma once
#include "Frame/ZintObject.h"

// The achievements.
class GameAch : public ZintObject { };
