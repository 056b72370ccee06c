/*
 * Moves the fighter a little back, then far ahead, and drops sparks on the way. The first tick
 * takes off, TickBackStep waits for the short move to end and starts the long one, and TickSlide
 * lays sparks until that move is over. Both moves use Juice in turn, which is also the move that
 * AbilityRush stops in Finished. The sparks are projectiles with their own lifetime and a weaker
 * damage than the ability's.
 */
#include "Combat/Abilities/AbilityPowerSlide.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/ProjectileInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/CurvesAsset.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/MoveJuice.h"
#include "Render/SpriteRenderer.h"

enum { Starting = 1, SteppingBack, Sliding };

constexpr float FollowWhileSliding = 0.035f;
constexpr float SparkShare = 0.15f;
constexpr Vec2 SparkPlace{-16, 0};
constexpr float SparkLifetime = 1.65f;
constexpr float SparkFadeShare = 0.25f; // share of SparkLifetime

// Sparks do 15% of the full damage: 200 gives 30. Only the amount is taken over from fullDamage;
// the fields below are set for the sparks alone.
AbilityPowerSlide::AbilityPowerSlide(const DamageParams& fullDamage)
    : SparkDamage(fullDamage.DamageAmount * SparkShare)
{
    SparkDamage.Version = -1;
    SparkDamage.DamageRate = 0.5f;
    SparkDamage.Flags = eDamageFlags::IgnoreHitStreak;
}

void AbilityPowerSlide::Tick(float)
{
    if (State == Starting) {
        State = SteppingBack;
        TakeOff(eAnimTag::SlideKick, eAudio::AbilityPowerSlideVoice, FollowWhileSliding);
    } else if (State == SteppingBack)
        TickBackStep();
    else
        TickSlide();
}

void AbilityPowerSlide::TickBackStep()
{
    const CurvesAsset& curves = *GameCode::Game->Curves;
    const Ref<Transform> root = P->RefsValue->T;
    // Juice is empty only before the step back has begun. If the move can't be made it stays
    // empty, and the next tick tries again.
    if (!Juice)
        Juice = GameCode::JuiceMoveItLocal(
            root, GameCode::ToOffsetX(-BackThrustX * Facing_f), BackThrustTime, eTime::Game, curves.bulgeIn);
    if (!Juice || GameCode::JuiceExists(Juice))
        return;
    State = Sliding;
    // TakeOff has paused the clip, so the slide's pose is set by hand, but only if the fighter
    // still plays that clip.
    if (P->BodyAnim.IsPlayingTag(eAnimTag::SlideKick))
        P->BodyAnim.SetFrame(1);
    // Speed shortens the time and not the way: at a modified speed of 1.3, the 150 units take 0.5
    // seconds instead of 0.65.
    Juice = GameCode::JuiceMoveItLocal(root, GameCode::ToOffsetX(ForwardThrustX * Facing_f),
        ForwardThrustTime / P->GetModifiedSpeed(1), eTime::Game, curves.dashSlideCurve);
}

void AbilityPowerSlide::TickSlide()
{
    // LastLocalX moves on only when sparks are laid, so the distance is measured from the last
    // burst and not from the last tick.
    if (const float x = P->Position().x; !PlayerInst::CheckDistance(x, LastLocalX, MIN_SPWN_DISTANCE)) {
        SpawnSparkBurst(SparkLifetime, SparkDamage);
        LastLocalX = x;
    }
    if (!GameCode::JuiceExists(Juice) || Juice->IsFinished())
        Finished();
}

void AbilityPowerSlide::SpawnSparkBurst(float lifetime, const DamageParams& dp) const
{
    const Vec2 place = Ahead(SparkPlace);
    const int order = P->BodySortOrder() - 1;
    const Ref<ProjectileInst> sparks
        = ProjectileInst::Launch(eProjectile::SparkBurst, "SparkBurst", place, order, P->IsFlipped());
    if (!sparks)
        return;
    static constexpr const char* clips[] = {"SparkBurst", "SparkBurst_Arc", "SparkBurst_Fork", "SparkBurst_Creep"};
    // At x = 120 the division gives 7, and 7 % 4 = 3 picks SparkBurst_Creep. std::abs keeps the
    // index valid on the negative side of the street.
    sparks->PlayClip(clips[size_t(std::abs(place.x) / MIN_SPWN_DISTANCE) % std::size(clips)]); // neighbouring sparks differ
    sparks->Lifetime = lifetime;
    sparks->Damage = dp;
    // With a lifetime of 1.65 the fade takes 0.4125 seconds and starts after 1.2375, so it ends
    // together with the sparks.
    const float fadeTime = lifetime * SparkFadeShare;
    GameCode::RunDelayed(
        lifetime - fadeTime, [picture = sparks->R[0], fadeTime] { GameCode::JuiceFadeItOut(picture, fadeTime); });
    GameCode::Game->SpawnItem(eSpawnable::Smoke_2, place + Vec2{5 * Facing_f, 5},
        {.ScaleTo = 0.75f,
            .ScaleFrom = 0.15f,
            .ScaleDuration = 0.75f,
            .FadeOutDuration = 0.75f,
            .Color = Color{0, 0, 0, 0.25f},
            .SortOrder = order - 1});
}
