#include "Data/eAbility.h"
#include "Data/eCostume.h"
#include "Game/Economy/ChestInst.h"
#include "Online/OnlineTest.h"
#include "Online/Services/AdManager.h"
#include "Online/Services/CrashlyticsInitializer.h"
#include "Online/Services/GameMetrics.h"
#include "Online/Services/MaxAdManager.h"
#include "Online/Services/ZintSOCIAL.h"
#include "Online/Services/eLeaderboard.h"
#include "Phone/Preferences.h"

#include <fstream>

using Outcome = RewardedAds::Outcome;
using Texts = std::vector<std::string>;

struct ServicesTest : OnlineTest {
    ServicesTest()
    {
        Start();
        Game().HoldBattle();
        Play(0.2f);
    }
    ~ServicesTest()
    {
        Preferences::SetText("user name", ""); // or the end of the game would store it for the next test
        ZintSOCIAL::Username.clear();
        ZintSOCIAL::LoginState = eZintSocialLogin::LoggedIn;
    }

    // Returns the events since the last call.
    Texts Events() const
    {
        Texts lines;
        std::ifstream file(DataFolder() / "events.jsonl");
        for (std::string line; std::getline(file, line); lines.push_back(line))
            std::erase_if(line, [](char c) { return c == '"' || c == '{' || c == '}'; });
        std::filesystem::remove(DataFolder() / "events.jsonl");
        return lines;
    }
};

TEST_F(ServicesTest, AnAdAnswersOnceAtTheMostAndTheNextIsLoaded)
{
    const std::pair<Outcome, Texts> cases[] = {{Outcome::FailsToShow, {"Max rewarded video ad failed to display!"}},
        {Outcome::ClosedEarly, {}}, {Outcome::Watched, {"paid"}}};
    AdManager::Instance->Initialize(AdManager::Instance->IsWatchingAd);
    for (const auto& [outcome, expected] : cases) {
        Texts answers;
        RewardedAds::AnswerWith(outcome);
        AdManager::Instance->ShowRewardedVideoAd(
            [&] { answers.push_back("paid"); }, [&](std::string error) { answers.push_back(error); });
        Play(0.2f);
        RewardedAds::AnswerWith(Outcome::Watched);
        RewardedAds::Show(); // an ad that the game has not asked for
        Play(0.2f);
        EXPECT_EQ(answers, expected);
        EXPECT_FALSE(GameEngine::Instance->IsInterruptedByExternalApp());
        EXPECT_TRUE(AdManager::Instance->IsRewardedVideoAdAvailable());
    }
    TakeError("[Echo] [Log] Is Interrupted");
    EXPECT_THROW(AdManager::Instance->SubAdManagerFromType(SubAdManagerType(1)), GameError);
}

TEST_F(ServicesTest, FailedLoadsAreTriedAgainEverMoreSlowly)
{
    MaxAdManager& supplier = *Cast<MaxAdManager>(AdManager::Instance->maxAdManager);
    RewardedAds::AnswerWith(Outcome::FailsToLoad);
    RewardedAds::Load();
    Loop::Step();
    const auto secondsOfTry = [&] {
        const double start = Clock::Time();
        EXPECT_TRUE(PlayUntil([&, tries = supplier.adLoadingRetryAmount] { return supplier.adLoadingRetryAmount != tries; }, 70));
        return Round(Clock::Time() - start);
    };
    EXPECT_EQ(secondsOfTry(), 2);
    supplier.adLoadingRetryAmount = 8;
    EXPECT_EQ(secondsOfTry(), 4);
    RewardedAds::AnswerWith(Outcome::Watched);
    EXPECT_EQ(secondsOfTry(), 64);
    EXPECT_EQ(supplier.adLoadingRetryAmount, 0);
}

TEST_F(ServicesTest, CrashReportsHaveStarted)
{
    EXPECT_TRUE(CrashlyticsInitializer::instance->isInitialized);
}

