#include "Scripts/UI/Shop/ShopTest.h"
#include "Combat/Battle/GameBattle.h"
#include "Data/Defs/AchDef.h"
#include "Data/Defs/DailyRewardDef.h"
#include "Data/Defs/GameMasteryData.h"
#include "Data/Defs/QuestDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Game/Economy/GameAch.h"
#include "Game/Economy/GameQuests.h"
#include "Online/Server/GameServer.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Phone/RewardedAds.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIAchRefs.h"
#include "Presentation/Views/UIDRItemRefs.h"
#include "Presentation/Views/UIGemOfferRefs.h"
#include "Presentation/Views/UIMasteryMilestoneRefs.h"
#include "Presentation/Views/UIMasteryPurchaseRefs.h"
#include "Presentation/Views/UIQuestRefs.h"
#include "Presentation/Views/UIShopItemRefs.h"
#include "Presentation/Views/UISpecialOfferRefs.h"
#include "Presentation/Views/UIWRItemRefs.h"
#include "UI/Offers/UIGemOffer.h"
#include "UI/Offers/UISpecialOffer.h"

using Item = eStoreItemSubtype;

struct StoreTabTest : ShopTest {
    static void Offer(const List<Item>& items)
    {
        GameCode::Server->Settings->StoreItems = items;
        Open(eShopTab::Shop);
        Views().ShopSV->ResetPosition();
        Play(0.05f);
    }
    static void PutOnSale(Item item, float amount)
    {
        const Ref<TimedSale> sale = GameCode::Server->CurrentSale = New<TimedSale>();
        sale->Items.push_back(New<SaleItem>());
        sale->Items[0]->Type = item;
        sale->Items[0]->Amount = amount;
    }
    static UIShopItemRefs& Cell(int index) { return *Views().ShopItemsList[index]; }
};

TEST_F(StoreTabTest, MoneyBuysOnlyOnYesAndOnceAndAsMuchAsTheSaleShows)
{
    Start();
    Play(0.5f);
    PutOnSale(Item::GemBundle_10, 0.2f);
    Offer({Item::GemBundle_10});
    EXPECT_EQ(Cell(0).ValueText->text(), "+1.44K");
    Store::AnswerWith(false);
    Tap(Cell(0).BuyButton);
    Play(0.5f);
    EXPECT_EQ(Save().Gems(), 0u);
    EXPECT_FALSE(Save().DisableAds);

    Store::AnswerWith(true);
    Cell(0).BuyButton->Click();
    Cell(0).BuyButton->Click();
    WaitFor(eUIElement::Rewards);
    KillAndStartAgain();
    EXPECT_EQ(Save().Gems(), 1440u);
    EXPECT_EQ(Save().PurchasedItems[size_t(Item::GemBundle_10)], 1);
    EXPECT_EQ(std::tuple(Save().First24HoursSpend, Save().First3DaysSpend, Save().SpendTotal), std::tuple(10, 0, 10));
}

TEST_F(StoreTabTest, ASaleThatHasEndedIsGoneAndWhatIsShownIsStillWhatIsGiven)
{
    Start();
    Play(0.5f);
    PutOnSale(Item::GemBundle_10, 0.5f);
    TimedSale& sale = *GameCode::Server->CurrentSale;
    sale.RemainingTime = TimeSpan::FromSeconds(3 - sale.RealTicks());
    Offer({Item::GemBundle_10});
    Play(1);
    EXPECT_TRUE(IsShown(Cell(0).ValueStrikedText) && IsShown(Cell(0).FlagBG));
    EXPECT_EQ(Views().SaleTimer->alpha(), 1);
    Play(3.5f);
    for (const char* shop : {"still open", "opened anew"}) {
        SCOPED_TRACE(shop);
        EXPECT_FALSE(IsShown(Cell(0).ValueStrikedText));
        EXPECT_TRUE(!IsShown(Views().SaleTimer) || Views().SaleTimer->alpha() == 0);
        EXPECT_EQ(Cell(0).ValueText->text(), "+1.8K");
        PressBack();
        WaitFor(eUIElement::Hud);
        Offer({Item::GemBundle_10});
        Play(0.5f);
    }
    Store::AnswerWith(true);
    Tap(Cell(0).BuyButton);
    WaitFor(eUIElement::Rewards);
    EXPECT_EQ(Save().Gems(), 1800u);
}

