/*
 * Checks how a run is planned: the waves a level gets, the plans and levels that cannot be
 * started, the level that comes next and the progress that opens one. The fixture gives the game
 * its data and tips, brings the save up to date and only then initializes the battle with the
 * saved level. The tests read the results of the planning through that same record in the save.
 */
#include "Combat/Battle/GameBattle.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/WaveDef.h"
#include "Game/Scenes/GameTips.h"
#include "Scripts/Save/SaveSession.h"

class WavePlanTest : public SaveSession {
protected:
    WavePlanTest()
    {
        Game->Datas = GameCode::Datas;
        Game->Tips = New<GameTips>();
        Game->SaveData->UpdateData();
        Game->Battle = New<GameBattle>();
        Game->Battle->Initialize(Level);
    }
    int IdAt(int index) const { return Level.Waves[size_t(index)]->Id; }

    // Bound before the constructor body runs, so SaveSession must already have made the save and
    // its level. If a test gave the save another level object, this reference would no longer show
    // it.
    SavedLevel& Level = *Game->SaveData->Level;
};

TEST_F(WavePlanTest, BossesAndMinibossesHaveTheirPlaces)
{
    const LevelDef& midtown = *LevelDef::Get(eLevel::Midtown);
    // Built many times over, so that a plan which breaks a rule only now and then is still caught.
    // The -1 names no place for the frenzy, and the 7 is the earliest one allowed.
    for (int i = 0; i < 50; ++i) {
        Game->BuildWaves(Level, midtown, -1, 7);
        ASSERT_EQ(Level.Waves.Count(), midtown.WaveCount);
        EXPECT_EQ(IdAt(14), GameBattleData::BossWaveId);
        EXPECT_EQ(IdAt(4), GameBattleData::MinibossWaveId);
        EXPECT_EQ(IdAt(9), GameBattleData::MinibossWaveId);
        int frenzies = 0;
        for (const Ref<SavedWave>& wave : Level.Waves) {
            EXPECT_TRUE(GameCode::Datas->Battle->WaveExists(wave->Id)) << wave->Index;
            if (wave->Id != midtown.FrenzyWaveId)
                continue;
            ++frenzies;
            EXPECT_GE(wave->Index, 7) << "before the place from which it is planned";
        }
        EXPECT_EQ(frenzies, 1);
    }
}

TEST_F(WavePlanTest, TheFirstFrenzyHasItsPlaceToo)
{
    Game->SetLevel(eLevel::Midtown, eLevel::Mall, 0);
    EXPECT_EQ(IdAt(6), LevelDef::Get(eLevel::Midtown)->FrenzyWaveId);
    Game->SetLevel(eLevel::Midtown, eLevel::Mall, 0, 4);
    EXPECT_EQ(IdAt(4), LevelDef::Get(eLevel::Midtown)->FrenzyWaveId) << "even over a miniboss";
}

TEST_F(WavePlanTest, UnusablePlansAreKnown)
{
    EXPECT_TRUE(GameInst::IsInvalidWavesForStart({}));
    Game->BuildWaves(Level, *LevelDef::Get(eLevel::Tutorial), -1, 0);
    EXPECT_FALSE(GameInst::IsInvalidWavesForStart(Level.Waves));
    for (const int id : {GameBattleData::MasteryWaveId, 123456}) {
        // Spoils only the last wave of a plan that was just accepted, so one unusable id is enough
        // to refuse the whole plan.
        Level.Waves.back()->Id = id;
        EXPECT_TRUE(GameInst::IsInvalidWavesForStart(Level.Waves)) << id;
    }
    for (const eLevel level : {eLevel::None, eLevel::Mastery, eLevel::Count, eLevel(-1)})
        EXPECT_TRUE(GameInst::IsInvalidLevelForStart(level));
    EXPECT_FALSE(GameInst::IsInvalidLevelForStart(eLevel::Tutorial));
}

TEST_F(WavePlanTest, TheNextOpenLevelFollows)
{
    const List<eLevel>& levels = GameCode::Datas->GetLevelList(eSpecialEvent::None);
    for (const eLevel level : levels)
        Level.SetNodeState(level, eNodeState::Locked, false);
    // The search begins behind the given level and goes round the list. With everything locked, or
    // with a level that is not in the list, it falls back to Midtown.
    EXPECT_EQ(Game->GetNextLevel(eLevel::Mall, eSpecialEvent::None), eLevel::Midtown) << "nothing is open";
    Level.SetNodeState(eLevel::Mall, eNodeState::Unlocked, false);
    EXPECT_EQ(Game->GetNextLevel(eLevel::Mall, eSpecialEvent::None), eLevel::Mall) << "round to itself";
    Level.SetNodeState(levels.front(), eNodeState::Unlocked, false);
    EXPECT_EQ(Game->GetNextLevel(eLevel::Mall, eSpecialEvent::None), levels.front());
    EXPECT_EQ(Game->GetNextLevel(eLevel::Mastery, eSpecialEvent::None), eLevel::Midtown) << "not in the list";
}

TEST_F(WavePlanTest, ProgressOpensAndCloses)
{
    const auto state = [this](eLevel level) { return Level.GetNodeState(level); };
    Level.GetNode(eLevel::Mall);
    // The limit lies between 15 and 16. The check works in both directions, so a lower stat locks
    // the level again.
    Game->SaveData->SetStat(eStat::HighestWave, 16);
    Game->CheckLevelUnlock(*Game->SaveData);
    EXPECT_EQ(state(eLevel::Mall), eNodeState::Unlocked);
    Game->SaveData->SetStat(eStat::HighestWave, 15);
    Game->CheckLevelUnlock(*Game->SaveData);
    EXPECT_EQ(state(eLevel::Mall), eNodeState::Locked);
}
