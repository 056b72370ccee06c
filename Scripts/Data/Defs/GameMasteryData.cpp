/*
 * Works out the value and price of mastery upgrades from the number already bought.
 */
#include "Data/Defs/GameMasteryData.h"

float MasteryUpgradeDef::GetValueSingle(int upgradeCount) const
{
    return ValueBase + ValueGrowth * float(upgradeCount);
}

float MasteryUpgradeDef::GetValueTotal(int upgradeCount) const
{
    float total = 0;
    // With base 0.1 and growth 0.02, three purchases give 0.1 + 0.12 + 0.14 = 0.36.
    for (int i = 0; i < upgradeCount; ++i)
        total += GetValueSingle(i);
    return total;
}

uint64_t MasteryUpgradeDef::GetCost(int upgradeCount) const
{
    const double count = upgradeCount;
    const double growth = CostGrowth;
    // With growth 3, base 10 and count 3: (1 * 3 + 3) * 3 + 10 = 28.
    return Round<uint64_t>((count / 3 * growth + growth) * count + CostBase);
}

const MasteryUpgradeDef* GameMasteryData::GetMasteryUpgrade(eAttrib attrib) const
{
    for (const MasteryUpgradeDef& upgrade : Upgrades)
        if (upgrade.Attrib == attrib)
            return &upgrade;
    return nullptr;
}
