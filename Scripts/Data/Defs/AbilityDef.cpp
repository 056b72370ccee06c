/*
 * Finds abilities by type, id, tier or unlock condition, and derives their icon and texts from
 * their Id. Lookups by type and by tier keep what they find, so Items should be complete before
 * the first of them; the other searches go through Items each time.
 */
#include "Data/Defs/AbilityDef.h"

#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Util/ZintListExtensions.h"

namespace {

Ref<AbilityDef> FindUnlock(const List<Ref<AbilityDef>>& items, eAbilityUnlock method, int value)
{
    // The first match in table order wins if several rows share a method and value.
    for (const Ref<AbilityDef>& ability : items)
        if (ability->UnlockMethod == method && ability->UnlockValue == value)
            return ability;
    return nullptr;
}

}

float AbilityDef::Cooldown() const
{
    // Needs the loaded game data, with an entry in TierCooldowns for this tier.
    return GameCode::Datas->Abilities->TierCooldowns[size_t(Tier)];
}

Ref<Sprite> AbilityDef::GetUncachedIcon()
{
    return FindIcon(fmt::format("Ability_{}", Id));
}

std::string AbilityDef::GetUncachedDesc()
{
    return GameCode::TOKEN(fmt::format("ability_desc_{}", Id));
}

std::string AbilityDef::GetUncachedName()
{
    return GameCode::TOKEN(fmt::format("ability_name_{}", Id));
}

std::string AbilityDef::ToString() const
{
    return EnumName(Type);
}

const GameAbilityData::AbilitySlotComparer GameAbilityData::AbilitySlotComparer::Instance;

int GameAbilityData::AbilitySlotComparer::Compare(const AbilityDef& a, const AbilityDef& b) const
{
    // The value counts only within the same method. Values 5 and 3 give 2, which is positive, so
    // the second ability goes first.
    return a.UnlockMethod != b.UnlockMethod ? int(a.UnlockMethod) - int(b.UnlockMethod) : a.UnlockValue - b.UnlockValue;
}

bool GameAbilityData::Compare(const Ref<AbilityDef>& a, const Ref<AbilityDef>& b)
{
    // Two empty references are equal, and an empty one never equals a set one. Otherwise the ids
    // decide, so separate objects with the same id are equal.
    return a && b ? a->Id == b->Id : a == b;
}

Ref<AbilityDef> GameAbilityData::GetByType(eAbility abilityType) const
{
    // The cast would turn a negative number into a huge one, so this single test covers both ends.
    if (size_t(abilityType) >= LookupByType.size())
        return nullptr;
    // A reference into the cache, so the assignment below stores the row. A miss leaves it empty,
    // and the next call searches again.
    Ref<AbilityDef>& known = LookupByType[abilityType];
    if (!known)
        known = FindValue(Items, [&](const Ref<AbilityDef>& ability) { return ability->Type == abilityType; });
    return known;
}

Ref<AbilityDef> GameAbilityData::GetById(int id) const
{
    return id > 0 ? GetByType(GetAbilityType(id)) : nullptr;
}

const List<Ref<AbilityDef>>& GameAbilityData::GetAllOfTier(eAbilityTier tier)
{
    List<Ref<AbilityDef>>& list = LookupByTier[tier];
    // Filled once per tier; later changes to Items do not show in a list that has entries.
    if (list.empty()) {
        for (const Ref<AbilityDef>& ability : Items)
            if (ability->Tier == tier && ability->UnlockMethod != eAbilityUnlock::NeverUnlock)
                list.push_back(ability);
        // Stable, so abilities with equal method and value keep their table order.
        std::stable_sort(list.begin(), list.end(), AbilitySlotComparer::Instance);
    }
    return list;
}

int GameAbilityData::GetCountOfTier(eAbilityTier tier) const
{
    // Counts abilities that never unlock too, so it can exceed the size of GetAllOfTier: 6 here
    // against 5 there if one of them is NeverUnlock.
    return int(std::count_if(Items.begin(), Items.end(), [&](const Ref<AbilityDef>& ability) { return ability->Tier == tier; }));
}

Ref<AbilityDef> GameAbilityData::GetAtPlayerLevel(int playerLevel) const
{
    return FindUnlock(Items, eAbilityUnlock::AtPlayerLevel, playerLevel);
}

Ref<AbilityDef> GameAbilityData::GetAtBeltLevel(int beltLevel) const
{
    return FindUnlock(Items, eAbilityUnlock::AtBeltLevel, beltLevel);
}

Ref<AbilityDef> GameAbilityData::GetAtEventWave(int wavesCleared) const
{
    // Needed because 0 is the default of UnlockAtEventWave: without this, a count of 0 would find
    // an ability that has no event wave at all.
    if (wavesCleared <= 0)
        return nullptr;
    // Only the exact count matches: after 10 waves, an ability set to 9 is not found.
    for (const Ref<AbilityDef>& ability : Items)
        if (ability->UnlockAtEventWave == wavesCleared)
            return ability;
    return nullptr;
}
