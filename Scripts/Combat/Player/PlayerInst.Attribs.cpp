#include "Combat/Player/PlayerInst.h"
#include "Combat/Actors/StatusEffectInst.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/GameMasteryData.h"
#include "Data/Defs/GearDef.h"
#include "Data/Defs/PerkDef.h"
#include "Data/Defs/PetDef.h"
#include "Data/GameData.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Save/Records/SavedData.h"

bool PlayerInst::IsAttribAdded(eAttrib attrib)
{
    return attrib == eAttrib::DEF || attrib == eAttrib::CritChance || attrib == eAttrib::CritPercent
        || attrib == eAttrib::DodgeChance;
}

float PlayerInst::GetGearPerkBonus(const List<Ref<SavedGear>>& gears, eAttrib attrib, float baseValue) const
{
    float bonus = 0;
    for (const Ref<SavedGear>& gear : gears)
        for (const Ref<SavedPerk>& perk : gear->Perks)
            if (const Ref<PerkDef> data = perk->Data(); data && data->Attrib == attrib)
                bonus += IsAttribAdded(attrib) ? perk->Value : perk->Value * baseValue;
    return bonus;
}

static float GetGearValue(const List<Ref<SavedGear>>& gears, eAttrib attrib)
{
    for (const Ref<SavedGear>& gear : gears)
        if (const Ref<GearDef> data = gear->Data(); data && data->Attrib() == attrib)
            return gear->GetValue();
    return 0;
}

static float GetStatusBonus(eAttrib attrib, float baseValue)
{
    float bonus = 0;
    for (const Ref<StatusEffectInst>& effect : GameCode::Game->StatusEffects)
        if (effect->Attrib == attrib)
            bonus += effect->Operator == eStatusOperator::Mul ? baseValue * effect->Value : effect->Value;
    return bonus;
}

static float GetPetBonus(const SavedData& data, eAttrib attrib, float baseValue)
{
    const Ref<SavedPet> pet = data.EquippedPet != ePet::None ? data.GetPet(data.EquippedPet) : nullptr;
    if (!pet || !pet->Data() || pet->Data()->AttribBonus != attrib)
        return 0;
    return PlayerInst::IsAttribAdded(attrib) ? pet->GetAttribBonusValue() : pet->GetAttribBonusValue() * baseValue;
}

static float GetMasteryBonus(const SavedData& data, eAttrib attrib, float baseValue)
{
    if (GameCode::Game->IsInsideEvent())
        return 0;
    const Ref<SavedMasteryUpgrade> upgrade = data.GetMasteryUpgrade(attrib);
    const MasteryUpgradeDef* upgradeData = GameCode::Datas->Mastery->GetMasteryUpgrade(attrib);
    return upgrade && upgrade->Attrib == attrib && upgradeData ? baseValue * upgradeData->GetValueTotal(upgrade->Count) : 0;
}

void PlayerInst::RebuildAttribsCache()
{
    GameInst& game = *GameCode::Game;
    const List<Ref<SavedGear>>& bag = game.SaveData->GetGears();
    const List<Ref<SavedGear>> worn(bag.begin(), bag.begin() + std::min(bag.Count(), int(eGearType::Count)));
    for (const AttribDef& attrib : GameCode::Datas->Player->Attribs) {
        float base = attrib.ValueBase;
        float gear = GetGearValue(worn, attrib.Type);
        if (base == 0)
            base = std::exchange(gear, 0.f);
        float value = base + gear + GetGearPerkBonus(worn, attrib.Type, base) + GetStatusBonus(attrib.Type, base)
            + GetMasteryBonus(*game.SaveData, attrib.Type, base) + GetPetBonus(*game.SaveData, attrib.Type, base);
        attrib.CapValue(value);
        SetAttribValue(attrib.Type, value);
    }
    SpeedBoost = std::clamp(GetStatusBonus(eAttrib::MoveSpeed, 1), 0.f, MAX_SPEED_BOOST);
    if (game.Pet)
        game.Pet->RebuildAttribsCache();
}

void PlayerInst::OnStatusEffectAdded(const Ref<StatusEffectInst>& effect)
{
    ActorInst::OnStatusEffectAdded(effect);
    if (effect->Attrib == eAttrib::AbilityCooldownMul)
        for (const Ref<SavedAbilitySlot>& slot : GameCode::Game->SaveData->GetAbilities())
            if (slot->Timer->IsTicking())
                slot->Timer->SetTotal(
                    GetAttribValue(eAttrib::AbilityCooldownMul) * GameCode::Datas->Abilities->GetById(slot->Id)->Cooldown());
}
