#include "Data/GameMisc.h"
#include "Game/Economy/ChestInst.h"
#include "Online/Services/AdManager.h"
#include "Presentation/Screens/RectInfo.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIAdOfferRefs.h"
#include "Presentation/Views/UIRewardRefs.h"
#include "Scripts/Game/Scenes/SceneTest.h"
#include "UI/Offers/UIAdOffer.h"
#include "UI/Offers/UIRewards.h"

struct RevealTest : SceneTest {
    static UIRewards& Reveal() { return Screen<UIRewards>(eUIElement::Rewards); }
    static UIAdOffer& Offer() { return Screen<UIAdOffer>(eUIElement::AdOffer); }
    static Ref<ChestInst> Chest(std::initializer_list<std::pair<eReward, uint64_t>> entries)
    {
        const Ref<ChestInst> chest = New<ChestInst>();
        for (const auto& [type, value] : entries)
            chest->Add(type, value);
        return chest;
    }
    static void Show(const Ref<ChestInst>& chest, bool isMastery = false)
    {
        UI().ShowRewards(chest, "", {.IsMastery = isMastery});
        Play(0.3f);
    }
};

using enum eReward;

TEST_F(RevealTest, ScrollsAreGroupedUpToTheFirstChestWhichIsNotCounted)
{
    Start();
    Show(Chest({{Scrolls, 2}, {Scrolls, 5}, {Scrolls, 2}, {Gold, 9}, {Chests, 0}, {Scrolls, 2}, {Scrolls, 2}}));
    std::vector<float> quantities;
    for (const Ref<UIRewardItem>& item : Reveal().Rewards)
        quantities.push_back(item->Quantity);
    EXPECT_EQ(quantities, (std::vector<float>{2, 1, 9, 1, 1, 1}));
    EXPECT_EQ(Reveal().RewardsRemaining, 5);
}

TEST_F(RevealTest, TheBackKeySkipsNothingWhileAChestOpens)
{
    Start();
    Show(Chest({{Chests, 0}, {Gears, 1023}, {Gems, 3}}));
    const int objects = Reveal().T->ChildCount();
    const Vec2 middle = RectInfo(Reveal().Refs()->RewardBG->transform()).MidCenter;
    for (int i = 0; i < 8; ++i)
        PressBack();
    Play(1.5f);
    EXPECT_EQ(Reveal().RewardIndex, 1);
    EXPECT_EQ(Reveal().Refs()->RewardIcon->GetSprite(), Reveal().Rewards[1]->Icon);
    EXPECT_EQ(Reveal().Refs()->RewardIcon->alpha(), 1);
    EXPECT_NEAR(RectInfo(Reveal().Refs()->RewardIcon->transform()).MidCenter.y, middle.y, 1);
    EXPECT_TRUE(Reveal().IsInteractable());
    EXPECT_LE(Reveal().T->ChildCount(), objects);
}

TEST_F(RevealTest, ItEndsByItselfWhateverItHolds)
{
    Start();
    for (const Ref<ChestInst>& chest : {Chest({}), Chest({{Chests, 0}}), Chest({{Chests, 0}, {Chests, 0}, {MP, 1}})}) {
        Show(chest);
        EXPECT_TRUE(PlayUntil([] { return Reveal().IsClosed(); }, 15));
    }
}

TEST_F(RevealTest, AfterAMasteryALongNameStaysOnItsPlate)
{
    Start();
    constexpr uint64_t capWithALongName = 34;
    Show(Chest({{Gears, capWithALongName}}), true);
    const UIRewardRefs& views = *Reveal().Refs();
    EXPECT_GT(views.RewardName->GetLabel().TextSize().y, views.RewardValue->GetLabel().TextSize().y) << "it has two lines";
    EXPECT_LT(RectInfo(views.RewardName->transform()).TopCenter.y, RectInfo(views.Caption->transform()).TopCenter.y);
}

TEST_F(RevealTest, AfterAMasteryTheFighterPunchesByTurnsAndTimeGoesOn)
{
    Start();
    Game().PushCutscene();
    Show(Chest({{MP, 5}, {Gems, 3}, {Gold, 1}}), true);
    EXPECT_EQ(Game().GetGlobalTimeScale(), 1);
    for (const eAnimTag move : {eAnimTag::JumpKick, eAnimTag::Uppercut_2}) {
        Tap(Reveal().Refs()->ContinueButton);
        EXPECT_TRUE(Game().Player->BodyAnim.IsPlayingTag(move));
        Play(1);
        EXPECT_TRUE(Game().Player->BodyAnim.IsPlayingTag(eAnimTag::Idle_1));
    }
}

TEST_F(RevealTest, AnAdChestIsGrantedOnceAndOnlyForAWatchedAd)
{
    using enum RewardedAds::Outcome;
    for (const auto outcome : {Runs, ClosedEarly, FailsToShow}) {
        SCOPED_TRACE(int(outcome));
        Start();
        ASSERT_TRUE(PlayUntil([] { return AdManager::Instance->IsRewardedVideoAdAvailable(); }));
        RewardedAds::AnswerWith(outcome);
        const uint64_t gems = Game().GetCurrency(eCurrency::Gems);
        UI().ShowAdOffer(Chest({{Gems, 1}, {Gems, 1}, {Gems, 1}, {Gems, 1}}), eAdLocations::AfterWelcomeBack, true);
        Play(0.3f);
        Offer().ClickedWatchAd();
        if (outcome == Runs) {
            Offer().ClickedWatchAd();
            EXPECT_TRUE(Offer().IsOpened());
        }
        Play(4);
        EXPECT_EQ(Game().GetCurrency(eCurrency::Gems), gems + (outcome == Runs ? 4 : 0));
        EXPECT_EQ(Save().dailyWelcomeBackAdsWatched, int(outcome == Runs));
        EXPECT_EQ(Offer().IsOpened(), outcome == ClosedEarly);
        EXPECT_EQ(Reveal().IsOpened(), outcome == Runs);
    }
}
