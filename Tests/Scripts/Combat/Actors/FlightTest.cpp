#include "Combat/Battle/GameBattle.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Scripts/GameTest.h"

using FlightTest = GameTest;

TEST_F(FlightTest, TheThrownTumbleUntilTheyLandAndGetUpAgain)
{
    Start();
    const float ground = GameCode::Game->Player->Position().y;
    const Ref<EnemyInst> enemy
        = GameCode::Game->Battle->SpawnEnemy(eEnemy::Zombie, 500, GameCode::Game->Player->Position() + Vec2{90, 0});
    enemy->IsInvincible = true;
    enemy->Knockdown({0, 450}, false, eBounceFlags::DeathOnKO);
    const ZintAnimator& body = enemy->BodyAnim;

    ASSERT_TRUE(PlayUntil([&] { return body.IsPlayingName("Flight"); }, 1));
    EXPECT_GT(enemy->Position().y, ground);
    ASSERT_TRUE(PlayUntil([&] { return enemy->KO.CurrentEnergy == 0; }, 10));
    EXPECT_TRUE(body.IsPlayingName("Down")) << "nobody tumbles on the ground, and the living don't lie like the dead";
    ASSERT_TRUE(PlayUntil([&] { return body.IsPlayingName("Rise"); }, 10));
    EXPECT_TRUE(enemy->IsKnocked()) << "hands and knees first";
    EXPECT_TRUE(PlayUntil([&] { return body.IsPlayingName("Walk"); }, 1));
}

TEST_F(FlightTest, WhoIsInTheAirAsASceneBeginsLiesUntilItIsOver)
{
    Start();
    const Ref<EnemyInst> enemy = Game().Battle->SpawnEnemy(eEnemy::Zombie, 60, Game().Player->Position() + Vec2{60, 0});
    enemy->Knockdown({0, 150}, false, eBounceFlags::DeathOnKO);
    Play(0.2f);
    Game().PushCutscene();
    Play(3);
    EXPECT_TRUE(enemy->BodyAnim.IsPlayingName("Down"));
    Game().PopCutscene();
    EXPECT_TRUE(PlayUntil([&] { return enemy->BodyAnim.IsPlayingName("Walk"); }, 2));
}

TEST_F(FlightTest, OnlyTheDeadLieStill)
{
    Start();
    const Ref<EnemyInst> enemy
        = GameCode::Game->Battle->SpawnEnemy(eEnemy::Zombie, 500, GameCode::Game->Player->Position() + Vec2{90, 0});
    enemy->Knockdown({0, 100}, false, eBounceFlags::DeathOnKO);
    const ZintAnimator& body = enemy->BodyAnim;
    ASSERT_TRUE(PlayUntil([&] { return body.IsPlayingName("Down"); }, 5));

    enemy->SetHealth(0);
    ASSERT_TRUE(PlayUntil([&] { return !body.IsPlayingName("Down"); }, 1));
    EXPECT_TRUE(body.IsPlayingName("Death") && body.IsOnLastFrame());
}
