#include "Frame/ZintResources.h"
#include "Presentation/Screens/RectInfo.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/UIShowRequest.h"
#include "Presentation/Views/UIConfirmRefs.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIPlayerBagRefs.h"
#include "Presentation/Views/UIQuestionRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Render/Window.h"
#include "ScreenTest.h"
#include "UI/Dialogs/UIConfirm.h"
#include "UI/Dialogs/UIQuestion.h"
#include "UI/Player/UIPlayerBag1.h"

using Stack = ScreenTest;

constexpr float Closing = 0.3f; // seconds, in which any box has closed

TEST_F(Stack, StartsWithTheHudAlone)
{
    ASSERT_TRUE(UI().IsHudActive());
    EXPECT_TRUE(UI().Hud->IsInteractable());
    EXPECT_FALSE(UI().ClickShield->IsActive());
    EXPECT_TRUE(Screen(eUIElement::Confirm).IsLoaded());
    EXPECT_TRUE(Screen(eUIElement::Confirm).IsClosed());
    for (int i = 0; i < UI().AllElements.Count(); ++i)
        EXPECT_EQ(int(UI().AllElements[size_t(i)]->Type()), i);
}

TEST_F(Stack, TheShieldStandsUnderTheHighestScreenThatWantsIt)
{
    UI().ShowConfirm("A", "a");
    Play(0.3f);
    UI().ShowQuestion("B", "b", {});
    const Ref<Transform> shield = UI().ClickShield->T;
    const Ref<Transform> confirm = Screen(eUIElement::Confirm).T;
    const Ref<Transform> question = Screen(eUIElement::Question).T;
    EXPECT_LT(PlaceOf(UI().Hud->T), PlaceOf(confirm));
    EXPECT_LT(PlaceOf(confirm), PlaceOf(shield));
    EXPECT_LT(PlaceOf(shield), PlaceOf(question));
    EXPECT_FALSE(Screen(eUIElement::Confirm).IsInteractable());

    Play(0.3f);
    Screen(eUIElement::Question).Close();
    EXPECT_EQ(PlaceOf(shield), PlaceOf(confirm) - 1);
    Play(Closing);
    EXPECT_EQ(UI().ClickShield->State, eFadeState::Visible);
    EXPECT_TRUE(Screen(eUIElement::Confirm).IsInteractable());

    Screen(eUIElement::Confirm).Close();
    Play(Closing);
    EXPECT_FALSE(UI().ClickShield->IsActive());
    EXPECT_TRUE(UI().Hud->IsInteractable());
}

// The lower screen closes first. The upper one must keep its shield.
TEST_F(Stack, AScreenThatClosesBelowTakesNothingAway)
{
    UI().ShowConfirm("A", "a");
    Play(0.3f);
    UI().ShowQuestion("B", "b", {});
    Play(0.3f);
    Screen(eUIElement::Confirm).Close();
    Play(Closing);
    EXPECT_EQ(UI().ClickShield->State, eFadeState::Visible);
    EXPECT_EQ(PlaceOf(UI().ClickShield->T), PlaceOf(Screen(eUIElement::Question).T) - 1);
    EXPECT_TRUE(Screen(eUIElement::Question).IsInteractable());
    EXPECT_EQ(UI().PauseCounter, 1);
}

TEST_F(Stack, TheGameStandsStillUntilTheLastPausingScreenHasClosed)
{
    GameInst& game = *GameCode::Game;
    UI().ShowConfirm("A", "a");
    Play(0.3f);
    UI().ShowQuestion("B", "b", {});
    Play(0.3f);
    game.SetGlobalTimeScale(0.5f); // has no effect while a screen pauses the game
    EXPECT_EQ(game.GetGlobalTimeScale(), 0);
    Screen(eUIElement::Question).Close();
    Play(Closing);
    EXPECT_EQ(game.GetGlobalTimeScale(), 0);
    Screen(eUIElement::Confirm).Close();
    Play(Closing);
    EXPECT_EQ(game.GetGlobalTimeScale(), 1);
    EXPECT_FALSE(game.GlobalScaleLock);
}

TEST_F(Stack, ABoxIsFullyThereOnceItIsOpen)
{
    UI().ShowConfirm("A", "a");
    EXPECT_EQ(Screen(eUIElement::Confirm).Alpha(), 0);
    EXPECT_FALSE(Screen(eUIElement::Confirm).IsInteractable());
    Play(0.15f);
    EXPECT_TRUE(Screen(eUIElement::Confirm).IsOpened());
    EXPECT_EQ(Screen(eUIElement::Confirm).Alpha(), 1);
    EXPECT_TRUE(Screen(eUIElement::Confirm).IsInteractable());
}

