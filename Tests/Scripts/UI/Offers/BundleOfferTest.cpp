/*
 * Plays through the offers that sell or give something: the starter and tiered bundles, the
 * featured pet, a promotion and the game's own ad. The tests put the saved data into a chosen
 * state, bring about the moment at which an offer shows, then tap, buy or move the clock and
 * compare the save with what should have been paid. Much of it is about timing: taps that come
 * twice, during a cutscene or after an offer has run out must not open or pay anything twice.
 */
#include "Combat/Battle/GameBattle.h"
#include "Data/Defs/PetDef.h"
#include "Data/Defs/SlotItemDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Data/eRewardSource.h"
#include "Frame/Scheduling.h"
#include "Online/OnlineTest.h"
#include "Phone/Store.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UIBundlePanelRefs.h"
#include "Presentation/Views/UIBundleRefs.h"
#include "Presentation/Views/UIFeaturedSidekickRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "UI/Offers/UIBundle.h"
#include "UI/Offers/UIFeaturedSidekick.h"
#include "UI/Offers/UIGamePromo.h"
#include "UI/Offers/UIZintAd.h"

namespace {

class BundleOfferTest : public OnlineTest {
protected:
    // The store's prepared answer is static and outlives a test, so it is cleared here, or a later
    // test could buy without being asked.
    ~BundleOfferTest() { Store::AnswerWith({}); }

    static SavedBundle& Bundle() { return *Save().Bundle; }
    static void PastTheStarter(SavedData& data) { data.Bundle->KillSelf(); }
    static bool IsOnHud(eActionItem item) { return UI().PeekActionItem(item, SlotItemDef::Get(item)->SlotIndex); }
    // Raises the flag that asks for the popup and waits until the game has lowered it again, which
    // shows that the request was handled. The half second after that gives the window time to
    // open.
    static void PopupMoment()
    {
        Game().HoldBattle();
        GameBattle::REFRESH_AND_SHOW_BUNDLE_POPUP = true;
        EXPECT_TRUE(PlayUntil([] { return !GameBattle::REFRESH_AND_SHOW_BUNDLE_POPUP; }, 5));
        Play(0.5f);
    }
    static void SetPetLevel(ePet pet, int level)
    {
        // Unlocking comes first, because the next line needs the pet's entry in the save.
        Save().UnlockPet(pet);
        Save().GetPet(pet)->Level = level;
    }
    // The caller must name the class that belongs to the element type. The half second lets the
    // screen open before it is used.
    template <class T> static T& Open(eUIElement type, Ref<Object> content = nullptr)
    {
        UI().ShowElement(type, content);
        Play(0.5f);
        return Screen<T>(type);
    }
};

}

TEST_F(BundleOfferTest, TheTieredOfferPopsAtAGoodMomentAndEndsWithItsPets)
{
    Start({.Edit = PastTheStarter});
    Play(3);
    EXPECT_EQ(Bundle().State, eBundleState::Inactive);
    PopupMoment();
    EXPECT_TRUE(UI().IsLastElementActive(eUIElement::Bundle));
    PressBack();
    EXPECT_TRUE(PlayUntil([] { return IsOnHud(eActionItem::TieredBundle); }, 2));

    // With each pet at its highest level the offer has nothing left to raise, so it must go back
    // to waiting. Ten single frames are checked, so that an offer that returns for just one of
    // them is noticed too.
    for (int pet = 1; pet < int(ePet::Count); ++pet)
        SetPetLevel(ePet(pet), SavedPet::MaxLevel);
    for (int frame = 0; frame < 10; ++frame) {
        Loop::Step();
        EXPECT_EQ(Bundle().State, eBundleState::Waiting);
        EXPECT_FALSE(IsOnHud(eActionItem::TieredBundle));
    }
}

