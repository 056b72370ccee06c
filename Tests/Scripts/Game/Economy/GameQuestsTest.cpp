#include "Data/Defs/QuestDef.h"
#include "Data/GameParams.h"
#include "Data/eEnemy.h"
#include "Scripts/Save/SaveSession.h"

class GameQuestsTest : public SaveSession {
protected:
    GameQuestsTest()
    {
        Game->SaveData->IsTutorial = false;
        Game->SaveData->Quests.clear();
    }

    GameQuests& Quests() const { return *Game->Quests; }
    List<Ref<SavedQuest>>& Open() const { return Game->SaveData->Quests; }
};

TEST_F(GameQuestsTest, WhatCounts)
{
    const QuestContext inPark{.Enemy = eEnemy::Rat, .Level = eLevel::Park, .Streak = 20};
    struct {
        eQuest Type;
        int Wanted;
        eQuestCondition Condition;
        int ConditionValue;
        bool Counts;
    } const cases[] = {
        {eQuest::KillEnemy, -1, eQuestCondition::None, -1, true},
        {eQuest::KillEnemy, int(eEnemy::Rat), eQuestCondition::None, -1, true},
        {eQuest::KillEnemy, int(eEnemy::Zombie), eQuestCondition::None, -1, false},
        {eQuest::KillEnemy, -1, eQuestCondition::InLevel, int(eLevel::Park), true},
        {eQuest::KillEnemy, -1, eQuestCondition::InLevel, int(eLevel::Mall), false},
        {eQuest::KillEnemy, -1, eQuestCondition::InEvent, int(eSpecialEvent::Halloween), false},
        {eQuest::UseScroll, int(eScroll::Gold), eQuestCondition::None, -1, false},
        {eQuest::ReachHitStreak, 20, eQuestCondition::None, -1, true},
        {eQuest::ReachHitStreak, 21, eQuestCondition::None, -1, false},
    };
    for (const auto& [type, wanted, condition, conditionValue, counts] : cases) {
        QuestDef quest(1, eQuestDifficulty::Easy, type);
        quest.TargetSubValue = wanted;
        quest.Condition = condition;
        quest.ConditionValue = conditionValue;
        int value = 1;
        EXPECT_EQ(GameQuests::CheckTick(quest, inPark, value), counts) << int(type) << ' ' << wanted << ' ' << conditionValue;
    }
}

TEST_F(GameQuestsTest, OneIsDoneCollectedAndReplacedTheNextDay)
{
    Quests().TickDt(0);
    ASSERT_EQ(Open().size(), 3u);
    for (size_t i = 0; i < 3; ++i)
        EXPECT_EQ(Open()[i]->Id, GameParams::StartingQuests[i]);
    const Ref<SavedQuest> boss = Open()[0], waves = Open()[2];
    Game->SaveData->IsTutorial = true;
    Quests().Tick(eQuest::KillBoss, 1, {});
    EXPECT_TRUE(boss->IsTicking()) << "the tutorial counts nothing";
    Game->SaveData->IsTutorial = false;
    Quests().Tick(eQuest::KillBoss, 5, {});
    Quests().Tick(eQuest::ClearWaves, 14, {});
    EXPECT_TRUE(boss->IsComplete());
    EXPECT_EQ(boss->CurrentValue, 1) << "never past its target";
    EXPECT_TRUE(waves->IsTicking());

    const float untilMidnight = Game->SaveData->QuestRefreshTimer;
    EXPECT_GT(untilMidnight, 0);
    EXPECT_LE(untilMidnight, 86401);
    Quests().TickDt(untilMidnight + 1);
    EXPECT_EQ(Open()[0], boss) << "it waits to be collected";
    boss->State = eQuestState::Collected;
    Quests().TickDt(Game->SaveData->QuestRefreshTimer + 1);
    EXPECT_NE(Open()[0], boss);
    EXPECT_TRUE(Open()[0]->IsTicking());
    EXPECT_EQ(Open()[0]->Data()->Difficulty, eQuestDifficulty::Easy);
    EXPECT_EQ(Open()[2], waves);
}
