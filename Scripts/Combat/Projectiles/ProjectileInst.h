#pragma once
#include "Combat/Actors/DamageParams.h"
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

// Damage that flies. Whoever makes one fills it in and appends it to the session's Projectiles, which does the rest.
class ProjectileInst : public ZintObject {
public:
    explicit ProjectileInst(eProjectile type = eProjectile::None)
        : Type(type)
    {
    }

    // A copy of that template of the effects, in the street and among the session's projectiles. Nothing when there is none.
    static Ref<ProjectileInst> Launch(
        eProjectile type, std::string_view prefabName, Vec2 place, int sortOrder, bool isFlipped = false);

    eProjectile Type;
    Ref<Transform> T; // moved below its parent
    Ref<PalleteRenderer> PR;
    List<Ref<SpriteRenderer>> R; // the first one is coloured
    std::shared_ptr<ZintAnimator> A;
    Ref<CollisionBox> C; // without one it never hits
    float CollisionTimer = 0;

    bool ExplodeOnImpact = false; // then the explosion hurts, not the touch
    float ExplodeRadius = 0;
    eSpawnable ExplodeFX = eSpawnable::None;
    int ExplodeRow = 0;
    eAudio ExplodeSFX = eAudio::None;
    eAudio ExplodeImpactSFX = eAudio::None;
    float ExplodeTime = -1;              // seconds from the touch to the explosion; -1: at once
    Color ExplodeColor = Color::White(); // taken on meanwhile; white: none
    bool ExplodeScorch = false;

    float Lifetime = 0;
    Vec2 Acceleration; // along the way it flies
    Vec2 Velocity;
    float FancyAccel = 0;
    float FancyAccelMul = 0; // above 0: it sets out slowly, and faster by this each second
    DamageParams Damage;
    bool HitThisFrame = false;

    float RotationSpeed = 0; // degrees per second
    float ShurikenRotAngle = 0;
    Vec2 PrimaryVelocity;   // of a candy cane in the air,
    Vec2 SecondaryVelocity; // and within somebody
    float HittingTimer = 0; // seconds until its hits may knock out
    float HittingTimerReset = 0;
    bool Returnable = false; // the fighter may catch it

    bool useSinWave = false;
    SinWaveSettings sinWaveSettings;
    std::function<void()> OnDead; // when it ends by itself

    void EndLife() { Lifetime = ExplodeTime = 0; } // with the next frame
    void PlayClip(std::string_view clipName = {}); // of its body, which keeps the last picture; none: its own
    void DashFX(eDashType dashType, float duration);
};
