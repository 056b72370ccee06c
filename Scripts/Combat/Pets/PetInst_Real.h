#pragma once
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Pets/PetRim.h"
#include "Data/ePet.h"

class EnemyInst;
class MoveJuice;
class ProjectileInst;
enum class eProjectile : int;
struct PetAttackInfo;
struct PetDef;

// A pet in the street: it keeps up with the fighter, attacks the enemy nearest to him, and now and then uses its ability.
class PetInst_Real : public PetInst_Base {
public:
    static constexpr float IDLE_RANGE = 32;   // this near to the fighter, the pet rests
    static constexpr float CHASE_RANGE = 100; // this near to an enemy, the pet chases him

    // ---- Life and states (PetInst_Real.cpp)

    void Initialize(ePet petType, const Ref<ActorRefs>& refs, const Ref<ZintAnimStorage>& petAnims, Vec2 pos, int sortOrder);
    bool SetState(ePetState newState) override;
    void TickMain(float dt) override;
    void TickCutscene(float dt) override;
    void TickAnimations(float dt) { BodyAnim.Tick(dt); }
    void PlayIdle() override;
    void Poof(bool in) override;
    void OnLevelTinted(Color) override { }

    void OnReload() override;
    float PlayAnimation(eAnimTag tag, const AnimPlay& play = {}) override;
    float PlayClip(const std::string& clipName) { return PlayAnimation(eAnimTag::Nothing, {.ClipName = clipName}); }
    void SetFlipped(bool value) override;
    void SetSortOrder(int value) override;
    void RebuildAttribsCache() override;

    bool HasValidTarget() const;
    bool TryFindNewTarget();
    // Returns an attack drawn at random, or nullptr if that one does not reach the target.
    const PetAttackInfo* GetAttackInfo() const;
    void AttackDirect(int attackVariant);
    bool IsInKillZone() const; // far left of the view

    ePetState State = ePetState::Pause;
    Ref<PetDef> Data;
    ePet Type = ePet::None;
    Vec2 InitialBodyPos;
    Ref<EnemyInst> Target;
    float StateTimer = 0;       // seconds left; -1: the ability ends itself
    DamageParams DamageContext; // damage of the pet's attack box and shots
    const PetAttackInfo* LastAttackInfo = nullptr;
    bool HitThisFrame = false;

    // ---- The pet's ability (PetInst_Real.Abilities.cpp)

    bool DoAbility(); // Returns false if the pet cannot use it now.
    void SetDamageContext(const DamageParams& dp);
    static void PetLog(std::string_view) { } // a developer may fill this in to follow an ability

    float AbilityCooldown = 0;
    int AbilityState = 0; // step of the ability, from 1; 0: none
    float AbilityTimer = 0;
    float AbilityCounter1 = 0;
    Ref<MoveJuice> AbilityJuice; // moves the pet during the current step
    Vec2 OriginalAttackOffset;
    Vec2 OriginalAttackSize;
    List<Ref<EnemyInst>> DogLockList; // enemies that the pet holds or carries along
    float DogShadowWorldY = 0;
    int ChickLastFrame = -1;
    int ChickHitFrames = 0;
    float GeyserTicker = 0;
    Ref<ProjectileInst> GeyserProj;
    float ElfRollSpeed = 0;
    float ElfRollSFXCounter = 0;
    float ElfStartingHeight = 0;

private:
    float Forward() const { return float(Facing()); }
    Vec2 Ahead(Vec2 offset) const { return Position() + offset * Vec2{Forward(), 1}; }
    float Intelligence() const { return GetAttribValue(eAttrib::INT); }

    void TickState(float dt);
    void TickChill(float dt);
    void TickChase(float dt);
    void TickAttack(float dt);
    void TickMove(float dt, float speed);
    void TickCollision();
    void LookAtTarget();
    void LookAtPlayer();
    void OnPetFrame(ZintAnimClip& clip, const ZintAnimFrame& frame, int index);
    void SpawnSmokes();

    // ---- Shots (PetInst_Real.Shots.cpp)

    void ShootBasicAttack();
    Ref<ProjectileInst> Shoot(eProjectile type, std::string_view prefabName, float height, const DamageParams& dp);
    DamageParams GetBeamDamage() const;
    void ShowWindUp(const char* clipName);
    void SpawnWaterball();
    void SpawnSnowball();
    void SpawnArrow();
    void SpawnReplusar(bool large);
    void SpawnAbilityArrows();
    void SpawnPlasmaBall(bool bottom);
    Ref<ProjectileInst> SpawnGeyser(const DamageParams& dp, float lifetime); // Returns nothing without a living enemy.

    // ---- What all abilities share (PetInst_Real.Abilities.cpp)

    void StartAbility();
    void TickAbility(float dt);
    void EndAbility();
    void DropAbility(); // breaks the ability off, without its last effects
    void OnAbilityFinished(ePetAbility ability);
    void BeginStep(int step, float seconds);
    void EndStepsIf(bool isOver);
    void PutBack();
    void StopMoving();
    void HoldEnemies(bool knockedOnes, Vec2 place);
    void SetShadowAhead(bool isAhead);
    DamageParams GetHeavyDamage(float share, eDamageFlags flags, float koChance, Vec2 koForce, eCameraShake shake) const;

    // ---- Abilities that are used on the spot (PetInst_Real.Abilities.cpp)

    void StartKickMadness();
    void TickKickMadness();
    void CountKick(int kick);
    void StartMagnet();
    void TickMagnet(float dt);
    void ExplodeMagnet();
    void StartGeyser();
    void TickGeyser(float dt);
    void Resurface();
    void StartThrow(float share);
    void StartHeadThrow();
    void StartCaneThrow();
    bool TickCaneThrow();
    void StartBlazingSword();
    void TickBlazingSword(float dt);
    void StartFireStorm();
    void TickFireStorm(float dt);
    void StartVolley();
    void TickVolley(float dt);

    // ---- Abilities that move the pet along the street (PetInst_Real.Charges.cpp). A bool tick returns true when its step ends.

    void TurnToCrowd();
    bool CountSwingTime(float dt, float seconds);
    void StartJumpKick();
    float PupJump(); // Returns the seconds of the jump.
    void TickJumpKick();
    void DoggyLand(Vec2 landPos);
    void StartCharge();
    void TickCharge(float dt);
    void BeginSamuraiDash();
    bool TickSamuraiDash();
    void BeginSamuraiStrike();
    void StartElfRoll();
    bool TickElfRoll(float dt);
    bool TickElfHop();
    bool TickElfChurn(float dt);
    bool TickElfRecovery();
    void StartFury();
    bool TickBrawlerSwing(float dt);
    void StartFlight();
    bool TickTurtleFly(float dt);

    // ---- The shape by which each ability is known in a crowd (PetInst_Real.Signatures.cpp)

    void ShowSignatureOf(int frameIndex);
    void ShowSignature(const char* clipName);
    void WearSignature(const char* clipName); // until TakeOffSignature
    void TakeOffSignature();
    void ShowCut(float distance);

    PetRim rim;
    Ref<Transform> wornSignature;
    Vec3 shadowScale; // in the template
};
