/*
 * Guides the player through lessons with a ring, a hand and four shields that leave only the ring
 * open to taps, and controls which parts of the HUD can be seen and used. SetPointer shows or
 * hides the pointer, and PointAt fits it to a control. A tap on the ring hides the pointer before
 * the callback runs, and WaitForPointer lets a coroutine wait for that. The end of the file
 * measures how long the HUD has been alone on the screen.
 */
#include "Presentation/Screens/GameUI.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/UIElement.h"
#include "Presentation/Screens/eUIElement.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "UI/Run/UIHud.h"

constexpr float HandFPS = 12;
constexpr Vec2 Fingertip{-6.5f, 12}; // from the middle of the hand
constexpr float RingMargin = 3;      // around what it points at
constexpr float PlainRing = 40;      // around a bare point
constexpr float OnlyHudTime = 2;     // seconds of game time after which OnlyHudActive returns true

// The pointer

void GameUI::SetPointer(std::optional<Vec2> position, Action callback, bool showHand)
{
    // No position means that the pointer is to be hidden.
    IsPointerActive = position.has_value();
    pointerScreen = GetActiveElement();
    // Cleared so that the ring doesn't follow the target of an earlier call; PointAt sets its own
    // afterwards.
    pointerTarget = nullptr;
    RootRefs->PointerParent->Owner().SetActive(IsPointerActive);
    if (!position)
        return;
    // Makes the pointer the last child of the root, above the screens that were opened before.
    RootRefs->PointerParent->SetSiblingIndex(RootT->ChildCount());
    RootRefs->PointerButton->SetCallback([this, callback] { ClickedGuidePointer(callback); });
    RootRefs->PointerCircle->transform().SetSize({PlainRing, PlainRing});
    RootRefs->PointerCircle->SetPosition({*position, 0});
    PlacePointer();
    // The loop of an earlier pointer ends only after its next frame time. If the pointer comes
    // back before that, the same loop carries on, and a second one would fight over the sprite.
    if (IsPointerAnimating)
        return;
    RootRefs->PointerHand->Owner().SetActive(showHand);
    if (showHand)
        GameCode::Run(AnimatePointerCR());
}

void GameUI::PointAt(const Ref<Component>& target, Action callback)
{
    // The zero position only switches the pointer on. The target has to be set after this call,
    // which clears it, and then the ring is placed again.
    SetPointer(Vec2{}, std::move(callback));
    pointerTarget = Cast<RectTransform>(Ref<Transform>(&target->GetTransform()));
    PlacePointer();
}

// Places the ring just around the target, but always inside the window: nothing outside the ring can be tapped.
void GameUI::PlacePointer()
{
    RectTransform& ring = RootRefs->PointerCircle->transform();
    // A pointer at a bare point keeps the place and size that SetPointer gave it.
    if (pointerTarget) {
        const float scale = CanvasScale();
        const RectInfo part(*pointerTarget), picture = GetRootRect();
        const auto within = [&](Vec2 point) {
            return Vec2{std::clamp(point.x, picture.Min.x, picture.Max.x), std::clamp(point.y, picture.Min.y, picture.Max.y)}
            / scale;
        };
        // Rectangles are in screen units and sizes in canvas units, hence the scale. With scale 2,
        // a middle of (100, 50) and extents of (20, 10), the reach is (26, 16) and the ring runs
        // from (37, 17) to (63, 33) on the canvas. The middle is clamped first, so a target beyond
        // the edge still leaves part of a ring to tap.
        const Vec2 center = within(part.MidCenter) * scale, reach = part.Extents + Vec2{RingMargin, RingMargin} * scale;
        const Vec2 min = within(center - reach), max = within(center + reach);
        // Rounded outward, so that rounding can't cut into the target.
        const Vec2 from{std::floor(min.x), std::floor(min.y)}, to{std::ceil(max.x), std::ceil(max.y)};
        ring.SetSize(to - from);
        ring.SetPosition((from + to) * (scale / 2));
    }
    // The shields and the hand are laid out from the ring, so they come last.
    UpdatePointerShields();
    PlaceHand();
}

