#include "Presentation/Screens/GameUI.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/GameData.h"
#include "Data/LayerIDs.h"
#include "Data/Texts/Texts.h"
#include "Data/eAudio.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/FloatingTexts/HitStreakText.h"
#include "Presentation/Juice/FadeJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/MoveJuice.h"
#include "Presentation/Screens/RectInfo.h"
#include "Presentation/Screens/UIClickShield.h"
#include "Presentation/Screens/UIElement.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Input.h"
#include "UI/Pointer.h"
#include "UI/Run/UIHud.h"

constexpr int ActionSlotCount = 4;

constexpr float BannerAlpha = 0.75f;
constexpr float BannerFade = 0.2f;
constexpr float BannerSlowdown = 0.025f; // share of the normal speed, while the player reads the text

// Start-up

void GameUI::Initialize(Ref<Camera> mainCamera)
{
    onlyHudActiveTimer = 0;
    onlyHudIsActive = false;
    RenderCamera = mainCamera;
    InitRoot();
    InitUIElementsData();
    DefaultIcon = GetSpriteOrDefault("Default", Ref<Sprite>());
    for (const Ref<UIElement>& element : AllElements)
        if (element->Data->HasFlag(eUIFlags::Preload))
            LoadElement(element->Type());
    Hud = Cast<UIHud>(AllElements[size_t(eUIElement::Hud)]);
    OriginalMPColor = RootRefs->Currency->MasteryValue->color();
    HitText = New<HitStreakText>(Hud->Refs->TextHits);
    InitActionSlots();
    rootSize = GetRootRect().Size;
}

void GameUI::InitRoot()
{
    const Ref<SceneObject> root = GameCode::SpawnPrefab(AB::ui, "UIRoot", {});
    RootT = &root->GetTransform();
    RootRT = Cast<RectTransform>(RootT);
    RootRefs = root->Find<UIRootRefs>();
    UIZintLayout::GlobalCanvasScale = CanvasScale();
    ClickShield = New<UIClickShield>();
    ClickShield->Initialize(*RootRefs);
    RootRefs->FlashOverlay->Owner().SetActive(false);
    RootRefs->SkipButton->Owner().SetActive(false);
    RootRefs->PointerParent->Owner().SetActive(false);
    RootRefs->SpecialEventBG->Owner().SetActive(false);
    RootRefs->Currency->CG->Alpha = 0;
    RootRefs->Currency->Button->SetCallback([this] { ClickedCurrencyButton(); }).SetClickSFX(eAudio::UIClick_3);
}

void GameUI::InitActionSlots()
{
    GameCode::AllocateUIRefs(ActionSlots, Hud->Refs->ActionSlots, ActionSlotCount);
    Hud->Refs->SlotsLayout->PerformLayout();
    for (int i = 0; i < ActionSlots.Count(); ++i) {
        UIActionSlotRefs& slot = *ActionSlots[size_t(i)];
        slot.Items.clear();
        slot.Button->SetCallback([this, i] { ClickedActionSlot(i); });
        slot.Owner().SetActive(false);
    }
}

// The frame

void GameUI::Tick(float dtScaled, float dtUnscaled)
{
    TickShape();
    TickElements(dtUnscaled);
    TickRequests();
    const Ref<UIElement> top = GetActiveElement();
    SetCurrencyOverlay(top && top->Data->HasFlag(eUIFlags::Balances));
    ClickShield->Tick(dtUnscaled);
    HitText->Tick(dtScaled);
    if (SkipIsVisible)
        RootRefs->SkipButton->transform().SetSiblingIndex(RootT->ChildCount());
    TickEscape();
    TickOnlyHudActive(dtScaled);
}

// When the window has changed its shape, places the screens and the pointer again.
void GameUI::TickShape()
{
    UIZintLayout::GlobalCanvasScale = CanvasScale();
    if (const Vec2 size = GetRootRect().Size; std::exchange(rootSize, size) == size)
        return;
    for (const Ref<UIElement>& element : ActiveElements)
        element->PlaceAgain();
    if (Overlay)
        Overlay->PlaceAgain();
    if (IsPointerActive)
        PlacePointer();
}

// The screen's space

int GameUI::SortOrder() const
{
    return RootRefs->MainCanvas->SortingOrder;
}

float GameUI::CanvasScale() const
{
    return RootRefs ? RootRefs->MainCanvas->ScaleFactor() : 1;
}

RectInfo GameUI::GetRootRect() const
{
    return RectInfo(*RootRT);
}

bool GameUI::Contains(const Ref<Component>& target) const
{
    return target && target->Owner().Layer == LayerIDs::UI;
}

