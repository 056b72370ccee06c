#include "Combat/Actors/HitBoxes.h"
#include "Combat/Actors/StatusEffectInst.h"
#include "Combat/FightTest.h"
#include "Data/GameParams.h"

using HitTest = FightTest;

TEST_F(HitTest, AHitLandsOnce)
{
    const Ref<EnemyInst> enemy = Spawn(eEnemy::Zombie, 50);
    DamageParams hit(10);
    EXPECT_TRUE(enemy->TakeDamage(hit));
    const DamageParams copy = hit;
    EXPECT_FALSE(enemy->TakeDamage(copy)) << "a copy is the same hit";
    EXPECT_EQ(enemy->Health, 90);

    hit.UpdateVersion();
    EXPECT_TRUE(enemy->TakeDamage(hit));
    enemy->IsInvincible = true;
    EXPECT_FALSE(enemy->TakeDamage(DamageParams(10)));
    hit.SetFlag(eDamageFlags::Forced, true);
    EXPECT_TRUE(enemy->TakeDamage(hit)) << "whatever stands against it";
    EXPECT_EQ(enemy->Health, 70);

    DamageParams none(10);
    none.Version = 0;
    enemy->IsInvincible = false;
    EXPECT_FALSE(enemy->TakeDamage(none));
}

TEST_F(HitTest, ARepeatingSourceWaitsBetweenHits)
{
    const Ref<EnemyInst> enemy = Spawn(eEnemy::Zombie, 50);
    DamageParams flames(1);
    flames.Version = -1;
    int hits = 0;
    for (int frame = 0; frame < 60; ++frame) {
        Step();
        hits += enemy->TakeDamage(flames);
    }
    EXPECT_GE(hits, 8);
    EXPECT_LE(hits, 10) << "a tenth of a second lies between two";
}

TEST_F(HitTest, WhatAHitTakes)
{
    struct Case {
        const char* Name;
        float Defence;
        bool IsFrozen;
        eDamageFlags Flags;
        float Amount;
        float Left;
    };
    for (const Case& test : {
             Case{"plain", 0, false, eDamageFlags::None, 100, 900},
             Case{"against defence", 100, false, eDamageFlags::None, 100, 950},
             Case{"on a frozen one", 0, true, eDamageFlags::None, 100, 880},
             Case{"a share of what is left", 100, false, eDamageFlags::PercentageBased, 0.5f, 500},
             Case{"deadly", 1000, false, eDamageFlags::OneHitKill, 1, 0},
         }) {
        const Ref<EnemyInst> enemy = Spawn(eEnemy::DemonEye, 50, 1000);
        enemy->SetAttribValue(eAttrib::DEF, test.Defence);
        if (test.IsFrozen)
            enemy->StatusFlags = eStatusEffect::Freeze;
        DamageParams hit(test.Amount);
        hit.Flags = test.Flags | eDamageFlags::IgnoreGoldDrop;
        EXPECT_TRUE(enemy->TakeDamage(hit)) << test.Name;
        EXPECT_NEAR(enemy->Health, test.Left, 0.01f) << test.Name;
    }
}

TEST_F(HitTest, PushesKnowTheirWay)
{
    struct Case {
        eDamageFlags Flags;
        float Push, Facing, Moved;
    };
    for (const Case& test : {
             Case{eDamageFlags::None, -5, 0, -5},
             Case{eDamageFlags::AlignKOForce, 5, -1, -5},
             Case{eDamageFlags::PullTowardsAttacker, 5, 0, -5},
             Case{eDamageFlags::PullTowardsAttacker, 40, 0, 0}, // too strong: the enemy would come too close to the attacker
             Case{eDamageFlags::PushAwayFromAttacker, -5, 0, 5},
             // The attacker's place counts for more than his facing.
             Case{eDamageFlags::AlignKOForce | eDamageFlags::PullTowardsAttacker, 5, 1, -5},
             Case{eDamageFlags::AlignKOForce | eDamageFlags::PushAwayFromAttacker, 5, -1, 5},
         }) {
        const Ref<EnemyInst> enemy = Spawn(eEnemy::Zombie, 50);
        DamageParams hit(1);
        hit.Flags = test.Flags;
        hit.PushBackAmount = test.Push;
        hit.PushBackVariance = 1;
        hit.AttackerFacing = test.Facing;
        hit.AttackerId = Game().Player->InstanceId();
        Step();
        enemy->TakeDamage(hit);
        EXPECT_NEAR(enemy->Position().x - 50, test.Moved, 0.01f) << int(test.Flags) << ", " << test.Push;
    }
}

