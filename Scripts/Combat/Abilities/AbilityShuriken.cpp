/*
 * Throws three stars from the fighter's hand, one per frame, each at its own angle. Initialize
 * starts the clip, the coroutine and the sounds; the coroutine works out the hand's place anew for
 * each star, so the stars follow a fighter who moves between frames.
 */
#include "Combat/Abilities/AbilityShuriken.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/ProjectileInst.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Util/ZintVectorExtensions.h"

constexpr float Angles[] = {0.8f, 0, -0.8f};
constexpr Vec2 HandPlace{6, 16};
constexpr float SpinSpeed = 1332;

void AbilityShuriken::Initialize(eAbility type)
{
    AbilityInst::Initialize(type);
    State = 1;
    StateTimer = P->PlayAnimation(eAnimTag::ShurikenThrow, {.ResetPosition = true});
    GameCode::Run(ThrowShurikensCR(this));
    GameAudio& audio = *GameCode::Game->Audio;
    audio.Play(eAudio::AbilityShuriken);
    audio.Play(eAudio::AbilityTripleShurikenVoice);
}

Routine AbilityShuriken::ThrowShurikensCR(Ref<AbilityShuriken> ability)
{
    for (const float angle : Angles) {
        ability->ThrowShuriken(ability->Ahead(HandPlace), angle);
        // The pause sets the stars one frame apart, so they don't leave the hand as one.
        co_await NextFrame();
    }
}

void AbilityShuriken::ThrowShuriken(Vec2 throwPos, float angle) const
{
    const Ref<ProjectileInst> star
        = ProjectileInst::Launch(eProjectile::Shuriken, "Shuriken", throwPos, P->BodySortOrder() - 1, P->IsFlipped());
    if (!star)
        return;
    // The direction is turned around first, to -500 for a fighter who faces left, and the angle is
    // applied after that.
    star->Velocity = Rotate({SPEED * Facing_f, 0}, angle);
    star->Lifetime = LIFETIME;
    star->Damage = Damage;
    star->RotationSpeed = SpinSpeed;
    // The trail lasts as long as the star itself.
    star->DashFX(eDashType::Shuriken, LIFETIME);
}
