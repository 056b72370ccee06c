#pragma once
#include "Data/DamageParams.h"
#include "Data/Defs/ActorDef.h"
#include "Data/GameDataRecord.h"
#include "Data/eAbility.h"
#include "Data/ePet.h"

class ZintAnimStorage;

// One of a pet's attacks, and how often it comes.
struct PetAttackInfo {
    int Variant = 0;
    int Weight = 0;
    float Range = 0;

    int GetWeight() const { return Weight; }
};

// The least time between two plays of a sound.
struct SoundPause {
    eAudio Sound = eAudio::None;
    float Seconds = 0;
};

// A sidekick: it fights along, and lends the fighter a bonus.
struct PetDef : ActorDef {
    static constexpr float MELEE_ATTACK_RANGE = 4;
    static constexpr float ATTACK_SOUND_PAUSE = 3;

    ePet Type = ePet::None;
    bool IsDisabled = false;
    eRarity Rarity = eRarity::Common;
    ePetUnlock UnlockMethod = ePetUnlock::InCardPack;
    int IdleVariants = 1;
    List<PetAttackInfo> AttackInfos;
    ePetAbility Ability = ePetAbility::None;
    float AbilityCooldown = 0; // seconds
    List<eAudio> AttackSounds;
    ePetAttackSoundMethod AttackSoundMethod = ePetAttackSoundMethod::Random;
    List<SoundPause> AttackSoundsMinTimeLastPlay;
    List<eAudio> AbilitySounds;
    eAudio RunningSound = eAudio::None;
    eAudio EquipSound = eAudio::None;
    eAttrib AttribBonus = eAttrib::None;
    float AttribBonusBase = 0;   // at level 1
    float AttribBonusGrowth = 0; // for each further level
    float AttribBonusCap = 0;    // 0: none
    eAbility AbilityBonus = eAbility::None;
    float AbilityBonusBase = 0;
    float AbilityBonusGrowth = 0;
    float AbilityBonusCap = 0;
    eDamageFlags StandardAttackFlags = eDamageFlags::None;
    ePetShadow PetShadowType = ePetShadow::Bounds;
    float AbilityShadowOffset = 0;
    int IgnoreLocations = 0; // one bit for each eEnemyLocation whose enemies the pet never attacks
    int PalleteRow = 0;
    int PurchaseCostTokens = 30000;
    int UpgradeCostTokens = 5000;
    Vec2 FrameOffset{0, -14}; // in the frame of the shop
    eAnimTag PreviewAnim = eAnimTag::Nothing;
    eAnimTag PreviewAnim2 = eAnimTag::Nothing;
    float PreviewSpeed = 1;
    int UnlockGemPrice = 0;
    int UpgradeGemPrice = 0;
    std::string CachedAbilityName;
    std::string CachedAbilityCD;
    std::string CachedAliasName;

    static Ref<PetDef> Get(ePet pet);
    static const std::string& GetName(ePet pet);
    static const std::string& GetDesc(ePet pet);
    static Ref<Sprite> GetIcon(ePet pet);
    static Ref<ZintAnimStorage> GetAnimations(int petId);
    using BaseDef::GetDesc;
    using BaseDef::GetIcon;
    using BaseDef::GetName;

    bool IsPetDisabled() const { return IsDisabled; }
    const std::string& GetAbilityName();
    const std::string& GetAbilityCooldownText();
    const std::string& GetAliasName(); // short, for use inside other texts
    std::string GetBonusText(int petLevel) const;
    std::string GetLockText() const;
    eAudio GetAttackSound(int attackVariant) const; // returns None if each variant has its own sound, and this one lacks it
    float GetAttackSoundPause(eAudio sound) const;  // seconds

    Ref<Sprite> GetUncachedIcon() override;
    std::string GetUncachedDesc() override;
    std::string GetUncachedName() override;
    void OnLOCChanged() override;
    std::string ToString() const override;
};

struct GamePetData : GameDataRecord<PetDef> {
    static constexpr int MaxLevel = 100;
    static constexpr float ATKPowerModifier = 0.01f; // for each level of all pets together
    static constexpr float INTPowerModifier = 0.01f;
    static constexpr int GemsPerLevel = 250; // for levels beyond the highest
    static constexpr int GoldPerLevel = 2500;
    static constexpr int GemsPurchase = 500;
};
