#pragma once
#include "Core/Color.h"
#include "Data/Defs/BaseDef.h"
#include "Data/Enums.h"
#include "Data/GameDataRecord.h"
#include "Data/eAudio.h"
#include "Data/ePickup.h"
#include "Data/eSpawnable.h"

// Something that lies in the street: a weapon with charges, or an item that acts when it is touched.
struct PickupDef : BaseDef {
    ePickup Type = ePickup::None;
    ePickupKind Kind = ePickupKind::None;
    eAttackType Attack1 = eAttackType::None;
    eAttackType Attack2 = eAttackType::None; // if set, each swing uses one of the two attacks
    eAudio Callout = eAudio::None;
    float MulBase = 0;
    int SortOrder = 0; // in the bag
    float PlayerAttackMul = 1;
    float AttackGoalMul = 1;
    float Duration = 0;
    bool IsDisabled = false;
    int BuyPrice = 1; // gems for a refill
    eSpawnable SpawnChildFX = eSpawnable::None;
    Color Outline1;
    Color Outline2;
    std::string CachedGiveText;

    static Ref<PickupDef> Get(ePickup pickup);
    bool IsSpecialItem() const { return Kind == ePickupKind::SpecialItem; }
    eAttackType GetAttack() const;
    const std::string& GetGiveText();

    Ref<Sprite> GetUncachedIcon() override;
    std::string GetUncachedDesc() override;
    std::string GetUncachedName() override;
    void OnLOCChanged() override;
    std::string ToString() const override;
};

struct GamePickupData : GameDataRecord<PickupDef> {
    Ref<PickupDef> Get(ePickup type) const;
};
