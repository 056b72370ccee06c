#include "Combat/Battle/GameBattle.h"
#include "Data/Defs/LevelDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Game/World/GameLevel.h"
#include "Presentation/FloatingTexts/HitStreakText.h"
#include "Presentation/Screens/UIClickShield.h"
#include "Presentation/Views/UIAdOfferRefs.h"
#include "Presentation/Views/UIMasteryPopupRefs.h"
#include "Presentation/Views/UIMasteryScreenRefs.h"
#include "Scripts/UI/Shop/ShopTest.h"
#include "UI/Offers/UIAdOffer.h"
#include "UI/Run/UIGameOver.h"
#include "UI/Run/UIMasteryScreen.h"
#include "UI/Shop/UIMasteryPopup.h"

struct MasteryTest : ShopTest {
    static constexpr int InTheBag = 1014;

    void StartRun()
    {
        Start({.Level = eLevel::Park, .Wave = 2, .WavesCleared = 40, .GearLevel = 60, .Gold = 5000, .Pet = ePet::Pup});
        Save().AddGear(Game().GenerateGear(InTheBag, 7), eRewardSource{});
        Play(1);
    }
    // 40 cleared waves bring ((1.5 + 8 * 1.5) * 40 + 10) * 1.5 points. 54 percent of the waves stay cleared.
    static void ExpectMastered()
    {
        EXPECT_EQ(Save().MasteryCount, 1);
        EXPECT_EQ(Save().MP(), 825u);
        EXPECT_EQ(Game().Battle->WavesCleared(), 22);
        EXPECT_NE(Game().CurrentLevel(), eLevel::Mastery);
        EXPECT_EQ(Game().Level->Data->Type, Game().CurrentLevel());
        EXPECT_FALSE(Save().HasGear(InTheBag) && Save().GetGear(InTheBag)->Level == 7);
        EXPECT_GE(Save().Gears.Count(), 6) << "three worn, three given, and what the chests held";
        EXPECT_NEAR(Save().ShirtGear()->Level, 40.5, 1.5);
        EXPECT_EQ(Game().GameTimeScale, 1);
        EXPECT_EQ(Game().KOForceDefault, GameParams::KOForceInitial);
    }
    static bool IsOver() { return !Game().IsSaveHeld; }
};

TEST_F(MasteryTest, FromTheShopToTheNextRun)
{
    StartRun();
    const List<Ref<SavedGear>> oldGear = Save().Gears;
    Open(eShopTab::Mastery);
    Tap(Views().MasteryButton);
    WaitFor(eUIElement::MasteryPopup);
    const UIMasteryPopupRefs& popup = *Screen<UIMasteryPopup>(eUIElement::MasteryPopup).Refs();
    EXPECT_EQ(popup.RewardValues[0]->text(), "+825");
    EXPECT_EQ(popup.MPValues[3]->text(), "x1.5");
    EXPECT_EQ(popup.WaveName->text(), "22");
    TapTwice(popup.MasteryButton);
    ASSERT_TRUE(PlayUntil([] { return Game().IsMastery && Game().IsPlaying(); }));
    PressBack();
    Save().SuspendTime = Save().SuspendTime - TimeSpan::FromSeconds(7200);
    Game().OnPauseChanged(false);
    EXPECT_FALSE(Game().LastSuccessfulSim) << "nothing happens while he is away from this fight";
    ASSERT_TRUE(PlayUntil([] { return Game().Battle->SpawnKills() > 10; }, 10));
    ASSERT_TRUE(PlayUntil([] { return !Game().IsMastery; }));
    EXPECT_GT(Screen<UIMasteryScreen>(eUIElement::MasteryScreen).CurrentValue, 21) << "the count is about to reach 23";
    WaitFor(eUIElement::Rewards);
    EXPECT_EQ(UI().ClickShield->State, eFadeState::Invisible) << "the fighter is seen";
    ASSERT_TRUE(TapOnUntil(IsOver));
    ExpectMastered();
    ExpectPlaying();
    EXPECT_FALSE(Game().IsTinted());
    Objects::FreeRetired(Clock::RealTime() + 61);
    EXPECT_EQ(std::ranges::count(oldGear, Ref<SavedGear>()), oldGear.Count()) << "it takes no memory any more";
    KillAndStartAgain();
    ExpectMastered();
}

TEST_F(MasteryTest, WhoeverIsTaughtByTheFirstBossCanMasterAtOnce)
{
    Start({.Wave = 14, .GearLevel = 20});
    Game().Tips->SetNotSeen(eTip::Mastery_1);
    Game().Battle->TriggerBOMB();
    ASSERT_TRUE(PlayUntil([] { return Game().IsPlaying(); }));
    Game().Player->InvincibleTimer = 0;
    Kill(*Game().Player);
    const Ref<UIGameOver> choice = &Screen<UIGameOver>(eUIElement::GameOver);
    ASSERT_TRUE(PlayUntil([&] { return choice->IsOpened(); }));
    choice->ClickedPlayAgain();
    ASSERT_TRUE(TapOnUntil([] { return Game().Tips->IsSeen(eTip::Mastery_1); }));
    EXPECT_EQ(Game().Battle->WavesCleared(), 14);
    Play(1);
    Tap(Views().MasteryButton);
    WaitFor(eUIElement::MasteryPopup);
    Tap(Screen<UIMasteryPopup>(eUIElement::MasteryPopup).Refs()->MasteryButton);
    ASSERT_TRUE(TapOnUntil([] { return Save().MasteryCount == 1 && IsOver(); }));
    EXPECT_EQ(Save().MP(), 100u);
    ExpectPlaying();
    EXPECT_FALSE(Game().CanMaster()) << "the next one takes its waves again";
}

