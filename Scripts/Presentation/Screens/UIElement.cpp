#include "Presentation/Screens/UIElement.h"
#include "Data/CurvesAsset.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Presentation/Controls/UIZintButton.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/PopJuice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/RectInfo.h"
#include "Presentation/Screens/UIClickShield.h"
#include "Presentation/Screens/UIShowRequest.h"
#include "Presentation/Views/BaseRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Canvas.h"
#include "UI/Pointer.h"
#include "UI/Run/UIHud.h"

constexpr float PopAmount = 0.1f;
constexpr float ShrunkScale = 0.25f;

Ref<UIHud> UIElement::Hud() const
{
    return GameCode::UI->Hud;
}

// Place and look

bool UIElement::IsInteractable() const
{
    return Group && Group->Interactable;
}

static void Awaken(const UIElement& screen)
{
    constexpr float glance = PointerEvents::Glance;
    CanvasGroup& group = *screen.Group;
    const bool isCostly = screen.Data->HasFlag(eUIFlags::Costly), mustBeSeen = screen.Data->HasFlag(eUIFlags::MustBeSeen);
    if (mustBeSeen && !PointerEvents::HasAsked())
        PointerEvents::Awaken(group, isCostly ? PointerEvents::LongGlance : glance);
    else if (mustBeSeen)
        PointerEvents::Awaken(group, isCostly ? glance : 0, glance); // a blow that went astray may have asked for it
    else if (isCostly && PointerEvents::IsAstray())
        PointerEvents::AwakenAsked(group, glance);
    else
        PointerEvents::Awaken(group);
}

void UIElement::SetInteractable(bool value)
{
    if (!Group)
        return;
    if (!value)
        PointerEvents::NoteChange();
    else if (!Group->Interactable)
        Awaken(*this);
    Group->Interactable = value;
    Group->BlocksPointer = value;
}

Vec3 UIElement::LocalPosition() const
{
    return T->LocalPosition();
}

void UIElement::SetLocalPosition(Vec3 value)
{
    T->SetLocalPosition(value);
}

Vec3 UIElement::Position() const
{
    return T->Position();
}

void UIElement::SetPosition(Vec3 value)
{
    T->SetPosition(value);
}

float UIElement::Scale() const
{
    return T->LocalScale().x;
}

void UIElement::SetScale(float value)
{
    T->SetLocalScale({value, value, value});
}

float UIElement::Alpha() const
{
    return Group->Alpha;
}

void UIElement::SetAlpha(float value)
{
    Group->Alpha = value;
}

void UIElement::SetHeight(float value)
{
    RT->SetSizeDelta({RT->SizeDelta().x, value});
    Size.y = value;
    Extents.y = value / 2;
}

void UIElement::Show()
{
    Canvas->SetEnabled(true);
}

void UIElement::Hide()
{
    Canvas->SetEnabled(false);
}

// The screen's objects

void UIElement::Load(const Ref<SceneObject>& object)
{
    loadedName = TemplateName();
    T = &object->GetTransform();
    RT = Cast<RectTransform>(T);
    RefsValue = object->Find<BaseRefs>();
    Group = object->Find<CanvasGroup>();
    Group->KeepsLook = true; // its buttons don't turn grey while the screen opens and closes
    Canvas = object->Find<::Canvas>();
    Size = RT->Size();
    Extents = Size / 2;
    RayCasters.clear();
    object->FindAllBelow(RayCasters, true);
    OnLoaded();
}

// Clears the references at once, because the screen may be shown again before its objects are destroyed, at the end of the frame.
void UIElement::Forget()
{
    GameCode::DestroyIt(T);
    T = nullptr;
    RT = nullptr;
    RefsValue = nullptr;
    Group = nullptr;
    Canvas = nullptr;
    RayCasters.clear();
}

void UIElement::OnLoaded()
{
    Hide();
    GameCode::UI->UpdateFonts(*T, eLanguage::English, GameCode::Game->SaveData->Language);
}

RoutineHandle UIElement::RunLocal(Routine routine)
{
    return RefsValue->Run(std::move(routine));
}

void UIElement::StopLocal(RoutineHandle routine)
{
    if (RefsValue)
        RefsValue->Stop(routine);
}

void UIElement::SetCloseButton(const Ref<UIZintButton>& button, eAudio clickSFX)
{
    button->SetCallback([this] { Close(); }).SetClickSFX(clickSFX);
    static_cast<RectTransform&>(button->transform()).SetSizeDelta({GameParams::CloseButtonSize, GameParams::CloseButtonSize});
}