TEST_F(HitTest, GapsAreThoseOfTheBoxes)
{
    const Ref<EnemyInst> enemy = Spawn(eEnemy::Zombie, 50);
    const ActorInst& fighter = *Game().Player;
    EXPECT_FLOAT_EQ(GameCode::GetClosestDistanceX(fighter, *enemy), 30);
    EXPECT_FLOAT_EQ(GameCode::GetClosestDistanceX(*enemy, fighter), 30);
    EXPECT_TRUE(GameCode::IsWithinRangeX(Game().Player, enemy, 30));
    EXPECT_FALSE(GameCode::IsWithinRangeX(Game().Player, enemy, 29.9f));
    EXPECT_FALSE(GameCode::IsWithinRangeX(Game().Player, Ref<EnemyInst>(), 1000));
    enemy->SetX(-20);
    EXPECT_TRUE(GameCode::IsWithinRangeX(Game().Player, enemy, 0)) << "they touch";
    EXPECT_TRUE(GameCode::CheckDirection(fighter, *enemy, -1));
    enemy->SetX(0);
    EXPECT_TRUE(GameCode::CheckDirection(fighter, *enemy, 1)) << "at the same place it stands to the right";
    enemy->LookAt(0);
    EXPECT_EQ(enemy->Facing(), eFacing::Right);
}

TEST_F(HitTest, KnockedOutTheyFlyLieAndComeBack)
{
    const Ref<EnemyInst> enemy = Spawn(eEnemy::Zombie, 60);
    DamageParams hit(1);
    hit.KOChance = 1;
    hit.KOForce = {30, 200};
    ASSERT_TRUE(enemy->TakeDamage(hit));
    ASSERT_TRUE(enemy->IsKnocked());
    Fight(0.2f);
    EXPECT_GT(enemy->Position().y, 10);
    EXPECT_TRUE(enemy->IsAirborne());
    EXPECT_GT(enemy->Position().x, 62);

    const float x = enemy->Position().x;
    DamageParams push(1);
    push.PushBackAmount = 50;
    EXPECT_TRUE(enemy->TakeDamage(push));
    EXPECT_EQ(enemy->Position().x, x) << "nobody pushes a flying one";

    Fight(4);
    EXPECT_FALSE(enemy->IsKnocked());
    EXPECT_EQ(enemy->KOCount, 0);
    EXPECT_FLOAT_EQ(enemy->Position().y, 0);
    EXPECT_EQ(enemy->RefsValue->HitBox->Size, (Vec2{20, 40}));
}

TEST_F(HitTest, ACutsceneSetsTheFallenOnTheirFeet)
{
    const Ref<EnemyInst> enemy = Spawn(eEnemy::Zombie, 60);
    enemy->Knockdown({10, 150}, false, eBounceFlags::DeathOnKO);
    EXPECT_EQ(enemy->RefsValue->HitBox->Size, (Vec2{40, 20}));
    enemy->SetIdle(eAnimTag::Nothing, 1000);
    EXPECT_EQ(enemy->RefsValue->HitBox->Size, (Vec2{20, 40}));
    Fight(3);
    EXPECT_FLOAT_EQ(enemy->Position().y, 0);
}

