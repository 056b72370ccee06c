#include "Combat/Pets/PetInst_Real.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Combat/Projectiles/ProjectileInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Defs/PetDef.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"

constexpr float MuzzleX = 22;
constexpr float ThrowHeight = 24, ShotHeight = 21;
constexpr float ShotSpeed = 225, ShotAcceleration = 32, ShotLifetime = 4;
constexpr Vec2 GleamPlace{6, 42};
constexpr float TrailTime = 10;
constexpr float RiseTime = 0.35f; // of the geyser
constexpr float SwishVolume = 0.7f;

void PetInst_Real::ShootBasicAttack()
{
    const int variant = LastAttackInfo->Variant;
    if (Type == ePet::Dragon && variant == 2)
        SpawnWaterball();
    else if (Type == ePet::Elf && variant == 1)
        SpawnSnowball();
    else if (Type == ePet::Artemis && variant == 2)
        SpawnArrow();
    else if (Type == ePet::IronDude && variant == 1)
        SpawnReplusar(false);
}

Ref<ProjectileInst> PetInst_Real::Shoot(eProjectile type, std::string_view prefabName, float height, const DamageParams& dp)
{
    GameInst& game = *GameCode::Game;
    const Ref<ProjectileInst> shot
        = ProjectileInst::Launch(type, prefabName, Ahead({MuzzleX, height}), game.Player->BodySortOrder() + 1, IsFlipped());
    if (!shot)
        return nullptr;
    shot->Velocity = {ShotSpeed * Forward(), 0};
    shot->Acceleration = {ShotAcceleration, 0};
    shot->Lifetime = ShotLifetime;
    shot->Damage = dp;
    game.SpawnItem(eSpawnable::HitSpark_1, Ahead({MuzzleX, height}),
        {.ClipName = "Muzzle",
            .Parent = game.Level->T,
            .Shift = Shift(),
            .SortOrder = game.Player->BodySortOrder() - 1,
            .IsFlipped = IsFlipped()});
    game.Camera->Shake(eCameraShake::Powerful);
    return shot;
}

static void SetBurst(ProjectileInst& shot, float radius, eSpawnable effect, eAudio sound)
{
    shot.ExplodeRadius = radius;
    shot.ExplodeFX = effect;
    shot.ExplodeSFX = sound;
}

static void BurstOnImpact(ProjectileInst& shot, float radius, eSpawnable effect, eAudio sound)
{
    shot.ExplodeOnImpact = true;
    SetBurst(shot, radius, effect, sound);
}

static void Swish()
{
    GameCode::Game->Audio->Play(eAudio::PlayerSwingMiss, SwishVolume);
}

// Shows a gleam over the pet's head, which is seen in any crowd.
void PetInst_Real::ShowWindUp(const char* clipName)
{
    GameCode::Game->SpawnItem(
        eSpawnable::HitSpark_1, Ahead(GleamPlace), {.ClipName = clipName, .Parent = RefsValue->T, .Shift = Shift()});
}

// Shots that burst

void PetInst_Real::SpawnWaterball()
{
    if (const Ref<ProjectileInst> ball = Shoot(eProjectile::Waterball, "Waterball", ThrowHeight, DamageContext))
        BurstOnImpact(*ball, 64, eSpawnable::WaterSplash, eAudio::None);
}

void PetInst_Real::SpawnSnowball()
{
    Swish();
    if (const Ref<ProjectileInst> ball = Shoot(eProjectile::Snowball, "Snowball", ThrowHeight, DamageContext))
        BurstOnImpact(*ball, 64, eSpawnable::HitSpark_7, eAudio::BattleHit_1);
}

void PetInst_Real::SpawnArrow()
{
    Swish();
    const Ref<ProjectileInst> arrow = Shoot(eProjectile::Snowball, "ArrowProjectile", ShotHeight, DamageContext);
    if (!arrow)
        return;
    BurstOnImpact(*arrow, 40, eSpawnable::HitSpark_2, eAudio::BattleHit_1);
    arrow->DashFX(eDashType::LightArrow, TrailTime);
}

