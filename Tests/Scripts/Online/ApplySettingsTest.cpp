#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Online/OnlineTest.h"
#include "Presentation/Views/UIHudRefs.h"
#include "UI/RichText.h"

using GameCode::TOKEN;
using Titles = std::vector<std::string>;

constexpr const char* Always = R"("StartTime": "2000/01/01", "EndTime": "2100/01/01")";

struct ApplySettingsTest : OnlineTest {
    // '@' stands for a period that is always active.
    void NextStartWith(std::string patch, DateTime date = Situation::QuietDay())
    {
        for (size_t at; (at = patch.find('@')) != patch.npos;)
            patch.replace(at, 1, Always);
        StandInServer::SettingsPatch = patch;
        NextStart(date);
    }
    static SavedSpecialEvent& Event() { return *Save().SpecialEvent; }
};

TEST_F(ApplySettingsTest, TheCalendarOfTheGameItself)
{
    const struct {
        DateTime Date;
        eSpecialEvent Event;
        bool HasSale;
        float PetDiscount;
    } days[] = {{Situation::QuietDay(), eSpecialEvent::None, false, 0},
        {Situation::QuietDay().AddDays(2.49), eSpecialEvent::None, false, 0},
        {Situation::QuietDay().AddDays(3), eSpecialEvent::None, false, 0.25f},
        {Situation::SaleDay(), eSpecialEvent::None, true, 0}, {Situation::ChristmasDay(), eSpecialEvent::Christmas, false, 0},
        {Situation::HalloweenDay(), eSpecialEvent::Halloween, false, 0},
        {DateTime::From(2036, 12, 31, 23), eSpecialEvent::Christmas, false, 0}};
    for (const auto& [date, event, hasSale, petDiscount] : days) {
        SCOPED_TRACE(date.Text());
        StartNewPlayer(date);
        Play(0.2f);
        EXPECT_EQ(Server().CurrentTimeUTC, date);
        EXPECT_EQ(Game().ActiveEvent(), event);
        EXPECT_EQ(Server().CurrentSale->IsActive() && Server().CurrentSale->IsNew, hasSale);
        EXPECT_EQ(Server().DiscountOfCurrentFeaturedSale(), petDiscount);
        EXPECT_EQ(Save().PlayerId, 1);
    }
}

TEST_F(ApplySettingsTest, EachNoteShowsUntilItIsReadAndOneAStart)
{
    const char* notes = R"({"Platforms": [{"ForceVersion": "1.1", "DevNotes": [
        {@, "Title": "old", "Compare": 2}, {@, "Title": "new", "Version": "1.0.1"}, {@, "Title": "odd", "Version": "1"},
        {@, "Title": "mute", "Message": ""}, {"Title": "over"}, {@, "Title": "strange", "Compare": 9},
        {@, "Title": "<b>first", "Compare": 2, "Version": "2.0.0"}, {@, "Title": "second", "Compare": 1}]}]})";
    Start();
    NextStartWith(notes);
    ASSERT_EQ(RequestedTitles().size(), 1u);
    const std::string first = RequestedTitles()[0];
    EXPECT_EQ(RichText::Parse(first).Plain, "<b>first");
    for (const Titles& next : {Titles{first}, Titles{"second"}, Titles{}}) {
        NextStart();
        EXPECT_EQ(RequestedTitles(), next);
        UIElement& box = Screen(eUIElement::Confirm);
        if (PlayUntil([&] { return box.IsOpened(); }, 5))
            PressBack();
    }
}

TEST_F(ApplySettingsTest, AnOldVersionIsAskedToUpdateButNotInTheTutorial)
{
    StandInServer::SettingsPatch = R"({"Platforms": [{"ForceVersion": "1.0.1"}]})";
    StartNewPlayer();
    Play(0.2f);
    EXPECT_EQ(RequestedTitles(), Titles{});
    EXPECT_EQ(Save().FeaturedSidekickInfo->State, eFeaturedSidekickState::Inactive);
    Start();
    NextStartWith(R"({"Platforms": [{"ForceVersion": "1.0.1"}]})");
    EXPECT_EQ(RequestedTitles(), Titles{TOKEN("update_title")});
}