bool GameUI::Contains(const Ref<SceneObject>& target) const
{
    return target && target->Layer == LayerIDs::UI;
}

bool GameUI::IsInputBlocked(Vec2 point) const
{
    return bool(RaycastAtPoint(point));
}

Ref<SceneObject> GameUI::RaycastAtPoint(Vec2 point) const
{
    static List<Ref<SceneObject>> hits; // static, to keep its memory: this runs at every tap
    hits.clear();
    PointerEvents::RayCast(point, hits);
    return hits.empty() ? nullptr : hits.front();
}

Ref<SceneObject> GameUI::RaycastAtPointer() const
{
    return RaycastAtPoint(Input::PointerPosition());
}

// What several screens do

bool GameUI::TickTapToContinue(float dt, float& tapTimer, const Ref<UIZintText>& timeLabel, const Action& onFinished)
{
    const int secondsLeft = std::max(Truncate(tapTimer), 0);
    const bool isNew = secondsLeft != LastAutoTapIntger;
    if (isNew && timeLabel)
        timeLabel->SetText(GameCode::TOKEN("gameover_tap_continue", secondsLeft));
    LastAutoTapIntger = secondsLeft;
    if (tapTimer > 0) {
        tapTimer -= dt;
        if (tapTimer <= 0 && onFinished)
            onFinished();
    }
    return isNew;
}

void GameUI::ShowSpecialEvent(const std::string& text, bool globalScale, float duration)
{
    if (GameCode::JuiceExists(&RootRefs->SpecialEventText->transform(), eJuiceType::Move))
        RootRefs->SpecialEventText->SetText(text); // a banner is running already: it shows the new text
    else
        GameCode::Run(ShowSpecialEventCR(text, globalScale, duration));
}

Routine GameUI::ShowSpecialEventCR(std::string text, bool globalScale, float duration)
{
    const Ref<UIZintText> label = RootRefs->SpecialEventText;
    const Ref<UIZintImage> background = RootRefs->SpecialEventBG;
    const float width = background->transform().Size().x;
    label->SetLocalPosition({-width, label->localPosition().y, label->localPosition().z});
    label->SetText(text);
    background->Owner().SetActive(true);
    GameCode::JuiceClearRecord(background); // it may still be fading out
    co_await GameCode::Wait(GameCode::JuiceFadeIt(background, 0, BannerAlpha, BannerFade), 0.5f);

    const Ref<MoveJuice> move = GameCode::JuiceMoveItLocal(
        &label->transform(), GameCode::ToPositionX(width), duration, eTime::Game, GameCode::Game->Curves->sideScreenSlide);
    if (!move)
        co_return; // another banner has begun in the meantime
    const auto setSpeed = [&](float globalSpeed, float factor) {
        if (globalScale)
            GameCode::Game->SetGlobalTimeScale(globalSpeed);
        else if (move)
            move->Speed *= factor;
    };
    co_await GameCode::Wait(move, 0.17f);
    setSpeed(BannerSlowdown, BannerSlowdown);
    co_await GameCode::Wait(move, 0.4f);
    setSpeed(1, 1 / BannerSlowdown);
    co_await GameCode::Wait(move);
    GameCode::JuiceFadeItOut(background, BannerFade, eTime::Game, {}, eCallback::HideTarget);
}

void GameUI::CheckEventUI()
{
    const GameInst& game = *GameCode::Game;
    SavedSpecialEvent& event = *game.SaveData->SpecialEvent;
    if (!game.IsEventActive() || game.IsTutorial() || event.FlowState <= SavedSpecialEvent::BeforeWelcome)
        return;
    Hud->ShowEventButton(event.Type);
    Hud->Refs->EventGlow_1->Owner().SetActive(!game.IsInsideEvent());
    const bool needsWelcome = !event.HasSeenWelcome && event.EnterCount == 0 && event.TimeLeft > 0;
    if (!needsWelcome || GetActiveElement(eUIElement::EventWelcome))
        return;
    RemoveAllRequests(eUIElement::EventWelcome); // one request is enough
    RequestElement(eUIElement::EventWelcome);
}

std::string GameUI::GetElementsLog() const
{
    std::string log = "Active Elements:\n";
    for (int i = 0; i < ActiveElements.Count(); ++i)
        log += fmt::format("  {}-{}\n", i + 1, ActiveElements[size_t(i)]->ToString());
    return log;
}

std::string GameUI::GetStatusLog() const
{
    std::string log = GetElementsLog() + "Loaded:\n";
    for (const Ref<UIElement>& element : AllElements)
        if (element->IsLoaded())
            log += "-" + element->ToString() + "\n";
    return log;
}
