#include "Game/GameInst.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Actors/HitBoxes.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Combat/Projectiles/ProjectileInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Colors.h"
#include "Data/Defs/EnemyDef.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/Views/SpawnableRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Animation/ZintAnimator.h"
#include "Presentation/FloatingTexts/DamageText.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Render/SpriteRenderer.h"
#include "Util/GameMath.h"
#include "Util/ListPool.h"
#include "Util/ZintBoundsExtensions.h"
#include "Util/ZintMath.h"

constexpr float ShurikenRebound = -1.15f; // each edge of the view makes the star faster
constexpr float CatchDistance = 10;       // the fighter catches a candy cane that comes back this near to him
constexpr float TornadoPassShare = 0.95f; // of both half widths: a tornado that has passed an enemy this far throws him
constexpr Vec2 TornadoForce{100, 150};
constexpr float ScorchTime = 6, BlastLightTime = 0.5f;
constexpr int ScorchDepth = 32;
constexpr Color WebTint{0.75f, 0.25f, 0.75f, 0.5f};

// Flight

static void Move(ProjectileInst& proj, float dt)
{
    Vec2 step;
    if (proj.FancyAccelMul > 0) {
        proj.FancyAccel += proj.FancyAccelMul * dt;
        step = proj.Acceleration * proj.Velocity * (proj.FancyAccel * dt);
    } else {
        proj.Velocity += Vec2{proj.Velocity.x < 0 ? -proj.Acceleration.x : proj.Acceleration.x,
                             proj.Velocity.y < 0 ? -proj.Acceleration.y : proj.Acceleration.y}
            * dt;
        step = proj.Velocity * dt;
    }
    proj.T->SetLocalPosition(proj.T->LocalPosition() + Vec3(step));
}

static void FlyShuriken(ProjectileInst& proj, float dt)
{
    if (proj.RotationSpeed > 0)
        proj.T->SetLocalEulerZ(proj.ShurikenRotAngle += proj.RotationSpeed * dt);
    GameCamera& camera = *GameCode::Game->Camera;
    Vec2 place = proj.T->Position2();
    const Vec2 before = place;
    if (place.x < camera.Min.x || place.x > camera.Max.x) {
        place.x = place.x < camera.Min.x ? camera.Min.x + 1 : camera.Max.x - 1;
        proj.Velocity.x *= ShurikenRebound;
    }
    if (place.y < camera.Min.y || place.y > camera.Max.y) {
        place.y = place.y < camera.Min.y ? camera.Min.y + 1 : camera.Max.y - 1;
        proj.Velocity.y *= -1;
    }
    if (place != before)
        camera.Shake(eCameraShake::Standard, eTime::Real);
    proj.T->SetPosition(Vec3(place));
}

static void FlyCandyCane(ProjectileInst& proj, float dt)
{
    if (proj.RotationSpeed > 0)
        proj.T->SetLocalEulerZ(proj.ShurikenRotAngle += (proj.Velocity.x >= 0 ? -1.f : 1.f) * proj.RotationSpeed * dt);
    GameInst& game = *GameCode::Game;
    const float x = proj.T->Position().x;
    if (proj.Returnable && std::abs(game.Player->Position().x - x) <= CatchDistance)
        proj.EndLife();
    // The cane turns only on its way out: with the next frame it may still be outside.
    const bool leaves = (x < game.Camera->Min.x && proj.Velocity.x < 0) || (x > game.Camera->Max.x && proj.Velocity.x > 0);
    if (!leaves)
        return;
    proj.Velocity.x *= -1;
    proj.PrimaryVelocity.x *= -1;
    proj.SecondaryVelocity.x *= -1;
    proj.Returnable = true;
    game.Camera->Shake(eCameraShake::Standard, eTime::Real);
}

static void FollowWave(ProjectileInst& proj)
{
    const SinWaveSettings& wave = proj.sinWaveSettings;
    const Vec2 place = proj.T->LocalPosition2();
    const auto height = [&](float along) { return wave.sinAmplitude * std::sin(wave.sinFrequency * along) + wave.sinShift; };
    proj.T->SetLocalPosition(
        wave.sinOnY ? Vec3(place.x, height(place.x) + wave.sinStartPos.y) : Vec3(place.x + height(place.y), wave.sinStartPos.y));
}

// Touching enemies

static void KnockPassedBy(const ProjectileInst& proj, EnemyInst& enemy, const Bounds& enemyBox)
{
    if (enemy.IsAirborne() || !enemy.Data->CanGetKnocked())
        return;
    const float x = proj.T->Position().x;
    const float reach = TornadoPassShare * (enemyBox.Extents.x + proj.C->Bounds.Extents.x);
    const bool fliesRight = x > GameCode::Game->Player->BodyBounds().Center.x;
    if (fliesRight && x > enemy.Position().x + reach)
        enemy.Knockdown(TornadoForce, false, eBounceFlags::DeathOnKO);
    else if (!fliesRight && x < enemy.Position().x - reach)
        enemy.Knockdown(TornadoForce * Vec2{-1, 1}, false, eBounceFlags::DeathOnKO);
}

