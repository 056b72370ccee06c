#include "Combat/Battle/GameBattle.h"
#include "Presentation/Screens/RectInfo.h"
#include "Presentation/Views/UIFeaturedSidekickRefs.h"
#include "Presentation/Views/UIGameOverRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIMasteryPurchaseRefs.h"
#include "Presentation/Views/UIQuestionRefs.h"
#include "Presentation/Views/UIScrollRefs.h"
#include "Presentation/Views/UIShopRefs.h"
#include "Scripts/Game/Scenes/SceneTest.h"
#include "UI/Parts/Shown.h"
#include "UI/Player/UIPlayerBag2.h"
#include "UI/Run/UIGameOver.h"
#include "UI/Shop/UIShop.h"

// A player who taps anywhere, presses the back key, minimises the window, wins and loses at any moment. Whenever he calms down,
// the fight must go on.
struct ImpatientPlayerTest : SceneTest {
    RandomSource chance{1};

    void Fidget()
    {
        const float roll = chance.Value();
        const Ref<UIElement> top = UI().GetActiveElement();
        // Taps there might quit the game or erase the save.
        if (top && (top->Type() == eUIElement::Question || top->Type() == eUIElement::Options)) {
            PressBack();
        } else if (roll < 0.55f) {
            Input::PressPointer(UI().GetRootRect().Size * Vec2{chance.Value(), chance.Value()});
            Input::ReleasePointer();
        } else if (roll < 0.7f) {
            PressBack();
        } else if (roll < 0.72f) {
            Loop::SetPaused(true);
            Loop::SetPaused(false);
        } else if (roll < 0.73f && Game().IsPlaying() && !Game().IsTimePaused()) {
            Kill(*Game().Player);
        } else if (Game().IsPlaying() && !Game().IsTimePaused()) {
            Win();
        }
        Play(0.05f + chance.Value() * 0.3f);
    }
    static void Win()
    {
        GameBattle& battle = *Game().Battle;
        battle.TriggerBOMB();
        if (Game().IsCutscene())
            return;
        for (const Ref<EnemyInst>& enemy : List<Ref<EnemyInst>>(battle.Enemies))
            if (!enemy->IsDead())
                Kill(*enemy);
        if (Game().IsSubway)
            Game().TrainDepart();
        else if (!battle.IsOnBOMBWave())
            battle.SetSpawnKills(std::max(battle.SpawnKills(), battle.SpawnTotal() - 1));
    }
    // Taps around one place for some seconds.
    void TapBlindly(Vec2 place, float pause, float seconds, Vec2 reach = {})
    {
        for (float second = 0; second < seconds - pause / 2; second += pause) {
            Input::PressPointer(place + reach * Vec2{chance.Range(-1.f, 1.f), chance.Range(-1.f, 1.f)});
            Play(0.05f);
            Input::ReleasePointer();
            Play(pause - 0.05f);
        }
    }
    // Taps on until the screen is there, and then for as long as he may overlook it.
    void TapPast(const std::function<bool()>& isThere, Vec2 place, float pause, Vec2 reach = {})
    {
        for (int tap = 0; tap < 100 && !isThere(); ++tap)
            TapBlindly(place, pause, pause, reach);
        EXPECT_TRUE(isThere());
        TapBlindly(place, pause, 2.5f, reach);
    }
    static Vec2 PlaceOf(const Ref<UIZintButton>& button)
    {
        return RectInfo(static_cast<RectTransform&>(button->transform())).MidCenter;
    }
    Vec2 PlaceOfPet()
    {
        Start({.Gems = 1000});
        UI().RequestElement(eUIElement::FeaturedSidekick);
        Play(2);
        return PlaceOf(Cast<UIFeaturedSidekickRefs>(UI().GetActiveElement()->RefsValue)->FeaturedBuyButton);
    }
    static UIShop& OpenShop(eShopTab tab)
    {
        UIShop& shop = *Cast<UIShop>(UI().ShowElement(eUIElement::Shop));
        shop.SelectTab(tab, true);
        Play(2);
        return shop;
    }
    static void Close(const UIElement& screen)
    {
        List<Ref<UIZintButton>> buttons;
        screen.T->Owner().FindAllBelow(buttons, false);
        for (const Ref<UIZintButton>& button : buttons)
            if (button->Owner().Name == "CloseButton")
                return Tap(button);
    }
    static bool CalmsDown()
    {
        const auto isFighting
            = [] { return Game().IsPlaying() && UI().IsHudActive() && UI().Hud->IsInteractable() && !Game().IsTimePaused(); };
        for (int round = 0; round < 40 && !TapOnUntil(isFighting, 3); ++round) {
            const Ref<UIElement> top = UI().GetActiveElement();
            if (!top || !top->IsInteractable() || UI().IsPointerActive || top == UI().Hud)
                continue;
            if (Game().Tips->IsActive() && top->Type() != eUIElement::Dialog)
                top->Close(); // as its close button does
            else
                PressBack();
        }
        return isFighting();
    }
};

