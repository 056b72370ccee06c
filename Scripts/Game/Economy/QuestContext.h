#pragma once
#include "Data/Enums.h"

#include <optional>

// The circumstances of something that quests may count: where the player did it, and with what.
struct QuestContext {
    std::optional<eSpecialEvent> Event;
    std::optional<eEnemy> Enemy;
    std::optional<eLevel> Level;
    std::optional<eAbility> Ability;
    std::optional<ePickup> Pickup;
    std::optional<eScroll> Scroll;
    std::optional<eGearType> Gear;
    int Streak = 0;

    static QuestContext Default(); // the current event and level
    QuestContext SetAbility(eAbility value) { return Ability = value, *this; }
    QuestContext SetPickup(ePickup value) { return Pickup = value, *this; }
    QuestContext SetScroll(eScroll value) { return Scroll = value, *this; }
    QuestContext SetGear(eGearType value) { return Gear = value, *this; }
    QuestContext SetEnemy(eEnemy value) { return Enemy = value, *this; }
    QuestContext SetStreak(int value) { return Streak = value, *this; }
};
