#include "Combat/Battle/GameBattle.h"
#include "Data/Defs/WaveDef.h"
#include "Data/GameParams.h"
#include "Game/Economy/OfflineSimResult.h"
#include "Online/Server/GameSessionStats.h"
#include "Scripts/Save/SaveSession.h"

class OfflineTest : public SaveSession {
protected:
    OfflineTest()
    {
        Game->Datas = GameCode::Datas;
        Game->SessionStats = New<GameSessionStats>();
        for (const int gear : GameParams::StartingGears)
            Game->SaveData->Gears.push_back(New<SavedGear>(gear));
        Game->Battle = New<GameBattle>();
        Game->Battle->Initialize(*Game->SaveData->Level);
        PlanWaves({1, 1, 1, 1, GameBattleData::MinibossWaveId, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1});
    }
    void PlanWaves(const std::vector<int>& ids)
    {
        Game->SaveData->Level->Waves.clear();
        for (const int id : ids) {
            const Ref<SavedWave> wave = New<SavedWave>();
            wave->Id = id;
            wave->Index = Game->SaveData->Level->Waves.Count();
            Game->SaveData->Level->Waves.push_back(wave);
        }
    }
    Ref<OfflineSimResult> Away(double seconds, int waveIndex = 0, int wavesCleared = 0)
    {
        return Game->SimulateOffline(eLevel::Midtown, Platform->Time.AddSeconds(-seconds), false, waveIndex, wavesCleared, 120);
    }
};

TEST_F(OfflineTest, ShortOrImpossibleAbsencesAreNothing)
{
    for (const double seconds : {120., 0., -86400.}) {
        const Ref<OfflineSimResult> result = Away(seconds);
        EXPECT_FALSE(result->Success) << seconds;
        EXPECT_EQ(result->GoldEarned, 0u);
    }
    EXPECT_FALSE(Game->LastSuccessfulSim);

    // The saved game does not tell when the player left.
    const Ref<OfflineSimResult> lost = Game->SimulateOffline(eLevel::Midtown, DateTime(), false, 0, 0, 120);
    EXPECT_GE(lost->KillCount, 0);
    EXPECT_LE(lost->GoldEarned, Game->GetCurrencyMax(eCurrency::Gold));
}

TEST_F(OfflineTest, KillsAndGold)
{
    const Ref<OfflineSimResult> result = Away(121);
    EXPECT_TRUE(result->Success);
    EXPECT_EQ(result->KillCount, 8);
    EXPECT_EQ(result->WaveAdvance, 0);
    EXPECT_EQ(result->GoldEarned, std::min<uint64_t>(8 * 36, Game->GetCurrencyMax(eCurrency::Gold)));

    Game->SetCurrency(eCurrency::Gold, Game->GetCurrencyMax(eCurrency::Gold) - 5);
    EXPECT_EQ(Away(121)->GoldEarned, 5u);
    EXPECT_TRUE(Away(121)->IsGoldMaxed);
}

TEST_F(OfflineTest, StopsBeforeSpecialWavesAndAtTheEnd)
{
    constexpr double perWave = 15 * 20; // seconds
    struct {
        int From;
        double Waves;
        int Advance;
    } const cases[] = {{0, 2, 2}, {0, 4, 4}, {0, 9, 4}, {4, 9, 0}, {5, 3, 3}, {5, 500, 9}, {14, 3, 0}, {99, 3, 0}};
    for (const auto& [from, waves, advance] : cases)
        EXPECT_EQ(Away(waves * perWave, from)->WaveAdvance, advance) << waves << " waves from " << from;
}

TEST_F(OfflineTest, GoldIsPaidOnceWhoeverAsks)
{
    const uint64_t earned = Away(121)->GoldEarned;
    ASSERT_GT(earned, 0u);
    EXPECT_EQ(Game->GetCurrency(eCurrency::Gold), 0u) << "not before it was shown";
    Game->PayOfflineGold();
    Game->PayOfflineGold();
    EXPECT_EQ(Game->GetCurrency(eCurrency::Gold), earned);
}

// Each save stores a new time, so it must also hold the gold that was earned since the old one.
TEST_F(OfflineTest, NoSaveLosesTheGold)
{
    const uint64_t earned = Away(121)->GoldEarned;
    Game->SaveGame(false);
    EXPECT_EQ(Game->LoadDataFromDisk()->Currencies[size_t(eCurrency::Gold)], earned);
}
