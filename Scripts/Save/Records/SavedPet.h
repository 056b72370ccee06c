#pragma once
#include "Frame/ZintObject.h"

enum class ePet : int;
enum class ePetLock : int { Locked, Unlocked };
struct PetDef;

struct SavedPet : ZintObject {
    static constexpr int MaxLevel = 100;

    ePetLock LockState = ePetLock::Locked;
    int Level = 1;
    NOT_SAVED ePet Type{}; // the place in the list of pets
    NOT_SAVED bool HasJustUpgraded = false;

    bool IsUnlocked() const { return LockState == ePetLock::Unlocked; }
    bool IsLocked() const { return LockState == ePetLock::Locked; }
    bool IsMaxed() const { return Level >= MaxLevel; }
    float GetAttribBonusValue() const;
    float GetAbilityBonusValue() const;
    Ref<PetDef> Data() const;
    std::string ToString() const;

private:
    NOT_RELOADED mutable Ref<PetDef> CachedData;
};
