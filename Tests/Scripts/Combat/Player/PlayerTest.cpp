#include "Combat/Abilities/AbilityDashForward.h"
#include "Combat/Abilities/AbilitySuper.h"
#include "Combat/Actors/StatusEffectInst.h"
#include "Combat/FighterTest.h"
#include "Data/Defs/AbilityDef.h"

using PlayerTest = FighterTest;

constexpr float SwingTime = 0.4f / GameParams::PlayerAttackSpeedManual;

// Attacks

TEST_F(PlayerTest, ASwingHitsEachOnceAndCountsOnce)
{
    const List<Ref<EnemyInst>> enemies{SpawnAtGap(2), SpawnAtGap(8), SpawnAtGap(14)};
    const Ref<EnemyInst> behind = Spawn(eEnemy::Zombie, -30, 1000);
    Fighter().Attack(eAttackType::LowKickRight, {.Direction = eDirection::RightLow});
    EXPECT_FALSE(Fighter().Attack(eAttackType::MidKick)) << "one after the other";
    Play(SwingTime);
    for (const Ref<EnemyInst>& enemy : enemies)
        EXPECT_LT(enemy->Health, 1000);
    const float left = enemies[0]->Health;
    EXPECT_EQ(behind->Health, 1000);
    EXPECT_EQ(Fighter().HitStreak, 1);

    Fighter().Attack(eAttackType::LowKickRight, {.Direction = eDirection::RightLow, .Force = true});
    Play(SwingTime);
    EXPECT_LT(enemies[0]->Health, left) << "the next swing is another hit";
    EXPECT_EQ(Fighter().HitStreak, 2);
    EXPECT_EQ(Game().SaveData->GetStat(eStat::HighestStreak), 2);
}

TEST_F(PlayerTest, AfterAnAttackTheNextMayFollowForAMoment)
{
    Fighter().Attack(eAttackType::MidPunchLeft);
    Play(SwingTime + 0.15f);
    EXPECT_TRUE(Fighter().IsAttacking());
    EXPECT_TRUE(Fighter().CanAttack);
    Play(0.1f);
    EXPECT_TRUE(Fighter().IsIdle());
    EXPECT_FALSE(Fighter().LastAttack);
    EXPECT_FALSE(Fighter().SetIdle()) << "he is, already";
}

TEST_F(PlayerTest, AMasteryNeedsOneBlow)
{
    const Ref<EnemyInst> enemy = SpawnAtGap(5, 1e6f);
    Game().IsMastery = true;
    Fighter().Attack(eAttackType::MidPunchLeft);
    Play(SwingTime);
    EXPECT_TRUE(enemy->IsDead());
    EXPECT_EQ(Fighter().HitStreak, 0);
    EXPECT_FALSE(Fighter().TakeDamage(DamageParams(10)));
}

// Damage

TEST_F(PlayerTest, WhatIsLeftOfABlow)
{
    struct {
        float Damage;
        bool IsAutopilot;
        bool IsTutorial;
        float Health;
        float Left;
    } const cases[] = {
        {10, false, false, 100, 5},
        {90, false, false, 100, 81},
        {10, true, false, 100, 3.25f},
        {10, false, true, 100, 2.5f},
        // In the tutorial, a blow never takes the last of the health.
        {10, false, true, 40, 0.625f},
        {10, false, true, 8, 0.00625f},
        {1e6f, false, true, 60, 0},
    };
    for (const auto& [damage, isAutopilot, isTutorial, health, left] : cases) {
        Fighter().Auto->SetIdle(isAutopilot ? 0 : 1);
        Game().SaveData->IsTutorial = isTutorial;
        Fighter().Health = health;
        EXPECT_NEAR(Fighter().GetMitigatedDamage(damage), left, left * 1e-4f) << damage << " at " << health;
    }
}

TEST_F(PlayerTest, AHitIsFollowedByAMomentOfPeace)
{
    EXPECT_TRUE(Fighter().TakeDamage(DamageParams(10)));
    EXPECT_TRUE(Fighter().IsFlickering());
    EXPECT_FALSE(Fighter().TakeDamage(DamageParams(10)));
    Play(GameParams::PlayerInvincibleTime + 0.05f);
    EXPECT_TRUE(Fighter().BodyIsVisible());
    EXPECT_TRUE(Fighter().TakeDamage(DamageParams(10)));
    EXPECT_TRUE(Fighter().IsInvincible());
    EXPECT_FALSE(Fighter().IsFlickering()) << "not again so soon";
    EXPECT_EQ(Fighter().Health, 80);

    Fighter().SetInvincible(0);
    Fighter().SetAttribValue(eAttrib::DodgeChance, 1);
    EXPECT_TRUE(Fighter().TakeDamage(DamageParams(10)));
    EXPECT_EQ(Fighter().Health, 80);
    EXPECT_FALSE(Fighter().IsInvincible());
}

TEST_F(PlayerTest, TheSpeedBoostHasALimitAndFollowsWhatRuns)
{
    Game().AddStatusEffect(&Fighter(), eAttrib::MoveSpeed, 1, 1, eStatusOperator::Mul, 0);
    Game().AddStatusEffect(&Fighter(), eAttrib::MoveSpeed, 0.5f, 2, eStatusOperator::Mul, 0);
    EXPECT_FLOAT_EQ(Fighter().SpeedBoost, 1.35f);
    EXPECT_FLOAT_EQ(Fighter().GetModifiedSpeed(2), 4.7f);
    Game().TickStatusEffects(1);
    EXPECT_FLOAT_EQ(Fighter().SpeedBoost, 0.5f);
    Game().TickStatusEffects(1);
    EXPECT_EQ(Fighter().SpeedBoost, 0);
}

