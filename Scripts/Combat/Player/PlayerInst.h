#pragma once
#include "Combat/Actors/ActorInst.h"
#include "Combat/Actors/StateContext.h"
#include "Combat/Player/FighterRim.h"
#include "Combat/Player/PlayerOutline.h"
#include "Data/eAbility.h"
#include "Data/eGearSubtype.h"
#include "Game/Views/PlayerRefs.h"
#include "Game/World/Flight.h"
#include "Util/eDirection.h"

class AbilityBoomBox;
class AbilityInst;
class AbilitySuper;
class EnemyInst;
class PickupRefs;
class PlayerAutoInst;
class Sprite;
enum class eAudioFlags : int;
struct AttackDef;
struct GearDef;
struct LevelSpawnInfo;
struct SavedGear;
struct SavedPickup;

enum class ePlayerState : int { Idle, Moving, Attacking, DoingAbility };

// Parameters for the start of an ability.
struct AbilityContext {
    eAbility Type = eAbility::None;
    int TargetId = 0;    // instance number of what the ability is aimed at; 0: nothing
    float Direction = 0; // of a dash: -1 or 1
};

// Options for an attack: Attack(type, {.Force = true}).
struct AttackAim {
    eDirection Direction = eDirection::None;
    float Snap = 0;     // the step towards the enemy that goes with the attack
    bool Force = false; // attack even if CanAttack is false
};

// The signs that show the player that the fighter was healed.
struct HealSigns {
    bool Text = false;
    bool SFX = false;
    bool FX = false;
};

// The player's fighter. One source file for each theme: PlayerInst.Attack.cpp and so on.
class PlayerInst : public ActorInst {
public:
    static constexpr float MAX_MOVE_MULTIPLIER = 3;
    static constexpr float MAX_MOVE_ANIMATION = 1.75f; // speed of the clip at MAX_MOVE_MULTIPLIER
    static constexpr float MAX_SPEED_BOOST = 1.35f;
    static constexpr float HP_BAR_MUL = 17; // length of the full bars

    void Initialize();
    void Reset(const LevelSpawnInfo& spawnInfo); // at the start of a level; the state stays as it is
    void TickMain(float dt);
    void TickCutscene(float dt);

    // ---- States. These functions return false if the state is refused; nothing has changed then.

    ePlayerState CurrentState = ePlayerState::Idle;
    // Seconds until the fighter runs on (idle), or until his attack or ability ends. -1: the ability ends by itself.
    float StateTimer = 0;
    bool IsPendingIdle = false;
    float MoveMultiplier = 2; // factor for MoveSpeed: 1.25 walking, 2 running, 3 at a second tap

    bool SetIdle(eAnimTag idleAnim = eAnimTag::Nothing, float idleTime = -1, bool force = false);
    bool SetMove(); // runs on the way the fighter faces
    bool SetMove(eFacing facing, eAnimTag moveAnim);
    bool Attack(eAttackType attackType, const AttackAim& aim = {});
    bool SetState(ePlayerState newState, const StateContext& context = {}); // enters any state; the context has its parameters
    bool SetState(ePlayerState newState, int value) { return SetState(newState, StateContext{.Value1 = float(value)}); }
    void MoveFaster();
    void RequestIdle() { IsPendingIdle = true; } // the fighter becomes idle as soon as his state allows it

    bool IsIdle() const { return CurrentState == ePlayerState::Idle; }
    bool IsMoving() const { return CurrentState == ePlayerState::Moving; }
    bool IsAttacking() const { return CurrentState == ePlayerState::Attacking; }
    bool IsDoingAbility() const { return CurrentState == ePlayerState::DoingAbility; }
    bool IsAttackingOrDoingAbility() const { return IsAttacking() || IsDoingAbility(); }
    bool IsDead() const { return Health <= 0; }
    bool IsInvincible() const { return InvincibleTimer > 0; }
    bool IsFlickering() const { return FlickerTimer > 0; }
    Ref<PlayerRefs> Refs() const { return Cast<PlayerRefs>(RefsValue); }
    int Layer() const;
    static bool CheckDistance(float x1, float x2, float d) { return std::abs(x1 - x2) <= d; }

    // ---- Attacks