void UIElement::DisableButtons(bool disable, bool visually)
{
    List<Ref<UIZintButton>> buttons;
    T->Owner().FindAllBelow(buttons, true);
    for (const Ref<UIZintButton>& button : buttons) {
        if (!disable)
            button->RestoreDisabledSprite();
        else if (!visually && button->DisabledLook) // clearing it twice would lose the look for good
            button->ClearDisabledSprite();
        button->Interactable = !disable;
    }
}

// Opening and closing

static std::pair<Vec2, Vec2> PointAndWayOut(const RectInfo& screen, eUIPosition position)
{
    switch (position) {
    case eUIPosition::TopLeft:
        return {screen.TopLeft, {-1, 1}};
    case eUIPosition::TopCenter:
        return {screen.TopCenter, {0, 1}};
    case eUIPosition::TopRight:
        return {screen.TopRight, {1, 1}};
    case eUIPosition::MidLeft:
        return {screen.MidLeft, {-1, 0}};
    case eUIPosition::MidCenter:
        return {screen.MidCenter, {0, 0}};
    case eUIPosition::MidRight:
        return {screen.MidRight, {1, 0}};
    case eUIPosition::BottomLeft:
        return {screen.BottomLeft, {-1, -1}};
    case eUIPosition::BottomCenter:
        return {screen.BottomCenter, {0, -1}};
    case eUIPosition::BottomRight:
        return {screen.BottomRight, {1, -1}};
    default:
        return {};
    }
}

Vec3 UIElement::GetUIPosition(const RectTransform& rect, const RectInfo& screenRect, eUIPosition position, bool isOut)
{
    const auto [point, wayOut] = PointAndWayOut(screenRect, position);
    const Vec2 direction = (isOut ? wayOut : wayOut * -1) + (rect.Pivot() - Vec2{0.5f, 0.5f}) * 2;
    const Vec2 extents = rect.Size() * (0.5f * GameCode::UI->CanvasScale());
    return {point + Vec2{direction.x * extents.x, direction.y * extents.y}, 0};
}

float UIElement::BeginOpen()
{
    GameCode::JuiceClearRecord(T);
    GameCode::JuiceClearRecord(Group);
    const RectInfo screenRect = GameCode::UI->GetRootRect();
    SetPosition(GetUIPosition(*RT, screenRect, Data->TPosOut, true));
    OriginalLocalPos = LocalPosition();

    const CurvesAsset& curves = *GameCode::Game->Curves;
    const float fade = std::max(Data->TFadeDuration.x, 0.f);
    SetAlpha(fade > 0 ? 0 : 1);
    if (fade > 0)
        GameCode::JuiceFadeItIn(Group, fade, eTime::Real);
    const float slide = std::max(Data->TSlideDuration.x, 0.f);
    if (slide > 0) {
        const Vec3 rest = GameCode::UI->RootT->InverseTransformPoint(GetUIPosition(*RT, screenRect, Data->TPosIn, false));
        GameCode::JuiceMoveItLocal(T, GameCode::ToPosition(rest.XY()), slide, eTime::Real, curves.transIn);
    }
    SetScale(1);
    const float pop = std::max(Data->TScaleDuration.x, 0.f);
    if (pop > 0)
        GameCode::JuicePopIt(T, PopAmount, 2 * pop, eTime::Real, curves.bulgeIn);
    return std::max({fade, slide, pop});
}

void UIElement::PlaceAgain()
{
    const auto toRoot = [](Vec3 point) { return GameCode::UI->RootT->InverseTransformPoint(point); };
    const RectInfo screenRect = GameCode::UI->GetRootRect();
    const Vec3 outside = toRoot(GetUIPosition(*RT, screenRect, Data->TPosOut, true));
    OriginalLocalPos = outside;
    if (State == eUIElementState::Closing)
        return; // the screen is nearly closed: it is not placed again
    const bool hasSlid = Data->TSlideDuration.x > 0;
    GameCode::JuiceClearRecord(T);
    SetScale(1);
    SetLocalPosition(hasSlid ? toRoot(GetUIPosition(*RT, screenRect, Data->TPosIn, false)) : outside);
}

float UIElement::BeginClose()
{
    GameCode::JuiceClearRecord(T);
    GameCode::JuiceClearRecord(Group);
    const CurvesAsset& curves = *GameCode::Game->Curves;
    const float fade = std::max(Data->TFadeDuration.y, 0.f);
    if (fade > 0)
        GameCode::JuiceFadeItOut(Group, fade, eTime::Real);
    const float slide = std::max(Data->TSlideDuration.y, 0.f);
    if (slide > 0)
        GameCode::JuiceMoveItLocal(T, GameCode::ToPosition(OriginalLocalPos.XY()), slide, eTime::Real, curves.transOut);
    const float shrink = std::max(Data->TScaleDuration.y, 0.f);
    if (shrink > 0)
        GameCode::JuiceScaleIt(T, 1, ShrunkScale, shrink, eTime::Real, curves.transOut);
    return std::max({fade, slide, shrink});
}