TEST_F(ServicesTest, SignedOutScoresGoOnAndAchievementsDoNot)
{
    ZintSOCIAL::UnlockAchievement("first");
    ZintSOCIAL::UnlockAchievement("");
    ZintSOCIAL::HandleAuthentication(false);
    ZintSOCIAL::UnlockAchievement("second");
    Game().SubmitLBValue(eLeaderboard::BestWave, 12);
    Game().SubmitLBValue(eLeaderboard::TotalWaves, 99);
    ZintSOCIAL::HandleAuthentication(true);
    Play(0.1f);
    for (const char* line : {"UnlockAchievement: Success: True", "UnlockAchievement: Invalid achievement id",
             "UnlockAchievement: Not Authenticated", "SubmitLeaderboardScore: Success: True", "Loaded user achievements: 1"})
        EXPECT_EQ(CountLines(std::string("[ZintSOCIAL] ") + line), 1) << line;
    EXPECT_EQ(Preferences::GetInt("leaderboard " + GameInst::GetLBId(eLeaderboard::BestWave)), 12);
}

TEST_F(ServicesTest, TheUserHasNoNameUntilHeChoosesOne)
{
    for (const auto& [chosen, name] : {std::pair("", ""), {"UNinitialized", ""}, {"Kim", "Kim"}, {"Other", "Kim"}}) {
        Preferences::SetText("user name", chosen);
        EXPECT_EQ(ZintSOCIAL::GetUsername(), name);
    }
}

TEST_F(ServicesTest, EventsThatAreNamedOrGroupedByARule)
{
    GameMetrics& metrics = *Game().Metrics;
    const Ref<ChestInst> chest = New<ChestInst>();
    Events();
    metrics.AdBox(*chest, eMetricType::AdBoxCollect, eMetricType::AdWelcomeBackBonus);
    metrics.SubmitTipEvent(eTip::Costumes, true);
    metrics.SubmitBossReward(9999);
    metrics.SubmitCostumeEquip(eCostume::None);
    metrics.SubmitEventTok_BOMB(0);
    EXPECT_EQ(Events(), Texts{});

    chest->Type = eChestType::Boss;
    chest->RewardTypes = {eReward::Gold, eReward::Gems};
    metrics.AdBox(*chest, eMetricType::AdBoxCollect, eMetricType::AdWelcomeBackBonus);
    metrics.SubmitFtue(eMetricFtueStep::P1_GearPerk);
    metrics.SubmitTipEvent(eTip::GearUpgrades, true);
    metrics.SubmitTipEvent(eTip::Pickups, false);
    metrics.SubmitPlayerLevel(10);
    metrics.SubmitPlayerLevel(11);
    metrics.SubmitBeltLevel(6);
    metrics.SubmitAbilityEquip(eAbilityTier::Super, eAbility::PathOfTheBat);
    metrics.Submit(eMetricType::PlayerLevel);
    EXPECT_EQ(Events(),
        (Texts{"event:AdBoxCollect,Box:Boss", "event:AdWelcomeBackBonus,Reward:Gold", "event:AdWelcomeBackBonus,Reward:Gems",
            "event:FTUE_P1,Step:GearPerk", "event:TipStart_1,Type:GearUpgrades", "event:TipEnd_2,Type:Pickups",
            "event:PlayerLevel,LevelGroup:0", "event:PlayerLevel,LevelGroup:1", "event:BeltLevel,LevelGroup:1",
            "event:AbilityEquipped_4,Type:PathOfTheBat", "event:PlayerLevel"}));
}

TEST_F(ServicesTest, PressesAreKeptUntilThereAreEight)
{
    GameMetrics& metrics = *Game().Metrics;
    Events();
    for (int press = 0; press < 7; ++press)
        metrics.SubmitUIClick(eMetricUIClick::SH);
    metrics.Tick(600);
    metrics.SubmitUIClick(eMetricUIClick::PG);
    metrics.Tick(599);
    EXPECT_EQ(Events(), Texts{});
    metrics.Tick(1);
    metrics.Tick(600);
    EXPECT_EQ(Events(), Texts{"event:UIClicks,PG:1,SH:7"});
}