    bool CanAttack = false;
    int HitStreak = 0; // frames in which something was hit, until the HUD's counter runs out
    float PreviousFrameX = 0;
    DamageParams DamageContext;          // damage of the attack box
    Ref<AttackDef> LastAttack;           // the attack that is being played
    std::optional<Vec2> OverrideKOForce; // of the next attack only
    bool OverrideIgnoreDashFX = false;   // for the next attack only
    List<eAttackType> AttackSequence;    // the sequence that the player's taps play through
    int AttackIndex = 0;                 // the next attack in AttackSequence

    Ref<AttackDef> GetInputAttack(eDirection tap); // each call moves on in AttackSequence
    // Shuffles the sequences, and returns the first one without a locked attack.
    const List<eAttackType>& GetAttackSequence(List<List<eAttackType>>& sequences) const;
    bool TryCritDamage(float& damage, eDamageFlags& flags, float chanceMul) const;
    const DamageParams& SetDamageContext(DamageParams dp);

    // ---- Clips. The speed boost scales most of what the fighter does.

    ZintAnimator SyncedAnimator; // of the effect layer, frame by frame in step with the body
    bool SyncAnimatorEnabled = false;
    float SpeedBoost = 0; // 0..1.35, by the status effects that run
    static const std::array<const char*, 4> VictoryPoses;

    void ModifySpeed(float& speed) const;
    float GetModifiedSpeed(float speed) const { return ModifySpeed(speed), speed; }
    float GetAnimationTime(eAnimTag tag) const; // at speed 1
    float GetMoveSpeed() const;
    void PlayVPose(int index); // -1: a random one
    eAnimTag GetRunOrWalk() const;
    eAnimTag GetCasualRunOrWalk() const;
    void CheckRunFX();
    bool PlaySyncedAnimation(eAnimTag tag, const std::string& animName = {});
    void SetSyncAnimator(bool value);

    // ---- Damage and health

    float InvincibleTimer = 0;
    float FlickerLastTime = 0;
    float FlickerTimer = 0;
    float FlickerTicker = 0;

    float GetMitigatedDamage(float damage); // Returns what is left of an attacker's damage.
    bool TryDodge(const DamageParams& dp) const;
    void HealUpAmount(float healthIncrease, const HealSigns& signs);
    void HealUpPercent(float healthPercent, const HealSigns& signs); // 0..1
    void ResetHealth() { SetHealth(GetMaxHealth()); }
    void SetInvincible(float period) { InvincibleTimer = period; }
    void SetFlicker(float duration); // 0: ends it
    void TryFlicker(float duration); // at most one every few seconds
    bool IsHealthBarVisible() const;
    void SetPickupBar();
    void SpawnDodgeText();
    static eAudio RandomSFX(eAudioFlags flag); // Returns any sound of the group.
    void SpawnHealFX();

    // ---- Attributes: the base value and all that adds to it. RebuildAttribsCache works them out anew.

    static bool IsAttribAdded(eAttrib attrib); // Returns true if bonuses are added as they are, not as shares of the base value.

    // ---- Knock-outs. A fighter who was knocked out flies on in cutscenes, too.

    Flight KO;

    void Knockdown(Vec2 force, bool slowmo, float energyLoss);
    void SetKOForce(Vec2 force) { KO.Throw(force); } // throws the fighter up again while he lies on the street
    Routine GetUpFromBossKOCR(Vec2 force, std::function<void()> onFinished = {});

    // ---- The autopilot

    Ref<PlayerAutoInst> Auto;
    Ref<EnemyInst> ClosestEnemy;
    bool NoticedFirstEnemy = false;
    float NoticeTimer = 0;

    void ShowAlert();
    void AutoMove(eFacing facing);

    // ---- Abilities

    List<Ref<AbilityInst>> ActiveAbilities;

    bool UseAbilityByType(eAbility type, int targetId = 0, float direction = 0);
    bool UseAbilityById(int abilityId) { return UseAbilityByType(eAbility(abilityId)); }
    void BeginAbility(eAbility type, const Ref<AbilityInst>& ability);
    Ref<AbilityInst> GetActiveAbility(std::optional<eAbility> type = {}) const; // unfinished ones only
    bool IsAbilityActive(eAbility type) const { return bool(GetActiveAbility(type)); }
    void KillActiveAbility(std::optional<eAbility> type = {});
    Ref<AbilitySuper> GetActiveSuper() const;
    bool IsSuperActive() const { return bool(GetActiveSuper()); }
    void EndMoves();
    void DoneAbility();   // frees the fighter, once an ability no longer needs him
    void ResumeAbility(); // gives the fighter back to an ability that a cutscene has interrupted
    float GetAbilityDamage(eAbility type) const;
    void PerformDash(int moveDir, int enemyId, float facingDir, float dashTime); // directions: 0 is the way the fighter faces
    void ThrowBall(const Ref<PickupRefs>& ball);
    void ThrowCucumber(const Ref<PickupRefs>& cucumber);

