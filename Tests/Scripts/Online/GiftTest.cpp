#include "Data/Defs/GameXPData.h"
#include "Data/GameData.h"
#include "Data/eCostume.h"
#include "Online/OnlineTest.h"
#include "UI/RichText.h"

struct GiftTest : OnlineTest {
    GiftTest()
    {
        Start();
        Game().HoldBattle();
    }

    // Takes a gift and closes its popup. Returns whether the popup came.
    static bool Take(const std::string& text)
    {
        GameServer::TakeGifts(text);
        const bool isShown = UI().IsLastElementActive(eUIElement::Confirm);
        if (isShown) {
            Play(0.5f);
            PressBack();
            Play(0.5f);
        }
        return isShown;
    }
    static void Give(const std::string& entries) { EXPECT_TRUE(Take("title=Sorry|message=Here|" + entries)) << entries; }
};

TEST_F(GiftTest, OneThatWaitsComesAtTheNextStartAndOnlyOnce)
{
    StandInServer(StandInServer::OfThisGame()).LeaveGift("title=A|title=<size=99>Sorry|message=For you|gems+50");
    StartAgain(Situation::QuietDay());
    ASSERT_TRUE(PlayUntil([] { return UI().IsLastElementActive(eUIElement::Confirm); }, 5));
    EXPECT_EQ(RichText::Parse(Cast<UIConfirmContent>(Screen(eUIElement::Confirm).RawContent)->Title).Plain, "<size=99>Sorry");
    StartAgain(Situation::QuietDay());
    Play(0.5f);
    EXPECT_EQ(Save().Gems(), 50u);
}

TEST_F(GiftTest, AllOrNothing)
{
    for (const char* text : {"gems+50", "title=A|gems+5", "title=A|message=B", "title=A|message=B|gems+50|bogus+1|gems"})
        EXPECT_FALSE(Take(text)) << text;
    EXPECT_TRUE(TakeError("[Server] Nothing of the gift is given, for this cannot be read: bogus+1"));
    EXPECT_TRUE(TakeError("[Server] Nothing of the gift is given, for this cannot be read: gems"));
    EXPECT_EQ(std::exchange(Errors, {}),
        (std::vector<std::string>{"[Fatal] Failed to parse gift: Gold", "[Fatal] Failed to parse gift: "}));
    for (const std::string entry : {"gems+5OO", "gems+3000000000", "gold+", "playerlevel=1.5", "ads=no"}) {
        EXPECT_FALSE(Take("title=A|message=B|gems+50|" + entry)) << entry;
        EXPECT_TRUE(TakeError("[Fatal] Failed to parse gift: ")) << entry;
        EXPECT_TRUE(TakeError("[Server] Nothing of the gift is given, for this cannot be read: " + entry));
    }
    EXPECT_EQ(Save().Gems(), 0u);
}

TEST_F(GiftTest, WhatEachKeyGrants)
{
    const uint64_t gold = Game().GetAverageGearCost(2), mp = Game().GetAverageMasteryCost(3);
    const int gears = Save().Gears.Count();
    Give(" Gold + 2 ||MP+3|tokens+4|gear=12::3:2|scroll+2:5|pet=4:0|costume=2|ads=0|beltlevel=3|playerlevel+2147483647");
    EXPECT_EQ(Save().Currencies, (List<uint64_t>{gold, 0, mp, 4}));
    EXPECT_EQ(std::tuple(Save().Gears.Count() - gears, Save().GetGear(12)->Level), std::tuple(2, 3));
    EXPECT_EQ(Save().GetScroll(eScroll::Fury)->Count, 5);
    EXPECT_EQ(Save().GetPetLevel(ePet::Dragon), 2);
    EXPECT_TRUE(Save().IsPetDirty(ePet::Dragon) && Save().HasCostume(eCostume::Vampire) && Save().DisableAds);
    const SavedProgressXP& progress = *Save().ProgressXP;
    EXPECT_EQ(std::tuple(progress.BeltLevel, progress.BeltXP), std::tuple(3, GameCode::Datas->BeltLevels->GetDef(3)->ReqXPTotal));
    EXPECT_EQ(progress.PlayerLevel, GameCode::Datas->PlayerLevels->GetMaxLevel());

    Give("ads=1|scroll=2:2147483647|gear=12:1:2147483647");
    EXPECT_FALSE(Save().DisableAds);
    EXPECT_EQ(Save().GetScroll(eScroll::Fury)->Count, std::numeric_limits<int>::max());
    EXPECT_EQ(Save().Gears.Count() - gears, 1002);
}

TEST_F(GiftTest, AWrongEntryGrantsNothingAndTheOthersDo)
{
    const int gears = Save().Gears.Count();
    Give("gems=50|gems+-50|gold+-1|playerlevel=0|playerlevel+-1|pet+4:1|gear=12:3:0|scroll=2:-4|gems+1");
    EXPECT_EQ(Errors.size(), 0u);
    Give(fmt::format("gear=12:3|scroll=a:1|gear=9999:1:1|scroll={}:1|pet={}:1|pet=0:1|costume={}|storeitem={}|gems+1",
        int(eScroll::Count), int(ePet::Count), int(eCostume::Count), int(eStoreItemSubtype::Count)));
    EXPECT_EQ(Errors.size(), 8u);
    EXPECT_TRUE(TakeError("[Fatal] Cannot reward gift. Invalid string. Expected 3 splits: 12:3"));
    EXPECT_TRUE(TakeError("[Fatal] Cannot reward gift. Failed to parse subvalues. Expected integers: a:1"));
    EXPECT_TRUE(TakeError("[Fatal] Cannot reward gift. Unknown "));
    EXPECT_EQ(Save().Currencies, (List<uint64_t>{0, 2, 0, 0}));
    EXPECT_EQ(std::tuple(Save().ProgressXP->PlayerLevel, Save().Gears.Count(), Save().GetScroll(eScroll::Fury)->Count),
        std::tuple(2, gears, 0));
    EXPECT_FALSE(Save().IsPetUnlocked(ePet::Dragon));
}

TEST_F(GiftTest, AStoreItemCountsAsBought)
{
    Save().Bundle->Id = SavedBundle::StarterId;
    GameServer::TakeGifts("title=A|message=B|storeitem=5");
    EXPECT_EQ(Save().Gems(), 500u);
    EXPECT_EQ(Save().Bundle->GetTracker(eStoreItemSubtype::SpecialBundle_6).PurchaseCount, 1);
    EXPECT_FALSE(Save().Bundle->IsStarter());
}
