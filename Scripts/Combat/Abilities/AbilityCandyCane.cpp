/*
 * Plays the throw clip and launches the cane in the same call, from the fighter's hand. ThrowCane
 * gives the projectile its two speeds, its damage and its lifetime.
 */
#include "Combat/Abilities/AbilityCandyCane.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/ProjectileInst.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"

constexpr Vec2 HandPlace{6, 16};
constexpr float DamageShare = 0.5f;
constexpr float FlyingSpeed = 600, HittingSpeed = 120;
constexpr float GrindTime = 0.5f; // seconds of steady hits until the cane may knock out
constexpr float HitPause = 0.15f;
constexpr float SpinSpeed = 1600;

void AbilityCandyCane::Initialize(eAbility type)
{
    AbilityInst::Initialize(type);
    State = 1;
    StateTimer = P->PlayAnimation(eAnimTag::ShurikenThrow, {.ResetPosition = true});
    // The cane hits repeatedly, so a hit does half the ability's damage: 40 gives 20.
    ThrowCane(Ahead(HandPlace), Damage.DamageAmount * DamageShare);
    GameAudio& audio = *GameCode::Game->Audio;
    audio.Play(eAudio::AbilityCandySwingVoice, 3);
    audio.Play(eAudio::PickupBaseballBat);
}

void AbilityCandyCane::ThrowCane(Vec2 throwPos, float damageAmount) const
{
    const Ref<ProjectileInst> cane
        = ProjectileInst::Launch(eProjectile::CandyCane, "CandyCaneThrow", throwPos, P->BodySortOrder() + 1);
    if (!cane)
        return;
    cane->Velocity = cane->PrimaryVelocity = {FlyingSpeed * Facing_f, 0};
    cane->SecondaryVelocity = {HittingSpeed * Facing_f, 0};
    cane->HittingTimer = cane->HittingTimerReset = GrindTime;
    cane->Lifetime = LIFETIME;
    cane->RotationSpeed = SpinSpeed;
    // Must come before the next two lines, which replace the rate and the amount that it brings.
    cane->Damage = Damage;
    cane->Damage.DamageRate = HitPause;
    cane->Damage.DamageAmount = damageAmount;
    if (!P->IsFlipped()) { // enemies that the cane knocks out fly towards the fighter
        // Both signs turn together, so that the push and the knock-out keep agreeing: a force of
        // 100 becomes -100.
        cane->Damage.KOForce.x *= -1;
        cane->Damage.PushBackAmount *= -1;
    }
    cane->DashFX(eDashType::Shuriken, LIFETIME);
}