void UIElement::Close()
{
    if (!IsOpened())
        return;
    SetInteractable(false);
    SetState(eUIElementState::Closing);
    StateTimer = BeginClose();
    if (Data->HasClickShield() && GameCode::UI->ActiveElements.Has(this))
        HandDownShield();
}

// Moves the click shield under the highest screen that still needs it, or fades it out if there is none.
void UIElement::HandDownShield() const
{
    const List<Ref<UIElement>>& stack = GameCode::UI->ActiveElements;
    for (int i = stack.Count() - 1; i >= 0; --i) {
        const UIElement& screen = *stack[size_t(i)];
        if (screen.State == eUIElementState::Closing || !screen.Data->HasClickShield())
            continue;
        Transform& shield = *GameCode::UI->ClickShield->T;
        const int place = screen.T->SiblingIndex();
        shield.SetSiblingIndex(shield.SiblingIndex() < place ? place - 1 : place);
        return;
    }
    GameCode::UI->ClickShield->FadeOut();
}

void UIElement::SetState(eUIElementState newState)
{
    State = newState;
    StateTimer = 0;
    switch (newState) {
    case eUIElementState::Opening:
        if (int(Data->OpenSFX) > 0)
            GameCode::Game->Audio->Play(Data->OpenSFX);
        if (ShouldPauseGame())
            PauseGame();
        break;
    case eUIElementState::Closing:
        if (int(Data->CloseSFX) > 0)
            GameCode::Game->Audio->Play(Data->CloseSFX);
        break;
    case eUIElementState::Opened:
        // The fade is ticked separately, and may not be quite at its end.
        if (Data->TFadeDuration.x > 0)
            SetAlpha(1);
        GameCode::JuiceClearRecord(Group);
        break;
    case eUIElementState::Closed:
        OnClosed();
        break;
    }
}

void UIElement::PauseGame()
{
    PausedGame = true;
    if (GameCode::UI->PauseCounter++ > 0)
        return;
    GameCode::Game->SetGlobalTimeScale(0);
    GameCode::Game->GlobalScaleLock = true;
}

void UIElement::UnpauseGame()
{
    PausedGame = false;
    if (--GameCode::UI->PauseCounter > 0)
        return;
    GameCode::Game->GlobalScaleLock = false;
    GameCode::Game->SetGlobalTimeScale(1);
}

// A player taps rewards away one by one, and must not buy anything on this screen by tapping on: least of all more cards, which
// turn slowly. Any other cover he has closed himself, so that his next tap is meant. In the HUD the fight goes on at once.
static void ComeBack(UIElement& screen, eUIElement cover)
{
    if (screen.IsInteractable())
        return; // it has come up while the other one closed
    screen.SetInteractable(true);
    const bool hasCards = cover == eUIElement::CardRewards;
    if ((hasCards || cover == eUIElement::Rewards) && screen.Type() != eUIElement::Hud)
        PointerEvents::Awaken(*screen.Group, PointerEvents::Glance, hasCards ? PointerEvents::LongGlance : 0);
    else
        PointerEvents::Awaken(*screen.Group);
}

void UIElement::OnClosed()
{
    GameUI& ui = *GameCode::UI;
    const bool wasStacked = ui.RemoveElement(*this);
    if (Data->HasFlag(eUIFlags::SaveOnExit))
        GameCode::Game->SaveGame(false);
    if (PausedGame)
        UnpauseGame();
    const Ref<CanvasGroup> group = Group;
    if (Data->HasFlag(eUIFlags::DestroyOnClose))
        Forget();
    else
        Hide();
    if (const Ref<UIShowRequest> request = FindInstance<UIShowRequest>(RequestId))
        request->State = eUIRequestState::Processed;
    if (const Ref<UIElement> top = ui.GetActiveElement(); wasStacked && top && top->IsOpened())
        ComeBack(*top, Type());
    GameCode::JuiceClearRecord(group);
}

void UIElement::Tick(float dt)
{
    if (!IsInTransition())
        return;
    StateTimer -= dt;
    if (StateTimer > 0)
        return;
    if (State == eUIElementState::Closing) {
        SetState(eUIElementState::Closed);
        return;
    }
    // A screen that was covered by another one in the meantime stays locked until that one has closed.
    const GameUI& ui = *GameCode::UI;
    if (ui.GetActiveElement() == this || !ui.ActiveElements.Has(this))
        SetInteractable(true);
    SetState(eUIElementState::Opened);
}