TEST_F(ApplySettingsTest, TheStoreIsPrunedAndOverridden)
{
    using enum eStoreItemSubtype;
    Start();
    NextStartWith(R"({"StoreItems": [7, 88, -1, 6, 500], "Misc": {"RateUsWelcomeBack": 9}, "StoreOverrides": [
        {"Type": 6, "UseRewardValue": true, "RewardValue": 9, "Flag": 2}, {"Type": 7, "UseFlag": true, "Flag": 1},
        {"Type": 8, "UseFlag": true, "Flag": 1}]})");
    const GameData& datas = *GameCode::Datas;
    EXPECT_EQ(Server().Settings->StoreItems, (List<eStoreItemSubtype>{GemBundle_10, GemBundle_5}));
    EXPECT_EQ(datas.GetStoreItem(GemBundle_5)->FirstReward()->Value, 9);
    EXPECT_EQ(datas.GetStoreItem(GemBundle_5)->Flag, eStoreItemFlag::Nothing);
    EXPECT_EQ(datas.GetStoreItem(GemBundle_10)->FirstReward()->Value, 1200);
    EXPECT_EQ(datas.GetStoreItem(GemBundle_10)->Flag, eStoreItemFlag::MostPopular);
    EXPECT_EQ(datas.GetStoreItem(GemBundle_20)->Flag, eStoreItemFlag::Nothing); // the settings don't offer this item
    EXPECT_EQ(datas.Misc->RateUsWelcomeBack, 9);
    NextStartWith(R"({"StoreItems": []})");
    EXPECT_EQ(Server().Settings->StoreItems.size(), 12u);
}

TEST_F(ApplySettingsTest, OnlyAnotherMaximumGivesTheAdMoreShowings)
{
    Start();
    NextStartWith(R"({"InternalAdsSettings": {@, "Type": 1}})");
    EXPECT_TRUE(Game().IsPromoActive());
    Save().InternalAd->ShowCountLeft = 0;
    NextStart();
    EXPECT_FALSE(Game().IsPromoActive());
    NextStartWith(R"({"InternalAdsSettings": {@, "Type": 1, "ShowCountMax": 5}})");
    EXPECT_EQ(Save().InternalAd->ShowCountLeft, 5);
    NextStartWith("{}");
    EXPECT_EQ(Save().InternalAd->ShowCountLeft, 5);
    EXPECT_FALSE(Game().IsPromoActive());
}

