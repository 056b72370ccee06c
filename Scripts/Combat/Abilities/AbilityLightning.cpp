/*
 * Calls down a fixed series of bolts around the fighter. Initialize starts the clip and the
 * coroutine, which walks through the Bolts table: it may turn him, sets his pose, strikes, and
 * waits for the next strike. The bolt's picture decides when the damage falls, since HitGround
 * runs from its hit frame and not when the bolt appears. LightningStrike is static and gets all it
 * needs as parameters, so it can be used without an ability.
 */
#include "Combat/Abilities/AbilityLightning.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Colors.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/Views/SpawnableRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Game/World/TimeParams.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Util/ZintRandom.h"

struct LightningBolt {
    bool Turns;
    int Frame;
    float Offset;
    eAudio Sound;
    float Volume;
};
// Offsets are relative to the fighter's facing through Ahead: 64 lies in front of him, -64 behind.
// The order of the rows is the order of the strikes.
constexpr LightningBolt Bolts[] = {
    {false, 0, 64, eAudio::AbilityLightning1, 1.25f},
    {false, 4, -64, eAudio::AbilityLightning1, 1.25f},
    {true, 4, 128, eAudio::AbilityLightning1, 1.25f},
    {true, 4, -128, eAudio::AbilityLightning2, 1.5f},
};
constexpr float BoltPause = 0.2f;
constexpr float BoltSpeed = 1.5f;
constexpr float ScorchTime = 6, StreetLightTime = 0.8f;
constexpr float FlashAlpha = 0.55f, AfterglowTime = 0.5f;
static const TimeParams Flash{0.05f, 0.05f, 0.01f};

void AbilityLightning::Initialize(eAbility type)
{
    AbilityInst::Initialize(type);
    GameCode::Game->Audio->Play(eAudio::AbilityLightningStormVoice);
    P->PlayAnimation(eAnimTag::Lightning, {.ResetPosition = true});
    BeginPoses(BoltPause);
    GameCode::Run(LightningStrikesCR(this));
}

Routine AbilityLightning::LightningStrikesCR(Ref<AbilityLightning> ability)
{
    for (const LightningBolt& bolt : Bolts) {
        if (bolt.Turns)
            ability->Turn();
        ability->Pose(bolt.Frame);
        LightningStrike(ability->Damage, ability->P->BodySortOrder(), ability->Ahead({bolt.Offset, 0}), DAMAGE_RADIUS,
            ability->ExpectFlash());
        GameCode::Game->Audio->Play(bolt.Sound, bolt.Volume);
        co_await WaitForNextStrikeCR(ability);
        // The ability can be gone after the wait, so the Ref is tested before the next bolt or
        // IsDone touches it.
        if (!ability)
            co_return;
    }
    ability->IsDone = true;
}

static void HitGround(DamageParams dp, int sortOrder, Vec2 place, float radius)
{
    GameInst& game = *GameCode::Game;
    game.Camera->Shake(eCameraShake::SuperPowerful);
    GameCode::DestroyIt(game.SpawnScorch(place, sortOrder - 20), ScorchTime);
    // The push is rolled anew for each hit, from 40 to 50. dp is a copy, so the caller's damage
    // keeps its own value.
    dp.PushBackAmount = float(ZintRandom::Inclusive(40, 50));
    game.ExplosiveDamageV2(place, radius, dp);
}

void AbilityLightning::LightningStrike(
    DamageParams dp, int sortOrder, Vec2 spawnPos, float radius, std::function<void()> onFlashed)
{
    GameInst& game = *GameCode::Game;
    const Ref<SpawnableInst> bolt = game.SpawnItem(
        eSpawnable::Lightning_Strike, spawnPos, {.AnimSpeed = BoltSpeed, .Parent = game.Level->T, .SortOrder = sortOrder + 10});
    if (bolt) {
        Ornaments::SpareFighter(bolt);
        ZintAnimator& animator = bolt->Refs->A->GetAnimator();
        animator.OnFinished = {};
        // The values are captured by copy, because the hit frame comes after this function has
        // returned.
        animator.OnFrameEnter = [=](ZintAnimClip&, const ZintAnimFrame& frame, int) {
            if (frame.IsHitFrame())
                HitGround(dp, sortOrder, spawnPos, radius);
        };
    }
    Ornaments::LightStreet(spawnPos.x, Ornaments::VoltLight, 1, StreetLightTime);
    // The flash runs even if no bolt could be spawned, so a caller who waits for onFlashed still
    // hears of it. The default onFlashed is empty and must not be called, hence the test before
    // it. The purple afterglow starts after the callback.
    game.ScreenFlash(Colors::White, Flash, FlashAlpha, [onFlashed] {
        if (onFlashed)
            onFlashed();
        GameCode::Game->Afterglow(Colors::Purple, AfterglowTime);
    });
}