TEST_F(BundleOfferTest, AnOfferThatIsOverLeavesNeitherItsSlotNorItsWindow)
{
    Start({.Date = Situation::ChristmasDay(), .Edit = [](SavedData& data) {
               PastTheStarter(data);
               data.Bundle->Activate(true);
           }});
    Play(3);
    EXPECT_EQ(Bundle().State, eBundleState::Inactive) << "an event has a bundle of its own";
    EXPECT_FALSE(UI().ActionSlots[0]->Items.Has(int(eActionItem::TieredBundle)));

    Start({.Edit = [](SavedData& data) { data.Bundle->Activate(true); }});
    ASSERT_TRUE(PlayUntil([] { return IsOnHud(eActionItem::SpecialOffer); }, 1));
    // The tap falls into a cutscene and the offer's day ends before the scene does. The tap that
    // was held back must then not open a window for an offer that is over.
    Game().PushCutscene();
    UI().ClickedActionSlot(0);
    TrustedClock::Simulate(Situation::QuietDay().AddDays(1).UnixSeconds());
    Game().PopCutscene();
    Play(0.5f);
    EXPECT_FALSE(UI().GetActiveElement(eUIElement::SpecialOffer));
}

TEST_F(BundleOfferTest, TheStarterBundleGivesWayAfterItsDay)
{
    Start();
    Bundle().Id = SavedBundle::StarterId;
    Bundle().Activate(true);
    EXPECT_TRUE(PlayUntil([] { return IsOnHud(eActionItem::SpecialOffer); }, 1));
    EXPECT_TRUE(PlayUntil([] { return UI().Hud->Refs->BundleTimeBG->IsLive(); }, 1));
    TrustedClock::Simulate(Situation::QuietDay().AddDays(1).UnixSeconds());
    Play(0.1f);
    EXPECT_FALSE(IsOnHud(eActionItem::SpecialOffer));
    EXPECT_FALSE(UI().Hud->Refs->BundleTimeBG->IsLive()) << "its time left goes with it";
    // Popups wait for a free HUD, so whatever has opened or is queued is closed first. The limit
    // of ten keeps a screen that will not go from hanging the test.
    for (int screens = 0; screens < 10 && !(UI().IsHudActive() && UI().ShowRequests.empty()); ++screens) {
        PressBack(); // closes the welcome, and what follows it
        Play(1);
    }
    PopupMoment();
    EXPECT_FALSE(Bundle().IsStarter());
    EXPECT_TRUE(UI().IsLastElementActive(eUIElement::Bundle));
}

TEST_F(BundleOfferTest, ThreeEmptyPanelsNeverFlashByWhileTheStarterBundleIsOnOffer)
{
    const std::map<std::string, std::function<void()>> moments = {
        {"between two streets", [] { GameCode::Run(Game().HandleInterruptCR()); }},
        {"when it comes back",
            [] {
                // Puts the bundle in the state of one whose wait is over: both times are zero, and
                // it was found in no session that counts as the current one.
                Bundle().State = eBundleState::Waiting;
                Bundle().WaitTime_Unix = Bundle().ShowTime_Unix = 0;
                Bundle().Found_On_Session = -1;
                GameBattle::REFRESH_AND_SHOW_BUNDLE_POPUP = true;
            }},
    };
    for (const auto& [when, moment] : moments) {
        Start();
        Play(3);
        Save().SetStat(eStat::BossesKilled, 2);
        Bundle().Id = SavedBundle::StarterId;
        Bundle().Activate(true);
        moment();
        // PlayUntil must run out here: false means that the HUD stayed in front for the whole
        // second.
        EXPECT_FALSE(PlayUntil([] { return !UI().IsHudActive(); }, 1)) << when;
        EXPECT_TRUE(IsOnHud(eActionItem::SpecialOffer)) << when;
    }
}

TEST_F(BundleOfferTest, TheStarterBundleOpensOnceThoughItsSlotWasTappedThroughAScene)
{
    Start();
    Bundle().Id = SavedBundle::StarterId;
    Bundle().Activate(true);
    Play(1);
    Game().PushCutscene();
    for (int tap = 0; tap < 3; ++tap)
        Tap(UI().GetSlotUI(0)->Button);
    Game().PopCutscene();
    Play(1);
    ASSERT_TRUE(UI().IsLastElementActive(eUIElement::SpecialOffer));
    // One press must be enough to reach the HUD; a second window, queued by the other taps, would
    // still be in front.
    PressBack();
    Play(1);
    EXPECT_TRUE(UI().IsHudActive());
}

