/*
 * Runs the special ability of a real pet. DoAbility picks a Start method by Data->Ability, which
 * usually fills DamageContext and plays a clip; TickAbility then calls the matching Tick method
 * each frame. AbilityState is the step within the ability and AbilityTimer the time left in that
 * step, while StateTimer belongs to the ability as a whole. EndAbility and DropAbility both go
 * through PutBack, which restores the attack box, the shadow and the visible body, so a new
 * ability that changes more of the pet needs its reset there.
 */
#include "Combat/Pets/PetInst_Real.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Combat/Projectiles/ProjectileInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Colors.h"
#include "Data/Defs/PetDef.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Game/World/TimeParams.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/MoveJuice.h"
#include "Presentation/Juice/ShakeJuice.h"
#include "Util/ZintGameObjectExtensions.h"
#include "Util/ZintMath.h"
#include "Util/ZintTransformExtensions.h"

constexpr float AbilitySoundPause = 5;
// Upper limit for the wait before a blow or shot, however long the clip is.
constexpr float LongestWindUp = 1; // seconds

constexpr int HeldKicks = 8; // the last of them sends the enemies off
constexpr Vec2 KickedPlace{16, 0};

constexpr float MagnetDuration = 2;
constexpr float MagnetPushBack = 5;
constexpr float MagnetExplosionRadius = 55;
constexpr float MagnetReach = 150; // factor for the clip's attack box, which then covers the whole street
constexpr int VoltRow = 4;
constexpr float ScorchTime = 6;
static const TimeParams MagnetFlash{0.05f, 0.05f, 0.01f};

constexpr float GeyserLifetime = 4.25f;
constexpr float GeyserDamageRate = 0.25f;
constexpr float DiveTime = 1;
constexpr float ResurfaceDistance = 32; // left of the fighter, if there is no enemy to come up under

constexpr float MortyDashDist = 70;
constexpr float MortyDashTime = 0.21f;

// Start and end

bool PetInst_Real::DoAbility()
{
    // PutBack writes these values back, so they must be read before a clip or an ability changes
    // the box.
    OriginalAttackOffset = RefsValue->AttackBox->Offset;
    OriginalAttackSize = RefsValue->AttackBox->Size;
    if (Data->Ability == ePetAbility::None || (Data->Ability == ePetAbility::DoggyJumpKick && !Target))
        return false;
    SetState(ePetState::DoingAbility); // first, since the clip may hit from its first frame on
    // Step 1 is where abilities begin; Diving and Passing are numbered to match. A Start method
    // may overwrite it, as StartHeadThrow does.
    AbilityState = 1;
    AbilityJuice = nullptr;
    DogLockList.clear();
    // Stays negative for abilities that run on AbilityTimer alone, such as the geyser; others set
    // it in their Start method.
    StateTimer = -1;
    StartAbility();
    GameCode::Game->Audio->PlayAtMostEvery(AbilitySoundPause, ZintRandom::RandomValue(Data->AbilitySounds));
    return true;
}

void PetInst_Real::StartAbility()
{
    // clang-format off
    switch (Data->Ability) {
    case ePetAbility::None:              return;
    case ePetAbility::DoggyJumpKick:     return StartJumpKick();
    case ePetAbility::ChickKickMadness:  return StartKickMadness();
    case ePetAbility::RobotMagnet:       return StartMagnet();
    case ePetAbility::DragonGeyser:      return StartGeyser();
    case ePetAbility::SkeletonHeadThrow: return StartHeadThrow();
    case ePetAbility::SamuraiCharge:     return StartCharge();
    case ePetAbility::ElfRoll:           return StartElfRoll();
    case ePetAbility::GingerCaneThrow:   return StartCaneThrow();
    case ePetAbility::BlazingSword:      return StartBlazingSword();
    case ePetAbility::NunchukFury:       return StartFury();
    case ePetAbility::SuperSaian:        return StartFlight();
    case ePetAbility::FireStorm:         return StartFireStorm();
    // Both share the dash and the turn; TickVolley tells them apart when it shoots.
    case ePetAbility::PlasmaBall:
    case ePetAbility::Replusar:          return StartVolley();
    }
    // clang-format on
}

