#pragma once
#include "Combat/Actors/ActorInst.h"
#include "Combat/Actors/StateContext.h"
#include "Game/Views/EnemyRefs.h"
#include "Game/World/Flight.h"

class BaseJuice;
class UICmpBarRefs;
struct EnemyDef;

enum class eEnemyState : int { Idle, Chase, Attack, Knocked, GettingUp };
enum class eAttackState : int { None, WindUp, Swing }; // the swing includes the rest after it

// An enemy: it walks up to the fighter, strikes, is hit, flies and bounces, and leaves coins when it dies.
class EnemyInst : public ActorInst {
public:
    // Rows of the palettes of all enemies
    static constexpr int StatusModsRowStart = 1;
    static constexpr int StatusModsRowCount = 16;
    static constexpr int FreezeRow = 1;
    static constexpr int BurnRow = 5;
    static constexpr int PoisonRow = 9;
    static constexpr int ElectricRow = 13;
    static constexpr int VampireRow = 16;
    static constexpr int FrenzyRow = 17;
    static constexpr int VariantsRowStart = 18;
    static constexpr float FreezeTickSpeed = 0.5f;
    static constexpr float PoisonTickSpeed = 0.5f;
    static constexpr float BurnTickSpeed = 1.5f;
    static constexpr float ElectricTickSpeed = 1.5f;
    static constexpr float SPIDER_SPEED_MUL = 0.15f;
    static constexpr float POISON_SPEED_MUL = 0.25f;
    static constexpr float ELECTRIC_SPEED_MUL = 0.5f;
    static constexpr float FRENZY_SPEED_MUL = 1.5f;

    void Initialize(const Ref<EnemyRefs>& refs, const Ref<EnemyDef>& data, int level, Vec2 position, int flags, int sortOrder,
        int palleteRow);
    // Without shouldTickState the enemy still flies, is animated and dies, but does not walk or strike.
    void Tick(float dt, bool shouldTickState);

    // Returns false if the enemy refuses the state; nothing has changed then.
    bool SetState(eEnemyState newState, const StateContext& context); // values of Idle: tag of the clip, seconds
    bool SetState(eEnemyState newState, bool force = false) { return SetState(newState, StateContext{force}); }
    void SetIdle(eAnimTag idleAnim = eAnimTag::Nothing, float duration = 0); // 0: a random time

    bool IsIdle() const { return State == eEnemyState::Idle; }
    bool IsChasing() const { return State == eEnemyState::Chase; }
    bool IsAttacking() const { return State == eEnemyState::Attack; }
    bool IsKnocked() const { return State == eEnemyState::Knocked; }
    bool IsGettingUp() const { return State == eEnemyState::GettingUp; }
    bool IsDown() const { return IsKnocked() || IsGettingUp(); }
    bool IsDead() const { return Health <= 0; }
    bool IsAirborne() const; // knocked out, and in the air

    bool IsBoss() const;
    bool IsMiniboss() const;
    bool IsBOMB() const { return IsBoss() || IsMiniboss(); }
    bool IsNormal() const { return !IsBOMB(); }
    Ref<EnemyRefs> Refs() const { return Cast<EnemyRefs>(RefsValue); }

    bool IsFrozen() const { return HasAnyFlag(StatusFlags, eStatusEffect::Freeze); }
    bool IsBurning() const { return HasAnyFlag(StatusFlags, eStatusEffect::Burn); }
    bool IsPoisoned() const { return HasAnyFlag(StatusFlags, eStatusEffect::Poison); }
    bool IsElectric() const { return HasAnyFlag(StatusFlags, eStatusEffect::Electric); }
    bool IsSpiderBite() const { return HasAnyFlag(StatusFlags, eStatusEffect::SpiderBite); }
    bool IsVampireBite() const { return HasAnyFlag(StatusFlags, eStatusEffect::Vampire); }
    void CheckPalleteRow(); // shows the colour of the strongest status

    void Knockdown(Vec2 force, bool slowmo, eBounceFlags bounce); // without damage
    void GibsShatter(bool doSlomo, float forceXMul, float forceYMul);
    void Blowup();                        // a chain of explosions all over it
    void ModifySpeed(float& speed) const; // by the enemy's status effects, and in a frenzy
    void SetSortLayerID(int value);

