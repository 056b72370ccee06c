/*
 * Leads the player through the four pages of an event's welcome. ScreenCounter holds the page,
 * from 0 to 3. ClickedNext turns it and, on reaching the last page, swaps the next button for the
 * one that enters the event. That button marks the welcome as seen and asks for the teleport. If
 * the event ends meanwhile, Tick closes the screen.
 */
#include "UI/Events/UIEventWelcome.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIEventWelcomeRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Shown.h"
#include "UI/Pointer.h"

using GameCode::Game;
using GameCode::TOKEN;

constexpr int LastPage = 3; // from 0

// Texts count the events from 1, pictures from 0.
static Ref<Sprite> PictureOfEvent(std::string_view name, std::string_view suffix = {})
{
    // For event 2, the name "event_intro" with the suffix "_3" gives "event_intro_1_3".
    return GameCode::UI->GetSprite(fmt::format("{}_{}{}", name, int(Game->ActiveEvent()) - 1, suffix));
}

void UIEventWelcome::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    ScreenCounter = 0;
    // Without an active event there is no number to build the names from. The screen stays
    // unfilled, and Tick closes it.
    if (!Game->IsEventActive())
        return;
    const UIEventWelcomeRefs& views = *Refs();
    views.Owner().Find<UIZintImage>()->SetSprite(PictureOfEvent("event_panel"));
    views.EventTitleText->SetText(TOKEN(fmt::format("event_welcome_title_{}", int(Game->ActiveEvent()))));
    views.NextText->SetText(TOKEN("event_next_text"));
    views.EventFlair->SetSprite(PictureOfEvent("event_flair"));
    views.TokenAmountText->SetText("+" + GameCode::TEXT_K(Game->SaveData->SpecialEvent->WelcomeTokens));
    ShowPage();
    Game->Audio->Play(eAudio::UIScrollActivate);
}

void UIEventWelcome::ShowPage() const
{
    // Page names count from 1, so a ScreenCounter of 0 gives "_1".
    const std::string page = fmt::format("_{}", ScreenCounter + 1);
    Refs()->BodyText->SetText(TOKEN(fmt::format("event_welcome_body_{}{}", int(Game->ActiveEvent()), page)));
    Refs()->EventBanner->SetSprite(PictureOfEvent("event_intro", page));
}

void UIEventWelcome::SetCallbacks()
{
    Refs()->ToEventButton->SetCallback([this] { ClickedToEvent(); }).SetClickSFX(eAudio::UICollect2);
    Refs()->NextButton->SetCallback([this] { ClickedNext(); }).SetClickSFX(eAudio::UIClick_3);
}

void UIEventWelcome::Tick(float dt)
{
    UIElement::Tick(dt);
    if (!Game->IsEventActive())
        Close();
}

// The back key clicks the button that is shown, so it turns the pages as well and, on the last
// one, enters the event.
void UIEventWelcome::OnEscape(eEscapeMethod)
{
    (IsShown(Refs()->NextButton) ? Refs()->NextButton : Refs()->ToEventButton)->Click();
}

void UIEventWelcome::ClickedNext()
{
    // Keeps ScreenCounter at 3 or below, because there are no texts or pictures for further pages.
    if (ScreenCounter >= LastPage || !Game->IsEventActive())
        return;
    PointerEvents::Awaken(*Group); // the second half of a double tap must not turn the next page, nor collect
    ++ScreenCounter;
    ShowPage();
    if (ScreenCounter < LastPage)
        return;
    const UIEventWelcomeRefs& views = *Refs();
    SetShown(views.NextButton, false);
    SetShown(views.ToEventButton, true);
    views.ToEventCollectText->SetText(TOKEN("g_collect"));
    views.EnterEventText->Show(TOKEN("event_enter_text"));
    GameCode::JuiceFadeItRetro(views.EnterEventText, 0.5f, 1, 0.5f, eTime::Real);
}

// The welcome counts as seen only now. A player who leaves the game before this sees it again.
void UIEventWelcome::ClickedToEvent()
{
    // If the event is over or the screen is not fully open, it only closes: the welcome stays
    // unseen and no teleport is asked for.
    if (IsOpened() && Game->IsEventActive()) {
        Game->SaveData->SpecialEvent->HasSeenWelcome = true;
        Game->EventTeleportFlag = eEventTeleport::TeleportIn;
    }
    Close();
}