TEST_F(BundleOfferTest, ADoubleTapOnAPanelAsksOnceAndMovesItOnOnce)
{
    for (const bool isTaken : {true, false})
        for (int panel = 0; panel < SavedBundle::PanelCount; ++panel) {
            SCOPED_TRACE(fmt::format("panel {}, taken {}", panel, isTaken));
            Start({.Edit = PastTheStarter});
            PopupMoment();
            Play(1.6f);
            UIBundle& screen = Screen<UIBundle>(eUIElement::Bundle);
            // Read before the first tap, because the panel moves on to another item with it, while
            // the checks below are about the item that was bought.
            const StoreItemDef& item = *GameCode::Datas->GetStoreItem(screen.Items[size_t(panel)]);
            const Ref<UIZintButton> buy = screen.Refs()->PanelRefs[size_t(panel)]->BuyButton;
            // Takes the panel's index together with the count of one-time purchases, since a panel
            // may move on by either of them.
            const auto place
                = [&] { return std::pair(Bundle().PanelIndex(panel), Bundle().GetTracker(item.Subtype).OneTimePurchases); };
            const auto before = place();
            Tap(buy);
            const auto afterOneTap = place();
            // The panel moves on with the tap itself, before the store has its answer. A refusal
            // does not move it back, as the same value is expected at the end.
            EXPECT_NE(afterOneTap, before);
            Tap(buy);
            ASSERT_TRUE(Store::OpenQuestion()) << "the second tap is no answer";
            Store::Answer(isTaken);
            Loop::Step();
            if (isTaken)
                Tap(buy); // while the reward is about to be shown
            Play(0.5f);
            EXPECT_FALSE(Store::OpenQuestion());
            EXPECT_EQ(place(), afterOneTap);
            EXPECT_EQ(Bundle().GetTracker(item.Subtype).PurchaseCount, int(isTaken));
            EXPECT_EQ(Save().SpendTotal, isTaken ? item.PriceValue : 0);
        }
}

TEST_F(BundleOfferTest, APanelWalksRoundTheGroupsThatAreWorthShowing)
{
    Start();
    Play(0.2f);
    const List<Ref<BundleDefGroup>>& all = Server().Settings->StoreBundles->BundleList;
    const List<Ref<BundleDefGroup>> groups{all[0], all[1], all[2]};
    // A maximum of zero makes the middle group not worth showing, so the walk has to step over it.
    Bundle().GetTracker(all[1]->Item1->Type).PurchaseCountMax = 0;
    // From 0 the next would be 1, which is skipped, so 2 follows; from 2 it wraps round to 0. The
    // starts -1 and 17 lie outside the list and lead to 0. A lone group that can be shown follows
    // itself, and -1 means that there is none.
    for (const auto& [from, next] : {std::pair(-1, 0), {0, 2}, {1, 2}, {2, 0}, {17, 0}})
        EXPECT_EQ(Game().GetNextBundleIndex(from, groups, 0), next) << from;
    EXPECT_EQ(Game().GetNextBundleIndex(0, {all[0]}, 0), 0);
    EXPECT_EQ(Game().GetNextBundleIndex(0, {all[1]}, 0), -1);
    EXPECT_EQ(Game().GetNextBundleIndex(0, {}, 0), -1);
}

TEST_F(BundleOfferTest, TheLargeBundlePaysGoldBeyond32BitsAndForSurplusLevels)
{
    Start({.GearLevel = 1500, .Edit = PastTheStarter});
    PopupMoment();
    UIBundle& screen = Screen<UIBundle>(eUIElement::Bundle);
    const StoreItemDef& item = *GameCode::Datas->GetStoreItem(screen.Items[2]);
    const StoreReward& pet = *item.GetReward(eReward::Pet);
    const int levels = pet.SubValue;
    SetPetLevel(ePet(pet.Value), 95);
    const uint64_t gold = Game().GetRewardValueRaw(*item.GetReward(eReward::Gold)), before = Save().Gold();
    // Makes sure that the case is a real one: a reward that fits into 32 bits would pass even if
    // the sum were cut off.
    ASSERT_GT(gold, uint64_t(1) << 32);

    Store::AnswerWith(true);
    screen.ClickedBuyBundle(2);
    Play(0.2f);
    // Levels above 100 are paid out at 2500 gold each. With 10 levels in the bundle, 95 + 10 is
    // 105, so 5 are surplus and add 12500. The bundle must hold at least 5 levels, or the unsigned
    // term would wrap.
    EXPECT_EQ(Save().Gold() - before, gold + 2500 * uint64_t(95 + levels - 100));
    EXPECT_EQ(Save().GetPetLevel(ePet(pet.Value)), 100);
    EXPECT_EQ(pet.SubValue, levels); // the store's own data must not change
    EXPECT_NE(screen.Items[2], item.Subtype);
}