// Shots that fly through all enemies: their bursts are set, but never happen

void PetInst_Real::SpawnAbilityArrows()
{
    Swish();
    for (const float spread : {0.f, -6.f, 6.f}) {
        const eProjectile type = spread == 0 ? eProjectile::AbilityArrow : eProjectile::Arrow;
        if (const Ref<ProjectileInst> arrow = Shoot(type, "ArrowProjectile", ShotHeight + spread, DamageContext)) {
            SetBurst(*arrow, 40, eSpawnable::HitSpark_1, eAudio::BattleHit_1);
            arrow->DashFX(eDashType::SamuraiDash, TrailTime);
        }
    }
}

DamageParams PetInst_Real::GetBeamDamage() const
{
    DamageParams dp = GetHeavyDamage(
        1, eDamageFlags::IgnoreKO | eDamageFlags::FactorEnemyDirection, 1.2f, {200, 200}, eCameraShake::Standard);
    dp.PushBackAmount = 15;
    dp.GibsChance = 0.3f;
    dp.GibsSlowmoRate = 8;
    dp.SetStatusEffect(eStatusEffect::Electric, 0.1f * Intelligence(), 0.5f, 0.3f, 0, eDamageFlags::None, 0);
    return dp;
}

void PetInst_Real::SpawnReplusar(bool large)
{
    const Ref<ProjectileInst> wave = Shoot(
        eProjectile::Repulsar, large ? "RepluserLargeProjectile" : "RepluserSmallProjectile", ShotHeight, GetBeamDamage());
    if (!wave)
        return;
    SetBurst(*wave, 10, eSpawnable::HitSpark_2, eAudio::BattleHit_1);
    wave->useSinWave = true;
    wave->sinWaveSettings = {.sinOnY = true, .sinStartPos = wave->T->LocalPosition2(), .sinAmplitude = 3, .sinFrequency = 0.1f};
    wave->DashFX(eDashType::LightArrow, TrailTime);
}

void PetInst_Real::SpawnPlasmaBall(bool bottom)
{
    Swish();
    const Ref<ProjectileInst> ball
        = Shoot(eProjectile::PlasmaBall, "PlasmaProjectile", bottom ? ShotHeight - 10 : ShotHeight, GetBeamDamage());
    if (!ball)
        return;
    SetBurst(*ball, 10, eSpawnable::HitSpark_2, eAudio::BattleHit_1);
    ball->DashFX(eDashType::LightArrow, TrailTime);
}

// Spawns the geyser under the middle of all living enemies.
Ref<ProjectileInst> PetInst_Real::SpawnGeyser(const DamageParams& dp, float lifetime)
{
    GameInst& game = *GameCode::Game;
    float sum = 0;
    int count = 0;
    for (const Ref<EnemyInst>& enemy : game.Battle->Enemies)
        if (!enemy->IsDead()) {
            sum += enemy->Position().x;
            ++count;
        }
    if (count == 0)
        return nullptr;
    const Ref<ProjectileInst> geyser = ProjectileInst::Launch(
        eProjectile::WaterGeyser, "WaterGeyser", {sum / float(count), game.Level->GroundY}, game.Player->BodySortOrder() - 1);
    if (!geyser)
        return nullptr;
    geyser->PlayClip("WaterGeyser_Start");
    geyser->Lifetime = lifetime;
    geyser->Damage = dp;
    GameCode::RunDelayed(RiseTime, [column = geyser->T, isFlipped = IsFlipped(), seconds = lifetime * 0.9f - RiseTime] {
        if (column) // the dragon rides the column until it sinks
            Ornaments::Show("GeyserRider", column->Position2(), isFlipped, column, seconds);
    });
    return geyser;
}