// Tick methods that return a bool report that they are over, and EndStepsIf then ends the ability.
// The head throw has nothing to do here, since its clip carries the whole attack.
void PetInst_Real::TickAbility(float dt)
{
    // clang-format off
    switch (Data->Ability) {
    case ePetAbility::None:
    case ePetAbility::SkeletonHeadThrow: return;
    case ePetAbility::DoggyJumpKick:     return TickJumpKick();
    case ePetAbility::ChickKickMadness:  return TickKickMadness();
    case ePetAbility::RobotMagnet:       return TickMagnet(dt);
    case ePetAbility::DragonGeyser:      return TickGeyser(dt);
    case ePetAbility::SamuraiCharge:     return TickCharge(dt);
    case ePetAbility::ElfRoll:           return EndStepsIf(TickElfRoll(dt));
    case ePetAbility::GingerCaneThrow:   return EndStepsIf(TickCaneThrow());
    case ePetAbility::BlazingSword:      return TickBlazingSword(dt);
    case ePetAbility::NunchukFury:       return EndStepsIf(TickBrawlerSwing(dt));
    case ePetAbility::SuperSaian:        return EndStepsIf(TickTurtleFly(dt));
    case ePetAbility::FireStorm:         return TickFireStorm(dt);
    case ePetAbility::PlasmaBall:
    case ePetAbility::Replusar:          return TickVolley(dt);
    }
    // clang-format on
}

// With BeginStep(0, 0) the steps are over but StateTimer keeps its value, so a clip can play out.
// EndStepsIf clears both.
void PetInst_Real::BeginStep(int step, float seconds)
{
    AbilityState = step;
    AbilityTimer = seconds;
    AbilityJuice = nullptr;
}

// If isOver is true, the ability ends with the next frame.
void PetInst_Real::EndStepsIf(bool isOver)
{
    if (!isOver)
        return;
    AbilityState = 0;
    StateTimer = 0;
}

// PutBack comes first, so the closing effect starts from a restored pet. It leaves DamageContext
// alone, from which ExplodeMagnet still takes its damage.
void PetInst_Real::EndAbility()
{
    PutBack();
    OnAbilityFinished(Data->Ability);
    SetState(ePetState::Pause);
}

// Breaks an ability off halfway. OnAbilityFinished is not called, so an interrupted magnet does
// not explode.
void PetInst_Real::DropAbility()
{
    if (State != ePetState::DoingAbility)
        return;
    // Must come before PutBack, which forgets the projectile.
    if (GeyserProj)
        GeyserProj->EndLife();
    StopMoving();
    KillDash();
    // The ability may have been cut off in the air. The movement is stopped before this, or it
    // could carry the pet away from the ground again.
    SetY(GameCode::Game->Level->GroundY);
    PutBack();
    SetState(ePetState::Chill);
}

// Resets everything of the pet that an ability may have changed.
void PetInst_Real::PutBack()
{
    AbilityState = 0;
    // Only the reference goes; after a normal end the column is left to its own lifetime.
    GeyserProj = nullptr;
    TakeOffSignature();
    RefsValue->AttackBox->Offset = OriginalAttackOffset;
    RefsValue->AttackBox->Size = OriginalAttackSize;
    SetLocalY(RefsValue->ShadowT, 0);
    RefsValue->ShadowT->SetLocalScale(shadowScale);
    // StartBlazingSword switches the shadow off, and its Tick may not have come to switch it on
    // again.
    RefsValue->ShadowR->SetEnabled(true);
    // Undoes the Hide of a dive that was cut short.
    Show(RefsValue);
}

void PetInst_Real::OnAbilityFinished(ePetAbility ability)
{
    if (ability == ePetAbility::RobotMagnet)
        ExplodeMagnet();
}

// What several abilities use

void PetInst_Real::SetDamageContext(const DamageParams& dp)
{
    // The copy replaces the whole context, so the attacker's id and facing have to be filled in
    // after it. Start methods need not set them.
    DamageContext = dp;
    DamageContext.AttackerId = InstanceId();
    DamageContext.AttackerFacing = Forward();
}

// Returns the damage of a blow that throws enemies the way the pet faces. They bounce off the edges of the view.
DamageParams PetInst_Real::GetHeavyDamage(float share, eDamageFlags flags, float koChance, Vec2 koForce, eCameraShake shake) const
{
    // The share is a multiple of the pet's Intelligence: 0.8 at an Intelligence of 200 makes 160
    // damage.
    DamageParams dp(share * Intelligence());
    dp.Flags = flags | eDamageFlags::AlignKOForce;
    dp.KOChance = koChance;
    dp.KOForce = koForce;
    dp.KOVariance = {0.85f, 0.9f};
    dp.Shake = shake;
    // Added to the flags that are already there; callers may add more, as StartGeyser does with
    // BounceY.
    dp.Bounce |= eBounceFlags::BounceX;
    return dp;
}

