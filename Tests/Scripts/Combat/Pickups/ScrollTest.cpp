#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Defs/PickupDef.h"
#include "Data/Defs/ScrollDef.h"
#include "Game/Scenes/SceneTest.h"
#include "Game/Views/PickupRefs.h"
#include "Game/Views/SpawnableRefs.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIPickupRefs.h"
#include "Presentation/Views/UIPlayerBag2Refs.h"
#include "Presentation/Views/UIScrollRefs.h"
#include "Render/SpriteRenderer.h"
#include "Situation/Sparring.h"
#include "UI/Parts/Shown.h"
#include "UI/Player/UIPlayerBag2.h"
#include "UI/Run/UIGameOver.h"

namespace {

struct ScrollTest : SceneTest {
    static Ref<SavedScroll> Give(eScroll type, int count = 1)
    {
        Save().GetScroll(type)->Count = count;
        return Save().GetScroll(type);
    }
    static bool ShowsIconOf(const SavedScroll& scroll)
    {
        return IsShown(UI().Hud->Refs->StatusIcons[size_t(scroll.StatusIconIndex)]);
    }
    static UIPlayerBag2& OpenBag()
    {
        Play(0.5f);
        Tap(UI().Hud->Refs->PlayerBag2Button);
        UIPlayerBag2& bag = Screen<UIPlayerBag2>(eUIElement::PlayerBag2);
        EXPECT_TRUE(PlayUntil([&] { return bag.IsOpened(); }, 1));
        return bag;
    }
};

TEST_F(ScrollTest, AScrollWorksForItsTimeOfPlay)
{
    Start();
    Sparring::ClearStreet();
    const Ref<SavedScroll> fury = Give(eScroll::Fury, 2), gold = Give(eScroll::Gold);
    const float attack = Game().Player->GetDamage();
    EXPECT_TRUE(Game().UseScroll(fury) && Game().UseScroll(gold));
    EXPECT_FALSE(Game().CanUseScroll(fury)) << "one of a kind at a time";
    EXPECT_FALSE(Game().UseScroll(gold)) << "none left";
    EXPECT_GT(Game().Player->GetDamage(), attack);
    EXPECT_EQ(Save().GetStat(eStat::ScrollsUsed), 2);
    EXPECT_TRUE(ShowsIconOf(*fury) && ShowsIconOf(*gold) && fury->StatusIconIndex != gold->StatusIconIndex);
    const Ref<SpawnableRefs> first = ZintObject::FindInstance<SpawnableInst>(fury->FXId)->Refs;
    EXPECT_NE(first->R->FlipX(), ZintObject::FindInstance<SpawnableInst>(gold->FXId)->Refs->R->FlipX());

    Game().PushCutscene();
    Play(5);
    Game().PopCutscene();
    Play(29.5f);
    EXPECT_TRUE(first && fury->IsActive() && Game().Player->GetDamage() > attack);
    Play(1);
    EXPECT_FALSE(first || ShowsIconOf(*fury));
    EXPECT_EQ(Game().Player->GetDamage(), attack);
    EXPECT_TRUE(Game().CanUseScroll(fury));
}

TEST_F(ScrollTest, ARestartEndsOneThatWasSavedInACutscene)
{
    Start();
    Game().UseScroll(Give(eScroll::SpeedUp, 2));
    Game().PushCutscene();
    Game().SaveGame(false);
    StartAgain(Situation::QuietDay());
    EXPECT_TRUE(Game().CanUseScroll(Save().GetScroll(eScroll::SpeedUp)));
}

TEST_F(ScrollTest, RunningOnesOutlastADeathAndANewStreet)
{
    Start();
    Sparring::ClearStreet();
    PlayerInst& fighter = *Game().Player;
    const auto strengths = [&] {
        return std::array{fighter.GetDamage(), fighter.GetAttribValue(eAttrib::MoveSpeed), fighter.GetModifiedSpeed(1),
            fighter.GetAttribValue(eAttrib::AbilityCooldownMul), fighter.GetAttribValue(eAttrib::GoldRateOnline)};
    };
    const auto plain = strengths();
    const std::array types{eScroll::Fury, eScroll::Gold, eScroll::AbCooldown, eScroll::SpeedUp, eScroll::RegenHP};
    for (const eScroll type : types)
        Game().UseScroll(Give(type));
    const auto boosted = strengths();
    const auto expectRunning = [&] {
        ExpectPlaying();
        Sparring::ClearStreet();
        EXPECT_EQ(strengths(), boosted);
        for (const eScroll type : types) {
            const SavedScroll& scroll = *Save().GetScroll(type);
            EXPECT_TRUE(scroll.Timer->IsTicking() && ShowsIconOf(scroll));
            EXPECT_TRUE(ZintObject::FindInstance<SpawnableInst>(scroll.FXId)->Refs->IsLive());
        }
    };

    fighter.SetAttribValue(eAttrib::DodgeChance, -1);
    Kill(fighter);
    ASSERT_TRUE(TapOnUntil([] { return UI().IsLastElementActive(eUIElement::GameOver); }, 20));
    EXPECT_TRUE(fighter.IsDead()) << "the healing one waits, too";
    Screen<UIGameOver>(eUIElement::GameOver).HasClickedPlayAgain = true;
    expectRunning();
    Game().GotoLevel(eLevel::Park);
    fighter.RebuildAttribsCache();
    expectRunning();

    ASSERT_TRUE(PlayUntil([] { return Save().GetActiveScrollCount() == 0; }, 31));
    Play(0.1f);
    EXPECT_EQ(strengths(), plain);
}

TEST_F(ScrollTest, TheTeleportSetsHimDownInSightAfterALongWalk)
{
    Start({.GearLevel = 40});
    Sparring::ClearStreet();
    for (int step = 0; step < 300; ++step) {
        Game().Player->ModX(8);
        Loop::Step();
    }
    Game().UseScroll(Give(eScroll::Teleport));
    ASSERT_TRUE(PlayUntil([] { return Game().Player->T().LocalScale().x == 0; }));
    ASSERT_TRUE(PlayUntil([] { return Game().Player->T().LocalScale().x == 1; }));
    const Bounds body = Game().Player->BodyBounds();
    EXPECT_GT(body.Center.x - body.Extents.x, Game().Camera->Min.x);
    EXPECT_LT(body.Center.x + body.Extents.x, Game().Camera->Max.x);
    EXPECT_EQ(Game().Player->Position().y, Game().Level->GroundY);
}

TEST_F(ScrollTest, TheTeleportKeepsTheViewOnTheGround)
{
    Start({.GearLevel = 40});
    Sparring::ClearStreet();
    const float ground = Game().Camera->Min.y;
    for (int step = 0; step < 60; ++step) { // he will arrive one view's width from 0
        Game().Player->ModX(8);
        Loop::Step();
    }
    Game().UseScroll(Give(eScroll::Teleport));
    for (int frame = 0; frame < 400; ++frame) {
        Loop::Step();
        ASSERT_GE(Game().Camera->Min.y, ground);
    }
}

// The player meddles with the bag within the second that the scroll takes to unroll.
TEST_F(ScrollTest, TheTeleportGoesOnWhateverIsDoneToTheBag)
{
    const std::function<void(UIPlayerBag2&)> meddlings[] = {
        [](UIPlayerBag2&) { PressBack(); },
        [](UIPlayerBag2&) {
            PressBack();
            Play(0.3f);
            Tap(UI().Hud->Refs->PlayerBag2Button);
        },
        [](UIPlayerBag2& bag) { // taps twice on the button to buy one, without gems
            const Ref<UIScrollRefs> row = bag.GetScrollUI(Save().GetScroll(eScroll::Teleport));
            Tap(row->BuyButton);
            Tap(row->BuyButton);
            Play(2);
            if (UI().IsLastElementActive(eUIElement::GemOffer))
                PressBack();
        },
    };
    for (const auto& meddle : meddlings) {
        SCOPED_TRACE(&meddle - meddlings);
        Start({.GearLevel = 40, .Gems = 0});
        const Ref<SavedScroll> teleport = Give(eScroll::Teleport, 2);
        UIPlayerBag2& bag = OpenBag();
        if (!bag.GetScrollUI(teleport)) {
            bag.Refs()->ScrollsSV->SetPosition1D(1);
            Play(0.1f);
        }
        bag.ClickedScrollUse(bag.GetScrollUI(teleport));
        meddle(bag);
        ASSERT_TRUE(TapOnUntil([] { return Game().Battle->IsFightingBOMB() && Game().IsPlaying(); }, 30))
            << UI().GetElementsLog();
        ExpectPlaying();
        EXPECT_EQ(teleport->Count, 1);
    }
}

TEST_F(ScrollTest, TheTeleportClosesTheBagAndCallsTheNextBoss)
{
    Start({.GearLevel = 40, .Pet = ePet::Pup});
    const Ref<SavedScroll> teleport = Give(eScroll::Teleport, 2);
    UIPlayerBag2& bag = OpenBag();
    if (!bag.GetScrollUI(teleport)) {
        bag.Refs()->ScrollsSV->SetPosition1D(1);
        Play(0.1f);
    }
    bag.ClickedScrollUse(bag.GetScrollUI(teleport));
    bag.ClickedScrollUse(bag.GetScrollUI(teleport));
    ASSERT_TRUE(TapOnUntil([] { return Game().Battle->IsFightingBOMB() && Game().IsPlaying(); }, 30));
    ExpectPlaying();
    EXPECT_EQ(Game().Battle->WavesCleared(), Save().GetLevel().WaveIndex);
    EXPECT_EQ(Game().Player->T().LocalScale(), (Vec3{1, 1, 1}));
    EXPECT_FALSE(Game().Player->IsOffScreen());
    EXPECT_FALSE(Game().UseScroll(teleport));
    EXPECT_EQ(teleport->Count, 1) << "one that is refused is not spent";
}

TEST_F(ScrollTest, ATeleportIsOnlySpentOnAPlayerWhoArrives)
{
    const auto hasArrived = [] { return Game().Battle->IsOnBOMBWave(); };
    const auto takeOff = [&] {
        Start();
        const Ref<SavedScroll> teleport = Give(eScroll::Teleport);
        Game().SaveGame(false);
        Game().UseScroll(teleport);
        Play(1);
        Game().SaveGame(false); // as the bag does when it closes
    };
    takeOff();
    StartAgain(Situation::QuietDay());
    EXPECT_TRUE(hasArrived()) << "he quit on the way";
    EXPECT_EQ(Game().Battle->SpawnKills(), Game().Battle->SpawnTotal()) << "he can call the boss at once";
    EXPECT_EQ(Save().GetScroll(eScroll::Teleport)->Count, 0);

    takeOff();
    Game().BeforeQuit = nullptr;
    StartAgain(Situation::QuietDay());
    EXPECT_FALSE(hasArrived()) << "the game was killed on the way";
    EXPECT_EQ(Save().GetScroll(eScroll::Teleport)->Count, 1);

    takeOff();
    ASSERT_TRUE(PlayUntil(hasArrived, 5));
    Play(0.1f);
    Game().IsSaveHeld = true;
    StartAgain(Situation::QuietDay());
    EXPECT_TRUE(hasArrived()) << "the game was killed once he was there";
    EXPECT_EQ(Save().GetScroll(eScroll::Teleport)->Count, 0);
}

TEST_F(ScrollTest, TheBagSellsScrollsAndWaitsForTheLastToUnroll)
{
    Start({.Gems = 1000});
    UIPlayerBag2& bag = OpenBag();
    const Ref<SavedScroll> first = bag.Scrolls[0], second = bag.Scrolls[1];
    first->Count = second->Count = 0;
    bag.ClickedScrollUse(bag.GetScrollUI(first));
    EXPECT_FALSE(bag.IsOpeningScroll());
    for (const Ref<SavedScroll>& scroll : {first, second})
        Tap(bag.GetScrollUI(scroll)->BuyButton);
    EXPECT_EQ(Save().Gems(), uint64_t(1000 - first->Data()->BuyPrice - second->Data()->BuyPrice));

    Tap(bag.GetScrollUI(first)->UseButton);
    Play(0.5f);
    Tap(bag.GetScrollUI(second)->UseButton);
    bag.Close();
    Play(0.5f);
    EXPECT_TRUE(first->IsActive() && second->IsActive() && bag.IsOpeningScroll());
    Play(0.5f);
    EXPECT_FALSE(bag.IsOpeningScroll());
}

TEST_F(ScrollTest, DoubleTapsOpenOneScreenAndReadOneScroll)
{
    Start();
    Play(0.5f);
    const auto tapTwice = [](const Ref<Component>& button) {
        Tap(button);
        Tap(button);
        Play(0.6f);
    };
    const auto countOpen = [](eUIElement type) {
        return std::ranges::count_if(UI().ActiveElements, [=](const Ref<UIElement>& screen) { return screen->Type() == type; });
    };
    tapTwice(UI().Hud->Refs->PlayerBag2Button);
    ASSERT_EQ(countOpen(eUIElement::PlayerBag2), 1);
    UIPlayerBag2& bag = Screen<UIPlayerBag2>(eUIElement::PlayerBag2);
    const Ref<SavedScroll> scroll = Give(bag.Scrolls[0]->Type, 3);
    Play(0.1f);
    tapTwice(bag.GetScrollUI(scroll)->UseButton);
    EXPECT_EQ(scroll->Count, 2);
    tapTwice(bag.GetScrollUI(scroll)->BuyButton); // without gems
    EXPECT_EQ(countOpen(eUIElement::GemOffer), 1);
    EXPECT_EQ(scroll->Count, 2);
    PressBack();
    Play(0.6f);
    tapTwice(bag.Refs()->CloseButton);
    ExpectPlaying();
}

TEST_F(ScrollTest, TheBagRefillsOnlyWhatIsFoundAndUpToItsLimit)
{
    Start({.Gems = 1000});
    const Ref<SavedPickup> pepper = Save().GetPickup(ePickup::Pepper);
    pepper->IsFound = pepper->IsNew = true;
    Save().PickupUses = {ePickup::BaseballBat};
    UIPlayerBag2& bag = OpenBag();
    Tap(bag.Refs()->TabButtons[size_t(UIPlayerBag2::eTab::Pickups)]);
    ASSERT_EQ(bag.Pickups.size(), 3u);
    EXPECT_EQ(bag.Pickups[0], pepper);
    EXPECT_FALSE(pepper->IsNew);
    bag.ClickedPickupBuy(bag.GetPickupUI(bag.Pickups[1]));
    for (int i = 0; i < 12; ++i)
        bag.ClickedPickupBuy(bag.GetPickupUI(pepper));
    EXPECT_EQ(Save().GetPickupTotalUses(), 1 + 9 * 150);
    EXPECT_EQ(Save().NextPickup(), ePickup::BaseballBat);
    EXPECT_EQ(Save().Gems(), uint64_t(1000 - 9 * pepper->Data()->BuyPrice));
    EXPECT_TRUE(IsShown(bag.Refs()->PickupsDim));
}

TEST_F(ScrollTest, TheStreetIsWhiteAgainAfterAWeaponTakenInItsSlowMotion)
{
    Start();
    Sparring::ClearStreet();
    Game().SmoothSetColor({0.25f, 0.25f, 0.25f, 1}, 0.1f);
    Play(0.3f);
    Game().SpawnPickup(ePickup::BaseballBat, Vec3(Game().Player->Position()));
    Play(0.5f);
    Game().SmoothSetColor(Color::White(), 0.1f);
    ExpectPlaying();
    Play(0.5f);
    EXPECT_FALSE(Game().IsTinted());
}

}
