#pragma once
#include "Data/Defs/BaseDef.h"
#include "Data/Enums.h"
#include "Data/eGearSubtype.h"

struct RarityDef;

// What all pieces of a slot have in common: the attribute that they raise, and how value and price grow. Lists are by eRarity.
struct GearTypeDef : BaseDef {
    eGearType Type = eGearType::Head;
    eAttrib Attrib = eAttrib::None;
    List<float> ValueBase;
    List<float> ValueGrowth;
    List<float> CostBase;
    List<float> CostGrowth;

    void GetValue(eRarity rarity, float& base, float& growth) const;
    void GetCost(eRarity rarity, float& base, float& growth) const;
};

// One kind of gear.
struct GearDef : BaseDef {
    eGearType Type = eGearType::Head;
    eGearSubtype Subtype = eGearSubtype::Headband;
    bool IsDisabed = false; // never given at random
    bool IsCostume = false;
    int PalleteIndex = 0;
    eRarity Rarity = eRarity::Common;
    List<int> PossiblePerks;
    eSpecialEvent UnlockEvent = eSpecialEvent::None;
    std::string CachedUnlockText;
    Ref<GearTypeDef> CachedTypeData;

    static Ref<GearDef> Get(int gearId);
    Ref<RarityDef> RarityData() const;
    Ref<GearTypeDef> TypeData();
    eAttrib Attrib() { return TypeData()->Attrib; }
    bool IsHeadGear() const { return Type == eGearType::Head; }
    bool IsBodyGear() const { return Type == eGearType::Shirt; }
    bool IsFootGear() const { return Type == eGearType::Pants; }
    const std::string& GetUnlockText(bool useCache); // how to get a piece that the player lacks

    Ref<Sprite> GetUncachedIcon() override;
    std::string GetUncachedDesc() override;
    std::string GetUncachedName() override;
    void OnLOCChanged() override;
    std::string ToString() const override;
};
