#pragma once
#include "Data/Defs/ActorDef.h"
#include "Data/eAudio.h"
#include "Data/eEnemy.h"
#include "Data/eSpawnable.h"

// One kind of enemy.
struct EnemyDef : ActorDef {
    static constexpr float ATTACK_RANGE_MELEE = 4;
    static constexpr float CHASE_RANGE_MELEE = 8;

    eEnemy Type = eEnemy::None;
    eEnemyLocation Location = eEnemyLocation::Low;
    eEnemyFlags Flags = eEnemyFlags::None;
    bool IsDisabled = false;
    std::string AnimFileName;
    int AttackVariants = 1;
    float HitAnimDelay = 0.35f; // least seconds between two reactions to hits
    eSpawnable AttackFX = eSpawnable::None;
    float AttackRange = ATTACK_RANGE_MELEE; // distance to the player at which a chasing enemy attacks
    float ChaseRange = CHASE_RANGE_MELEE;   // distance to the player at which an idle enemy attacks
    float PushBackDelay = 0;                // least seconds between two push-backs
    float AttackRecoil = 0;
    int BossEntrance = -1; // an eBossEntrance; -1: the battle chooses
    eAudio DeathSFX = eAudio::None;
    eAudio HitSFX = eAudio::None;
    eAudio AppearSFX = eAudio::None; // of a miniboss
    int NameVariants = 1;

    static Ref<EnemyDef> Get(eEnemy enemy);
    static std::string GetName(eEnemy enemy, int variant);
    static Ref<Sprite> GetIcon(eEnemy enemy);
    using BaseDef::GetIcon;
    using BaseDef::GetName;

    bool IsBoss() const { return HasFlag(Flags, eEnemyFlags::Boss); }
    bool IsMiniboss() const { return HasFlag(Flags, eEnemyFlags::Miniboss); }
    bool IsBOMB() const { return IsBoss() || IsMiniboss(); }
    bool CanGetKnocked() const { return HasFlag(Flags, eEnemyFlags::CanGetKnocked); }
    bool HasGibs() const { return HasFlag(Flags, eEnemyFlags::HasGibs); }

    Ref<Sprite> GetUncachedIcon() override;
    std::string GetUncachedName() override;
    std::string ToString() const override;
};

struct GameEnemyData : ZintObject {
    List<Ref<EnemyDef>> Items; // by eEnemy
};