static bool LosesStatusInSuper(eProjectile type)
{
    return type == eProjectile::Tornado || type == eProjectile::Fireburst || type == eProjectile::Shuriken
        || type == eProjectile::SparkBurst || type == eProjectile::PlasmaBall || type == eProjectile::Repulsar;
}

static void Impact(ProjectileInst& proj)
{
    proj.Lifetime = 0;
    GameCode::Game->Audio->PlayAtMostEvery(0.15f, proj.ExplodeImpactSFX);
    if (proj.ExplodeTime != -1 && proj.ExplodeColor != Color::White() && !proj.R.empty())
        GameCode::JuiceColorIt(proj.R[0], {}, proj.ExplodeColor, 0.99f * proj.ExplodeTime);
}

static void Touch(ProjectileInst& proj, const Ref<EnemyInst>& enemy, const Bounds& enemyBox)
{
    GameInst& game = *GameCode::Game;
    proj.HitThisFrame = true;
    DamageParams dp = proj.Damage;
    if (LosesStatusInSuper(proj.Type))
        game.RemoveProjStatusEffects(proj, dp);
    if (proj.Type == eProjectile::Tornado)
        KnockPassedBy(proj, *enemy, enemyBox);
    dp.AttackerId = proj.InstanceId();
    dp.DamagePoint = ClampedPositionInBounds(proj.C->Bounds, enemyBox.Center.XY());
    if (proj.ExplodeOnImpact) {
        Impact(proj);
        return;
    }
    if (dp.HasFlag(eDamageFlags::StayWithinForceRange))
        dp.KOForce = {proj.T->Position().x - enemy->Position().x, GameCode::GetVarriedForce(dp.KOForce, dp.KOVariance).y};
    if (!enemy->TakeDamage(dp))
        return;
    game.ProjShowDamage(enemy, dp);
    if (proj.Type == eProjectile::Spiderball)
        game.SpawnItem(eSpawnable::TapRingWorld, enemy->BodyBounds().Center.XY(),
            {.ClipName = "WebSnap",
                .Parent = game.Level->T,
                .Shift = enemy->Shift(),
                .Color = WebTint,
                .SortOrder = enemy->BodySortOrder() + 2});
}

static void TestHits(ProjectileInst& proj, float dt, float dtUnscaled)
{
    if (!proj.C || (proj.CollisionTimer -= dt) > 0)
        return;
    proj.HitThisFrame = false;
    proj.CollisionTimer = dtUnscaled;
    GameCode::ForEnemiesIn(proj.C->Update(), [&](const Ref<EnemyInst>& enemy, const Bounds& box) {
        if (proj.Lifetime > 0)
            Touch(proj, enemy, box);
    });
}

// A candy cane slows down while it hits enemies, and after a while it may knock them out.
static void SetCandyCaneSpeed(ProjectileInst& proj, float dtUnscaled)
{
    GameCamera& camera = *GameCode::Game->Camera;
    if (!proj.HitThisFrame) {
        if (std::abs(proj.Velocity.x) != std::abs(proj.SecondaryVelocity.x))
            return;
        proj.Velocity = proj.PrimaryVelocity;
        proj.HittingTimer = proj.HittingTimerReset;
        proj.Damage.SetFlag(eDamageFlags::IgnoreKO, true);
        return;
    }
    if (std::abs(proj.Velocity.x) == std::abs(proj.PrimaryVelocity.x)) {
        proj.Velocity = proj.SecondaryVelocity;
        camera.Shake(eCameraShake::SuperPowerful);
    } else if (proj.HittingTimer > 0 && (proj.HittingTimer -= dtUnscaled) <= 0)
        proj.Damage.SetFlag(eDamageFlags::IgnoreKO, false);
    camera.Shake(eCameraShake::Standard);
}

// Returns true when the projectile is over.
static bool TickEnd(ProjectileInst& proj, float dt)
{
    proj.Lifetime -= dt;
    if (proj.Lifetime >= 0)
        return false;
    if (proj.ExplodeOnImpact && proj.ExplodeTime != -1) {
        proj.ExplodeTime -= dt;
        if (proj.ExplodeTime >= 0)
            return false;
    }
    if (proj.ExplodeOnImpact)
        GameCode::Game->ProjectileExplode(&proj);
    if (const auto dead = proj.OnDead)
        dead();
    return true;
}

static bool TickProjectile(ProjectileInst& proj, float dt, float dtUnscaled)
{
    Move(proj, dt);
    if (proj.A)
        proj.A->Tick(dt);
    if (proj.Type == eProjectile::Shuriken)
        FlyShuriken(proj, dt);
    else if (proj.Type == eProjectile::CandyCane)
        FlyCandyCane(proj, dt);
    if (proj.useSinWave)
        FollowWave(proj);
    TestHits(proj, dt, dtUnscaled);
    if (proj.Type == eProjectile::CandyCane)
        SetCandyCaneSpeed(proj, dtUnscaled);
    return TickEnd(proj, dt);
}

