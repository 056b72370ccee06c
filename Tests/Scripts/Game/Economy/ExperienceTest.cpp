#include "Data/Defs/GameXPData.h"
#include "Scripts/Combat/FightTest.h"

class ExperienceTest : public FightTest {
protected:
    SavedProgressXP& Progress() const { return Game().SaveData->GetProgressXP(); }
    void StandAt(int level, int xp)
    {
        Progress().PlayerLevel = level;
        Progress().PlayerXP = xp;
    }
};

TEST_F(ExperienceTest, GrowsWithinALevel)
{
    StandAt(3, 808);
    EXPECT_FALSE(Game().ModPlayerXP(600));
    EXPECT_EQ(Progress().PlayerXP, 1408);
    EXPECT_EQ(Progress().PlayerXPNormalizedP, 0.5f) << "half of the 1200 to level 4";

    const int top = GameCode::Datas->PlayerLevels->GetMaxLevel();
    StandAt(top, 5'000'000);
    EXPECT_FALSE(Game().ModPlayerXP(600));
    EXPECT_EQ(Progress().PlayerXP, 5'000'000) << "there is nothing above the last level";
}

TEST_F(ExperienceTest, WhatGoesBeyondTheNextLevelIsLost)
{
    StandAt(2, 798);
    const Ref<PlayerRefs> fighter = Game().Player->Refs();
    fighter->BodyR = fighter->HealthBarBG = fighter->HealthBarFill = fighter->Owner().Add<SpriteRenderer>();
    Game().Player->Health = 1;
    const Ref<EnemyInst> enemy = Spawn(eEnemy::Zombie, 40);
    Game().Player->SetAttribValue(eAttrib::ATK, 10);
    EXPECT_TRUE(Game().ModPlayerXP(1000));
    EXPECT_EQ(Progress().PlayerLevel, 3);
    EXPECT_EQ(Progress().PlayerXP, 808);
    EXPECT_EQ(Progress().PlayerXPNormalizedP, 0);
    EXPECT_EQ(Game().Player->Health, 100) << "a level heals";
    EXPECT_LT(enemy->Health, 100) << "and strikes all around";
}

TEST_F(ExperienceTest, AnEventDoublesItBeforeItIsRounded)
{
    for (const bool isInsideEvent : {false, true}) {
        Game().SaveData->IsInsideEvent = isInsideEvent;
        StandAt(3, 808);
        const Ref<EnemyInst> enemy = Spawn(eEnemy::Zombie, 40);
        enemy->SetAttribValue(eAttrib::XPGain, 7.4f);
        Battle().OnEnemyDied(enemy, DamageParams(1));
        EXPECT_EQ(Progress().PlayerXP, 808 + (isInsideEvent ? 15 : 7));
    }
}
