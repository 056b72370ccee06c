#include "Presentation/Screens/GameUI.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/Economy/ChestInst.h"
#include "Game/Economy/Home.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Screens/RectInfo.h"
#include "Presentation/Screens/UIClickShield.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/UIElement.h"
#include "Presentation/Screens/UIShowRequest.h"
#include "Presentation/Views/UIRootRefs.h"
#include "UI/Dialogs/UIMessageBox.h"
#include "UI/Input.h"
#include "UI/Offers/UIAdOffer.h"
#include "UI/Run/UIHud.h"

// The stack. Screens lie below the root in the order in which they were shown, so that the last one is on top. The click shield
// is right under the highest screen that needs it.

// If a screen that pauses the game is still open, puts a new screen that does not pause it under that one, and returns true.
// If the new screen were on top, the player could not close the pausing one, and the game would stay paused for ever.
static bool PutUnderPause(GameUI& ui, UIElement& element)
{
    const auto pausing = std::ranges::find_if(ui.ActiveElements,
        [](const Ref<UIElement>& screen) { return screen->PausedGame && screen->State != eUIElementState::Closing; });
    if (element.Data->HasFlag(eUIFlags::PauseGame) || pausing == ui.ActiveElements.end())
        return false;
    const int place = std::min((*pausing)->T->SiblingIndex(), ui.ClickShield->T->SiblingIndex());
    element.T->SetSiblingIndex(element.T->SiblingIndex() < place ? place - 1 : place);
    ui.ActiveElements.insert(pausing, &element);
    return true;
}

Ref<UIElement> GameUI::ShowElement(eUIElement elementType, bool collapse, Ref<Object> content)
{
    const Ref<UIElement> element = LoadElement(elementType);
    if (collapse && element->IsLoaded() && element->IsClosed())
        CollapseElements(); // a closing screen may itself open the new one
    if (!element->IsLoaded() || !element->IsClosed()) {
        if (content != element->RawContent)
            UIContent::Discard(content);
        return element->IsLoaded() ? element : nullptr;
    }

    if (PutUnderPause(*this, *element)) {
        ShowElementInternal(*element, content);
        return element;
    }

    const bool hasShield = element->Data->HasClickShield();
    if (const Ref<UIElement> top = GetActiveElement()) {
        top->SetInteractable(false);
        int place = top->T->SiblingIndex() + 1;
        if (IsPointerActive) // the pointer belongs to the lower screen
            place = std::max(place, RootRefs->PointerParent->SiblingIndex() + 1);
        if (hasShield)
            ShowClickShield(place++);
        element->T->SetSiblingIndex(place);
    } else if (hasShield) {
        ShowClickShield(element->T->SiblingIndex() - 1);
    }
    if (Overlay)
        SetOverlayIndex();
    ShowElementInternal(*element, content);
    ActiveElements.push_back(element);
    return element;
}

void GameUI::ShowElementInternal(UIElement& element, const Ref<Object>& content)
{
    if (content != element.RawContent)
        UIContent::Discard(element.RawContent);
    element.Show();
    element.SetInteractable(false);
    Guarded([&] { element.SetContent(content); }); // guarded, so that a screen can still be closed if its content fails
    element.SetCallbacks();
    element.SetState(eUIElementState::Opening);
    element.StateTimer = element.BeginOpen();
}

void GameUI::ShowClickShield(int transformIndex)
{
    ClickShield->T->SetSiblingIndex(transformIndex);
    ClickShield->FadeIn();
}

void GameUI::ShowOverlay(eUIElement elementType, Ref<Object> content)
{
    if (IsOverlayActive(elementType))
        return;
    const Ref<UIElement> element = LoadElement(elementType);
    if (!element->IsClosed() || !element->IsLoaded())
        return;
    if (Overlay) {
        Overlay->Close();
        leavingOverlays.push_back(Overlay);
    }
    Overlay = element;
    SetOverlayIndex();
    ShowElementInternal(*element, content);
}

void GameUI::SetOverlayIndex()
{
    Overlay->T->SetSiblingIndex(RootT->ChildCount());
}