void PetInst_Real::StopMoving()
{
    GameCode::JuiceClearRecord(RefsValue->T);
}

void PetInst_Real::SetShadowAhead(bool isAhead)
{
    SetLocalX(RefsValue->ShadowT, isAhead ? Data->AbilityShadowOffset * Forward() : 0);
}

// Holds the enemies that the pet's attack box touches at this place, until the ability ends. Bosses are too heavy.
void PetInst_Real::HoldEnemies(bool knockedOnes, Vec2 place)
{
    GameInst& game = *GameCode::Game;
    // A disabled box catches nobody new, but the enemies already on the list are still held below.
    // The Has test keeps an enemy from being listed twice.
    if (CollisionBox& box = *RefsValue->AttackBox; box.IsEnabled)
        for (const Ref<EnemyInst>& enemy : game.Battle->Enemies)
            if (enemy->IsNormal() && enemy->IsKnocked() == knockedOnes && !DogLockList.Has(enemy)
                && ZintMath::IsOverlappingAABB(box.Update(), enemy->RefsValue->HitBox->Update()))
                DogLockList.push_back(enemy);
    // Enemies may have left the battle since the last frame, so they are dropped before the loop
    // touches them.
    std::erase_if(DogLockList, [&](const Ref<EnemyInst>& enemy) { return !game.IsActorValid(enemy); });
    for (const Ref<EnemyInst>& enemy : DogLockList) {
        // Without this, speed left from an earlier blow would carry the enemy away from the held
        // place.
        enemy->KO.Velocity = {};
        enemy->LookAt(Position().x);
        // All held enemies share one spot, which is never below the ground.
        enemy->SetPosition({place.x, std::max(place.y, game.Level->GroundY)});
    }
}

// Chicka: a series of kicks that holds the enemies, drives them along and sends them off

void PetInst_Real::StartKickMadness()
{
    SetDamageContext(DamageParams(Intelligence()));
    StateTimer = PlayAnimation(eAnimTag::Ability);
    // No frame has this index, so the clip's first frame counts as new.
    ChickLastFrame = -1;
    ChickHitFrames = 0;
}

void PetInst_Real::TickKickMadness()
{
    // True once per change of the clip's frame, so a hit frame that stays up for several ticks
    // counts as one kick.
    if (std::exchange(ChickLastFrame, BodyAnim.FrameIndex) != BodyAnim.FrameIndex) {
        // CountKick gets the number before the increase: the first kick is 0 and the last is 7,
        // after which ChickHitFrames is 8.
        if (BodyAnim.IsOnFrame(eFrameFlags::HitFrame))
            CountKick(ChickHitFrames++);
        // From the last kick on, the pet slides a little further with each new frame of the clip.
        if (ChickHitFrames >= HeldKicks)
            ModX(2 * Forward());
    }
    // The hold ends in the very tick of the last kick, so its knock-out force can throw the
    // enemies.
    if (ChickHitFrames < HeldKicks)
        HoldEnemies(false, Ahead(KickedPlace));
}

// Changes DamageContext in place for one kick. Kicks 0 to 4 are light, 5 and 6 are stronger, and
// only 7 gets a knock-out force. What a kick does not set is carried over from the one before.
void PetInst_Real::CountKick(int kick)
{
    DamageParams& dp = DamageContext;
    const auto strike = [&](eSpawnable spark, Color color, eAudio sound, eCameraShake shake, float step) {
        dp.UpdateVersion();
        dp.HitFX = spark;
        dp.HitFXColor = color;
        dp.HitSFX = sound;
        dp.Shake = shake;
        ModX(step * Forward());
    };
    if (kick == 0 || kick == 4 || kick == HeldKicks - 1)
        ShowSignature("Feathers");
    if (kick < 5)
        strike(eSpawnable::HitSpark_2, Colors::White, eAudio::BattleHit_2, eCameraShake::Slight, 4);
    else if (kick == 5) {
        strike(eSpawnable::HitSpark_4, Colors::Yellow, eAudio::BattleHit_3, eCameraShake::Powerful, 0);
        // Has to follow strike, whose UpdateVersion call would otherwise have the last word.
        dp.Version = -1;
        // This kick travels 75 pixels in 0.4 seconds instead of jumping, which is why its step in
        // strike is 0.
        GameCode::JuiceMoveItLocal(RefsValue->T, GameCode::ToOffsetX(75 * Forward()), 0.4f);
    } else if (kick == 6)
        strike(eSpawnable::HitSpark_3, Colors::White, eAudio::PlayerCriticalHit, eCameraShake::Powerful, 8);
    else if (kick == 7) {
        strike(eSpawnable::HitSpark_3, Colors::White, eAudio::PlayerKick_2, eCameraShake::Powerful, 10);
        dp.KOChance = 1;
        dp.KOForce = {150 * Forward(), 250};
        dp.KOVariance = {0.8f, 0.85f};
    }
}

