#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/UIElement.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Presentation/Screens/eUIElement.h"
#include "UI/Run/UIHud.h"

constexpr float HandFPS = 12;
constexpr float OnlyHudTime = 2; // game time until the HUD counts as left alone

// The pointer

void GameUI::SetPointer(std::optional<Vec2> position, Action callback, bool showHand)
{
    IsPointerActive = position.has_value();
    RootRefs->PointerParent->Owner().SetActive(IsPointerActive);
    if (!position)
        return;
    RootRefs->PointerCircle->SetPosition({*position, 0});
    RootRefs->PointerParent->SetSiblingIndex(RootT->ChildCount());
    RootRefs->PointerButton->SetCallback([this, callback] { ClickedGuidePointer(callback); });
    UpdatePointerShields();
    TurnHand(position->y < GetRootRect().MidCenter.y);
    if (IsPointerAnimating)
        return;
    RootRefs->PointerHand->Owner().SetActive(showHand);
    if (showHand)
        GameCode::Run(AnimatePointerCR());
}

// At the lower edge it reaches down from above, to stay on the screen.
void GameUI::TurnHand(bool isAbove)
{
    RectTransform& hand = RootRefs->PointerHand->transform();
    if ((hand.LocalEulerZ() != 0) == isAbove)
        return;
    hand.SetLocalEulerZ(isAbove ? 180 : 0);
    hand.SetAnchoredPosition(-hand.AnchoredPosition());
}

Routine GameUI::AnimatePointerCR()
{
    const Ref<ZintAnimClip> clip = GameCode::Game->EffectStorage->GetClipByName("GuideHand");
    if (!clip)
        co_return;
    IsPointerAnimating = true;
    co_await PlayAnimationCR(RootRefs->PointerHand, clip, HandFPS, Color::White(), true, false, true);
    IsPointerAnimating = false;
}

void GameUI::ClickedGuidePointer(const Action& callback)
{
    const Action next = callback; // it may bind the button anew
    SetPointer({});
    if (next)
        next();
}

Routine GameUI::WaitForPointer()
{
    if (IsPointerActive)
        co_await Until([this] { return !IsPointerActive; });
}

// Everything but the circle, in four pieces that hang on the edges of the screen.
void GameUI::UpdatePointerShields()
{
    const float scale = CanvasScale();
    const RectInfo circle(RootRefs->PointerCircle->transform());
    const RectInfo root(*RootRT);
    const List<Ref<RectTransform>>& shields = RootRefs->PointerShields;
    const auto place = [&](int index, Vec2 size, std::optional<float> x) {
        RectTransform& shield = *shields[size_t(index)];
        shield.SetSize(size / scale);
        if (x)
            shield.SetPosition(Vec2{*x, shield.Position().y});
    };
    place(0, {circle.Min.x, root.Size.y}, {});
    place(1, {circle.Size.x, root.Size.y - circle.Max.y}, circle.MidCenter.x);
    place(2, {root.Size.x - circle.Max.x, root.Size.y}, root.Max.x);
    place(3, {circle.Size.x, circle.Min.y}, circle.MidCenter.x);
}

// What may be used of the HUD

void GameUI::LockHud(Predicate lockCondition)
{
    GameCode::RunWhile(lockCondition, [this] { Hud->DisableInteraction(); });
    GameCode::RunWhen([lockCondition] { return !lockCondition(); }, [this] { Hud->EnableInteraction(); });
}

void GameUI::EnableHud(bool enable)
{
    Hud->Refs->HeaderRT->Owner().SetActive(enable);
    Hud->Refs->FooterRT->Owner().SetActive(enable);
    RootRefs->Currency->Owner().SetActive(enable);
}

void GameUI::ShowHud()
{
    ShowHud(eHudPortion::None);
}

void GameUI::ShowHud(eHudPortion ignorePortion)
{
    Hud->UpdateValues(~ignorePortion & eHudPortion::All);
    ShowElement(eUIElement::Hud, true);
}

void GameUI::CheckHudButtons()
{
    const bool isTutorial = GameCode::Game->IsTutorial();
    const GameTips& tips = *GameCode::Game->Tips;
    const UIHudRefs& views = *Hud->Refs;
    views.PlayerMenuButton->Owner().SetActive(!isTutorial || tips.IsSeen(eTip::Abilities));
    views.PlayerBag1Button->Owner().SetActive(!isTutorial || tips.IsSeen(eTip::GearUpgrades));
    views.PlayerBag2Button->Owner().SetActive(!isTutorial || tips.IsSeen(eTip::Scrolls));
    views.ShopButton->Owner().SetActive(!isTutorial);
    RootRefs->Currency->Button->Interactable = !isTutorial;
}

void GameUI::SetSkip(Action callback)
{
    SkipIsVisible = bool(callback);
    RootRefs->SkipButton->Owner().SetActive(SkipIsVisible);
    if (callback)
        RootRefs->SkipButton->SetCallback(std::move(callback));
}

bool GameUI::IsHudActive() const
{
    return IsLastElementActive(eUIElement::Hud);
}

void GameUI::TickOnlyHudActive(float dt)
{
    const bool isAlone = IsHudActive() && ShowRequests.empty() && !IsTransitionInProgress();
    onlyHudActiveTimer = isAlone ? onlyHudActiveTimer + dt : 0;
    onlyHudIsActive = onlyHudActiveTimer >= OnlyHudTime;
}
