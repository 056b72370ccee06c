#pragma once
#include "Frame/ZintObject.h"

enum class eHudNotif : int {
    PlayerBag1_GearUp_Arrow,
    PlayerBag1_GearUp_Flash,
    PlayerBag1_EX,
    PlayerBag2_EX,
    Shop_Glow,
    Shop_EX,
    PlayerMenu,
    Event_EX,
    Count,
};

// The screen over the fight.
class UIHud : public ZintObject {
public:
    void SetNotif(eHudNotif notif, bool isActive);
};
