#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// The player's fighter.
class PlayerInst : public ZintObject {
public:
    bool HasSheetForGear(eGearSubtype subtype) const;
};
