#pragma once
#include "Frame/ZintObject.h"

// What the remote inspector shows first.
class InspectClass : public ZintObject { };