    // ---- Looks

    EnumArray<eGearSubtype, List<Ref<Sprite>>> GearSprites; // frames match those of the naked body; empty: no usable sheet
    std::unordered_map<Ref<Sprite>, int> NakedLookup;       // the frames of the naked body
    List<PlayerOutline> Outlines;
    bool IsOutlineActive = false;

    bool HasSheetForGear(eGearSubtype subtype) const { return !GearSprites[subtype].empty(); }
    void ApplyGearVisuals();
    void ApplyGearVisuals(const GearDef& gear, int palleteRow = -1); // -1: the gear's own
    void UpdateGearSprites();
    void UpdateGearSprites(const SpriteRenderer& body, SpriteRenderer& top, SpriteRenderer& mid, SpriteRenderer& low,
        const Ref<Sprite>& frame) const;
    void SetOutline(bool isEnabled, Color a = Color::White(), Color b = Color::White());

    using ActorInst::SetRenderer;
    float GetDefence() override;
    void OnReload() override;
    void OnGizmos() override;
    void SetHealth(float value) override;
    void SetRenderer(eActorRenderer rendererType, bool value, const RendererFade& how = {}) override;
    bool BodyIsVisible() const override;
    void SetBodyIsVisible(bool value) override;
    void SetBodyColor(Color value) override;
    void SetFlipped(bool value) override;
    void OnStatusEffectAdded(const Ref<StatusEffectInst>& effect) override;
    float PlayAnimation(eAnimTag tag, const AnimPlay& play = {}) override;
    void SetSortOrder(int value) override;
    bool CanTakeDamage(const DamageParams& dp) override;
    bool TakeDamage(DamageParams dp) override;
    void RebuildAttribsCache() override;

private:
    void EnterState(ePlayerState newState);
    void OnPlayerFrame(ZintAnimClip& clip, const ZintAnimFrame& frame, int index);
    void OnAttackFrame(const ZintAnimFrame& frame);
    void StartAttack(const AttackDef& attack, eDirection tap, float snap);
    float GetAttackSpeed() const;
    DamageParams GetAttackDamage(const AttackDef& attack);
    void ModifyPickupDamage(ePickup pickup, float damage, DamageParams& dp) const;
    void HandleFireBreath();
    void CheckSyncAnimation();
    bool SyncBatAnim();

    void TickAnimations(float dt);
    void TickShadow();
    void TickClothes();
    void TickCollision();
    void CountHit();
    void SpawnHitStreakText();
    void TickState(float dt);
    void TickAttackState(float dt);
    void TickAbilityInstances(float dt);
    void TickAutoPilot(float dt);
    Ref<EnemyInst> FindTarget() const;
    void SteerBoomBox(AbilityBoomBox& boomBox, bool hadTarget, float left, float right);
    void NoticeFirstEnemy(float distance);
    void BeginAutoAttack(eFacing side);
    bool CheckAutoAttackSeq();
    void TickKO(float dt);
    void TickInvincible(float dt);
    void TickFlicker(float dt);
    void TickHealthBar();
    void TickOutline(float dt);
    void HoldWithinStreet();

    float ReduceTutorialDamage(float damage) const;
    void HealUpInternal(float amount, const HealSigns& signs);
    float GetGearPerkBonus(const List<Ref<SavedGear>>& gears, eAttrib attrib, float baseValue) const;
    bool UseAbility_Internal(const AbilityContext& context);
    Ref<AbilityInst> MakeAbility(const AbilityContext& context);
    void OnEnemyHit(const Ref<EnemyInst>& enemy);

    void LoadGearSheets();
    void MakeOutlines();
    void UpdateOutlineSprites(const Ref<Sprite>& image);

    FighterRim rim;
    Vec2 InitialBodyPos; // in the template
    float InitialHPBarLocalY = 0;
    float LastRunDashTime = 0;
    float dashTime = 0;         // seconds, of the next dash
    float BB_LastMoveValue = 0; // when the autopilot last steered the boom box
    float BB_LastMoveDelay = 0.5f;
};
