#pragma once
#include "Frame/ZintObject.h"

enum class eAttrib : int;

// How often the mastery upgrade of an attribute was bought.
struct SavedMasteryUpgrade : Object {
    eAttrib Attrib{};
    int Count = 0;
};
