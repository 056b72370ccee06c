#pragma once
#include "Combat/ActorInst.h"
#include "Data/Enums.h"
#include "Game/Views/PlayerRefs.h"

class AbilityInst;
class PlayerAutoInst;
struct LevelSpawnInfo;

enum class ePlayerState : int { Idle, Moving, Attacking, DoingAbility };

// The player's fighter.
class PlayerInst : public ActorInst {
public:
    ePlayerState CurrentState = ePlayerState::Idle;
    float StateTimer = 0;
    float PreviousFrameX = 0;
    float InvincibleTimer = 0;
    float KOCurrentEnergy = 0;
    float MoveMultiplier = 1.25f;
    bool NoticedFirstEnemy = false;
    int HitStreak = 0;
    Ref<PlayerAutoInst> Auto;

    void Initialize();
    void Reset(const LevelSpawnInfo& spawnInfo);
    void TickMain(float dt);
    void TickCutscene(float dt);
    bool SetIdle(eAnimTag idleAnim, float idleTime);
    void SetMove();
    void SetFlicker(float duration) { }
    void ShowAlert() { }
    void KillActiveAbility(const Ref<AbilityInst>& ability = nullptr) { }
    void Knockdown(Vec2 force, bool slowmo, float energyLoss) { }
    Routine GetUpFromBossKOCR(Vec2 force, std::function<void()> onFinished = {});
    void PerformDash(int moveDir, int enemyId, float facingDir, float dashTime) { }
    bool IsAbilityActive(eAbility type) const { return false; }
    bool IsSuperActive() const { return false; }
    float GetAbilityDamage(eAbility type) const { return 0; }
    float GetMitigatedDamage(float damage) const { return damage; } // what an attacker passes on
    void HealUpAmount(float healthIncrease, bool healText, bool healSFX, bool healFX);
    void HealUpPercent(float healthPercent, bool healText, bool healSFX, bool healFX);
    void ResetHealth() { SetHealth(GetMaxHealth()); }
    bool IsDead() const { return Health <= 0; }
    bool HasSheetForGear(eGearSubtype subtype) const { return true; }
    Ref<PlayerRefs> Refs() const { return Cast<PlayerRefs>(RefsValue); }
};
