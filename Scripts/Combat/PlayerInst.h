#pragma once
#include "Combat/ActorInst.h"
#include "Data/Enums.h"
#include "Game/Views/PlayerRefs.h"

class AbilityInst;
struct GearDef;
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

    void Initialize();
    void Reset(const LevelSpawnInfo& spawnInfo);
    void TickMain(float dt);
    void TickCutscene(float dt);
    bool SetIdle(eAnimTag idleAnim, float idleTime);
    void SetMove();
    void SetFlicker(float duration) { }
    void ShowAlert() { }
    void KillActiveAbility(const Ref<AbilityInst>& ability = nullptr) { }
    void ApplyGearVisuals(const Ref<GearDef>& gear, int palleteRow) { }
    void UpdateGearSprites() { }
    void ResetHealth() { SetHealth(GetMaxHealth()); }
    bool IsDead() const { return Health <= 0; }
    bool HasSheetForGear(eGearSubtype subtype) const { return true; }
    Ref<PlayerRefs> Refs() const { return Cast<PlayerRefs>(RefsValue); }
};