TEST_F(BundleOfferTest, TheFeaturedPetIsUnlockedRaisedOrMaxed)
{
    // Level before and after one purchase, where 0 stands for a pet not yet unlocked. The step
    // from 94 gives one level, the step from 95 gives five, and 100 stays as it is.
    const std::pair<int, int> levels[] = {{0, 1}, {94, 95}, {95, 100}, {100, 100}};
    for (const auto& [before, after] : levels) {
        Start({.Gems = 9000, .Settings = R"({"FeaturedPetSettings": {"PetRotation": [{"PetType": 1}], "FeaturedSales": []}})"});
        Play(0.2f);
        if (before > 0)
            SetPetLevel(ePet::Pup, before);
        UIFeaturedSidekick& screen = Open<UIFeaturedSidekick>(eUIElement::FeaturedSidekick);
        screen.BuyFeatured();
        screen.BuyFeatured(); // does nothing, because the new card covers the screen by now
        const PetDef& pup = *PetDef::Get(ePet::Pup);
        EXPECT_EQ(Save().GetPetLevel(ePet::Pup), after);
        // The two calls above may cost one price at most: the unlock price for a new pet, the
        // upgrade price for one that is raised, and nothing at the highest level.
        EXPECT_EQ(9000 - int(Save().Gems()), before == after ? 0 : before == 0 ? pup.UnlockGemPrice : pup.UpgradeGemPrice);
    }
}

TEST_F(BundleOfferTest, WithoutARotationNoPetIsSold)
{
    Start({.Gems = 9000, .Settings = R"({"FeaturedPetSettings": {"PetRotation": []}})"});
    Play(0.2f);
    Open<UIFeaturedSidekick>(eUIElement::FeaturedSidekick).BuyFeatured();
    EXPECT_EQ(Save().Gems(), 9000u);
}

TEST_F(BundleOfferTest, PromotionsPayOnce)
{
    Start();
    const Ref<UIGamePromoContent> content = New<UIGamePromoContent>();
    content->promo = New<GamePromoDef>();
    content->promo->FollowURL = "file:///etc/passwd"; // such a link is not opened
    content->saveData = &Save();
    // The same promotion is shown twice. Only the first click brings up the dialog, and the 50
    // gems checked below are paid once for both.
    for (int showing = 0; showing < 2; ++showing) {
        Open<UIGamePromo>(eUIElement::GamePromo, content).ClickedFollowButton();
        Play(0.6f);
        EXPECT_EQ(UI().IsLastElementActive(eUIElement::Dialog), showing == 0);
        UI().CloseActiveElement(eUIElement::Dialog);
        Play(0.6f);
    }
    EXPECT_EQ(Save().Gems(), 50u);

    Save().InternalAd->ShowCountLeft = 3;
    UIZintAd& ad = Open<UIZintAd>(eUIElement::ZintAd);
    // One showing is closed three times over, yet the count may fall only from 3 to 2.
    PressBack();
    ad.ClickedClose();
    ad.ClickedClose();
    EXPECT_EQ(Save().InternalAd->ShowCountLeft, 2);
    Play(0.5f);
    Open<UIZintAd>(eUIElement::ZintAd).ClickedGoStore();
    // The second click must pay nothing: the gems rise from 50 to 70 once, and the visit to the
    // store uses up the showings that were left.
    ad.ClickedGoStore();
    EXPECT_EQ(Save().Gems(), 70u);
    EXPECT_EQ(Save().InternalAd->ShowCountLeft, 0);
    EXPECT_TRUE(TakeError("[Echo] [Log] Is Interrupted=True"));
}
