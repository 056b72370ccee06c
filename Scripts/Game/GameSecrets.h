#pragma once
#include "Frame/ZintObject.h"

// What the player may stumble upon.
class GameSecrets : public ZintObject { };
