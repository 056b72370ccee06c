#pragma once
#include "Data/DamageParams.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

class CollisionBox;
class PalleteRenderer;
class SpriteRenderer;
class Transform;
class ZintAnimator;

enum class eProjectile : int {
    None,
    Fireball,
    Iceball,
    Tornado,
    Fireburst,
    Shuriken,
    Waterball,
    SparkBurst,
    WaterGeyser,
    PumpkinBomb,
    Spiderball,
    IceSpike,
    PresentBomb,
    CandyCane,
    Snowball,
    Arrow,
    AbilityArrow,
    PlasmaBall,
    Repulsar,
};

// A wave that a projectile flies along, over x or over y.
struct SinWaveSettings {
    bool sinOnY = false;
    Vec2 sinStartPos;
    float sinAmplitude = 0;
    float sinFrequency = 0;
    float sinShift = 0;
};

// A thing that flies or lies in the street and hurts enemies. Its maker appends it to GameInst::Projectiles, which ticks it.
class ProjectileInst : public ZintObject {
public:
    explicit ProjectileInst(eProjectile type = eProjectile::None)
        : Type(type)
    {
    }

    // Makes a projectile from a template of the effects, and adds it to GameInst::Projectiles. Returns nothing if there is none.
    static Ref<ProjectileInst> Launch(
        eProjectile type, std::string_view prefabName, Vec2 place, int sortOrder, bool isFlipped = false);

    eProjectile Type;
    Ref<Transform> T; // moved relative to its parent
    Ref<PalleteRenderer> PR;
    List<Ref<SpriteRenderer>> R; // the first one takes on ExplodeColor
    std::shared_ptr<ZintAnimator> A;
    Ref<CollisionBox> C; // without a box, the projectile never hits
    float CollisionTimer = 0;

    bool ExplodeOnImpact = false; // true: the explosion hurts enemies, not the touch
    float ExplodeRadius = 0;
    eSpawnable ExplodeFX = eSpawnable::None;
    int ExplodeRow = 0;
    eAudio ExplodeSFX = eAudio::None;
    eAudio ExplodeImpactSFX = eAudio::None;
    float ExplodeTime = -1;              // seconds from the touch to the explosion; -1: at once
    Color ExplodeColor = Color::White(); // the projectile takes on this colour until it explodes; white: none
    bool ExplodeScorch = false;

    float Lifetime = 0;
    Vec2 Acceleration; // in the direction of flight
    Vec2 Velocity;
    float FancyAccel = 0;
    float FancyAccelMul = 0; // above 0: the projectile starts slowly, and FancyAccel grows by this each second
    DamageParams Damage;
    bool HitThisFrame = false;

    float RotationSpeed = 0; // degrees per second
    float ShurikenRotAngle = 0;
    Vec2 PrimaryVelocity;   // of a candy cane that hits nobody
    Vec2 SecondaryVelocity; // of a candy cane while it hits enemies
    float HittingTimer = 0; // seconds until the cane's hits may knock out
    float HittingTimerReset = 0;
    bool Returnable = false; // the fighter may catch the cane

    bool useSinWave = false;
    SinWaveSettings sinWaveSettings;
    std::function<void()> OnDead; // called when the projectile ends by itself

    void EndLife() { Lifetime = ExplodeTime = 0; } // takes effect with the next frame
    void PlayClip(std::string_view clipName = {}); // the body plays this clip and keeps its last picture; empty: its current clip
    void DashFX(eDashType dashType, float duration);
};
