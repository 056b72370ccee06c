/*
 * Raises three pairs of ice spikes, the outermost first, while the fighter dances. Initialize
 * starts the clip and the coroutine, which places a pair, changes the pose, turns the fighter and
 * waits before the next. After that a spike runs on its own animation: its hit frame calls
 * BreakThrough for the blast and the lasting hazard, and its switch frame stops the clip and
 * schedules Crumble. The coroutine sets IsDone after the wait that follows the last pair.
 */
#include "Combat/Abilities/AbilityIceStrike.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Combat/Projectiles/ProjectileInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Colors.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/Views/SpawnableRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Game/World/TimeParams.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Presentation/Juice/Juice.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintRandom.h"

constexpr int Pairs = 3;
constexpr float PositionOffset = 42; // from one pair of spikes to the next
constexpr float PairPause = 0.3f;
constexpr float InvincibleTime = 3;
constexpr float SpikeLifetime = 3, SpikeScale = 0.6f, SpikeSpeed = 10;
constexpr float HazardAfter = 0.3f, HazardShare = 0.01f, HazardPause = 0.4f, HazardPush = 0.1f;
constexpr float FlashAlpha = 0.55f;
static const TimeParams Flash{0.1f, 0.01f, 0.01f};

void AbilityIceStrike::Initialize(eAbility type)
{
    AbilityInst::Initialize(type);
    GameCode::Game->Audio->Play(eAudio::AbilityIceStrikeVoice);
    P->PlayAnimation(eAnimTag::Nothing, {.ResetPosition = true, .ClipName = "IceStrikeDance"});
    // Comes before the coroutine starts, since its first pair already calls Pose.
    BeginPoses(PairPause);
    GameCode::Run(IceStrikesCR(this));
    P->SetInvincible(InvincibleTime);
}

void AbilityIceStrike::Finished()
{
    AbilityStrikes::Finished();
    // The three seconds are an upper limit; the end of the ability cuts them short.
    P->SetInvincible(0);
}

// The Ref is taken by value because a coroutine keeps copies of such parameters; a reference could
// dangle after the first wait.
Routine AbilityIceStrike::IceStrikesCR(Ref<AbilityIceStrike> ability)
{
    for (int pair = 0; pair < Pairs; ++pair) {
        // The pairs stand 126, 84 and 42 from the fighter, whose position is read anew for each
        // pair.
        const Vec2 centre = ability->P->Position(), away{float(Pairs - pair) * PositionOffset, 0};
        const int order = ability->P->BodySortOrder();
        IceStrike(ability->Damage, order, centre + away, DAMAGE_RADIUS, false);
        // Only this spike flashes, so a pair gives one flash, and the callback from ExpectFlash
        // goes with it.
        IceStrike(ability->Damage, order, centre - away, DAMAGE_RADIUS, true, ability->ExpectFlash());
        GameCode::Game->Audio->Play(eAudio::AbilityIceball, pair == 0 ? 1.5f : 1.25f);
        ability->Pose(pair == 0 ? 0 : 1);
        ability->Turn();
        co_await WaitForNextStrikeCR(ability);
        // The ability may have ended during the wait.
        if (!ability)
            co_return;
    }
    ability->IsDone = true;
}

// The spike goes on hurting enemies who touch it.
static void LeaveHazard(const Ref<SpawnableRefs>& spike, DamageParams dp)
{
    if (!spike)
        return;
    dp.SEType = eStatusEffect::Attribute;
    dp.DamageRate = HazardPause;
    // A strike of 200 leaves hits of 2.
    dp.DamageAmount *= HazardShare;
    dp.PushBackAmount = HazardPush;
    const Ref<ProjectileInst> hazard = New<ProjectileInst>(eProjectile::IceSpike);
    hazard->T = spike->T;
    hazard->C = spike->C;
    // Takes off the 0.3 seconds that have passed since the hit frame, which leaves 2.7.
    hazard->Lifetime = SpikeLifetime - HazardAfter;
    hazard->Damage = dp;
    GameCode::Game->Projectiles.push_back(hazard);
}

static void BreakThrough(const Ref<SpawnableRefs>& spike, DamageParams dp, Vec2 place, float radius)
{
    GameInst& game = *GameCode::Game;
    game.Camera->Shake(eCameraShake::SuperPowerful);
    dp.PushBackAmount = float(ZintRandom::Inclusive(20, 30));
    game.ExplosiveDamageV2(place, radius, dp);
    Ornaments::LightStreet(place.x, Ornaments::IceLight, 0.75f, SpikeLifetime / 2);
    GameCode::RunDelayed(HazardAfter, [spike, dp] { LeaveHazard(spike, dp); });
}

// Returns the clip of the spike at this distance from the fighter. All six spikes differ, and the lowest stand beside him.
static const char* SpikeClip(float offset)
{
    static constexpr const char* clips[Pairs][2]
        = {{"Ice_Strike_Teeth", "Ice_Strike_Reef"}, {"Ice_Strike_Twins", "Ice_Strike_Fan"}, {"Ice_Strike", "Ice_Strike_Spire"}};
    // Distances of 42, 84 and 126 give 0.5, 1.5 and 2.5, cut to rows 0, 1 and 2. The half keeps
    // them in the middle of a step, so a small shift does not change the row. The clamp holds
    // other distances inside the table, and the column is 1 for a positive offset.
    return clips[std::clamp(int(std::abs(offset) / PositionOffset - 0.5f), 0, Pairs - 1)][offset > 0];
}

// The spike falls into flakes. It must not flicker: large flashes are a danger to some players.
static void Crumble(const Ref<SpriteRenderer>& picture)
{
    if (!picture)
        return;
    picture->SetMaterial(GameCode::Game->GetMaterial("MatFlaking"));
    GameCode::JuiceFadeItOut(picture, SpikeLifetime / 2);
}

void AbilityIceStrike::IceStrike(
    DamageParams dp, int sortOrder, Vec2 spawnPos, float radius, bool flash, std::function<void()> onFlashed)
{
    GameInst& game = *GameCode::Game;
    const float offset = spawnPos.x - game.Player->Position().x;
    const Ref<SpawnableInst> item = game.SpawnItem(eSpawnable::Ice_Strike, spawnPos,
        {.Lifetime = SpikeLifetime,
            .ClipName = SpikeClip(offset),
            .AnimSpeed = SpikeSpeed,
            .Parent = game.Level->T,
            .ScaleTo = SpikeScale,
            .SortOrder = sortOrder + 10,
            .IsFlipped = offset < 0}); // the spike leans away from the fighter
    if (item) {
        const Ref<SpawnableRefs> spike = item->Refs;
        Ornaments::SpareFighter(item);
        ZintAnimator& animator = spike->A->GetAnimator();
        // The animator is captured by reference because Pause must stop the one that plays this
        // clip. The two flags are tested separately, so one frame may carry both.
        animator.OnFrameEnter = [=, &animator](ZintAnimClip&, const ZintAnimFrame& frame, int) {
            if (frame.IsHitFrame())
                BreakThrough(spike, dp, spawnPos, radius);
            if (!frame.HasFlag(eFrameFlags::SwitchFrame))
                return;
            animator.Pause();
            // Waits 1.5 seconds from the switch frame; the fade in Crumble takes another 1.5.
            GameCode::RunDelayed(SpikeLifetime / 2, [picture = spike->R] { Crumble(picture); });
        };
    }
    // Stands outside the test for item, so onFlashed is passed on even when the spike could not be
    // spawned.
    if (flash)
        game.ScreenFlash(Colors::BoxBlueLight, Flash, FlashAlpha, std::move(onFlashed));
}
