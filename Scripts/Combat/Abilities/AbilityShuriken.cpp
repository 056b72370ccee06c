#include "Combat/Abilities/AbilityShuriken.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/ProjectileInst.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/World/GameAudio.h"
#include "Game/GameInst.h"
#include "Game/World/GameLevel.h"
#include "Game/Views/ShurikenRefs.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintVectorExtensions.h"

constexpr float Angles[] = {0.8f, 0, -0.8f};
constexpr Vec2 HandPlace{6, 16};
constexpr float DamageShare = 0.1f; // of each star
constexpr float SpinSpeed = 1332;

AbilityShuriken::AbilityShuriken(const DamageParams& damage)
    : Damage(damage)
{
    Damage.HitSFX = eAudio::BattleHit_5;
    Damage.HitFX = eSpawnable::HitSpark_4;
    Damage.DamageAmount *= DamageShare;
}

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
        ability->ThrowShuriken(ability->P->Position() + HandPlace * Vec2{ability->Facing_f, 1}, angle);
        co_await NextFrame();
    }
}

void AbilityShuriken::ThrowShuriken(Vec2 throwPos, float angle) const
{
    GameInst& game = *GameCode::Game;
    const Ref<SceneObject> view = GameCode::SpawnPrefab(AB::effects, "Shuriken", Vec3(throwPos), game.Level->T);
    const ShurikenRefs* refs = view ? view->Find<ShurikenRefs>() : nullptr;
    if (!refs)
        return;
    refs->BodyR->SetSorting(refs->BodyR->SortingLayer(), P->BodySortOrder() - 1);
    refs->BodyR->SetFlip(P->IsFlipped(), false);

    const Ref<ProjectileInst> star = New<ProjectileInst>(eProjectile::Shuriken);
    star->T = refs->T;
    star->C = refs->C;
    star->R = {refs->BodyR};
    star->Velocity = Rotate({SPEED * Facing_f, 0}, angle);
    star->Lifetime = LIFETIME;
    star->Damage = Damage;
    star->RotationSpeed = SpinSpeed;
    star->DashFX(eDashType::Shuriken, LIFETIME);
    game.Projectiles.push_back(star);
}
