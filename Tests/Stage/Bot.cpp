// The bot finds the open screen, and handles the simple screens, which have no source file of their own.
#include "Bot.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Phone/RewardedAds.h"
#include "Phone/Store.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIFeaturedSidekickRefs.h"
#include "Presentation/Views/UIIntroRefs.h"
#include "Presentation/Views/UIMasteryPopupRefs.h"
#include "Presentation/Views/UIOptionsRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "UI/Events/UIEventWindow.h"
#include "UI/Parts/Shown.h"
#include "UI/Player/UIPlayerBag1.h"
#include "UI/Player/UIPlayerBag2.h"
#include "UI/Player/UIPlayerMenu.h"
#include "UI/Run/UIGameOver.h"
#include "UI/Run/UIHud.h"
#include "UI/Shop/UIShop.h"

constexpr Vec2 ReadingTime{0.5f, 1.1f}; // seconds before the first move on a screen
constexpr Vec2 BetweenButtons{0.2f, 0.35f};
constexpr int MostPurchases = 60;
constexpr int Patience = 1000; // moves on one screen, after which the bot gives up there

// The buttons that lead on from a screen, the best first. None of them costs anything.
constexpr std::string_view WaysOn[] = {"WatchAdButton", "NextButton", "ToEventButton", "LeaveEventButton", "NextStageButton",
    "ContinueButton", "OkayButton", "BodyButton", "GoButton", "NoButton", "NoThanksButton", "SkipButton", "CloseButton"};

void Bot::Tick(double second)
{
    now = second;
    hand.Tick(now);
    if (!GameCode::Game || !GameCode::UI || !GameCode::Game->Battle)
        return;
    Look();
    FollowProgress();
    if (hand.IsFree() && !RewardedAds::SecondsLeft())
        Act();
}

void Bot::Act()
{
    const GameUI& ui = *GameCode::UI;
    const Ref<UIElement> top = ui.Overlay && !ui.Overlay->IsClosed() ? ui.Overlay : ui.GetActiveElement();
    hand.Rest(ReadingTime);
    if (Store::OpenQuestion()) { // the bot buys nothing, but the taps of Abuse may have begun a purchase
        hand.PressBack();
    } else if (ui.IsPointerActive) {
        hand.Press(ui.RootRefs->PointerButton);
    } else if (top && top != ui.Hud) {
        Visit(*top);
    } else {
        openScreen = nullptr;
        PlayStreet();
    }
}

void Bot::Visit(UIElement& screen)
{
    if (std::exchange(openScreen, &screen) != &screen) {
        movesOnScreen = purchases = 0; // the bot "reads" a new screen before its first move
        return;
    }
    hand.Rest(BetweenButtons);
    lastVisit[screen.Type()] = now;
    if (!screen.IsOpened() || !screen.IsInteractable())
        return;
    if (++movesOnScreen == Patience)
        ++givenUp[EnumName(screen.Type())];
    if (movesOnScreen >= Patience || !UseScreen(screen))
        GoOn(screen);
}

static bool TapMarkedRegion(Hand& hand, const UIIntroRefs& views)
{
    for (size_t i = 0; i < views.RegionIcons.size(); ++i)
        if (IsShown(views.RegionIcons[i]))
            return hand.Press(views.RegionButtons[i]);
    return false;
}

bool Bot::UseScreen(UIElement& screen)
{
    if (const auto* bag = dynamic_cast<UIPlayerBag1*>(&screen))
        return UseGearBag(*bag);
    if (const auto* bag = dynamic_cast<UIPlayerBag2*>(&screen))
        return UseScrollBag(*bag);
    if (const auto* menu = dynamic_cast<UIPlayerMenu*>(&screen))
        return UsePlayerMenu(*menu);
    if (const auto* shop = dynamic_cast<UIShop*>(&screen))
        return UseShop(*shop);
    if (const auto* window = dynamic_cast<UIEventWindow*>(&screen))
        return UseEventWindow(*window);
    if (const auto* gameOver = dynamic_cast<UIGameOver*>(&screen))
        return UseGameOver(*gameOver);
    if (const Ref<UIIntroRefs> intro = Cast<UIIntroRefs>(screen.RefsValue))
        return TapMarkedRegion(hand, *intro);
    if (const Ref<UIMasteryPopupRefs> popup = Cast<UIMasteryPopupRefs>(screen.RefsValue))
        return WantsMastery() && hand.Press(popup->MasteryButton);
    if (const Ref<UIFeaturedSidekickRefs> offer = Cast<UIFeaturedSidekickRefs>(screen.RefsValue))
        return hand.PressOnce(offer->FeaturedBuyButton); // costs gems; if the player has too few, the game offers him some
    if (const Ref<UIOptionsRefs> options = Cast<UIOptionsRefs>(screen.RefsValue))
        return hand.PressOnce(options->LanguageButton) || hand.PressOnce(options->SupportButton)
            || hand.PressOnce(options->SyncButton);
    return false;
}

bool Bot::GoOn(const UIElement& screen)
{
    List<Ref<Button>> buttons;
    screen.T->Owner().FindAllBelow(buttons);
    for (const std::string_view name : WaysOn)
        for (const Ref<Button>& button : buttons)
            if (button->Owner().Name == name && hand.Press(button))
                return true;
    return false;
}

bool Bot::Buy(const Ref<Button>& button)
{
    const bool hasMoved = hand.Press(button);
    purchases += hand.IsDown();
    return hasMoved;
}

bool Bot::HasBoughtEnough() const
{
    return purchases >= MostPurchases;
}
