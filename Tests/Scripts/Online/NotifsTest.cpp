#include "Data/Defs/SpecialEventDef.h"
#include "Data/Defs/WaveDef.h"
#include "Data/Texts/Texts.h"
#include "Frame/GamePlatform_Google.h"
#include "Game/Economy/Gold.h"
#include "Game/Economy/OfflineSimResult.h"
#include "Online/OnlineTest.h"

using GameCode::TOKEN;

namespace {

struct Note {
    float Delay;
    std::string Title, Message;
};
std::map<int, Note> scheduled;

// Its clock is five hours from UTC.
struct RecordingPlatform : GamePlatform_Google {
    bool Notif_IsSupported() override { return true; }
    void Notif_Clear() override { scheduled.clear(); }
    void Notif_Schedule(int id, float delay, const std::string& title, const std::string& message) override
    {
        scheduled[id] = {delay, title, message};
    }
    DateTime GetTimeNoCheat() override { return GetTimeNoCheatUTC().AddSeconds(5 * 3600); }
};

}

struct NotifsTest : OnlineTest {
    void Begin(DateTime date = Situation::QuietDay())
    {
        Start();
        NextStart(date);
        GameCode::Platform = New<RecordingPlatform>();
    }
    // Schedules notifications, and returns their ids.
    static std::vector<int> Schedule(List<ePushNotif> enabled)
    {
        Server().Settings->CurrentPlatform().EnabledNotifs = std::move(enabled);
        Game().Notifs->ScheduleAll();
        std::vector<int> ids;
        for (const auto& entry : scheduled)
            ids.push_back(entry.first);
        return ids;
    }
};

TEST_F(NotifsTest, LeavingSchedulesAndComingBackCancels)
{
    Begin();
    Loop::SetPaused(true);
    EXPECT_EQ(scheduled.size(), 5u);
    EXPECT_FALSE(scheduled.contains(4)) << "the game's own settings do not miss the player after half a minute";
    EXPECT_NEAR(scheduled[5].Delay, 3 * 86400, 1);
    EXPECT_EQ(scheduled[5].Message, GameCode::Fill(TOKEN("notif_body_5"), "{SIDEKICK}", TOKEN("pet_alias_10")));
    EXPECT_NEAR(scheduled[9].Delay, 13.5 * 86400, 1);
    EXPECT_EQ(scheduled[9].Title, SpecialEventDef::GetName(eSpecialEvent::Christmas) + " begins");
    Loop::SetPaused(false);
    EXPECT_TRUE(scheduled.empty());

    EXPECT_EQ(Schedule({}), std::vector<int>{});
    EXPECT_EQ(Schedule({ePushNotif::WeMissYou, ePushNotif::BossWaiting, ePushNotif::ForgettingReward}), std::vector{4});
    EXPECT_EQ(scheduled[4].Delay, 30);
}

// The player has just come to a new street, late in the game.
TEST_F(NotifsTest, ThePurseIsFullWhenTheMessageSaysSo)
{
    Start({.Level = eLevel::Park, .WavesCleared = 200, .GearLevel = 80});
    NextStart();
    GameCode::Platform = New<RecordingPlatform>();
    const uint64_t room = Game().GetCurrencyMax(eCurrency::Gold) / 4;
    Game().SetCurrency(eCurrency::Gold, Game().GetCurrencyMax(eCurrency::Gold) - room);
    ASSERT_EQ(Schedule({ePushNotif::MaxGold}), std::vector{6});
    const SavedLevel& level = Save().GetLevel();
    for (const auto& [share, isFull] : {std::pair(0.95f, false), {1.05f, true}}) {
        const DateTime left = Game().GetTimeNoCheat().AddSeconds(-scheduled[6].Delay * share);
        EXPECT_EQ(
            Game().SimulateOffline(level.Current, left, false, level.WaveIndex, level.WavesCleared, 0)->IsGoldMaxed, isFull);
    }
}

TEST_F(NotifsTest, WhoeverLeavesInTheTutorialIsPromisedNothingThatComesLater)
{
    StartNewPlayer();
    ASSERT_TRUE(PlayUntil([] { return Server().IsConnected; }, 1));
    GameCode::Platform = New<RecordingPlatform>();
    EXPECT_EQ(Schedule({ePushNotif::WeMissYou, ePushNotif::FeaturedSidekick, ePushNotif::SpecialWaveWaiting, ePushNotif::MaxGold,
                  ePushNotif::DailyReward}),
        std::vector{4});
}

TEST_F(NotifsTest, GoldAndTheDailyReward)
{
    Begin();
    const uint64_t cap = Game().GetAverageGearCost(15);
    for (const Ref<SavedDR>& reward : Save().DailyRewards)
        reward->State = eDRState::Ticking;
    Save().GetActiveDR()->Timer = 301;
    Game().SetCurrency(eCurrency::Gold, cap - 1);
    EXPECT_EQ(Schedule({ePushNotif::MaxGold, ePushNotif::DailyReward}), (std::vector{6, 7}));
    EXPECT_EQ(scheduled[6].Delay, 180);
    EXPECT_EQ(scheduled[7].Delay, 301);

    Save().GetActiveDR()->Timer = 300;
    Game().SetCurrency(eCurrency::Gold, cap);
    EXPECT_EQ(Schedule({ePushNotif::MaxGold, ePushNotif::DailyReward}), (std::vector{6, 8}));
    EXPECT_EQ(std::pair(scheduled[6].Delay, scheduled[8].Delay), std::pair(180.f, 180.f));
}

TEST_F(NotifsTest, TheNextWaveThatNeedsThePlayer)
{
    Begin();
    SavedLevel& level = Save().GetLevel();
    const int miniboss = int(std::ranges::find(level.Waves, GameBattleData::MinibossWaveId, [](auto& wave) { return wave->Id; })
        - level.Waves.begin());
    const auto from = [&](int index) {
        level.WaveIndex = index;
        return Schedule({ePushNotif::SpecialWaveWaiting});
    };
    ASSERT_EQ(from(miniboss - 1), std::vector{2});
    const float twoWaves = scheduled[2].Delay;
    ASSERT_EQ(from(miniboss - 2), std::vector{2});
    EXPECT_FLOAT_EQ(scheduled[2].Delay, twoWaves * 1.5f);
    EXPECT_EQ(from(level.Waves.Count()), std::vector<int>{});
    EXPECT_EQ(from(level.Waves.Count() - 1), std::vector{1});
    EXPECT_EQ(scheduled[1].Delay, 300);
}

TEST_F(NotifsTest, TheEndOfAnEventOnlyWhenNoneIsComing)
{
    const List<ePushNotif> both{ePushNotif::EventUpcoming, ePushNotif::EventEnding};
    Begin(Situation::ChristmasDay());
    EXPECT_EQ(Schedule(both), std::vector{9});
    Server().Settings->SpecialEvents.resize(1);
    EXPECT_EQ(Schedule(both), std::vector{10});
    EXPECT_NEAR(scheduled[10].Delay, 9.5f * 86400 - 3600, 5);
    Save().SpecialEvent->TimeLeft = 7200; // after days of play
    EXPECT_EQ(Schedule(both), std::vector{10});
    EXPECT_EQ(scheduled[10].Delay, 3600);
    Server().Settings->Misc->PushNotifs->EventEndingTime = 7200;
    EXPECT_EQ(Schedule(both), std::vector<int>{});
}