TEST_F(Stack, RequestsOpenOneAfterAnotherOnTheBareHud)
{
    UI().ShowQuestion("First", "", {});
    UI().RequestConfirm("Second", "");
    UI().RequestElement(eUIElement::Loading);
    Play(0.5f);
    EXPECT_TRUE(Screen(eUIElement::Confirm).IsClosed());

    Screen(eUIElement::Question).Close();
    Play(Closing + 0.2f);
    ASSERT_TRUE(Screen(eUIElement::Confirm).IsOpened());
    EXPECT_TRUE(Screen(eUIElement::Loading).IsClosed());

    Screen(eUIElement::Confirm).Close();
    Play(Closing + 0.3f);
    ASSERT_TRUE(Screen(eUIElement::Loading).IsOpened());
    Screen(eUIElement::Loading).Close();
    Play(0.5f);
    EXPECT_TRUE(UI().IsHudActive());
    EXPECT_TRUE(UI().ShowRequests.empty());
}

TEST_F(Stack, ARequestWithoutATemplateDoesNotHoldUpTheOthers)
{
    Screen(eUIElement::RateUs).Data->PrefabName = "PopupNobodyMade";
    UI().RequestElement(eUIElement::RateUs);
    UI().RequestConfirm("Next", "");
    Play(0.5f);
    EXPECT_TRUE(Screen(eUIElement::RateUs).IsClosed());
    EXPECT_TRUE(Screen(eUIElement::Confirm).IsOpened());
    ASSERT_FALSE(Errors.empty());
    EXPECT_NE(Errors.front().find("PopupNobodyMade"), std::string::npos);
    Errors.clear();
}

TEST_F(Stack, WhatIsOnlyRequestedIsTakenBackInsteadOfClosed)
{
    UI().ShowQuestion("", "", {});
    UI().RequestConfirm("", "");
    UI().CloseActiveElement(eUIElement::Confirm);
    EXPECT_TRUE(UI().ShowRequests.empty());
    UI().CloseActiveElement(eUIElement::Question); // the question is still opening, so it stays
    EXPECT_EQ(Screen(eUIElement::Question).State, eUIElementState::Opening);
}

TEST_F(Stack, AScreenThatIsMadeAnewComesBackInTheFrameOfItsEnd)
{
    UI().ShowElement(eUIElement::Loading);
    Play(0.5f);
    const Ref<Transform> before = Screen(eUIElement::Loading).T;
    Screen(eUIElement::Loading).SetState(eUIElementState::Closed);
    UI().ShowElement(eUIElement::Loading);
    EXPECT_NE(Screen(eUIElement::Loading).T, before);
    Play(0.5f);
    EXPECT_TRUE(Screen(eUIElement::Loading).IsOpened());
    EXPECT_FALSE(before);
}

TEST_F(Stack, AReplacedOverlayStillLetsTheGameGoOn)
{
    UI().ShowOverlay(eUIElement::Confirm);
    Play(0.3f);
    UI().ShowOverlay(eUIElement::Question);
    Play(0.3f);
    EXPECT_TRUE(Screen(eUIElement::Confirm).IsClosed());
    EXPECT_EQ(UI().PauseCounter, 1);
    EXPECT_TRUE(UI().IsHudActive()); // an overlay is not one of the stack
    UI().Overlay->Close();
    Play(0.3f);
    EXPECT_FALSE(UI().Overlay);
    EXPECT_EQ(GameCode::Game->GetGlobalTimeScale(), 1);
}

// The back key

TEST_F(Stack, TheBackKeyAsksBeforeItQuits)
{
    PressBack();
    EXPECT_TRUE(UI().IsLastElementActive(eUIElement::Question));
    Play(0.3f);
    PressBack(); // answers "no"
    Play(Closing);
    EXPECT_TRUE(UI().IsHudActive());
    EXPECT_TRUE(Loop::Step());
}

TEST_F(Stack, AScreenThatFailsWhileItIsFilledCanStillBeClosed)
{
    Cast<UIQuestion>(&Screen(eUIElement::Question))->Refs()->BodyText = nullptr;
    PressBack();
    EXPECT_EQ(std::exchange(Errors, {}).size(), 1u);
    Play(0.3f);
    PressBack();
    Play(Closing);
    EXPECT_TRUE(Screen(eUIElement::Question).IsClosed());
    EXPECT_TRUE(UI().Hud->IsInteractable());
}

TEST_F(Stack, ATapBesideABoxDoesNothing)
{
    UI().ShowConfirm("", "");
    Play(0.5f);
    UI().ClickShield->ClickedShield();
    EXPECT_TRUE(Screen(eUIElement::Confirm).IsOpened());
}

