/*
 * Throws one grenade in an arc at the enemies ahead and blows it up where it lands. Initialize
 * starts the clip and throws at once; from then on the flight is a coroutine of its own, which
 * ends in ExplodeGrenade. That function is static and works on the grenade and a copy of the
 * damage, so the explosion doesn't need the ability any more.
 */
#include "Combat/Abilities/AbilityPoisonBomb.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/Views/GrenadeRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Juice/DashJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintVectorExtensions.h"

constexpr Vec2 HandPlace{12, 18};
constexpr int2d ArcHeight{70, 100};
constexpr float TrailShare = 0.9f; // of the flight

void AbilityPoisonBomb::Initialize(eAbility type)
{
    AbilityInst::Initialize(type);
    State = 1;
    // The time that the clip reports becomes the ability's timer, which is separate from
    // ThrowDuration.
    StateTimer = P->PlayAnimation(eAnimTag::GrenadeThrow, {.ResetPosition = true});
    ThrowGrenade(Ahead(HandPlace));
    GameCode::Game->Audio->Play(eAudio::AbilityPoisonBombVoice);
}

void AbilityPoisonBomb::ThrowGrenade(Vec2 throwPos) const
{
    GameInst& game = *GameCode::Game;
    const Ref<SceneObject> view = GameCode::SpawnPrefab(AB::effects, "PoisonBomb", Vec3(throwPos), game.Level->T);
    const Ref<GrenadeRefs> grenade = view ? view->Find<GrenadeRefs>() : nullptr;
    if (!grenade)
        return GameCode::fatal("There is no template for the poison bomb");
    const Vec2 end = game.Battle->GetAverageEnemiesPos(P->Position(), Facing_f, MinThrowRadius, MaxThrowRadius);
    // The middle of the way is raised by 70 to 100. From y = 18 to a target at y = 0 the middle is
    // 9, so the arc's control point lies between 79 and 109.
    const Vec2 top = AddY(MidPoint(throwPos, end), float(ZintRandom::RandomValue(ArcHeight)));
    GameCode::Run(GameCode::MoveItWorldBezier(
        grenade->T, Vec3(throwPos), [end] { return Vec3(end); }, Vec3(top), ThrowDuration, eTime::Game,
        [grenade, dp = Damage] { ExplodeGrenade(grenade, dp); }));
    // The trail lasts 0.45 of the flight's 0.5 seconds, so it is over just before the blast.
    if (const Ref<DashJuice> trail = GameCode::JuiceDashIt(grenade->BodyR, eDashType::PoisonBomb, ThrowDuration * TrailShare))
        trail->UseRibbon();
}

void AbilityPoisonBomb::ExplodeGrenade(const Ref<GrenadeRefs>& grenade, const DamageParams& dp)
{
    // The grenade can be gone by the time the flight ends; then there is no blast and no damage.
    if (!grenade)
        return;
    GameInst& game = *GameCode::Game;
    // The place is read before the grenade is destroyed, as light, picture and damage all need it.
    const Vec2 place = grenade->T->Position2();
    game.SpawnItem(eSpawnable::PoisonExplosion_3, place, {.Parent = game.Level->T});
    Ornaments::LightStreet(place.x, Ornaments::PoisonLight, 1.5f, 0.6f);
    GameCode::DestroyIt(grenade->T);
    game.Camera->Shake(eCameraShake::SuperPowerful);
    game.ExplosiveDamageV2(place, BlowRadius, dp);
    game.Audio->Play(eAudio::BattleExplosionFinal);
}