// Robot: pulls all enemies of the street towards it, and discharges

void PetInst_Real::StartMagnet()
{
    DamageParams dp(Intelligence());
    dp.Flags = eDamageFlags::PullTowardsAttacker | eDamageFlags::IgnoreKO;
    dp.Shake = eCameraShake::Standard;
    dp.PushBackAmount = MagnetPushBack;
    dp.GibsChance = 0.1f;
    // Besides the direct damage, an electric effect with half the Intelligence lasts for
    // MagnetDuration and pulls as well.
    dp.SetStatusEffect(eStatusEffect::Electric, Intelligence() / 2, MagnetDuration, 0.2f, MagnetPushBack,
        eDamageFlags::PullTowardsAttacker, InstanceId());
    SetDamageContext(dp);
    AbilityTimer = PlayClip("Channeling");
    // Covers the channeling and the discharge: a channeling clip of 1.5 seconds gives 3.5.
    StateTimer = AbilityTimer + MagnetDuration;
    GameAudio& audio = *GameCode::Game->Audio;
    audio.Play(ZintRandom::RandomValue(Data->AbilitySounds));
    audio.Play(eAudio::SidekickRobotAbilityCallout, 0.75f);
}

void PetInst_Real::TickMagnet(float dt)
{
    // AbilityTimer runs only in step 1, and the discharge starts when less than 0.1 seconds of
    // channeling are left.
    if (AbilityState != 1 || (AbilityTimer -= dt) >= 0.1f)
        return;
    // Leaves step 1, so the discharge happens once.
    BeginStep(0, 0);
    PlayAnimation(eAnimTag::Ability, {.ColliderMul = {MagnetReach, 1}});
    GameInst& game = *GameCode::Game;
    game.Camera->Shake(eCameraShake::Powerful);
    Ornaments::SpareFighter(game.SpawnItem(eSpawnable::RobotAbility, BodyBounds().Center.XY(),
        {.Lifetime = MagnetDuration, .SortOrder = BodySortOrder() + 16, .PalleteRow = VoltRow}));
}

void PetInst_Real::ExplodeMagnet()
{
    GameInst& game = *GameCode::Game;
    DamageContext.ClearStatusEffect();
    GameCode::JuiceByForce([] { return GameCode::Game->Camera->Shake(eCameraShake::SuperPowerful); });
    // Five times the damage set by StartMagnet. The fresh DamageParams keep the magnet's pull and
    // IgnoreKO flags out of the explosion, which is meant to throw enemies.
    DamageParams dp(DamageContext.DamageAmount * 5);
    dp.KOChance = 1;
    dp.KOForce = {50, 600};
    dp.KOVariance = {0.9f, 0.85f};
    dp.Flags = eDamageFlags::IgnoreHitStreak;
    dp.GibsChance = 0.75f;
    dp.GibsSlowmoRate = 16;
    game.ExplosiveDamageV1(Position(), dp, MagnetExplosionRadius, true);
    game.ScreenFlash(Colors::White, MagnetFlash, 0.55f);
    game.Afterglow(Colors::Cyan, 0.5f);
    Ornaments::SpareFighter(
        game.SpawnItem(eSpawnable::ElectricShock, Position(), {.Parent = game.Level->T, .SortOrder = BodySortOrder() + 16}));
    // The scorch mark is drawn below the pet and goes after ScorchTime seconds.
    GameCode::DestroyIt(game.SpawnScorch(Position(), BodySortOrder() - 4), ScorchTime);
    game.Audio->PlayAtMostEvery(3, eAudio::AbilityLightning2);
}

// Dragon: dives into the street, and comes up under the enemies as a column of water

enum { Diving = 1, Underground, Erupting, Resurfacing };

