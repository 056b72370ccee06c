#include "Data/Defs/AbilityDef.h"

#include "Data/GameData.h"
#include "Data/Texts/Texts.h"

namespace {

// Levels first, then belts, then what is bought.
bool ComesBefore(const Ref<AbilityDef>& a, const Ref<AbilityDef>& b)
{
    return std::pair(a->UnlockMethod, a->UnlockValue) < std::pair(b->UnlockMethod, b->UnlockValue);
}

Ref<AbilityDef> FindUnlock(const List<Ref<AbilityDef>>& items, eAbilityUnlock method, int value)
{
    for (const Ref<AbilityDef>& ability : items)
        if (ability->UnlockMethod == method && ability->UnlockValue == value)
            return ability;
    return nullptr;
}

}

float AbilityDef::Cooldown() const
{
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

bool GameAbilityData::Compare(const Ref<AbilityDef>& a, const Ref<AbilityDef>& b)
{
    return a && b ? a->Id == b->Id : a == b;
}

Ref<AbilityDef> GameAbilityData::GetByType(eAbility abilityType) const
{
    const size_t index = size_t(abilityType);
    return index < Items.size() ? Items[index] : nullptr;
}

Ref<AbilityDef> GameAbilityData::GetById(int id) const
{
    return id > 0 ? GetByType(GetAbilityType(id)) : nullptr;
}

const List<Ref<AbilityDef>>& GameAbilityData::GetAllOfTier(eAbilityTier tier)
{
    List<Ref<AbilityDef>>& list = LookupByTier[tier];
    if (list.empty()) {
        for (const Ref<AbilityDef>& ability : Items)
            if (ability->Tier == tier && ability->UnlockMethod != eAbilityUnlock::NeverUnlock)
                list.push_back(ability);
        std::stable_sort(list.begin(), list.end(), ComesBefore);
    }
    return list;
}

int GameAbilityData::GetCountOfTier(eAbilityTier tier) const
{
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
    if (wavesCleared <= 0)
        return nullptr;
    for (const Ref<AbilityDef>& ability : Items)
        if (ability->UnlockAtEventWave == wavesCleared)
            return ability;
    return nullptr;
}
