/*
 * Follows the stomp with ten bursts of flame in a row away from the landing point. Once he has
 * landed, TickLanded launches a burst whenever SpawnTimer runs out, and the tenth ends the
 * ability. BurstSpawnCount drives the row: SpawnFireBurst derives the distance, the clips and the
 * light from it.
 */
#include "Combat/Abilities/AbilityEarthShatter.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Combat/Projectiles/ProjectileInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Util/ZintRandom.h"

constexpr int BurstsToALight = 4;
constexpr float BurstsShare = 0.5f; // share of the stomp's damage that all bursts do together
constexpr Vec2 BurstForce{66.6f, 100};
constexpr float BurstSpacing = 12;
constexpr float BurstLifetime = 1.666f;

// Clips of the flames: a low row in front of the enemies, and behind them a row that rises away from the fighter.
struct BurstLook {
    const char* Near;
    const char* Far = nullptr;
};
// Indexed by BurstSpawnCount, from the fighter outwards. Leaving an entry out would still compile,
// but its Near would be null.
constexpr BurstLook BurstLooks[AbilityEarthShatter::BurstTotalCount]
    = {{"Fireburst_Crack"}, {"Fireburst_Slab"}, {"Fireburst_Crack", "Fireburst"}, {"Fireburst_Crack"},
        {"Fireburst_Slab", "Fireburst_Fountain"}, {"Fireburst_Crack"}, {"Fireburst_Crack", "Fireburst"},
        {"Fireburst_Slab", "Fireburst_Pillar"}, {"Fireburst_Crack"}, {"Fireburst_Crack", "Fireburst"}};

// Half the stomp's damage is split over ten bursts: 100 gives 5 each.
AbilityEarthShatter::AbilityEarthShatter(const DamageParams& damage)
    : BurstDamage(damage.DamageAmount * BurstsShare / BurstTotalCount)
{
    BurstDamage.Version = -1;
    BurstDamage.Flags = eDamageFlags::IgnoreHitStreak | eDamageFlags::KnockOnlyIfAirborne;
    BurstDamage.KOChance = 1;
    // The facing signs only the sideways part: -1 gives {-66.6, 100}.
    BurstDamage.KOForce = BurstForce * Vec2{damage.AttackerFacing, 1};
    BurstDamage.DamageRate = 0.3f;
}

void AbilityEarthShatter::Initialize(eAbility type)
{
    AbilityStomp::Initialize(type);
    GameCode::Game->Audio->Play(eAudio::AbilityEarthShatterVoice, 1.5f);
}

void AbilityEarthShatter::Land()
{
    GameCode::Game->Audio->Play(eAudio::AbilityEarthShatterImpact, 2);
    SpawnLandingDust({0, 0, 0, 0.5f});
}

void AbilityEarthShatter::TickLanded(float dt)
{
    SpawnTimer -= dt;
    if (SpawnTimer > 0)
        return;
    // SpawnTimer starts at 0, so the first burst comes in the first landed tick. A tick launches
    // one burst at most, however long it was.
    SpawnTimer = SpawnRate;
    SpawnFireBurst(Facing_f, BurstDamage);
    // Counts after the launch, so SpawnFireBurst sees 0 to 9.
    if (++BurstSpawnCount >= BurstTotalCount)
        End();
}

void AbilityEarthShatter::SpawnFireBurst(float dir, const DamageParams& dp) const
{
    // With extents of 10 the row starts at 10, goes on at 22 and ends at 118.
    const float distance = P->RefsValue->HitBox->Update().Extents.x + float(BurstSpawnCount) * BurstSpacing;
    const Vec2 place = ShatterPoint + Vec2{distance * dir, 0};
    const int order = P->BodySortOrder() + 4;
    const Ref<ProjectileInst> burst
        = ProjectileInst::Launch(eProjectile::Fireburst, "Fireburst", place, order, ZintRandom::CoinFlip());
    if (!burst)
        return;
    const BurstLook& look = BurstLooks[size_t(BurstSpawnCount) % std::size(BurstLooks)];
    burst->PlayClip(look.Near);
    if (look.Far)
        Ornaments::ShowBehind(look.Far, place, BurstSpawnCount % 4 == 2);
    burst->Lifetime = BurstLifetime;
    burst->Damage = dp;
    // Bursts 1, 5 and 9 bring a light.
    if (BurstSpawnCount % BurstsToALight == 1)
        Ornaments::LightStreet(place.x, Ornaments::FireLight, 1, BurstLifetime);
    GameCode::Game->SpawnItem(eSpawnable::Smoke_1, place + Vec2{-1, 2},
        {.ScaleTo = 0.15f,
            .ScaleDuration = 0.666f,
            .FadeOutDuration = 1,
            .Color = Color{0, 0, 0, 0.75f},
            .SortOrder = order - 1});
}