TEST_F(Stack, ATapBetweenTheTabsOfAMenuDoesNotCloseIt)
{
    for (const eUIElement type : {eUIElement::PlayerBag1, eUIElement::PlayerBag2, eUIElement::PlayerMenu, eUIElement::Shop}) {
        SCOPED_TRACE(EnumName(type));
        const UIElement& menu = *UI().ShowElement(type);
        Play(0.5f);
        const Ref<Transform> bar = menu.T->Find(type == eUIElement::Shop ? "Awning" : "Valance");
        Tap(bar, {2 - Cast<RectTransform>(bar)->Size().x / 2, 0}); // left of the first tab
        Play(0.5f);
        EXPECT_TRUE(menu.IsOpened());
        UI().CloseLastElement();
        Play(Closing);
    }
}

TEST_F(Stack, TheBackKeyClosesWhatLiesOverALessonButNotWhatTheLessonHolds)
{
    UI().ShowElement(eUIElement::PlayerBag1);
    Play(0.5f);
    UI().PointAt(Screen(eUIElement::PlayerBag1).T, {});
    PressBack();
    Play(0.5f);
    ASSERT_TRUE(Screen(eUIElement::PlayerBag1).IsOpened());

    UI().ShowElement(eUIElement::GemOffer);
    Play(0.5f);
    EXPECT_LT(PlaceOf(UI().RootRefs->PointerParent), PlaceOf(Screen(eUIElement::GemOffer).T)) << "it can be tapped, too";
    PressBack();
    Play(0.5f);
    EXPECT_TRUE(Screen(eUIElement::GemOffer).IsClosed());
    EXPECT_TRUE(UI().IsPointerActive);
}

// The balances

TEST_F(Stack, TheBalancesLieOverWhateverSellsAndTakeTapsThere)
{
    const Ref<UICurrencyRefs> balances = UI().RootRefs->Currency;
    balances->Button->Interactable = true; // as after the tutorial
    const auto isTappable = [&] { return UI().RaycastAtPoint(balances->GoldIcon->position().XY()) == &balances->Owner(); };
    const std::pair<eUIElement, bool> visits[] = {{eUIElement::Options, false}, {eUIElement::PlayerBag1, true},
        {eUIElement::WelcomeBack, false}, {eUIElement::PlayerBag2, true}, {eUIElement::Shop, true}, {eUIElement::AdOffer, false},
        {eUIElement::FeaturedSidekick, true}, {eUIElement::PlayerMenu, true}, {eUIElement::PlayerBag1, true}};
    for (const auto& [type, sells] : visits) {
        SCOPED_TRACE(EnumName(type));
        ASSERT_TRUE(isTappable()) << "on the street";
        UIElement& screen = *UI().ShowElement(type);
        Play(0.5f);
        EXPECT_EQ(PlaceOf(&balances->GetTransform()) > PlaceOf(screen.T), sells);
        EXPECT_EQ(isTappable(), sells);
        UI().ShowConfirm("", "");
        Play(0.5f);
        EXPECT_LT(PlaceOf(&balances->GetTransform()), PlaceOf(UI().ClickShield->T));
        EXPECT_FALSE(isTappable());
        UI().CloseLastElement();
        Play(0.5f);
        EXPECT_EQ(isTappable(), sells);
        screen.UIElement::Close();
        Play(0.5f);
    }
}

// Another shape of the window

TEST_F(Stack, WhatHangsOnAnEdgeAndTheGuideMoveWithTheWindow)
{
    const auto expectPlaces = [&](const Ref<Transform>& target) {
        const RectInfo ring(UI().RootRefs->PointerCircle->transform()), part(*Cast<RectTransform>(target));
        EXPECT_LT(Distance(ring.MidCenter, part.MidCenter), UI().CanvasScale() * 2);
        EXPECT_EQ(UI().RaycastAtPoint(part.MidCenter)->Name, "PointerButton");
        EXPECT_TRUE(UI().IsInputBlocked({1, 1}) && UI().IsInputBlocked(UI().GetRootRect().Max - Vec2{1, 1}));
        EXPECT_NEAR(RectInfo(*Screen(eUIElement::PlayerBag1).RT).Min.x, 0, UI().CanvasScale());
    };
    UI().ShowElement(eUIElement::PlayerBag1);
    Play(0.5f);
    const Ref<Transform> button = &Cast<UIPlayerBag1>(&Screen(eUIElement::PlayerBag1))->Refs()->CloseButton->GetTransform();
    UI().PointAt(button, {});
    for (const auto& [width, height] : {std::pair{3440, 1440}, {900, 700}, {1024, 768}, {600, 1000}, {1280, 720}}) {
        SCOPED_TRACE(fmt::format("{} x {}", width, height));
        Window::Resize(width, height);
        Play(0.1f);
        expectPlaces(button);
    }
}