TEST_F(HitTest, TheDeadLeaveTheStreet)
{
    Spawn(eEnemy::Rat, 60);
    const Ref<EnemyInst> enemy = Spawn(eEnemy::Rat, 80);
    Game().TickEnemies(0, true);
    DamageParams hit(100);
    hit.KOForce = {20, 100};
    EXPECT_TRUE(enemy->TakeDamage(hit));
    EXPECT_TRUE(enemy->IsDead());
    EXPECT_FALSE(enemy->TakeDamage(DamageParams(1)));
    EXPECT_EQ(Battle().Enemies.Count(), 2) << "its body still flies";
    EXPECT_EQ(Battle().SpawnKills(), 1);
    for (int frame = 0; frame < 100; ++frame)
        Game().TickEnemies(Clock::FrameSeconds, true);
    EXPECT_EQ(Battle().Enemies.Count(), 1);
    Step();
    EXPECT_FALSE(Game().IsActorValid(enemy));
    EXPECT_EQ(DamageParams().GetAttackerPosition(), Vec2());
}

TEST_F(HitTest, StatusEffectsTickAtOnceAndLastTheirTime)
{
    const Ref<EnemyInst> enemy = Spawn(eEnemy::Zombie, 60);
    const auto burn
        = [&](float rate) { Game().AddStatusEffect(enemy, eStatusEffect::Burn, 10, 1, rate, 0, eDamageFlags::None, 0); };
    burn(0.4f);
    EXPECT_TRUE(enemy->IsBurning());
    Fight(0.01f);
    EXPECT_EQ(enemy->Health, 90);
    Fight(1.2f);
    EXPECT_EQ(enemy->Health, 70) << "at 0, 0.4 and 0.8 seconds";
    EXPECT_FALSE(enemy->IsBurning());
    EXPECT_TRUE(Game().StatusEffects.empty());

    burn(0);
    Game().AddStatusEffect(enemy, eStatusEffect::Burn, 10, 2, 0, 0, eDamageFlags::None, 0);
    Fight(1.2f);
    EXPECT_EQ(enemy->Health, 70) << "without a rate there are no ticks";
    EXPECT_TRUE(enemy->IsBurning()) << "the second one still burns";
}

TEST_F(HitTest, BlastsThrowToBothSides)
{
    const Ref<EnemyInst> left = Spawn(eEnemy::Rat, -50), right = Spawn(eEnemy::Rat, 50), far = Spawn(eEnemy::Rat, 150);
    DamageParams blast(1);
    blast.KOChance = 1;
    blast.KOForce = {100, 200};
    Game().ExplosiveDamageV1({0, 0}, blast, 100, false);
    EXPECT_LT(left->KO.Velocity.x, -90);
    EXPECT_GT(right->KO.Velocity.x, 90);
    EXPECT_EQ(far->Health, 100);

    const Ref<EnemyInst> zombie = Spawn(eEnemy::Abobo, -30);
    DamageParams push(1);
    push.PushBackAmount = 10;
    push.PushBackVariance = 1;
    push.Flags = eDamageFlags::IgnoreDamageText;
    Game().ExplosiveDamageV2({0, 0}, 100, push);
    EXPECT_NEAR(zombie->Position().x, -40, 0.01f);
}

TEST_F(HitTest, EnemiesGrowWithTheirLevel)
{
    EXPECT_FLOAT_EQ(Game().GetEnemyAttribValue(eAttrib::MaxHP, 2, 0, 1), 500);
    EXPECT_FLOAT_EQ(Game().GetEnemyAttribValue(eAttrib::MaxHP, 1, 0, 10), 925);
    EXPECT_FLOAT_EQ(Game().GetEnemyAttribValue(eAttrib::ATK, 1, 0, 20), 3195);
    EXPECT_FLOAT_EQ(Game().GetEnemyAttribValue(eAttrib::MoveSpeed, 18, 0, 0), 18) << "in the subway there is a level 0";
    EXPECT_EQ(GameBattle::GetEnemyLevelRange(0), (int2d{1, 2}));
    EXPECT_EQ(GameBattle::GetEnemyLevelRange(10), (int2d{9, 11}));
}