void GameInst::TickProjectiles(float dtScaled, float dtUnscaled)
{
    for (int i = Projectiles.Count() - 1; i >= 0; --i) {
        if (i >= Projectiles.Count())
            continue;
        const Ref<ProjectileInst> proj = Projectiles[size_t(i)];
        if (proj && proj->T) {
            if (!TickProjectile(*proj, dtScaled, dtUnscaled))
                continue;
            GameCode::DestroyIt(proj->T);
        }
        std::erase(Projectiles, proj);
        if (proj)
            Objects::Retire(*proj);
    }
}

void GameInst::KillProjectiles()
{
    for (const Ref<ProjectileInst>& proj : Projectiles)
        if (proj) {
            GameCode::DestroyIt(proj->T);
            Objects::Retire(*proj);
        }
    Projectiles.clear();
}

// The end of a projectile

// Returns the clip of the projectile's burst; empty: the effect's own.
static const char* BurstClip(const ProjectileInst& proj)
{
    if (proj.Type == eProjectile::PumpkinBomb && proj.ExplodeFX == eSpawnable::Explosion)
        return "PumpkinRind";               // the wall of fire is an effect of its own, behind the fighter
    if (proj.Type != eProjectile::Snowball) // arrows have this type, too
        return "";
    return proj.ExplodeFX == eSpawnable::HitSpark_7 ? "SnowBurst" : "ArrowBurst";
}

void GameInst::ProjectileExplode(const Ref<ProjectileInst>& proj)
{
    const Vec2 place = proj->T->Position2();
    const Ref<SpawnableInst> burst = SpawnItem(proj->ExplodeFX, place,
        {.ClipName = BurstClip(*proj),
            .Parent = Level->T,
            .ScaleTo = proj->T->LocalScale().x,
            .SortOrder = Player->BodySortOrder() + 1,
            .PalleteRow = proj->ExplodeRow});
    if (proj->ExplodeFX == eSpawnable::Explosion) {
        Ornaments::LightStreet(place.x, Ornaments::FireLight, 2, BlastLightTime);
        if (proj->Type == eProjectile::PumpkinBomb)
            Ornaments::Show("PumpkinBlast", place, false);
    } else if (proj->ExplodeFX == eSpawnable::PresentExplosion) {
        Ornaments::LightStreet(place.x, Ornaments::IceLight, 1.5f, BlastLightTime);
        Ornaments::SpareFighter(burst);
    }
    if (proj->ExplodeScorch && !proj->R.empty())
        GameCode::DestroyIt(SpawnScorch(place, proj->R[0]->SortingOrder() - ScorchDepth), ScorchTime);
    Audio->PlayAtMostEvery(0.1f, proj->ExplodeSFX);

    auto enemies = ListPool::Get<Ref<EnemyInst>>(4);
    Battle->GetEnemiesInRadius(place, proj->ExplodeRadius, enemies);
    bool isShown = false;
    for (const Ref<EnemyInst>& enemy : enemies) {
        DamageParams dp = proj->Damage;
        dp.AttackerId = proj->InstanceId();
        dp.DamagePoint = proj->C ? ClampedPositionInBounds(proj->C->Bounds, enemy->Position()) : place;
        if (enemy->TakeDamage(dp) && !std::exchange(isShown, true))
            ProjShowDamage(enemy, dp);
    }
}

Ref<Transform> GameInst::SpawnScorch(Vec2 pos, int sortOrder)
{
    const Ref<SceneObject> scorch = GameCode::SpawnPrefab(AB::effects, "LightningScorch", Vec3(pos), Level->T);
    if (!scorch)
        return nullptr;
    if (SpriteRenderer* renderer = scorch->Find<SpriteRenderer>())
        renderer->SetSorting(renderer->SortingLayer(), sortOrder);
    return &scorch->GetTransform();
}

void GameInst::ProjShowDamage(const Ref<EnemyInst>& enemy, const DamageParams& dp)
{
    const Bounds body = enemy->BodyBounds();
    const float before = float(enemy->Facing()) * body.Extents.x;
    const Vec3 place = TopCenter(body) + Vec3(before + ZintRandom::PlusMinus(2), ZintRandom::PlusMinus(2));
    DamageText::SpawnQuietly(dp.DamageAmount, place, {.Size = 9, .C1 = Colors::Yellow}, enemy);
}

void GameInst::RemoveProjStatusEffects(ProjectileInst& proj, DamageParams& dp)
{
    if (dp.SEDamage <= 0 || !Player->IsSuperActive())
        return;
    dp.ClearStatusEffect();
    proj.Damage.ClearStatusEffect();
}