// Places the hand so that its finger touches the ring from below, or from above where the hand would reach out of the window.
void GameUI::PlaceHand()
{
    const float scale = CanvasScale();
    const RectInfo ring(RootRefs->PointerCircle->transform()), picture = GetRootRect();
    RectTransform& hand = RootRefs->PointerHand->transform();
    const Vec2 size = hand.Size(), middle = ring.MidCenter / scale;
    // True if the room below the ring is less than the height of the hand.
    const bool isAbove = ring.Min.y / scale < size.y;
    const float side = isAbove ? -1 : 1;
    // For a ring around (100, 100) with a half height of 20, the hand goes to (106.5, 68) before
    // rounding, which puts the fingertip at (100, 80), on the lower edge. Above the ring both
    // offsets change sign, to match the hand turned by 180 degrees. Near the sides the clamp keeps
    // the hand in the window, even if the finger then misses the middle.
    const float x = std::clamp(middle.x - side * Fingertip.x, size.x / 2, picture.Size.x / scale - size.x / 2);
    const float y = middle.y - side * (ring.Extents.y / scale + Fingertip.y);
    hand.SetLocalEulerZ(isAbove ? 180 : 0);
    // The position counts from the middle of the ring, so that middle is subtracted.
    hand.SetAnchoredPosition(Vec2{std::round(x), std::round(y)} - middle);
}

Routine GameUI::AnimatePointerCR()
{
    const Ref<ZintAnimClip> clip = GameCode::Game->EffectStorage->GetClipByName("GuideHand");
    if (!clip)
        co_return;
    IsPointerAnimating = true;
    // The loop has no end of its own and stops once the hand is no longer active, as when
    // SetPointer hides its parent. The native size isn't used, because PlaceHand relies on the
    // size the hand has.
    co_await PlayAnimationCR(RootRefs->PointerHand, clip, {.Fps = HandFPS, .UseNativeSize = false, .Loop = true});
    IsPointerAnimating = false;
}

void GameUI::ClickedGuidePointer(const Action& callback)
{
    const Action next = callback; // copied, because it may give the button another callback
    // Hidden first, so that the callback can already set the pointer for the next step.
    SetPointer({});
    if (next)
        next();
}

Routine GameUI::WaitForPointer()
{
    if (IsPointerActive)
        co_await Until([this] { return !IsPointerActive; });
}

// Covers everything but the circle with four shields at the edges of the screen.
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
    // The order is left, above, right, below. With a screen of 400 by 800 and a circle from (100,
    // 300) to (160, 360), the sizes are 100 x 800, 60 x 440, 240 x 800 and 60 x 300, which
    // together leave just the circle free.
    place(0, {circle.Min.x, root.Size.y}, {});
    place(1, {circle.Size.x, root.Size.y - circle.Max.y}, circle.MidCenter.x);
    place(2, {root.Size.x - circle.Max.x, root.Size.y}, root.Max.x);
    place(3, {circle.Size.x, circle.Min.y}, circle.MidCenter.x);
}

// Returns whether a lesson keeps the player from closing the screen. Lessons make such screens not interactable.
bool GameUI::IsHeldByLesson(const Ref<UIElement>& screen) const
{
    return GameCode::Game->Tips->IsActive() && !screen->IsInteractable();
}

// What may be used of the HUD

void GameUI::LockHud(Predicate lockCondition)
{
    // The condition is asked again and again by two separate tasks, so whatever it refers to must
    // live until it turns false. Only then is the HUD enabled again.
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
    // Turns the parts to skip into the parts to update; None therefore updates all. The values are
    // set before the HUD is shown, so it doesn't appear with old ones.
    Hud->UpdateValues(~ignorePortion & eHudPortion::All);
    ShowElement(eUIElement::Hud, true);
}

void GameUI::CheckHudButtons()
{
    // During the tutorial each of the three menu buttons appears once its tip has been seen, while
    // the shop stays hidden and the balances can't be tapped. Afterwards everything is available.
    const bool isTutorial = GameCode::Game->IsTutorial();
    const GameTips& tips = *GameCode::Game->Tips;
    const UIHudRefs& views = *Hud->Refs;
    views.PlayerMenuButton->Owner().SetActive(!isTutorial || tips.IsSeen(eTip::Abilities));
    views.PlayerBag1Button->Owner().SetActive(!isTutorial || tips.IsSeen(eTip::GearUpgrades));
    views.PlayerBag2Button->Owner().SetActive(!isTutorial || tips.IsSeen(eTip::Scrolls));
    views.ShopButton->Owner().SetActive(!isTutorial);
    RootRefs->Currency->Button->Interactable = !isTutorial;
}

// An empty callback hides the button.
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
    const bool isInLesson = IsPointerActive || GameCode::Game->Tips->IsActive();
    // Any screen, request, transition or lesson sets the time back to zero. After 1.9 seconds
    // alone, a screen that opens briefly makes the full two seconds start over.
    const bool isAlone = IsHudActive() && ShowRequests.empty() && !IsTransitionInProgress() && !isInLesson;
    onlyHudActiveTimer = isAlone ? onlyHudActiveTimer + dt : 0;
    onlyHudIsActive = onlyHudActiveTimer >= OnlyHudTime;
}
