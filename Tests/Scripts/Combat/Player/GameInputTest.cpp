#include "Combat/FighterTest.h"
#include "Data/GameParams.h"

using GameInputTest = FighterTest;

TEST_F(GameInputTest, WhereATapFalls)
{
    struct {
        Vec2 Point;
        eDirection Zone;
    } const cases[] = {
        {{0.5f, 0.1f}, eDirection::RightLow}, // just where the fighter stands
        {{0.499f, 0.1f}, eDirection::LeftLow},
        {{0.9f, -0.18f}, eDirection::RightLow},
        {{0.9f, -0.181f}, eDirection::None},
        {{0.9f, 0.32f}, eDirection::RightMid},
        {{0.1f, 0.5f}, eDirection::LeftTop},
        {{0.1f, 1}, eDirection::None},
        {{0.1f, std::nanf("")}, eDirection::None},
    };
    for (const auto& [point, zone] : cases)
        EXPECT_EQ(GameInput::GetTapZone(point, 0.5f), zone) << point.x << ", " << point.y;
}

TEST_F(GameInputTest, TheGapDecidesWhatATapDoes)
{
    const Vec3 range = AttackDef().Range;
    struct {
        float Gap;
        float Height;
        ePlayerAction Action;
    } const cases[] = {
        {0, 0, ePlayerAction::Attack},
        {20, 0, ePlayerAction::Attack},
        {20.01f, 0, ePlayerAction::Run},
        {56, 0, ePlayerAction::Run},
        {56.01f, 0, ePlayerAction::Dash},
        {140, 0, ePlayerAction::Dash},
        {140.01f, 0, ePlayerAction::Run},
        {10, 96, ePlayerAction::Attack}, // the enemy's feet are 56 above the fighter's head
        {10, 96.01f, ePlayerAction::Run},
    };
    const Ref<EnemyInst> enemy = SpawnAtGap(0);
    float distance = 0;
    for (const auto& [gap, height, action] : cases) {
        enemy->SetPosition({gap + 20, height});
        EXPECT_EQ(Taps().CombatRangeTest(enemy, range, distance), action) << gap << ", " << height;
        EXPECT_NEAR(distance, gap, 1e-4f);
    }
    EXPECT_EQ(Taps().CombatRangeTest(nullptr, range, distance), ePlayerAction::Run);
}

TEST_F(GameInputTest, ThreeTapsWaitAndTheNewestIsPlayedFirst)
{
    SpawnAtGap(5);
    Fighter().AttackSequence = {eAttackType::MidPunchLeft, eAttackType::MidPunchRight, eAttackType::LowKickSweep,
        eAttackType::MidKick, eAttackType::Headbutt};
    Fighter().CanAttack = false;
    for (int i = 0; i < 4; ++i)
        Taps().ProcessTap(eDirection::RightMid);
    EXPECT_EQ(Taps().AttackQueueCount, 3);
    EXPECT_EQ(Fighter().AttackIndex, 4) << "a tap that finds no place goes on in the sequence, too";

    Fighter().CanAttack = true;
    Taps().Tick(Clock::FrameSeconds);
    EXPECT_EQ(Fighter().LastAttack->Type, eAttackType::LowKickSweep);
    EXPECT_FLOAT_EQ(Fighter().Position().x, 5 + GameParams::PlayerAttackThrust) << "he has stepped up to the enemy";

    for (float passed = 0; passed < 0.55f; passed += Clock::FrameSeconds)
        Taps().Tick(Clock::FrameSeconds);
    EXPECT_EQ(Taps().AttackQueueCount, 0) << "old taps are forgotten";
}

TEST_F(GameInputTest, WhatWasTappedBeforeASceneIsNotPlayedAfterIt)
{
    SpawnAtGap(5);
    Fighter().Attack(eAttackType::MidPunchLeft);
    Taps().ProcessTap(eDirection::RightMid);
    Game().PushCutscene();
    Game().PopCutscene();
    Play(0.05f);
    EXPECT_TRUE(Fighter().IsIdle());
}

TEST_F(GameInputTest, FurtherTapsRunFaster)
{
    const float multipliers[] = {2, 3, 3};
    for (const float expected : multipliers) {
        Taps().ProcessTap(eDirection::RightTop);
        EXPECT_EQ(Fighter().MoveMultiplier, expected);
    }
    EXPECT_FLOAT_EQ(Fighter().BodyAnim.Speed, PlayerInst::MAX_MOVE_ANIMATION);
    Taps().ProcessTap(eDirection::LeftTop);
    EXPECT_EQ(Fighter().Facing(), eFacing::Left);
    EXPECT_EQ(Fighter().MoveMultiplier, 2);
}

TEST_F(GameInputTest, ASequenceWithALockedAttackIsLeftOut)
{
    List<List<eAttackType>> sequences{{eAttackType::MidKick, eAttackType::Headbutt}, {eAttackType::MidPunchLeft}};
    for (int i = 0; i < 20; ++i)
        EXPECT_EQ(Fighter().GetAttackSequence(sequences).front(), eAttackType::MidPunchLeft);
    sequences = {{eAttackType::Headbutt}};
    EXPECT_TRUE(Fighter().GetAttackSequence(sequences).empty());

    SpawnAtGap(5);
    Fighter().Auto->PlayerSequences = sequences;
    EXPECT_EQ(Fighter().GetInputAttack(eDirection::RightMid)->Type, eAttackType::MidPunchLeft)
        << "there is always something to play";
}
