#pragma once
#include "Frame/ZintObject.h"

// One level of a GameXPData.
struct XPDef : ZintObject {
    int Level = 0;
    int ReqXPLocal = 0; // experience from the level before to this one
    int ReqXPTotal = 0; // experience from the start to this level
};

// The levels of the player, or those of his belt, and the experience that they need. Experience counts from the start, not from
// the last level. Levels count from 1.
struct GameXPData : ZintObject {
    List<Ref<XPDef>> Items;

    Ref<XPDef> GetDef(int level) const; // the nearest level that exists
    int GetMaxLevel() const { return Items.Count(); }
    bool IsMaxLevel(int level) const { return level >= GetMaxLevel(); }
    int GetLevelFromXP(int levelXP) const;
    float GetProgress(int xp, int levelA, int levelB) const; // share of the way between two levels, 0..1
    void CalcAbsoluteValues();

    static bool Compare(const Ref<XPDef>& a, const Ref<XPDef>& b);
};