TEST_F(MasteryTest, TheChestOfAVideoOpensBeforeTheNextRun)
{
    RewardedAds::AnswerWith(RewardedAds::Outcome::Watched);
    StartRun();
    Game().DoMastery();
    ASSERT_TRUE(TapOnUntil([] { return IsOnTop(eUIElement::AdOffer); }));
    Play(0.8f);
    Tap(Screen<UIAdOffer>(eUIElement::AdOffer).Refs()->WatchAdButton);
    WaitFor(eUIElement::Rewards);
    Play(5);
    EXPECT_TRUE(IsOnTop(eUIElement::Rewards)) << "the scene waits for it";
    ASSERT_TRUE(TapOnUntil(IsOver));
    ExpectPlaying();
    EXPECT_TRUE(UI().ShowRequests.empty());
}

TEST_F(MasteryTest, WhoeverQuitsBeforeHeIsPaidKeepsTheRun)
{
    const std::function<bool()> moments[] = {
        [] { return true; },
        [] { return Game().IsMastery && Game().IsPlaying(); },
    };
    for (const auto& isThere : moments) {
        StartRun();
        const uint64_t gold = Save().Gold();
        const int gears = Save().Gears.Count();
        Game().DoMastery();
        ASSERT_TRUE(TapOnUntil(isThere));
        StartAgain(Situation::QuietDay());
        EXPECT_EQ(std::tuple(Save().MasteryCount, Save().MP(), Save().Gold()), std::tuple(0, 0u, gold));
        EXPECT_EQ(std::tuple(Game().CurrentLevel(), Game().Battle->WavesCleared()), std::tuple(eLevel::Park, 40));
        EXPECT_EQ(std::tuple(Save().Gears.Count(), Save().ShirtGear()->Level), std::tuple(gears, 60));
    }
}

TEST_F(MasteryTest, WhoeverQuitsOnceHeIsPaidHasMastered)
{
    const std::function<bool()> moments[] = {
        [] { return IsOnTop(eUIElement::Rewards); },
        [] { return IsOnTop(eUIElement::AdOffer); },
        [] { return Save().ShirtGear()->Level < 60; },
    };
    for (const auto& isThere : moments) {
        StartRun();
        Game().Tips->SetNotSeen(eTip::Mastery_2);
        Game().DoMastery();
        ASSERT_TRUE(TapOnUntil(isThere));
        StartAgain(Situation::QuietDay());
        ExpectMastered();
        EXPECT_TRUE(TapOnUntil([] { return Game().Tips->IsActive(eTip::Mastery_2); }, 10)) << "nobody explained the upgrades yet";
    }
}

TEST_F(MasteryTest, OneThatBreaksIsStillPaidInFull)
{
    StartRun();
    Game().DoMastery();
    ASSERT_TRUE(PlayUntil([] { return Game().Level->Data->Type == eLevel::Mastery; }));
    Ref<UIZintText>& counter = Screen<UIMasteryScreen>(eUIElement::MasteryScreen).Refs()->WaveText;
    const Ref<UIZintText> label = std::exchange(counter, nullptr); // the fight cannot begin without it
    ASSERT_TRUE(PlayUntil([&] { return !Errors.empty(); }));
    counter = label;
    EXPECT_TRUE(PlayUntil(IsOver, 1));
    EXPECT_EQ(std::exchange(Errors, {}).size(), 1u);
    ExpectMastered();
    ExpectPlaying();
}

TEST_F(MasteryTest, ThePayoutGrowsWithMilestonesAndEpicGear)
{
    Start();
    const auto payout = [](int waves) {
        std::tuple<uint64_t, int, int> result;
        auto& [points, chests, scrolls] = result;
        Game().GetMasteryRewards(waves, points, chests, scrolls);
        return result;
    };
    EXPECT_EQ(payout(14), std::tuple(0u, 0, 0));
    EXPECT_EQ(payout(15), std::tuple(100u, 1, 0));
    EXPECT_EQ(payout(100), std::tuple(6952u, 3, 3));
    Save().MasteryEpicGears = 3;
    EXPECT_EQ(std::get<0>(payout(15)), 100 + 3 * Game().GetAverageMasteryCost(0.05f) + 500);

    Save().ShirtGear()->Level = 300;
    EXPECT_NEAR(Game().GetMasteryGear(100, eGearType::Shirt)->Level, 127, 5);
    EXPECT_EQ(Game().GetMasteryGear(100, eGearType::Head)->Level, 1);
}

TEST_F(MasteryTest, TheWayBackLeadsThroughOpenLevelsOnly)
{
    Start();
    const List<eLevel>& levels = GameCode::Datas->GetLevelList(eSpecialEvent::None);
    const auto destination = [](int waves) {
        int wave = -1;
        const eLevel level = Game().GetMasteryLevel(waves, wave);
        return std::pair(level, wave);
    };
    for (const eLevel level : levels)
        Save().Level->SetNodeState(level, eNodeState::Locked, false);
    EXPECT_EQ(destination(25), std::pair(levels[0], 0));

    for (const eLevel level : {levels[0], levels[2]})
        Save().Level->SetNodeState(level, eNodeState::Unlocked, false);
    const int first = LevelDef::Get(levels[0])->WaveCount, second = LevelDef::Get(levels[2])->WaveCount;
    EXPECT_EQ(destination(first - 1), std::pair(levels[0], first - 1));
    EXPECT_EQ(destination(first), std::pair(levels[2], 0));
    EXPECT_EQ(destination(first + second + 3), std::pair(levels[0], 3));
}
