#pragma once
#include "Data/Defs/CostumeDef.h"
#include "Data/Defs/GearDef.h"
#include "Data/GameDataRecord.h"

struct GameGearData : GameDataRecord<GearDef> {
    List<Ref<GearTypeDef>> Types;   // by eGearType
    List<Ref<CostumeDef>> Costumes; // by eCostume
    EnumArray<eGearType, List<Ref<GearDef>>> TypeLookup;
    EnumArray<eRarity, List<Ref<GearDef>>> RarityLookup; // in no fixed order, because rewards shuffle them
    List<Ref<GearDef>> CostumeGears;
    EnumArray<eGearType, List<Ref<GearDef>>> CostumeTypeLookup;
    std::unordered_map<int, eCostume> CostumeIdLookup; // gear id to costume
    EnumArray<eRarity, float> RarityOddsBase;
    EnumArray<eRarity, float> RarityOddsGrowth; // for each wave cleared

    Ref<GearTypeDef> GetTypeDef(eGearType type) const;
    List<Ref<GearDef>>& GetAllOfType(eGearType type) { return TypeLookup[type]; }
    List<Ref<GearDef>>& GetAllOfRarity(eRarity rarity) { return RarityLookup[rarity]; }

    // Appends the chance of each rarity in percent. Rare and epic pieces become more likely with the waves cleared.
    void GetRarityOddsNumbers(int wavesCleared, const List<int>& inWeights, List<int>& outWeights) const;
};
