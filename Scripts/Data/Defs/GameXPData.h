#pragma once
#include "Frame/ZintObject.h"

// One step of a ladder.
struct XPDef : ZintObject {
    int Level = 0;
    int ReqXPLocal = 0; // from the step before
    int ReqXPTotal = 0; // from the start
};

// A ladder of experience: the player's levels or the belts. Experience is a total, never a rest. Levels count from 1.
struct GameXPData : ZintObject {
    List<Ref<XPDef>> Items;

    Ref<XPDef> GetDef(int level) const; // the nearest step there is
    int GetMaxLevel() const { return Items.Count(); }
    bool IsMaxLevel(int level) const { return level >= GetMaxLevel(); }
    int GetLevelFromXP(int levelXP) const;
    float GetProgress(int xp, int levelA, int levelB) const; // share of the way between two levels, 0..1
    void CalcAbsoluteValues();

    static bool Compare(const Ref<XPDef>& a, const Ref<XPDef>& b);
};