TEST_F(StoreTabTest, GemsBuyGoldAndTooFewBuyNothing)
{
    Start({.Gems = 15});
    Play(0.5f);
    Offer({Item::GoldConvert_1, Item::GoldConvert_2});
    const uint64_t gold = Save().Gold();
    Tap(Cell(1).BuyButton);
    WaitFor(eUIElement::GemOffer);
    PressBack();
    WaitFor(eUIElement::Shop);
    Play(0.4f); // nobody looks and aims more quickly
    Tap(Cell(0).BuyButton);
    EXPECT_EQ(Save().Gems(), 5u);
    EXPECT_EQ(Save().Gold(), gold + Game().GetAverageGearCost(200));
}

TEST_F(StoreTabTest, GoldIsBoughtAgainRightAfterItsReward)
{
    for (const bool isTappedAway : {false, true}) {
        SCOPED_TRACE(isTappedAway);
        Start({.Gems = 30});
        Play(0.5f);
        Offer({Item::GoldConvert_1});
        for (const uint64_t gemsLeft : {20u, 10u}) {
            Tap(Cell(0).BuyButton);
            EXPECT_EQ(Save().Gems(), gemsLeft);
            WaitFor(eUIElement::Rewards);
            if (isTappedAway)
                Tap(Cell(0).BuyButton);
            ASSERT_TRUE(PlayUntil([] { return IsOnTop(eUIElement::Shop); }, 10));
            Play(0.8f);
        }
    }
}

TEST_F(StoreTabTest, OnlyAnAdThatIsWatchedToItsEndPays)
{
    using enum RewardedAds::Outcome;
    for (const RewardedAds::Outcome outcome : {ClosedEarly, FailsToShow, Watched}) {
        Start();
        Play(0.5f);
        Offer({Item::GoldAds});
        const uint64_t gold = Save().Gold();
        RewardedAds::AnswerWith(outcome);
        TapTwice(Cell(0).BuyButton);
        Play(4);
        EXPECT_EQ(Save().Gold() - gold, outcome == Watched ? Game().GetAverageGearCost(4) : 0);
    }
}

TEST_F(StoreTabTest, TheGridSurvivesAnEmptyListAndSkipsWhatHasNoCell)
{
    Start();
    Play(0.5f);
    const std::pair<List<Item>, int> cases[] = {{{}, 0}, {{Item::CardPack_1, Item::SpecialBundle_1, Item(88)}, 0},
        {{Item::GemBundle_1, Item::GemBundle_5, Item::GemBundle_10, Item::GoldAds, Item::CostumePurchase_Fancy}, 5},
        {{Item::GemBundle_1}, 1}};
    for (const auto& [items, cells] : cases) {
        Offer(items);
        EXPECT_EQ(std::ranges::count_if(Views().ShopItemsList, [](const auto& cell) { return IsShown(cell); }), cells);
        PressBack();
        WaitFor(eUIElement::Hud);
    }
}

TEST_F(ShopTest, ItOpensWhereSomethingWaits)
{
    Start();
    const auto openingTab = [] {
        Open();
        const eShopTab tab = Shop().CurrentTab;
        PressBack();
        WaitFor(eUIElement::Hud);
        return tab;
    };
    Save().Quests[0]->State = eQuestState::Complete;
    Game().CheckWR(10);
    EXPECT_EQ(openingTab(), eShopTab::Shop) << "the first daily reward";
    Save().DailyRewards[0]->State = eDRState::Collected;
    EXPECT_EQ(openingTab(), eShopTab::WaveRewards);
    Save().WaveRewards[0]->State = eWRState::Collected;
    EXPECT_EQ(openingTab(), eShopTab::Quests);
    Save().Quests[0]->State = eQuestState::Collected;
    EXPECT_EQ(openingTab(), eShopTab::Quests) << "as last time";
    Save().ShopLastTab = eShopTab(17);
    EXPECT_EQ(openingTab(), eShopTab::Shop);
}

