/*
 * Throws a shower of candies from the point where the stomp lands. SpawnCandy joins three objects
 * for a candy: the item that is seen, a projectile that does the damage, and a bounce that flies
 * them both. The projectile dies on an impact or when the bounce reports the ground, and its
 * OnDead calls Split. A candy made by Split gets no OnDead, so it cannot split again.
 */
#include "Combat/Abilities/AbilityCandyShatter.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Combat/Projectiles/ProjectileInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/Views/SpawnableRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Juice/BounceJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Util/GameMath.h"
#include "Util/ZintRandom.h"

constexpr std::array SmokeColors{Color{0.75f, 0.75f, 0, 0.4f}, Color{0, 0, 0.75f, 0.4f}, Color{0, 0.75f, 0, 0.4f}};
constexpr Vec2 ThrowForce{100, 400}, ThrowVariance{0.3666f, 0.75f};
constexpr float CandyScale = 0.95f;
constexpr float FuseTime = 0.25f;
constexpr float SplitChance = 0.25f, SplitShare = 0.25f, SplitScale = 0.666f;

AbilityCandyShatter::AbilityCandyShatter(float candyBurstDamage, int candyCount)
    : CandyDamage(candyBurstDamage)
    , CandyCountTotal(candyCount)
{
    CandyDamage.Flags = eDamageFlags::IgnoreHitStreak | eDamageFlags::AlignKOForce;
    // Drawn once for the ability, so its candies share one push.
    CandyDamage.PushBackAmount = float(ZintRandom::Inclusive(10, 26));
    CandyDamage.KOChance = 0.25f;
    CandyDamage.KOForce = {50, 150};
    CandyDamage.KOVariance = {1, 0.8f};
}

void AbilityCandyShatter::Initialize(eAbility type)
{
    AbilityStomp::Initialize(type);
    GameCode::Game->Audio->Play(eAudio::AbilityCandyCrushVoice, 1.5f);
}

void AbilityCandyShatter::Land()
{
    GameInst& game = *GameCode::Game;
    game.Audio->Play(eAudio::AbilityCandyCorn, 2);
    Ornaments::SpareFighter(game.SpawnItem(
        eSpawnable::HitSpark_7, ShatterPoint + Vec2{0, 2}, {.ClipName = "SugarWhirl", .SortOrder = P->BodySortOrder() + 16}));
    SpawnLandingDust(ZintRandom::RandomValue(SmokeColors));
    for (int i = 0; i < CandyCountTotal; ++i)
        if (const Candy candy = SpawnCandy(ShatterPoint, CandyScale, CandyDamage); candy.Proj)
            candy.Proj->OnDead = [self = Ref<AbilityCandyShatter>(this), candy] {
                // A candy may live up to 16 seconds and outlast the stomp; without the stomp there
                // is no split.
                if (self)
                    self->Split(candy);
            };
}

// A candy that bursts in the air may leave a smaller one.
void AbilityCandyShatter::Split(const Candy& candy)
{
    if (!candy.Bounce || candy.Bounce->HasBounced || !ZintRandom::RollChance(SplitChance))
        return;
    DamageParams dp = candy.Proj->Damage;
    // A candy of 20 damage leaves one of 5, at a scale of 0.95 * 0.666, about 0.63.
    dp.DamageAmount *= SplitShare;
    SpawnCandy(candy.Proj->T->Position2(), CandyScale * SplitScale, dp);
}

AbilityCandyShatter::Candy AbilityCandyShatter::SpawnCandy(Vec2 spawnPos, float candyScale, DamageParams dp)
{
    GameInst& game = *GameCode::Game;
    const Ref<SpawnableInst> item = game.SpawnItem(eSpawnable::CandyCorn, spawnPos,
        {.Lifetime = -1,
            .Parent = game.Level->T,
            .ScaleTo = candyScale,
            .SortOrder = P->BodySortOrder() + ZintRandom::Inclusive(-8, 8)});
    if (!item)
        return {};
    Ornaments::SpareFighter(item);
    dp.UpdateVersion(); // each candy may hit the same enemy
    const Ref<ProjectileInst> proj = New<ProjectileInst>(eProjectile::Fireburst);
    // The projectile uses the item's own transform, collider and sprite, so the bounce, which
    // moves that transform, carries the hit area along.
    proj->T = item->Refs->T;
    proj->C = item->Refs->C;
    proj->R = {item->Refs->R};
    proj->Lifetime = CandyLifetime;
    proj->ExplodeOnImpact = true;
    proj->ExplodeRadius = CandyBurstRadius;
    proj->ExplodeFX = eSpawnable::CandyBurst;
    proj->ExplodeTime = FuseTime;
    proj->ExplodeSFX = proj->ExplodeImpactSFX = eAudio::AbilityCandyCornSquish;
    proj->Damage = dp;
    game.Projectiles.push_back(proj);

    const Ref<BounceJuice> bounce = New<BounceJuice>();
    bounce->Target = proj->T;
    // Candies come down at slightly different depths, 4 to 11 below the level's ground. The
    // exchange uses the current side and stores the other, so the sideways force starts from 100,
    // then -100, before it is varied. Split candies take their turn in the same sequence.
    bounce->Flight = {.GroundY = game.Level->GroundY - float(ZintRandom::Inclusive(4, 11)),
        .EnergyLoss = 1,
        .Velocity = GameCode::GetVarriedForce(ThrowForce * Vec2{std::exchange(direction, -direction), 1}, ThrowVariance)};
    bounce->OnBounceCallback = [proj] {
        // The candy may have burst on an enemy before it reaches the ground.
        if (proj)
            proj->EndLife();
    };
    GameCode::JuiceAddAndBegin(bounce);
    return {proj, bounce};
}
