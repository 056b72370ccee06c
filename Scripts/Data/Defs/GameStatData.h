#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

struct GameStatData : ZintObject {
    List<eStat> SortedList; // as the player reads them
};