TEST_F(ShopTest, DailyRewardsComeOneAfterTheOtherAndThenAnew)
{
    Start();
    Open();
    const int tenGems
        = std::ranges::find(GameCode::Datas->DR->Items, eReward::Gems, [](const auto& it) { return it->Type; })[0]->Id;
    for (int i = 0; i < 3; ++i) {
        Save().DailyRewards[i]->SetId(tenGems);
        Save().DailyRewards[i]->RewardValue = 10;
        TapTwice(Views().DRRefs[i]->CollectButton);
        EXPECT_EQ(Save().Gems(), 10u * (i + 1));
        EXPECT_FALSE(Save().HasPendingDR());
        ASSERT_EQ(Save().GetActiveDR(), Save().DailyRewards[(i + 1) % 3]);
        EXPECT_NEAR(Save().GetActiveDR()->Timer, 86400, 1);
        Save().GetActiveDR()->Timer = 0.2f;
        Play(1.5f);
    }
    EXPECT_EQ(Save().DailyRewards[2]->State, eDRState::Idle);
    EXPECT_TRUE(Save().DailyRewards[2]->Data());
}

TEST_F(ShopTest, AQuestPaysOnce)
{
    Start();
    SavedQuest& quest = *Save().Quests[0];
    quest.Data()->RewardType = eReward::Gems;
    quest.RewardFinalValue = 25;
    Open(eShopTab::Quests);
    TapTwice(Views().QuestRefs[0]->CollectButton);
    EXPECT_EQ(Save().Gems(), 0u) << "it is not done yet";
    Game().Quests->Tick(quest.Data()->Type, quest.Data()->TargetValue, QuestContext::Default());
    Play(1.1f);
    TapTwice(Views().QuestRefs[0]->CollectButton);
    EXPECT_EQ(Save().Gems(), 25u);
    Play(0.2f);
    EXPECT_FALSE(IsShown(Views().QuestRefs[0]));
}

