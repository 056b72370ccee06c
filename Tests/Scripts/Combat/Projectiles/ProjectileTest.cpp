/*
 * Flies projectiles through the fight's own frame steps and checks what they hit, when they
 * explode and how they turn at the screen's edge. Throw builds one by hand and puts it in the
 * game's list, and Fly then moves the scene and that list on together. Ended counts the calls of
 * OnDead within one test.
 */
#include "Combat/FightTest.h"
#include "Combat/Projectiles/ProjectileInst.h"

struct ProjectileTest : FightTest {
    Ref<ProjectileInst> Throw(eProjectile type, Vec2 place, Vec2 velocity, float lifetime)
    {
        const Ref<SceneObject> object = SceneObject::Create("Projectile");
        object->GetTransform().SetLocalPosition(place);
        const Ref<ProjectileInst> proj = New<ProjectileInst>(type);
        proj->T = &object->GetTransform();
        proj->C = object->Add<CollisionBox>();
        proj->C->T = proj->T;
        proj->C->Size = {10, 10};
        proj->Velocity = velocity;
        proj->Lifetime = lifetime;
        proj->Damage = DamageParams(10);
        proj->OnDead = [this] { ++Ended; };
        Game().Projectiles.push_back(proj);
        return proj;
    }
    void Fly(float seconds)
    {
        // Half a frame is taken off so that rounding in the sum cannot add a step: a length of one
        // frame runs exactly one.
        for (float passed = 0; passed < seconds - Clock::FrameSeconds / 2; passed += Clock::FrameSeconds) {
            Step();
            Game().TickProjectiles(Clock::FrameSeconds, Clock::FrameSeconds);
        }
    }

    int Ended = 0;
};

TEST_F(ProjectileTest, FliesHitsAndEnds)
{
    const Ref<EnemyInst> enemy = Spawn(eEnemy::Rat, 60);
    const Ref<ProjectileInst> proj = Throw(eProjectile::Fireball, {0, 20}, {-100, 0}, 1.5f);
    proj->Acceleration = {20, 0};
    Fly(1);
    // 20 for one second turns -100 into -120. Added along the x axis it would have given -80.
    EXPECT_NEAR(proj->Velocity.x, -120, 0.1f) << "faster, the way it flies";
    // It is now about 110 left of its start, so it is sent back to the right, across the enemy.
    proj->Velocity.x = 2000;
    Fly(0.25f);
    EXPECT_EQ(enemy->Health, 90) << "once, however long it is within";
    // 1.75 seconds have now passed, more than its Lifetime of 1.5.
    Fly(0.5f);
    EXPECT_EQ(Ended, 1);
    EXPECT_TRUE(Game().Projectiles.empty());
}

TEST_F(ProjectileTest, BombsHurtWhenTheyExplode)
{
    const Ref<EnemyInst> touched = Spawn(eEnemy::Rat, 30), beside = Spawn(eEnemy::Rat, 55), far = Spawn(eEnemy::Rat, 200);
    const Ref<ProjectileInst> proj = Throw(eProjectile::PumpkinBomb, {30, 20}, {0, 0}, 5);
    proj->ExplodeOnImpact = true;
    proj->ExplodeTime = 0.5f;
    proj->ExplodeRadius = 50;
    // 0.3 seconds is short of ExplodeTime, so touching alone must not hurt. At 0.6 the blast
    // reaches 25 to beside, but not 170 to far.
    Fly(0.3f);
    EXPECT_EQ(touched->Health, 100);
    Fly(0.3f);
    EXPECT_EQ(touched->Health, 90);
    EXPECT_EQ(beside->Health, 90);
    EXPECT_EQ(far->Health, 100);
    EXPECT_EQ(Ended, 1);
}

TEST_F(ProjectileTest, TheEdgesOfTheScreen)
{
    const float right = Game().Camera->Max.x;
    const Ref<ProjectileInst> star = Throw(eProjectile::Shuriken, {right - 1, 0}, {200, 0}, 9);
    Fly(Clock::FrameSeconds);
    EXPECT_FLOAT_EQ(star->Velocity.x, -230);
    EXPECT_FLOAT_EQ(star->T->Position().x, right - 1);

    const Ref<ProjectileInst> cane = Throw(eProjectile::CandyCane, {right + 20, 60}, {200, 0}, 9);
    cane->PrimaryVelocity = {200, 0};
    cane->SecondaryVelocity = {50, 0};
    Fly(Clock::FrameSeconds);
    EXPECT_EQ(cane->Velocity.x, -200);
    Fly(Clock::FrameSeconds);
    EXPECT_EQ(cane->Velocity.x, -200) << "it turns once, though it may still be outside";
    Fly(2);
    // Both were given 9 seconds, so this end does not come from Lifetime.
    EXPECT_EQ(Ended, 1) << "caught";
}