TEST_F(PlayerTest, AKnockOutBouncesAndEnds)
{
    Fighter().Knockdown({-60, 300}, false, 0.5f);
    float highest = 0;
    for (int frame = 0; frame < 600 && Fighter().KO.CurrentEnergy > 0; ++frame) {
        Fighter().TickCutscene(Clock::FrameSeconds);
        highest = std::max(highest, Fighter().Position().y);
    }
    EXPECT_NEAR(highest, 68, 8) << "force^2 / 2 gravity";
    EXPECT_EQ(Fighter().KO.CurrentEnergy, 0);
    EXPECT_EQ(Fighter().Position().y, 0);
    EXPECT_LT(Fighter().Position().x, -40);
}

// The autopilot

TEST_F(PlayerTest, LeftAloneHeFights)
{
    Fighter().Auto->Reset();
    Play(0.1f);
    EXPECT_TRUE(Fighter().BodyAnim.IsPlayingTag(eAnimTag::Walk)) << "nobody there";
    const float reached = Fighter().Position().x;
    EXPECT_GT(reached, 0);

    const Ref<EnemyInst> enemy = Spawn(eEnemy::Zombie, reached + 60, 1e6f);
    Play(0.1f);
    EXPECT_TRUE(Fighter().BodyAnim.IsPlayingTag(eAnimTag::Idle_2)) << "he notices it with a pose";
    const float noticed = Fighter().Position().x;
    Play(0.5f);
    EXPECT_EQ(Fighter().Position().x, noticed);
    Play(2);
    EXPECT_LT(enemy->Health, 1e6f);

    // The enemy steps out of reach. The fighter still strikes one last blow.
    for (int frame = 0; !Fighter().Auto->IsDoingSequence(); ++frame) {
        ASSERT_LT(frame, 600);
        Play(Clock::FrameSeconds);
    }
    enemy->SetX(Fighter().Position().x + 60);
    for (int frame = 0; Fighter().Auto->IsDoingSequence(); ++frame) {
        ASSERT_LT(frame, 600);
        Play(Clock::FrameSeconds);
    }
    EXPECT_TRUE(Fighter().IsAttacking());
}

// Abilities

TEST_F(PlayerTest, ADashEndsAtTheEnemyWithABlow)
{
    const Ref<EnemyInst> enemy = SpawnAtGap(70);
    Taps().ProcessTap(eDirection::RightMid);
    ASSERT_TRUE(Fighter().IsDoingAbility());
    Play(0.5f);
    EXPECT_LT(enemy->Health, 1000);
    EXPECT_NEAR(Fighter().Position().x, 70, 5);
    EXPECT_FALSE(Fighter().IsAbilityActive(eAbility::DashForward));

    Fighter().SetPosition({});
    Fighter().SetIdle();
    Fighter().PerformDash(-1, 0, 0, 0.35f);
    Play(0.5f);
    EXPECT_NEAR(Fighter().Position().x, -AbilityDashForward::DASH_TRAVEL_DIST, 2) << "into the open, without a blow";
    EXPECT_TRUE(Fighter().IsIdle());
}

TEST_F(PlayerTest, ASuperCutShortLetsGoOfTheFight)
{
    ASSERT_TRUE(Fighter().UseAbilityByType(eAbility::PathOfTheDragon));
    EXPECT_FALSE(Fighter().UseAbilityByType(eAbility::PathOfTheDragon)) << "it is running";
    EXPECT_EQ(Game().BattleTimeScale, 0);
    EXPECT_EQ(Fighter().SetDamageContext(DamageParams(1)).SEType, eStatusEffect::Burn);
    Play(0.5f);

    Fighter().KillActiveAbility();
    EXPECT_EQ(Game().BattleTimeScale, 1);
    EXPECT_EQ(Fighter().BodyColor(), Color::White());
    EXPECT_EQ(Fighter().SetDamageContext(DamageParams(1)).SEType, eStatusEffect::None);
    Play(2);
    EXPECT_EQ(Game().BattleTimeScale, 1) << "its later steps know that it is over";
}

TEST_F(PlayerTest, SlotsCoolDown)
{
    ASSERT_TRUE(Game().EquipAbility(eAbility::PathOfTheTiger));
    EXPECT_FALSE(Game().EquipAbility(eAbility::PathOfTheTiger)) << "there already";
    const Ref<SavedAbilitySlot> slot = Game().SaveData->GetAbilityByTier(eAbilityTier::Super);
    EXPECT_FALSE(Game().TickAbilitySlots(1));
    slot->Timer->Start(2);
    EXPECT_TRUE(Game().TickAbilitySlots(1.5f));
    EXPECT_TRUE(slot->Timer->IsTicking());
    EXPECT_TRUE(Game().TickAbilitySlots(1));
    EXPECT_FALSE(slot->Timer->IsTicking());
    EXPECT_TRUE(slot->SpawnReadyFX);

    // A faster cooldown also shortens one that is running.
    slot->Timer->Start(240);
    slot->Timer->Value = 120;
    Fighter().SetAttribValue(eAttrib::AbilityCooldownMul, 1);
    Game().AddStatusEffect(&Fighter(), eAttrib::AbilityCooldownMul, -0.75f, 10, eStatusOperator::Mul, 0);
    EXPECT_NEAR(slot->Timer->Total, 60, 0.1f);
    EXPECT_NEAR(slot->Timer->Value, 30, 0.1f);
}