TEST_F(ShopTest, AchievementsArePaidOneByOneToTheEndOfTheirChain)
{
    Start();
    Save().SetStat(eStat::HighestWave, 100'000);
    Game().Ach->Tick(eAchType::ReachWave, 0);
    Open(eShopTab::Quests);
    const UIAchRefs& row = *Views().AchList[int(eAchType::ReachWave)];
    const List<Ref<SavedAch>> chain = Save().GetAllAchOfType(eAchType::ReachWave);
    uint64_t gems = 0;
    for (const Ref<SavedAch>& ach : chain) {
        ASSERT_TRUE(ach->IsComplete());
        row.CollectButton->Click();
        row.CollectButton->Click();
        gems += ach->Data()->RewardType == eReward::Gems ? uint64_t(ach->Data()->RewardValue) : 0;
        EXPECT_EQ(Save().Gems(), gems);
        Play(0.2f);
    }
    EXPECT_TRUE(IsShown(row.AchCheck));
    EXPECT_FALSE(IsShown(row.CollectButton));

    Game().Ach->Tick(eAchType::KillBoss, 1'000'000);
    const Ref<SavedAch> first = Save().GetCurrentAch(eAchType::KillBoss);
    EXPECT_EQ(first->CurrentValue, first->Data()->TargetValue);
    Shop().ClickedAchCollect(eAchType::KillBoss);
    Shop().ClickedAchCollect(eAchType::KillBoss);
    EXPECT_TRUE(Save().GetCurrentAch(eAchType::KillBoss)->IsTicking()) << "the next one is not reached";
}

TEST_F(ShopTest, AnAchievementThatIsReadyIsInSight)
{
    for (int type = 0; type < int(eAchType::Count); ++type) {
        SCOPED_TRACE(EnumName(eAchType(type)));
        Start();
        Game().Ach->Tick(eAchType(type), 1'000'000);
        Open(eShopTab::Quests);
        Tap(Views().AchList[type]->CollectButton);
        EXPECT_FALSE(Save().GetCurrentAch(eAchType(type))->IsComplete());
    }
}

TEST_F(ShopTest, AClaimedScrollIsNamedForAMoment)
{
    Start();
    Open(eShopTab::Quests);
    Game().Ach->Tick(eAchType::KillBoss, 1);
    Shop().ClickedAchCollect(eAchType::KillBoss);
    const Transform* name = Shop().T->Find("ClaimedScroll/Name");
    ASSERT_TRUE(name);
    EXPECT_EQ(name->Owner().Find<UIZintText>()->text(), "Teleport");
    Play(2);
    EXPECT_FALSE(Shop().T->Find("ClaimedScroll"));
}

TEST_F(ShopTest, AWaveRewardPaysOnceAndOnlyWhenItIsReached)
{
    Start();
    Save().SetStat(eStat::HighestWave, 16);
    Game().CheckWR(15);
    Open(eShopTab::WaveRewards);
    EXPECT_FLOAT_EQ(Views().WRFill->Width(), 1.5f / 17 * Views().WRBar->Width() - 1);
    TapTwice(Views().WRList[0]->CollectButton);
    Shop().ClickedWRCollect(1);
    EXPECT_EQ(Save().GetScroll(eScroll::Revive)->Count, 7);
    StartAgain(Situation::QuietDay());
    EXPECT_TRUE(Save().WaveRewards[0]->IsCollected());
    EXPECT_FALSE(Save().WaveRewards[1]->IsCollected());
}

TEST_F(ShopTest, TheLastWaveRewardCanBeDraggedIntoSightAndTaken)
{
    Start();
    Save().SetStat(eStat::HighestWave, 10'001);
    Game().CheckWR(10'000);
    Open(eShopTab::WaveRewards);
    const Vec2 middle = Views().WRScrollview->GetTransform().Position2(), reach{UI().ScaleUI(100), 0};
    for (int drag = 0; drag < 10; ++drag) {
        Input::PressPointer(middle + reach);
        Play(0.05f);
        Input::MovePointer(middle - reach);
        Play(0.05f);
        Input::ReleasePointer();
        Play(0.05f);
    }
    Tap(Views().WRList.back()->CollectButton);
    EXPECT_TRUE(Save().WaveRewards.back()->IsCollected());
}

TEST_F(ShopTest, WaveRewardsOpenAtTheFirstThatIsReady)
{
    Start();
    Save().SetStat(eStat::HighestWave, 201);
    Game().CheckWR(200);
    for (int i = 0; i < 6; ++i)
        Save().WaveRewards[i]->State = eWRState::Collected;
    const int ready = Save().WaveRewards.IndexOf(*std::ranges::find_if(Save().WaveRewards, &SavedWR::IsReadyToCollect));
    Open(eShopTab::WaveRewards);
    Tap(Views().WRList[ready]->CollectButton);
    EXPECT_TRUE(Save().WaveRewards[ready]->IsCollected());
}

TEST_F(ShopTest, UpgradesThatWereLookedAtAreNoNewsAfterAKnockOut)
{
    const auto isNews = [] {
        Play(1.1f);
        return UI().Hud->Cache.MasteryUpFlag;
    };
    Start({.MP = 50});
    EXPECT_TRUE(isNews());
    Open(eShopTab::Mastery);
    PressBack();
    WaitFor(eUIElement::Hud);
    UI().Hud->Close();
    Play(0.5f);
    UI().ShowHud();
    EXPECT_FALSE(isNews());
    Game().SetCurrency(eCurrency::MP, 1'000'000);
    EXPECT_TRUE(isNews()) << "more of them can be paid now";
}

TEST_F(ShopTest, UpgradesMakeStrongerEarnBeltsAndEnd)
{
    Start({.MP = 1'000'000});
    Open(eShopTab::Mastery);
    const float attack = Game().Player->GetAttribValue(eAttrib::ATK);
    const Ref<UIMasteryPurchaseRefs> row = Shop().GetMasteryUpgradeUI(eAttrib::ATK);
    Tap(row->BuyButton);
    EXPECT_EQ(Save().MP(), 1'000'000u - 65);
    EXPECT_GT(Game().Player->GetAttribValue(eAttrib::ATK), attack);
    EXPECT_EQ(row->CurrentValue->text(), "125% ATK");
    EXPECT_EQ(row->CurrentCount->text(), "2");

    const Ref<UIMasteryPurchaseRefs> limited = Shop().GetMasteryUpgradeUI(eAttrib::GoldRateOffline);
    for (int i = 0; i < 5; ++i)
        limited->BuyButton->Click();
    EXPECT_EQ(Save().GetMasteryUpgradeCount(eAttrib::GoldRateOffline), 3);
    EXPECT_TRUE(IsShown(limited->MaxedText));
    EXPECT_GT(Save().ProgressXP->BeltLevel, 1);
    EXPECT_TRUE(IsShown(Views().NewBelt));
    EXPECT_TRUE(PlayUntil([] { return !IsShown(Views().NewBelt); }, 3)) << "it goes by itself, although the game is paused";

    Game().SetCurrency(eCurrency::MP, 1);
    row->BuyButton->Click();
    EXPECT_EQ(Save().GetMasteryUpgradeCount(eAttrib::ATK), 1);
}

TEST_F(ShopTest, MilestonesShowTheLastTwoReachedAndTheNext)
{
    Start();
    Open(eShopTab::Mastery);
    for (const auto& [waves, first] : {std::pair{0, "15"}, {15, "15"}, {35, "25"}, {350, "300"}, {400, "175"}}) {
        Game().Battle->SetWavesCleared(waves);
        Play(0.05f);
        EXPECT_EQ(Views().MilestoneRefs[0]->WaveValue->text(), first) << waves;
        EXPECT_EQ(IsShown(Views().MilestoneRefs.back()), waves != 350) << waves;
    }
}

// Offers

TEST_F(ShopTest, TheGemOfferIsTheSmallestThatSufficesAndGoesOnWithWhatWasWanted)
{
    Start({.Gems = 50});
    UIGemOffer& offer = Screen<UIGemOffer>(eUIElement::GemOffer);
    Game().ShowGemOffer(50, {});
    EXPECT_TRUE(offer.IsClosed());
    for (const auto& [price, item] :
        {std::pair{150, Item::GemBundle_1}, {151, Item::GemBundle_5}, {99'999, Item::GemBundle_100}}) {
        Game().ShowGemOffer(uint64_t(price), {});
        WaitFor(eUIElement::GemOffer);
        EXPECT_EQ(offer.Content()->StoreItem->Subtype, item);
        PressBack();
        WaitFor(eUIElement::Hud);
    }
    int calls = 0;
    Game().ShowGemOffer(100, [&] { ++calls; });
    WaitFor(eUIElement::GemOffer);
    Store::AnswerWith(true);
    Tap(offer.Refs()->BuyButton);
    WaitFor(eUIElement::Rewards);
    EXPECT_EQ(Save().Gems(), 150u);
    EXPECT_EQ(calls, 1);
}

TEST_F(ShopTest, WhatIsBoughtForAScreenThatIsGoneIsStillGiven)
{
    Start();
    const Ref<UIElement> asker = UI().ShowElement(eUIElement::Loading);
    WaitFor(eUIElement::Loading);
    int calls = 0;
    Game().BuyStoreItem(GameCode::Datas->GetStoreItem(Item::GemBundle_1), [&](const auto&...) { ++calls; });
    Game().ShowGemOffer(500, [&] { ++calls; });
    asker->SetState(eUIElementState::Closed);
    Loop::Step();
    Store::Answer(true);
    Play(0.5f);
    Screen<UIGemOffer>(eUIElement::GemOffer).Content()->OnGivenRewards();
    EXPECT_EQ(Save().Gems(), 100u);
    EXPECT_EQ(calls, 0);
}

TEST_F(ShopTest, TheStarterBundleGivesItsPetAndCostumeAndEnds)
{
    Start({.Edit = [](SavedData& save) { save.Tips[size_t(eTip::Costumes)] = eTipState::NotSeen; }});
    Play(0.5f);
    Save().Bundle->Id = SavedBundle::StarterId;
    Save().Bundle->Activate(true);
    const Ref<UISpecialOfferContent> content = New<UISpecialOfferContent>();
    content->BundleType = Item::SpecialBundle_6;
    UI().ShowElement(eUIElement::SpecialOffer, content);
    WaitFor(eUIElement::SpecialOffer);
    EXPECT_TRUE(Save().SeenStarterBundle);
    Store::AnswerWith(true);
    Tap(Screen<UISpecialOffer>(eUIElement::SpecialOffer).Refs()->BuyButton);
    WaitFor(eUIElement::Rewards);
    EXPECT_FALSE(UI().GetActiveElement(eUIElement::SpecialOffer));
    KillAndStartAgain();
    EXPECT_EQ(Save().Gems(), 500u);
    EXPECT_EQ(Save().EquippedPet, ePet::Pup);
    EXPECT_TRUE(Save().HasCostumeEquipped());
    EXPECT_FALSE(Save().Bundle->IsStarter() && Save().Bundle->IsActive());
}
