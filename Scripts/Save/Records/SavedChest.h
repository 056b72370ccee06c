#pragma once
#include "Frame/ZintObject.h"

enum class eChestType : int;

// The stored chests of one type.
struct SavedChest : Object {
    eChestType Type{};
    int Count = 0;
};
