#pragma once
#include "Data/Defs/BaseDef.h"
#include "Data/Enums.h"
#include "Data/eAbility.h"
#include "Data/eAudio.h"

// A special move, from one of the four slots or started by the game itself.
struct AbilityDef : BaseDef {
    eAbilityTier Tier = eAbilityTier::Fist; // also its slot
    eAbility Type = eAbility::None;
    float ValueBase = 0;
    float ValueMul = 0; // for each point of INT
    float INTBase = 0;
    float INTGrowth = 0;
    eAudio ActivateSFX = eAudio::None;
    eAbilityUnlock UnlockMethod = eAbilityUnlock::NeverUnlock;
    int UnlockValue = 0;
    int UnlockAtEventWave = 0;

    float Cooldown() const; // seconds
    float GetINTBonus(int level) const { return INTBase + INTGrowth * float(level - 1); }

    Ref<Sprite> GetUncachedIcon() override;
    std::string GetUncachedDesc() override;
    std::string GetUncachedName() override;
    std::string ToString() const override;
};

struct GameAbilityData : ZintObject {
    // Sorts by the way to unlock: abilities for player levels first, then those for belts, then those that are bought.
    struct AbilitySlotComparer {
        static const AbilitySlotComparer Instance;

        int Compare(const AbilityDef& a, const AbilityDef& b) const;
        bool operator()(const Ref<AbilityDef>& a, const Ref<AbilityDef>& b) const { return Compare(*a, *b) < 0; }
    };

    List<Ref<AbilityDef>> Items; // by eAbility
    List<float> TierCooldowns;   // seconds, by eAbilityTier
    List<int> TierSlotIndices;

    static int GetAbilityId(eAbility abilityType) { return int(abilityType); }
    static eAbility GetAbilityType(int id) { return eAbility(id); }
    static bool Compare(const Ref<AbilityDef>& a, const Ref<AbilityDef>& b);

    Ref<AbilityDef> GetByType(eAbility abilityType) const;        // nothing outside the table
    Ref<AbilityDef> GetById(int id) const;                        // also nothing for 0
    const List<Ref<AbilityDef>>& GetAllOfTier(eAbilityTier tier); // the abilities that can be unlocked, in the order of the menu
    int GetCountOfTier(eAbilityTier tier) const;
    Ref<AbilityDef> GetAtPlayerLevel(int playerLevel) const;
    Ref<AbilityDef> GetAtBeltLevel(int beltLevel) const;
    Ref<AbilityDef> GetAtEventWave(int wavesCleared) const;

private:
    mutable EnumArray<eAbility, Ref<AbilityDef>> LookupByType; // the rows that GetByType has found so far
    EnumArray<eAbilityTier, List<Ref<AbilityDef>>> LookupByTier;
};