TEST_F(Stack, TheSecondHalfOfADoubleTapDoesNotCloseWhatItHasOpened)
{
    const UIElement& menu = Screen(eUIElement::Options);
    for (const bool isQuick : {true, false}) {
        Tap(UI().Hud->Refs->OptionsButton);
        ASSERT_TRUE(PlayUntil([&] { return menu.IsOpened(); }, 0.3f));
        Play(isQuick ? 0 : 0.4f);
        Tap(UI().Hud->Refs->OptionsButton); // it lies beside the menu now
        EXPECT_EQ(menu.IsOpened(), isQuick);
        UI().CloseLastElement();
        Play(Closing);
    }
}

// Boxes

TEST_F(Stack, AnAnswerCountsOnce)
{
    int answers = 0;
    UI().ShowConfirm("", "", [&] { ++answers; });
    UIConfirm& box = *Cast<UIConfirm>(&Screen(eUIElement::Confirm));
    box.ClickedOkay(); // it is still opening, and could not close
    EXPECT_EQ(answers, 0);
    Play(0.3f);
    box.ClickedOkay();
    box.ClickedOkay();
    EXPECT_EQ(answers, 1);
}

TEST_F(Stack, WhatAnAnswerBringsUpIsShownAfterIt)
{
    UI().ShowConfirm("First", "", [] { UI().ShowConfirm("Second", ""); });
    Play(0.3f);
    UIConfirm& box = *Cast<UIConfirm>(&Screen(eUIElement::Confirm));
    box.ClickedOkay();
    Play(Closing + 0.3f);
    ASSERT_TRUE(box.IsOpened());
    EXPECT_EQ(Cast<UIConfirmRefs>(box.RefsValue)->TitleText->text(), "Second");

    int yes = 0;
    UI().ShowQuestion("First", "", [&] { UI().ShowQuestion("Second", "", [&] { ++yes; }); });
    Play(0.3f);
    UIQuestion& question = *Cast<UIQuestion>(&Screen(eUIElement::Question));
    question.ClickedYes();
    Play(Closing + 0.3f);
    question.ClickedYes();
    EXPECT_EQ(yes, 1);
}

// Opens, closes, requests and taps screens at random. In the end the street must be free again.
TEST_F(Stack, AnythingInAnyOrderEndsOnTheHud)
{
    Random::Shared().Seed(11);
    for (int step = 0; step < 4000; ++step) {
        const auto type = eUIElement(Random::Range(0, int(eUIElement::Count)));
        const bool isSafe = Game().Resources->GetPrefab(AB::ui, Screen(type).Data->PrefabName)
            && type != eUIElement::GameOver; // this screen needs its content
        switch (Random::Range(0, 8)) {
        case 0:
            if (isSafe)
                UI().ShowElement(type, Random::Range(0, 3) == 0);
            break;
        case 1:
            if (isSafe && type != eUIElement::Hud)
                UI().RequestElement(type);
            break;
        case 2:
            UI().CloseLastElement();
            break;
        case 3:
            UI().CloseActiveElement(type);
            break;
        case 4:
            UI().ShowConfirm("", "");
            break;
        case 5:
            Screen(eUIElement::Question).OnEscape(eEscapeMethod::Button);
            break;
        case 6:
            Input::PressPointer({Random::Range(0.f, 1280.f), Random::Range(0.f, 720.f)});
            break;
        case 7:
            Input::ReleasePointer();
            break;
        }
        Play(Random::Range(0.f, 0.12f));
    }
    Input::ReleasePointer();
    UI().ShowRequests.clear();
    const auto isAnyOpen = [] { return !UI().ActiveElements.empty() && !UI().IsHudActive(); }; // the HUD may be closed, too
    for (int i = 0; i < 10 || (i < 1000 && isAnyOpen()); ++i) {                                // messages wait for their turn
        if (!UI().IsHudActive())
            UI().CloseLastElement();
        Play(0.5f);
    }
    if (UI().ActiveElements.empty())
        UI().ShowHud();
    Play(0.5f);

    EXPECT_EQ(UI().ActiveElements.Count(), 1) << UI().GetStatusLog();
    EXPECT_TRUE(UI().IsHudActive());
    EXPECT_TRUE(UI().Hud->IsInteractable());
    EXPECT_EQ(UI().PauseCounter, 0);
    EXPECT_EQ(GameCode::Game->GetGlobalTimeScale(), 1);
    EXPECT_FALSE(UI().ClickShield->IsActive());
    EXPECT_FALSE(GameEngine::Instance->IsInterruptedByExternalApp());
    std::erase_if(
        Errors, [](const std::string& line) { return line.starts_with("[Echo] [Log] Is Interrupted="); }); // from the fake ad
}
