#pragma once
#include "Frame/ZintObject.h"

// The developers' switches.
class GameDebug : public ZintObject { };