bool GameUI::RemoveElement(UIElement& element)
{
    if (Overlay == &element) {
        Overlay = nullptr;
        return false;
    }
    if (std::erase(leavingOverlays, &element))
        return false;
    std::erase(ActiveElements, &element);
    return true;
}

void GameUI::CollapseElements()
{
    for (int i = ActiveElements.Count() - 1; i >= 0; --i)
        ActiveElements[size_t(i)]->Close();
}

void GameUI::CloseLastElement()
{
    if (const Ref<UIElement> top = GetActiveElement())
        top->Close();
}

void GameUI::CloseActiveElement(eUIElement elementType)
{
    if (const Ref<UIElement> element = GetActiveElement(elementType))
        element->Close();
    else
        RemoveAllRequests(elementType);
}

Ref<UIElement> GameUI::GetActiveElement() const
{
    return ActiveElements.empty() ? nullptr : ActiveElements.back();
}

Ref<UIElement> GameUI::GetActiveElement(eUIElement type) const
{
    for (int i = ActiveElements.Count() - 1; i >= 0; --i)
        if (ActiveElements[size_t(i)]->Type() == type)
            return ActiveElements[size_t(i)];
    return nullptr;
}

bool GameUI::IsLastElementActive(eUIElement element) const
{
    const Ref<UIElement> top = GetActiveElement();
    return top && top->Type() == element;
}

bool GameUI::IsOverlayActive(eUIElement type) const
{
    return Overlay && Overlay->Type() == type;
}

bool GameUI::IsTransitionInProgress() const
{
    return std::ranges::any_of(ActiveElements, [](const Ref<UIElement>& element) { return element->IsInTransition(); });
}

// The frame

void GameUI::TickElements(float dt)
{
    tickedElements = ActiveElements;
    for (const Ref<UIElement>& element : tickedElements)
        if (ActiveElements.Has(element)) // another screen's tick may have removed it
            element->Tick(dt);
    tickedElements = leavingOverlays;
    if (Overlay)
        tickedElements.push_back(Overlay);
    for (const Ref<UIElement>& element : tickedElements) {
        element->Tick(dt);
        if (element != Overlay && element->IsOpened())
            element->Close(); // it was replaced while it was still opening
    }
}

void GameUI::TickEscape()
{
    const Ref<UIElement> top = GetActiveElement();
    if (!Input::BackPressed() || !top || (IsPointerActive && top == pointerScreen))
        return;
    if (top == Hud)
        ShowQuestion(GameCode::TOKEN("g_confirm"), GameCode::TOKEN("exit_message"), [] { GameCode::Game->GameQuit(); });
    else if (!top->Data->HasFlag(eUIFlags::IgnoreEscapeButton) && !IsHeldByLesson(top))
        top->OnEscape(eEscapeMethod::Button);
}

// Requests

void GameUI::RequestElement(eUIElement elementType, Ref<Object> content)
{
    const Ref<UIShowRequest> request = New<UIShowRequest>();
    request->ElementType = elementType;
    request->Content = content;
    ShowRequests.push_back(request);
}

template <class Condition> static void DropRequests(List<Ref<UIShowRequest>>& requests, Condition isDropped)
{
    std::erase_if(requests, [&](const Ref<UIShowRequest>& request) {
        if (!isDropped(*request))
            return false;
        if (request->IsPending()) // otherwise the content belongs to the screen
            UIContent::Discard(request->Content);
        Objects::Retire(*request);
        return true;
    });
}

void GameUI::RemoveAllRequests(eUIElement elementType)
{
    DropRequests(ShowRequests, [&](const UIShowRequest& request) { return request.ElementType == elementType; });
}

