/*
 * Lets the fighter jump and strike the ground on the hit frame of his clip. Until then Tick only
 * watches the clip; at the hit frame it fixes ShatterPoint, shakes the camera and calls Land once,
 * and from then on TickLanded has control. SpawnLandingDust draws its effects around the same
 * ShatterPoint.
 */
#include "Combat/Abilities/AbilityStomp.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/ShakeJuice.h"
#include "Util/GameMath.h"

enum { Jumping = 1, Landed };

constexpr Vec2 FistPlace{8, 0};
constexpr float SparkSpread = 8;

void AbilityStomp::Initialize(eAbility type)
{
    AbilityInst::Initialize(type);
    State = Jumping;
    StateTimer = P->PlayAnimation(eAnimTag::EarthShatter, {.ResetPosition = true, .PositionMul = {Facing_f, 1}});
    GameCode::Game->Audio->Play(eAudio::PlayerJump, 2);
}

void AbilityStomp::Tick(float dt)
{
    if (State == Jumping) {
        const ZintAnimator& body = P->BodyAnim;
        if (!body.IsPlaying || !body.IsPlayingTag(eAnimTag::EarthShatter))
            return End(); // a scene has changed the fighter's clip, so he will never land
        if (!body.IsOnFrame(eFrameFlags::HitFrame))
            return;
        // The state changes together with the landing, so a hit frame that lasts several ticks
        // lands only once.
        State = Landed;
        // Kept from here on, so later effects stay at the point of impact even if the fighter
        // moves.
        ShatterPoint = Ahead(FistPlace);
        GameCode::JuiceByForce([] { return GameCode::Game->Camera->Shake(eCameraShake::SuperPowerful); });
        Land();
    }
    // Also runs in the tick of the landing itself, with the full dt.
    TickLanded(dt);
}

void AbilityStomp::SpawnLandingDust(Color smoke) const
{
    GameInst& game = *GameCode::Game;
    const int order = P->BodySortOrder();
    game.SpawnItem(eSpawnable::Smoke_2, ShatterPoint, {.Color = smoke, .SortOrder = order + 4});
    game.SpawnItem(eSpawnable::HitSpark_3, ShatterPoint + Vec2{0, 2}, {.SortOrder = order - 1});
    // Four sparks with the orders order + 4 to order + 7, each at a random place up to 8 units
    // from the impact.
    for (int above = 4; above < 8; ++above)
        Ornaments::SpareFighter(game.SpawnItem(
            eSpawnable::HitSpark_1, ShatterPoint + Random::InsideUnitCircle() * SparkSpread, {.SortOrder = order + above}));
}
