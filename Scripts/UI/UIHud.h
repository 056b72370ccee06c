#pragma once
#include "Core/Flags.h"
#include "Core/Vec.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// What waits to be drawn anew.
enum class eHudPortion : int { None = 0, Gold = 1, Gems = 2, Mastery = 4, Currency = 7, PlayerHP = 8, PlayerLVL = 16, Wave = 32, Abilities = 64, All = 127 };
FLAG_SET(eHudPortion)

class UIHudRefs;
struct SavedData;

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

// What the HUD has last drawn, and what it is told to show.
struct UIHudCache {
    bool MinibossKillFlag = false; // one was just killed
};

// The screen over the fight.
class UIHud : public ZintObject {
public:
    Ref<UIHudRefs> Refs;
    UIHudCache Cache;
    Vec3 FrenzyOriginalLocal; // where the frenzy's sign rests
    inline static eHudPortion DirtyPortion = eHudPortion::None;

    static void SetDirty(eHudPortion portion = eHudPortion::All) { DirtyPortion |= portion; }
    static void SetDirty(eCurrency currency);
    void InitCache(SavedData& data);
    void SetNotif(eHudNotif notif, bool isActive);
};