void GameUI::TickRequests()
{
    if (ShowRequests.empty() || !IsHudActive() || GameCode::Game->IsCutscene() || Home::AreRequestsHeld())
        return;
    DropRequests(ShowRequests,
        [](const UIShowRequest& request) { return request.IsPending() && request.IsOutdated && request.IsOutdated(); });
    const auto next = std::ranges::find_if(ShowRequests, [](const Ref<UIShowRequest>& request) { return request->IsPending(); });
    if (next == ShowRequests.end()) {
        DropRequests(ShowRequests, [](const UIShowRequest&) { return true; });
        return;
    }
    if (next != ShowRequests.begin() && !(*std::prev(next))->IsProcessed())
        return;
    const Ref<UIShowRequest> request = *next;
    if (!AllElements[size_t(request->ElementType)]->IsClosed())
        return; // the screen is still closing from the last time
    request->State = eUIRequestState::Processing;
    const Ref<UIElement> element = ShowElement(request->ElementType, request->Content);
    if (!element)
        request->State = eUIRequestState::Processed; // the screen has no template, and cannot open
    else
        element->RequestId = request->InstanceId();
}

// Screens with their content

static Ref<UIConfirmContent> MakeConfirm(const std::string& title, const std::string& message, GameUI::Action okay)
{
    const Ref<UIConfirmContent> content = New<UIConfirmContent>();
    content->Title = title;
    content->Message = message;
    content->OkayCallback = std::move(okay);
    return content;
}

void GameUI::ShowConfirm(const std::string& title, const std::string& message, Action okay)
{
    ShowMessage(eUIElement::Confirm, MakeConfirm(title, message, std::move(okay)));
}

void GameUI::RequestConfirm(const std::string& title, const std::string& message, Action okay)
{
    RequestElement(eUIElement::Confirm, MakeConfirm(title, message, std::move(okay)));
}

void GameUI::ShowQuestion(const std::string& title, const std::string& message, Action yes, Action no)
{
    const Ref<UIQuestionContent> content = New<UIQuestionContent>();
    content->Title = title;
    content->Message = message;
    content->YesCallback = std::move(yes);
    content->NoCallback = std::move(no);
    ShowMessage(eUIElement::Question, content);
}

void GameUI::ShowMessage(eUIElement boxType, const Ref<Object>& content)
{
    if (!Cast<UIMessageBox>(AllElements[size_t(boxType)])->KeepForLater(content))
        ShowElement(boxType, content);
}

Ref<UIElement> GameUI::ShowDialog(const List<std::string>& messages, float tapDelay, eCharacter guy)
{
    const Ref<UIDialogContent> content = New<UIDialogContent>();
    content->Messages = messages;
    content->Speaker = guy;
    content->TapDelay = tapDelay;
    return ShowElement(eUIElement::Dialog, content);
}

Ref<UIElement> GameUI::ShowRewards(Ref<ChestInst> chest, std::optional<std::string> title, const RewardsShow& show)
{
    const Ref<UIRewardsContent> content = New<UIRewardsContent>();
    content->Title = title ? *title : GameCode::GetChestName(chest->Type);
    content->Chest = chest;
    content->IsMastery = show.IsMastery;
    // Otherwise it waits for the rewards that are being revealed.
    if (show.ShowImmediate && !GetActiveElement(eUIElement::Rewards))
        return ShowElement(eUIElement::Rewards, content);
    RequestElement(eUIElement::Rewards, content);
    return nullptr;
}

Ref<UIElement> GameUI::ShowAdOffer(Ref<ChestInst> chest, eAdLocations sourceLocation, bool showImmediate)
{
    const Ref<UIElement> element = ShowElement(eUIElement::AdOffer, chest);
    if (const Ref<UIAdOffer> offer = Cast<UIAdOffer>(element)) {
        offer->ShowImmediate = showImmediate;
        offer->sourceLocation = sourceLocation;
    }
    GameCode::Game->Metrics->AdBox(*chest, eMetricType::AdBoxPresent, eMetricType::AdBoxRewardPresent);
    return element;
}

// For routines

static Routine WaitFor(GameUI::Predicate condition)
{
    if (!condition())
        co_await Until(condition);
}

Routine GameUI::WaitUntilHudIsActive()
{
    return WaitFor([this] { return IsHudActive(); });
}

Routine GameUI::WaitUntilElementIsActive(eUIElement element)
{
    return WaitFor([this, element] { return IsLastElementActive(element); });
}

Routine GameUI::WaitUntilNoElementIsActive()
{
    return WaitFor([this] { return ActiveElements.empty(); });
}