void PetInst_Real::StartGeyser()
{
    DamageParams dp = GetHeavyDamage(1, eDamageFlags::StayWithinForceRange, 1, {25, 800}, eCameraShake::Standard);
    dp.KOVariance = {1, 0.375f};
    dp.Bounce |= eBounceFlags::BounceY;
    dp.GibsChance = 0.1f;
    dp.HitSFX = eAudio::SidekickDragonHitSFX;
    dp.HitFX = eSpawnable::WaterSplash;
    dp.Version = -1;
    dp.DamageRate = GeyserDamageRate;
    SetDamageContext(dp);
    // Only AbilityTimer is set, so the steps in TickGeyser decide when the ability ends.
    BeginStep(Diving, PlayAnimation(eAnimTag::Ability | eAnimTag::Variant_1));
}

// Goes through the steps in order, and each BeginStep sets the time for the next: the dive clip, 1
// second underground, 4.25 seconds of water, then the clip for coming up.
void PetInst_Real::TickGeyser(float dt)
{
    GameInst& game = *GameCode::Game;
    AbilityTimer -= dt;
    // Slightly before the clip ends, so the body is hidden before the clip can run out.
    if (AbilityState == Diving && AbilityTimer < 0.1f) {
        BeginStep(Underground, DiveTime);
        Hide(RefsValue);
    } else if (AbilityState == Underground && AbilityTimer < 0) {
        BeginStep(Erupting, GeyserLifetime);
        GeyserTicker = 0;
        GeyserProj = SpawnGeyser(DamageContext, GeyserLifetime);
        // Moves the pet while it is hidden. Without a column it goes to the fighter's left and
        // comes up at once, skipping the eruption.
        SetPosition(
            GeyserProj ? GeyserProj->T->Position2() : Vec2{game.Player->Position().x - ResurfaceDistance, game.Level->GroundY});
        if (GeyserProj)
            game.Audio->Play(eAudio::SidekickDragonWaterspout);
        else
            Resurface();
    } else if (AbilityState == Erupting) {
        // Share of the column's life: the loop clip takes over after about 0.34 seconds and the
        // end clip after about 3.8.
        const float share = (GeyserTicker += dt) / GeyserLifetime;
        if (GeyserProj && share > 0.08f)
            GeyserProj->PlayClip(share > 0.9f ? "WaterGeyser_End" : "WaterGeyser_Loop");
        if (AbilityTimer < 0)
            Resurface();
    } else if (AbilityState == Resurfacing)
        EndStepsIf(AbilityTimer < 0);
}

// Used after an eruption and also when no column could be made. The timer takes the clip's length,
// after which TickGeyser ends the ability.
void PetInst_Real::Resurface()
{
    Show(RefsValue);
    BeginStep(Resurfacing, PlayAnimation(eAnimTag::Ability | eAnimTag::Variant_2));
}

// Skeleton and Ginger: the head or cane that they throw is part of their clip, and comes back

void PetInst_Real::StartThrow(float share)
{
    // The share sets the two throws apart: 5 times the Intelligence for the head, 4 times for the
    // cane.
    DamageParams dp = GetHeavyDamage(share, eDamageFlags::None, 0.85f, {250 * Forward(), 300}, eCameraShake::Powerful);
    dp.KOVariance = {0.9f, 0.9f};
    dp.PushBackAmount = 10;
    dp.GibsChance = 0.75f;
    dp.GibsSlowmoRate = 16;
    dp.HitSFX = eAudio::BattleExplosionFinal;
    dp.HitFX = eSpawnable::HitSpark_3;
    SetDamageContext(dp);
    StateTimer = PlayAnimation(eAnimTag::Ability);
}

void PetInst_Real::StartHeadThrow()
{
    StartThrow(5);
    // There are no steps to go through. It comes after DoAbility has set step 1, and StateTimer
    // keeps the clip's length.
    AbilityState = 0;
}

void PetInst_Real::StartCaneThrow()
{
    StartThrow(4);
    // Needs the StateTimer that StartThrow has just set, so that the trail lasts as long as the
    // clip.
    DashFX(eDashType::GingerThrow, StateTimer);
    GameCode::Game->Audio->Play(eAudio::SidekickGBNinjaGingerangVoice);
}

bool PetInst_Real::TickCaneThrow()
{
    // The shadow goes ahead only in the middle of the throw: with a clip of 1.5 seconds, from
    // about 0.4 to 1.25 seconds after its start.
    SetShadowAhead(StateTimer > 0.25f && StateTimer < 1.1f);
    return StateTimer <= 0;
}

// MechaMan: one cut with a sword of fire