TEST_F(ImpatientPlayerTest, IsNeverStuck)
{
    // Without --gtest_shuffle the seed is 0. With it, each run has another one.
    const int seed = GTEST_FLAG_GET(shuffle) ? testing::UnitTest::GetInstance()->random_seed() : 0;
    chance.Seed(uint32_t(seed));
    for (const int wave : {-1, 4, 13}) {
        if (wave < 0)
            StartNewPlayer();
        else
            Start({.Wave = wave, .GearLevel = 20, .Gold = 100'000, .Gems = 100, .AreTipsSeen = false});
        for (int fit = 0; fit < 4; ++fit) {
            for (int i = 0; i < 100; ++i)
                Fidget();
            ASSERT_TRUE(CalmsDown()) << "seed " << seed << ", wave " << wave << ", " << Game().CutscenePushCount
                                     << " scenes, tip " << int(Game().Tips->ActiveTipType.value_or(eTip::Count)) << ", "
                                     << UI().GetElementsLog();
        }
    }
}

// This player is rich, taps any button that he sees, mostly twice, and masters whenever he may.
TEST_F(ImpatientPlayerTest, IsNeverStuckInTheShop)
{
    const int seed = testing::UnitTest::GetInstance()->random_seed() * int(GTEST_FLAG_GET(shuffle));
    chance.Seed(uint32_t(seed));
    Store::AnswerWith(true);
    RewardedAds::AnswerWith(RewardedAds::Outcome::Watched);
    Start({.Level = eLevel::Park, .Wave = 2, .WavesCleared = 120, .GearLevel = 200, .Gems = 700, .MP = 20'000});
    for (int fit = 0; fit < 5; ++fit) {
        for (int i = 0; i < 20; ++i)
            Fidget();
        for (int i = 0; i < 80; ++i) {
            const Ref<UIElement> top = UI().GetActiveElement();
            List<Ref<UIZintButton>> buttons;
            if (top == UI().Hud)
                buttons = {UI().Hud->Refs->ShopButton};
            else if (top && top->Type() != eUIElement::Question && top->Type() != eUIElement::Options)
                top->T->Owner().FindAllBelow(buttons, false);
            if (buttons.empty()) {
                Fidget();
                continue;
            }
            const Ref<UIZintButton> button = buttons[size_t(chance.Value() * 0.999f * float(buttons.size()))];
            for (int tap = 0; tap < 2 && button; ++tap)
                Tap(button);
            Play(chance.Value() * 0.3f);
        }
        ASSERT_TRUE(CalmsDown()) << "seed " << seed << ", " << UI().GetElementsLog();
        if (Game().CanShowMasteryPanel() && !Game().IsSaveHeld)
            Game().DoMastery();
    }
    EXPECT_GT(Save().MasteryCount, 0);
}

// Screens that open by themselves come up under the pointer of a player who taps on, from the fight or through a row of rewards.
TEST_F(ImpatientPlayerTest, PressesNothingOnAScreenThatComesUpUnderHisTaps)
{
    const struct {
        eUIElement Type;
        const char* Button;
        float SlowestPause;
        std::function<void()> Open;
    } cases[] = {
        {eUIElement::FeaturedSidekick, "FeaturedBuyButton", 1, [] { UI().RequestElement(eUIElement::FeaturedSidekick); }},
        {eUIElement::GameOver, "SkipButton", 0.6f, [] { Kill(*Game().Player); }},
        {eUIElement::Question, "YesButton", 0.6f, [] { UI().ShowQuestion("", "", {}); }},
    };
    for (const auto& [type, name, slowestPause, open] : cases) {
        int clicks = 0;
        Ref<UIZintButton> button;
        const auto listen = [&] {
            List<Ref<UIZintButton>> buttons;
            if (!button && !Screen(type).IsClosed())
                Screen(type).T->Owner().FindAllBelow(buttons, true);
            for (const Ref<UIZintButton>& part : buttons) {
                part->OnClick.Add([&] { ++clicks; });
                if (part->Owner().Name == name)
                    button = part;
            }
            return bool(button);
        };
        Start({.Wave = 2, .Gems = 1000});
        open();
        ASSERT_TRUE(PlayUntil(listen));
        Play(2);
        const Vec2 place = PlaceOf(button);
        for (const float pause : {0.25f, slowestPause})
            for (const Vec2 reach : {Vec2{}, Vec2{50, 25}}) {
                SCOPED_TRACE(fmt::format("{}: a tap each {} s, {} pixels around", EnumName(type), pause, reach.x));
                Start({.Wave = 2, .Gems = 1000});
                TapBlindly(place, pause, 2, reach);
                open();
                TapPast(listen, place, pause, reach);
                EXPECT_EQ(std::exchange(clicks, 0), 0);
                if (!button)
                    continue;
                Play(1.5f);
                Tap(button);
                EXPECT_EQ(std::exchange(clicks, 0), 1) << "he has stopped, and looked";
            }
    }
}

TEST_F(ImpatientPlayerTest, BuysOnePackOfCardsByTappingThroughIt)
{
    for (const float pause : {0.25f, 0.6f, 1.f}) {
        SCOPED_TRACE(pause);
        Start({.Gems = 1000});
        const UIShop& shop = OpenShop(eShopTab::Pets);
        const Ref<UIZintButton> buy = shop.Refs()->CardBuyButton;
        TapBlindly(PlaceOf(buy), pause, 1.5f);
        TapPast([&] { return shop.IsInteractable(); }, PlaceOf(buy), pause);
        EXPECT_EQ(Save().Gems(), 700u);
        Play(1.5f);
        Tap(buy);
        EXPECT_EQ(Save().Gems(), 400u) << "he has stopped, and looked";
    }
}

TEST_F(ImpatientPlayerTest, BuysUpgradesAsQuicklyAsHeTaps)
{
    Start({.MP = 20'000});
    TapBlindly(PlaceOf(OpenShop(eShopTab::Mastery).GetMasteryUpgradeUI(eAttrib::ATK)->BuyButton), 0.1f, 1);
    EXPECT_EQ(Save().GetMasteryUpgradeCount(eAttrib::ATK), 10);
}

// He has fought until now, all over the street.
TEST_F(ImpatientPlayerTest, UsesAtOnceWhatHeHasOpenedHimself)
{
    Start({.Wave = 2, .Gems = 1000});
    UI().Hud->ShowFeaturedButton(ePet::Pup);
    const Vec2 street = UI().GetRootRect().Size;
    TapBlindly(street / 2, 0.25f, 3, street * Vec2{0.4f, 0.3f});
    Tap(UI().Hud->Refs->EventButton_2);
    Play(1.2f);
    ASSERT_TRUE(UI().IsLastElementActive(eUIElement::FeaturedSidekick));
    Tap(Cast<UIFeaturedSidekickRefs>(UI().GetActiveElement()->RefsValue)->CardBuyButton);
    EXPECT_EQ(Save().Gems(), 700u);
}

// He has closed one screen and fights on, when the next one comes up.
TEST_F(ImpatientPlayerTest, BuysNothingWhileHeFightsOn)
{
    const Vec2 place = PlaceOfPet();
    for (int round = 0; round < 10; ++round) {
        SCOPED_TRACE(round);
        Start({.Wave = 2, .Gems = 1000});
        TapBlindly(place, 0.5f, 2, {50, 25});
        Close(OpenShop(eShopTab::Pets));
        UI().RequestElement(eUIElement::FeaturedSidekick);
        Play(0.2f + 0.05f * float(round));
        const Vec2 otherSide = UI().GetRootRect().Size * Vec2{0.25f, 0.45f};
        TapBlindly(round % 2 == 0 ? place : otherSide, 0.5f, 1, {50, 25});
        TapBlindly(place, 0.5f, 1.5f, {50, 25});
        EXPECT_EQ(Save().Gems(), 1000u);
    }
}

// He has closed one screen, and is about to fight. The next one has stood there for a second at most.
TEST_F(ImpatientPlayerTest, BuysNothingByHisFirstBlow)
{
    const Vec2 place = PlaceOfPet();
    for (const float pause : {1.f, 1.3f, 1.6f}) {
        SCOPED_TRACE(pause);
        Start({.Wave = 2, .Gems = 1000});
        const UIShop& shop = OpenShop(eShopTab::Pets);
        UI().RequestElement(eUIElement::FeaturedSidekick);
        Close(shop);
        Play(pause);
        TapBlindly(place, 0.1f, 0.1f);
        EXPECT_EQ(Save().Gems(), 1000u);
        EXPECT_TRUE(Screen(eUIElement::FeaturedSidekick).IsOpened());
    }
}

// After days away, he taps one greeting after the other away: "Okay" lies below the middle.
TEST_F(ImpatientPlayerTest, BuysNothingWhereHeTapsGreetingsAway)
{
    Start({.Gems = 1000});
    UI().RequestElement(eUIElement::FeaturedSidekick);
    TapBlindly(UI().GetRootRect().Size * Vec2{0.5f, 0.2f}, 1, 8, {40, 10});
    EXPECT_EQ(Save().Gems(), 1000u);
    EXPECT_TRUE(Screen(eUIElement::FeaturedSidekick).IsOpened());
}

TEST_F(ImpatientPlayerTest, BuysNothingByABlowThatHitsAButton)
{
    const Vec2 place = PlaceOfPet();
    for (const float pause : {0.25f, 0.4f, 0.6f}) {
        SCOPED_TRACE(pause);
        Start({.Wave = 2, .Gems = 1000});
        UI().Hud->ShowFeaturedButton(ePet::Pup);
        TapBlindly(place, pause, 2, {50, 25});
        TapBlindly(PlaceOf(UI().Hud->Refs->EventButton_2), pause, pause);
        TapBlindly(place, pause, 2, {50, 25});
        EXPECT_EQ(Save().Gems(), 1000u);
        EXPECT_TRUE(Screen(eUIElement::FeaturedSidekick).IsOpened());
    }
}

// A blow has hit the scrolls' button in place of an enemy.
TEST_F(ImpatientPlayerTest, BuysNothingInAMenuThatHeHasOpenedByABlow)
{
    for (const float pause : {0.25f, 0.4f, 0.6f}) {
        SCOPED_TRACE(pause);
        Start({.Wave = 2, .Gems = 1000});
        const Vec2 street = UI().GetRootRect().Size * Vec2{0.9f, 0.4f};
        TapBlindly(street, pause, 2);
        const Vec2 icon = PlaceOf(UI().Hud->Refs->PlayerBag2Button);
        TapBlindly(icon, pause, pause);
        const UIPlayerBag2& bag = Screen<UIPlayerBag2>(eUIElement::PlayerBag2);
        const Vec2 price = PlaceOf(bag.GetScrollUI(bag.Scrolls[0])->BuyButton);
        TapBlindly(price, pause, 2);
        EXPECT_EQ(Save().Gems(), 1000u);
        TapBlindly(street, pause, pause);
        EXPECT_FALSE(bag.IsOpened()) << "a tap beside it leads back at once";

        Play(1);
        TapBlindly(icon, 0.8f, 0.8f);
        TapBlindly(price, 0.5f, 1);
        EXPECT_EQ(Save().Gems(), 980u) << "he has gone there to buy";
    }
}

// He has pressed the back key once too often, and fights on.
TEST_F(ImpatientPlayerTest, DoesNotCloseTheGameByABlow)
{
    Start({.Wave = 2});
    PressBack();
    Play(2);
    const Vec2 place = PlaceOf(Cast<UIQuestionRefs>(Screen(eUIElement::Question).RefsValue)->YesButton);
    for (const float pause : {0.25f, 0.6f}) {
        SCOPED_TRACE(pause);
        Start({.Wave = 2});
        TapBlindly(UI().GetRootRect().Size * Vec2{0.25f, 0.45f}, pause, 2, {50, 25});
        PressBack();
        TapBlindly(place, pause, 2.5f);
        EXPECT_TRUE(Screen(eUIElement::Question).IsOpened());
    }
}

struct KnockedOutPlayerTest : ImpatientPlayerTest {
    KnockedOutPlayerTest()
    {
        Store::AnswerWith(true);
        RewardedAds::AnswerWith(RewardedAds::Outcome::Watched);
    }
    static UIGameOver& Choice() { return Screen<UIGameOver>(eUIElement::GameOver); }
    static Vec2 PlaceOfRevive()
    {
        const UIGameOverRefs& views = *Choice().Refs();
        return PlaceOf(IsShown(views.AdButton) ? views.AdButton : views.ReviveButton);
    }
    // Fights until the buttons pop up. They light up a second later.
    void FightAndFall()
    {
        Start({.Wave = 2, .Gems = 1000});
        const Vec2 street = UI().GetRootRect().Size;
        const auto fight = [&] { TapBlindly(street * Vec2{0.5f, 0.3f}, 0.25f, 0.25f, street * Vec2{0.25f, 0.1f}); };
        for (int tap = 0; tap < 12; ++tap)
            fight();
        const auto isDead = [] {
            Game().Player->InvincibleTimer = 0;
            Kill(*Game().Player);
            return Game().Player->IsDead();
        };
        ASSERT_TRUE(PlayUntil(isDead, 5));
        for (int tap = 0; tap < 20 && !(Choice().IsOpened() && IsShown(Choice().Refs()->SkipButton)); ++tap)
            fight();
        ASSERT_TRUE(Choice().IsOpened());
    }
};

// He clicks as soon as the button pops up, which is a second too early, and then again and again.
TEST_F(KnockedOutPlayerTest, IsRevivedBeforeTheCountDownEnds)
{
    for (const float pause : {0.3f, 0.8f, 1.2f}) {
        SCOPED_TRACE(pause);
        FightAndFall();
        const Vec2 place = PlaceOfRevive();
        for (float second = 0; second < 5 && !Choice().HasClickedRevive; second += pause)
            TapBlindly(place, pause, pause);
        EXPECT_TRUE(Choice().HasClickedRevive);
    }
}

TEST_F(KnockedOutPlayerTest, IsRevivedByHisFirstClickOnTheLitButton)
{
    FightAndFall();
    ASSERT_TRUE(PlayUntil([] { return Choice().Refs()->SkipButton->Interactable; }, 2));
    Play(0.2f);
    TapBlindly(PlaceOfRevive(), 0.1f, 0.1f);
    EXPECT_TRUE(Choice().HasClickedRevive);
}

TEST_F(KnockedOutPlayerTest, IsRevivedAlthoughHeTapsOnDuringTheAd)
{
    RewardedAds::AnswerWith(RewardedAds::Outcome::Runs);
    FightAndFall();
    ASSERT_TRUE(PlayUntil([] { return Choice().Refs()->AdButton->Interactable; }, 2));
    const RectInfo button(static_cast<RectTransform&>(Choice().Refs()->AdButton->transform()));
    TapBlindly(button.BottomRight + Vec2{-10, 10}, 0.8f, float(RewardedAds::ShowSeconds) + 1);
    EXPECT_TRUE(Choice().HasClickedRevive);
}

TEST_F(ImpatientPlayerTest, ClosesOneScreenAfterTheOther)
{
    for (const eUIElement lower : {eUIElement::PlayerMenu, eUIElement::FeaturedSidekick}) {
        SCOPED_TRACE(EnumName(lower));
        Start({.Wave = 2, .PlayerLevel = 20});
        UI().ShowElement(lower);
        Play(2);
        const UIShop& shop = OpenShop(eShopTab::Pets);
        Close(shop);
        ASSERT_TRUE(PlayUntil([&] { return shop.IsClosed(); }));
        Play(0.2f);
        Close(Screen(lower));
        EXPECT_FALSE(Screen(lower).IsOpened());
    }
}
