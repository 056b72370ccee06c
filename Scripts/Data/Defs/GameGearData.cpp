/*
 * Looks up gear types and turns rarity weights into percentages.
 */
#include "Data/Defs/GameGearData.h"

#include "Data/Tables/RowOf.h"
#include "Util/ZintMath.h"

Ref<GearTypeDef> GameGearData::GetTypeDef(eGearType type) const
{
    return RowOf(Types, type);
}

void GameGearData::GetRarityOddsNumbers(int wavesCleared, const List<int>& inWeights, List<int>& outWeights) const
{
    EnumArray<eRarity, float> odds;
    float sum = 0;
    for (int i = 0; i < int(eRarity::Count); ++i) {
        const float share = ZintMath::Normalize(RarityOddsBase.At(i) + RarityOddsGrowth.At(i) * float(wavesCleared));
        odds.At(i) = share * float(inWeights[i]);
        sum += odds.At(i);
    }
    if (sum <= 0) { // no rarity is possible: a common piece
        // The sum of 1 keeps the division below valid and gives common 100 percent.
        odds = {};
        odds[eRarity::Common] = sum = 1;
    }
    // Each share is rounded by itself, so the total can miss 100: three equal odds give 33 each.
    for (const float odd : odds)
        outWeights.push_back(ZintMath::Round(odd / sum * 100));
}
