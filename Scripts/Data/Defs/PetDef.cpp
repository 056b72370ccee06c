/*
 * Finds pets in the game's table and builds their names, texts, icons, sounds and bonus values.
 * The static getters go from an ePet to its row and then ask that row. Token names and file names
 * are made from the row's Id. Ability name, cooldown and alias are built on first use and kept in
 * the row until OnLOCChanged empties them.
 */
#include "Data/Defs/PetDef.h"

#include "Data/GameData.h"
#include "Data/Tables/RowOf.h"
#include "Data/Texts/Texts.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Presentation/Animation/ZintAnimClip.h"
#include "Util/ZintRandom.h"

namespace {

// Grows in a straight line from level 1 and stops at the cap. With base 0.1, growth 0.02 and cap
// 0.5, level 11 gives 0.1 + 0.02 * 10 = 0.3, and level 31 gives 0.5 instead of 0.7. A cap of 0 or
// less sets no limit.
float BonusAt(int level, float base, float growth, float cap)
{
    const float value = base + growth * float(level - 1);
    return cap > 0 ? std::min(value, cap) : value;
}

}

Ref<PetDef> PetDef::Get(ePet pet)
{
    return RowOf(GameCode::Datas->Pets->Items, pet);
}

// The pet must have a row, since the result of Get is used without a check.
const std::string& PetDef::GetName(ePet pet)
{
    return Get(pet)->GetName();
}

const std::string& PetDef::GetDesc(ePet pet)
{
    return Get(pet)->GetDesc();
}

Ref<Sprite> PetDef::GetIcon(ePet pet)
{
    return Get(pet)->GetIcon();
}

Ref<ZintAnimStorage> PetDef::GetAnimations(int petId)
{
    return GameCode::Game->Resources->GetAsset<ZintAnimStorage>(AB::pets, fmt::format("Pet_{}_Animations", petId), ".asset");
}

const std::string& PetDef::GetAbilityName()
{
    // An empty string means "not built yet". The caller gets a reference to the cached string, so
    // it must not hold on to it across a change of language, which clears it.
    if (CachedAbilityName.empty())
        CachedAbilityName = GameCode::TOKEN(fmt::format("pet_ability_{}", Id));
    return CachedAbilityName;
}

const std::string& PetDef::GetAbilityCooldownText()
{
    // The number of seconds becomes part of the cached text, so a later change of AbilityCooldown
    // shows only after the cache has been cleared.
    if (CachedAbilityCD.empty())
        CachedAbilityCD = GameCode::TOKEN("x_seconds", AbilityCooldown);
    return CachedAbilityCD;
}

const std::string& PetDef::GetAliasName()
{
    if (CachedAliasName.empty())
        CachedAliasName = GameCode::TOKEN(fmt::format("pet_alias_{}", Id));
    return CachedAliasName;
}

std::string PetDef::GetBonusText(int petLevel) const
{
    std::string label;
    float value = 0;
    // The attribute comes first: if both bonuses are set, the text names only the attribute. If
    // neither is set, the label stays empty and the value 0.
    if (AttribBonus != eAttrib::None) {
        label = GameCode::GetAttribName(AttribBonus);
        value = BonusAt(petLevel, AttribBonusBase, AttribBonusGrowth, AttribBonusCap);
    } else if (AbilityBonus != eAbility::None) {
        label = GameCode::TOKEN(fmt::format("ability_name_{}", int(AbilityBonus)));
        value = BonusAt(petLevel, AbilityBonusBase, AbilityBonusGrowth, AbilityBonusCap);
    }
    return GameCode::TOKEN("pet_perk", label, GameCode::TEXT100(value));
}

std::string PetDef::GetLockText() const
{
    // The texts count from 1 and the enumeration from 0, so InCardPack (0) uses pet_lock_1.
    return GameCode::TOKEN(fmt::format("pet_lock_{}", int(UnlockMethod) + 1));
}

eAudio PetDef::GetAttackSound(int attackVariant) const
{
    // With Random the variant plays no part. Otherwise variants count from 1: variant 1 takes the
    // first sound, and with two sounds variant 0 or 3 gives None.
    if (AttackSoundMethod == ePetAttackSoundMethod::Random)
        return ZintRandom::RandomValue(AttackSounds);
    const int index = attackVariant - 1;
    return index >= 0 && index < AttackSounds.Count() ? AttackSounds[index] : eAudio::None;
}

float PetDef::GetAttackSoundPause(eAudio sound) const
{
    // The first entry for the sound wins; a sound without an entry gets the default pause.
    for (const SoundPause& pause : AttackSoundsMinTimeLastPlay)
        if (pause.Sound == sound)
            return pause.Seconds;
    return ATTACK_SOUND_PAUSE;
}

Ref<Sprite> PetDef::GetUncachedIcon()
{
    return FindIcon(fmt::format("Sidekick_Icon_{}", Id));
}

std::string PetDef::GetUncachedDesc()
{
    return GameCode::TOKEN(fmt::format("pet_desc_{}", Id));
}

std::string PetDef::GetUncachedName()
{
    return GameCode::TOKEN(fmt::format("pet_name_{}", Id));
}

void PetDef::OnLOCChanged()
{
    // The base class handles its own part of the change; the three texts below are known only to
    // this class, so a new cached text has to be cleared here too.
    BaseDef::OnLOCChanged();
    CachedAbilityName.clear();
    CachedAbilityCD.clear();
    CachedAliasName.clear();
}

std::string PetDef::ToString() const
{
    return EnumName(Type);
}
