#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

struct GameStatData : ZintObject {
    List<eStat> SortedList; // in the order in which the player sees them
};