    void OnReload() override;
    void OnGizmos() override;
    void SetHealth(float value) override;
    void OnStatusEffectAdded(const Ref<StatusEffectInst>& effect) override;
    void OnStatusEffectRemoved(const Ref<StatusEffectInst>& effect) override;
    float PlayAnimation(eAnimTag tag, const AnimPlay& play = {}) override; // a frozen enemy plays nothing
    void SetSortOrder(int value) override;
    void DestroySelf() override;
    bool CanTakeDamage(const DamageParams& dp) override;
    bool TakeDamage(DamageParams dp) override;
    void RebuildAttribsCache() override;

    eEnemy Type{};
    eEnemyState State = eEnemyState::Idle;
    int Level = 0;
    Ref<EnemyDef> Data;
    Ref<UICmpBarRefs> HealthBarUI; // on the HUD's canvas, over the enemy's head
    eStatusEffect StatusFlags = eStatusEffect::None;
    float LastKOTime = 0;     // this and the next three are in real time
    float LastDamageTime = 0; // of a repeating source
    float LastHitTime = 0;
    float LastPushTime = 0;
    float StateTimer = 0;                  // seconds left in the state, or until a dead body goes; -1: knocked, and still flying
    float FlickerTimer = 0;                // of a dying body
    float DeadFor = 0;                     // seconds
    eSpawnable DeathFX = eSpawnable::None; // None: chosen by the enemy's status effects
    Vec2 InitialBodyPos;
    Vec2 InitialColliderSize;
    int InitialPalleteRow = 0;
    int PalleteShifterStartingRow = 0; // the colours of a status change through four rows
    int PalleteShifterRow = 0;
    float PalleteTickSpeed = 0;
    float PalleteTicker = 0;
    eAnimTag HitAnim = eAnimTag::Nothing; // found at the first hit
    eAnimTag LastAttackAnim = eAnimTag::Nothing;
    bool IsAttackOverlapping = false; // this swing has touched the fighter
    eAttackState AttackState = eAttackState::None;
    RecycledVector<int64_t> ExpiredDPList; // versions of the hits that the enemy has taken, each once
    Flight KO;
    eBounceFlags KOBounce = eBounceFlags::None;
    int KOCount = 0;           // knock-outs since the enemy last stood
    bool IsInvincible = false; // takes forced hits only

private:
    void MakeHealthBar();
    void OnEnemyFrame();
    void TickKO(float dt);
    void FlyOn(float dt);
    void TickPallete(float dt);
    void TickDeath(float dt);
    void SpawnDeathFX();
    void TickCollision();
    void TickState(float dt);
    void TickChase(float dt);
    void TickAttack(float dt);
    void BeginSwing();
    void GetUp();
    void StandUp();
    bool IsWithinPlayerRange(float range) const;
    void LookAtTarget();
    Vec3 GetHealthBarPos() const;
    float ModifiedSpeed(float speed) const;

    Color GetFlashColor() const;
    float GetMitigatedAmount(const DamageParams& dp);
    bool CanGetKnocked(const DamageParams& dp);
    void AlignKOForce(DamageParams& dp) const; // turns the force to the side that the attacker faces
    void SetKOForce(Vec2 force, bool slowmo, eBounceFlags bounce, bool factorEnemyDirection, float attackerFacing);
    void PlayKOAnimation(float speed);
    void PlayHitAnimation();
    void ReactToHit(DamageParams& dp);
    float GetPushBack(const DamageParams& dp) const;
    void SpawnHitFX(const DamageParams& dp);
    void Die(DamageParams& dp);
    void DropGold();
    void BurstSpiders();

    void IceShatter();
    static void ThrowIceChunk(Vec2 place, float side, float strength);
    static void IceMelt(const Ref<BaseJuice>& juice);
    static Routine BlowupCR(Ref<EnemyInst> enemy);
};

// Sorts the enemy nearest to the fighter first.
struct EnemyPlayerDistanceComparer {
    static const EnemyPlayerDistanceComparer Instance;
    bool operator()(const Ref<EnemyInst>& a, const Ref<EnemyInst>& b) const;
};
