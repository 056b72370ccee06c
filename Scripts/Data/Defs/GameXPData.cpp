/*
 * Turns experience into levels and progress. The lookups by experience read ReqXPTotal, which
 * CalcAbsoluteValues sums up from ReqXPLocal in list order.
 */
#include "Data/Defs/GameXPData.h"

#include "Util/ZintMath.h"

Ref<XPDef> GameXPData::GetDef(int level) const
{
    return Items.empty() ? nullptr : Items[std::clamp(level, 1, GetMaxLevel()) - 1];
}

int GameXPData::GetLevelFromXP(int levelXP) const
{
    int level = 1;
    // Items[level] is the row of the next level. With totals of 0, 100 and 250, an experience of
    // 100 gives level 2.
    while (level < GetMaxLevel() && Items[level]->ReqXPTotal <= levelXP)
        ++level;
    return level;
}

float GameXPData::GetProgress(int xp, int levelA, int levelB) const
{
    const Ref<XPDef> from = GetDef(levelA);
    const Ref<XPDef> to = GetDef(levelB);
    // GetDef clamps both levels, so they can share a row, which leaves no range to divide by. In
    // an empty table both are null and end here too.
    if (from == to) // at the highest level the bar is full
        return 1;
    return ZintMath::Remap01(float(xp), float(from->ReqXPTotal), float(to->ReqXPTotal), 0, 1);
}

void GameXPData::CalcAbsoluteValues()
{
    int total = 0;
    for (const Ref<XPDef>& step : Items)
        step->ReqXPTotal = total += step->ReqXPLocal;
}

bool GameXPData::Compare(const Ref<XPDef>& a, const Ref<XPDef>& b)
{
    return a && b ? a->Level == b->Level : a == b;
}