void PetInst_Real::StartBlazingSword()
{
    DamageParams dp = GetHeavyDamage(5, eDamageFlags::IgnoreKO, 10.2f, {120, 400}, eCameraShake::Standard);
    dp.GibsChance = 0.4f;
    dp.GibsSlowmoRate = 3;
    SetDamageContext(dp);
    StateTimer = PlayClip("Ability_1");
    // Time until the shadow returns. A clip of 1.4 seconds gives 1 second, a clip of 0.8 seconds
    // gives 0.8.
    AbilityTimer = std::min(StateTimer, LongestWindUp);
    RefsValue->ShadowR->SetEnabled(false);
    DashFX(eDashType::BlazingSword, StateTimer);
}

void PetInst_Real::TickBlazingSword(float dt)
{
    // The timer stops once step 1 is over, so the shadow is switched on a single time.
    if (AbilityState != 1 || (AbilityTimer -= dt) >= 0)
        return;
    BeginStep(0, 0);
    RefsValue->ShadowR->SetEnabled(true);
}

// Artemis: three arrows at once

void PetInst_Real::StartFireStorm()
{
    DamageParams dp = GetHeavyDamage(0.8f, eDamageFlags::IgnoreKO, 1.2f, {200, 200}, eCameraShake::Standard);
    dp.PushBackAmount = 5;
    dp.GibsChance = 0.3f;
    dp.GibsSlowmoRate = 8;
    // Uses the damage already scaled by GetHeavyDamage, so it has to follow that call. A blow of
    // 160 gives an effect of 0.16.
    dp.SetStatusEffect(eStatusEffect::Electric, 0.001f * dp.DamageAmount, 2, 0.2f, 0, eDamageFlags::None, 0);
    SetDamageContext(dp);
    StateTimer = PlayClip("Ability_1");
    AbilityTimer = std::min(StateTimer, LongestWindUp);
    ShowWindUp("WindUp");
}

void PetInst_Real::TickFireStorm(float dt)
{
    AbilityTimer -= dt;
    // With a full second of wind-up, the arrows leave after about 0.8 seconds.
    if (AbilityState == 1 && AbilityTimer < 0.2f) {
        // Set directly, because BeginStep would restart AbilityTimer; the remaining 0.2 seconds
        // belong to step 2.
        AbilityState = 2;
        SpawnAbilityArrows();
        ShowSignature("WillowBow");
    } else if (AbilityState == 2 && AbilityTimer < 0)
        BeginStep(0, 0);
}

// Morty and IronDude: dash past the enemy, turn round, and shoot him twice in the back

enum { Passing = 1, FirstShot, SecondShot, Recovering };

void PetInst_Real::StartVolley()
{
    // 0.21 + 1 seconds. The dash is over when the timer falls below LongestWindUp, and the clip's
    // length then replaces StateTimer.
    StateTimer = AbilityTimer = MortyDashTime + LongestWindUp;
    GameCode::JuiceMoveItLocal(RefsValue->T, GameCode::ToOffsetX(MortyDashDist * Forward()), MortyDashTime);
    DashFX(eDashType::SamuraiDash, MortyDashTime);
}

void PetInst_Real::TickVolley(float dt)
{
    AbilityTimer -= dt;
    if (AbilityState == Passing && AbilityTimer < LongestWindUp) {
        // The dash has carried the pet past the enemy, so it must turn before the clip and the
        // shots take their direction.
        SetFlipped(!IsFlipped());
        StateTimer = PlayClip("Ability_1");
        BeginStep(FirstShot, std::min(StateTimer, LongestWindUp));
        KillDash(); // or the new trail would be refused
        DashFX(eDashType::SamuraiDash, StateTimer);
    } else if ((AbilityState == FirstShot && AbilityTimer < 0.6f) || (AbilityState == SecondShot && AbilityTimer < 0.2f)) {
        // With a timer of 1 second the shots fall after about 0.4 and 0.8 seconds. The flag passed
        // to SpawnPlasmaBall is true for the second one.
        if (Data->Ability == ePetAbility::PlasmaBall) {
            SpawnPlasmaBall(AbilityState == SecondShot);
            ShowSignature("Atom");
        } else
            SpawnReplusar(true);
        // Moves on by the order of the enum, from FirstShot to SecondShot to Recovering.
        // AbilityTimer runs on, since both limits are measured on the same countdown.
        ++AbilityState;
    } else if (AbilityState == Recovering && AbilityTimer < 0)
        BeginStep(0, 0);
}