TEST_F(ApplySettingsTest, ThePromotionWaitsForItsPlayerAndTakesNoForAnAnswer)
{
    Start();
    NextStartWith(R"({"GamePromo": {@, "FollowURL": "https://a.example"}})");
    EXPECT_EQ(Requests(eUIElement::GamePromo), 0);
    Save().AddPlayTime(300);
    NextStart();
    EXPECT_EQ(Requests(eUIElement::GamePromo), 1);
    Save().GamePromoNoThanksURLS.push_back("https://a.example");
    NextStart();
    EXPECT_EQ(Requests(eUIElement::GamePromo), 0);
    EXPECT_TRUE(Server().Settings->GamePromo->IsActive);
}

TEST_F(ApplySettingsTest, TheFeaturedPet)
{
    Start({.Edit = [](SavedData& data) { data.FeaturedSidekickInfo->PetIndex = 7; }});
    NextStartWith(
        R"({"FeaturedPetSettings": {"PetRotation": [{"PetType": 4}, {"IsNew": true}, {"PetType": 2, "IsNew": true}]}})");
    const SavedFeaturedSidekick& featured = *Save().FeaturedSidekickInfo;
    EXPECT_EQ(featured.State, eFeaturedSidekickState::Active);
    EXPECT_EQ(std::tuple(featured.PetIndex, featured.NewPetIndex, featured.ShowingNewPet), std::tuple(0, 2, true));
    EXPECT_NEAR(featured.GetSecondsLeftTillNext(), 3 * 86400, 1);
    EXPECT_EQ(UI().Hud->Refs->EventIcon_2->GetSprite(), UI().GetSprite("hud_icon_pet_2"));
    EXPECT_EQ(Requests(eUIElement::FeaturedSidekick), 0);
    NextStart(Situation::QuietDay().AddDays(4));
    EXPECT_EQ(Requests(eUIElement::FeaturedSidekick), 1);
    Save().FeaturedSidekickInfo->ShowingNewPet = true;
    NextStartWith(R"({"FeaturedPetSettings": {"PetRotation": [{"PetType": 4}]}})");
    EXPECT_EQ(UI().Hud->Refs->EventIcon_2->GetSprite(), UI().GetSprite("hud_icon_pet_4")) << "the new pet is gone from the list";
}

TEST_F(ApplySettingsTest, TheTickingDailyRewardTakesTheInterval)
{
    Start();
    SavedDR& reward = *Save().DailyRewards[0];
    for (const Ref<SavedDR>& other : Save().DailyRewards)
        other->State = eDRState::Idle;
    reward.State = eDRState::Ticking;
    reward.Timer = 5000;
    NextStartWith(R"({"Misc": {"DRInterval": -1}})");
    EXPECT_NEAR(Save().GetActiveDR()->Timer, 5000, 5);
    NextStartWith(R"({"Misc": {"DRInterval": 60}})");
    EXPECT_NEAR(Save().GetActiveDR()->Timer, 60, 1);
    EXPECT_EQ(Save().GetActiveDR()->WaitTime, 60);
}

TEST_F(ApplySettingsTest, AnEventBeginsGoesOnAndEnds)
{
    Start();
    Play(0.2f);
    EXPECT_EQ(Save().Bundle->GetTracker(eStoreItemSubtype::TierBundle_Pup_12).PurchaseCountMax, 10);
    NextStart(Situation::ChristmasDay());
    EXPECT_EQ(Event().Type, eSpecialEvent::Christmas);
    EXPECT_NEAR(Event().TimeLeft, 9.5 * 86400, 1);
    EXPECT_EQ(std::tuple(Event().Gears[0]->Id, Event().Gears[0]->IsEquipped, Event().Rewards.Count()), std::tuple(23, true, 7));

    Save().Bundle->KillSelf(); // removes the starter bundle, which would wait until the event is over
    Save().Bundle->State = eBundleState::Waiting;
    NextStart(Situation::ChristmasDay().AddDays(1));
    EXPECT_EQ(RequestedTitles(), Titles{}) << "one that was not entered is not damaged";
    EXPECT_EQ(Save().Bundle->State, eBundleState::Inactive);
    EXPECT_EQ(Event().Gears.Count(), 3);

    NextStart(Situation::HalloweenDay());
    EXPECT_EQ(std::tuple(Event().Type, Event().Gears[0]->Id), std::tuple(eSpecialEvent::Halloween, 22));
    Event().TimeLeft = 1e8;
    NextStart(Situation::HalloweenDay().AddDays(15));
    EXPECT_LT(Event().TimeLeft, 0.01);
}

TEST_F(ApplySettingsTest, AnEnteredEventThatMeetsAnotherIsPaidOut)
{
    Start();
    NextStart(Situation::ChristmasDay());
    Event().Level->Current = eLevel::Christmas_1;
    Event().EnterCount = 1;
    Event().Gold = 50;
    Event().TimeLeft = 1e8;
    Game().SetCurrency(eCurrency::Tokens, 10);
    StartAgain(Situation::HalloweenDay());
    Game().PayOfflineGold();
    const uint64_t gold = Save().Gold();
    ASSERT_TRUE(PlayUntil([] { return Server().IsConnected; }));
    EXPECT_EQ(std::tuple(Save().Gold(), Save().MP(), Save().Tokens()), std::tuple(gold + 50, 100u, 0u));
    EXPECT_EQ(RequestedTitles(), Titles{TOKEN("event_broken_return_title")});
    EXPECT_EQ(std::tuple(Event().Type, Event().EnterCount), std::tuple(eSpecialEvent::Halloween, 0));
}

TEST_F(ApplySettingsTest, TimeLeftCountsFromTheSessionAndNotFromTheProgram)
{
    Clock::Simulate();
    Clock::Advance(7200);
    StartNewPlayer(DateTime::From(2027, 2, 14, 23));
    Play(1);
    EXPECT_NEAR(Server().CurrentEvent->RealTicks(), 3599, 0.1);
}
