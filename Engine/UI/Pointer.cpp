#include "UI/Pointer.h"
#include "Render/Window.h"
#include "UI/CanvasWalk.h"
#include "UI/Controls.h"
#include "UI/Input.h"

static constexpr float DragDistance = 3; // layout units: a shorter way is a trembling finger
static constexpr float DoubleTapDistance = 12;
static constexpr float TapsWander = 24; // layout units: by how much, while a player taps on
static constexpr double TimeToSee = 3;  // seconds, after which also a player who never stops has seen what has come up
static constexpr double Never = -100;   // real time, long before the start

// What the pointer went down on.
static Ref<Selectable> pressed;
static Ref<ScrollView> around;
static Vec2 pressPoint;
static double pressTime = Never; // real time
static int clickFrame = -1;      // the last frame in which he let go of a control
static bool isScrolling = false;

static double lastTap = Never;  // real time
static bool wasRefused = false; // the last press on a control
static double lastMiss = Never; // the last press beside all controls
static bool hasAsked = false;   // for what has begun to open or close last
static bool isAstray = false;   // the click that asked for it

static Ref<Selectable> hovered;
static Vec2 lastPoint;

static bool IsHit(const CanvasWalk& walk, const CanvasWalk::Item& item, Vec2 screen)
{
    if (!item.TakesPointer || (item.Clip >= 0 && !walk.Clips[size_t(item.Clip)].Contains(screen)))
        return false;
    const RectTransform& area = item.What->GetRect();
    return area.LocalRect().Contains(area.InverseTransformPoint(screen).XY());
}

void PointerEvents::RayCast(Vec2 screen, List<Ref<SceneObject>>& hits)
{
    hits.clear();
    const CanvasWalk& walk = CanvasWalk::Now();
    for (size_t i = walk.Items.size(); i-- > 0;)
        if (IsHit(walk, walk.Items[i], screen))
            hits.push_back(&walk.Items[i].What->Owner());
}

static const SceneObject* FrontMost(const CanvasWalk& walk, Vec2 screen)
{
    for (size_t i = walk.Items.size(); i-- > 0;)
        if (IsHit(walk, walk.Items[i], screen))
            return &walk.Items[i].What->Owner();
    return nullptr;
}

// Returns the nearest live component of that kind, on the object or above it.
template <class C> static C* FindAbove(const SceneObject* object)
{
    for (const Transform* at = object ? &object->GetTransform() : nullptr; at; at = at->Parent())
        for (Component* component : at->Owner().Components())
            if (C* found = dynamic_cast<C*>(component); found && found->IsLive())
                return found;
    return nullptr;
}

void PointerEvents::Update()
{
    const Vec2 screen = Input::PointerPosition();
    const bool hasMoved = std::exchange(lastPoint, screen) != screen;
    if (!hasMoved && Input::Scroll() == 0 && !Input::IsPointerDown() && !Input::PointerPressed() && !Input::PointerReleased())
        return; // nothing to do: this saves a walk over all canvases
    const SceneObject* under = FrontMost(CanvasWalk::Now(), screen);
    auto* control = FindAbove<Selectable>(under);
    Hover(control);
    if (Input::Scroll() != 0)
        if (auto* view = FindAbove<ScrollView>(under))
            view->Wheel(Input::Scroll());
    if (Input::PointerPressed())
        Press(screen, under);
    else if (Input::IsPointerDown() || Input::PointerReleased())
        Drag(screen);
    if (Input::PointerReleased())
        Release(screen, control);
}

void PointerEvents::Follow(const CanvasWalk& walk)
{
    Hover(FindAbove<Selectable>(FrontMost(walk, lastPoint)));
}

void PointerEvents::Hover(Selectable* control)
{
    if (hovered == control)
        return;
    if (hovered)
        hovered->isHovered = false;
    hovered = control;
    if (control)
        control->isHovered = true;
}

static bool IsRecent(double since)
{
    const double age = Clock::RealTime() - since;
    return age >= 0 && age < PointerEvents::DoubleTapSeconds;
}

void PointerEvents::Reset()
{
    lastTap = lastMiss = pressTime = Never;
}

void PointerEvents::NoteChange()
{
    hasAsked = clickFrame == Clock::Frame();
    isAstray = hasAsked && pressTime - lastMiss < Glance;
}

bool PointerEvents::HasAsked()
{
    return hasAsked;
}

bool PointerEvents::IsAstray()
{
    return isAstray;
}

void PointerEvents::Awaken(CanvasGroup& group, float glance, float glanceThere)
{
    group.AwokenAt = Clock::RealTime();
    group.Glance = glance;
    group.GlanceThere = glanceThere;
}

void PointerEvents::AwakenAsked(CanvasGroup& group, float glance)
{
    Awaken(group, glance);
    group.AwokenAt = lastTap;
}

static bool IsUnseen(const CanvasGroup& group)
{
    const double now = Clock::RealTime(), age = now - group.AwokenAt, pause = now - lastTap;
    if (age < TimeToSee && std::min(age, pause) < group.Glance)
        return true;
    const float way = Distance(Input::PointerPosition(), pressPoint) / float(Window::PixelScale());
    return age < 2 * group.GlanceThere && pause < group.GlanceThere && way < TapsWander;
}

bool PointerEvents::HasRefused(const CanvasGroup& group)
{
    return wasRefused && IsUnseen(group);
}

template <class Condition> static CanvasGroup* FindGroup(const Selectable& control, Condition isMeant)
{
    for (const Transform* above = &control.GetTransform(); above; above = above->Parent())
        if (CanvasGroup* group = above->Owner().Find<CanvasGroup>(); group && isMeant(*group))
            return group;
    return nullptr;
}

bool PointerEvents::WouldRefuse(const Selectable& control)
{
    return !control.IsHarmless && FindGroup(control, IsUnseen);
}

// Returns whether the control began to take taps after the last press, and that press was recent and at the same place.
static bool HasJustAwoken(const Selectable& control, Vec2 screen)
{
    if (!IsRecent(pressTime) || Distance(screen, pressPoint) > DoubleTapDistance * float(Window::PixelScale()))
        return false;
    return FindGroup(control, [](const CanvasGroup& group) { return group.AwokenAt >= pressTime; });
}

void PointerEvents::Press(Vec2 screen, const SceneObject* object)
{
    isScrolling = false;
    around = FindAbove<ScrollView>(object);
    pressed = FindAbove<Selectable>(object);
    if (!dynamic_cast<InputField*>(pressed.Get()))
        InputField::CloseAll();
    const bool isSecondHalf = pressed && HasJustAwoken(*pressed, screen);
    const bool isRefused = pressed && (isSecondHalf || !pressed->IsInteractable() || WouldRefuse(*pressed));
    if (pressed)
        wasRefused = isRefused;
    else
        lastMiss = Clock::RealTime();
    pressPoint = screen;
    if (!isSecondHalf)
        pressTime = Clock::RealTime();
    lastTap = Clock::RealTime();
    if (isRefused)
        pressed = nullptr;
    if (!pressed)
        return;
    if (CanvasGroup* group = FindGroup(*pressed, [](const CanvasGroup& above) { return above.Glance + above.GlanceThere > 0; }))
        group->Glance = group->GlanceThere = 0; // from now on the player knows it
    pressed->isPressed = true;
    Guarded([&] { pressed->OnPress(screen); });
}

void PointerEvents::Drag(Vec2 screen)
{
    if (pressed && pressed->TakesDrags()) {
        Guarded([&] { pressed->OnDrag(screen); });
        return;
    }
    if (!around)
        return;
    if (!isScrolling) {
        if (Distance(screen, pressPoint) < DragDistance * float(Window::PixelScale()) || around->Hidden() == Vec2{})
            return;
        // The finger moves the view now, so it will not click the control.
        isScrolling = true;
        if (pressed)
            std::exchange(pressed, nullptr)->isPressed = false;
        around->BeginDrag(pressPoint);
    }
    around->Drag(screen);
}

void PointerEvents::Release(Vec2 screen, const Selectable* over)
{
    if (std::exchange(isScrolling, false) && around)
        around->EndDrag();
    around = nullptr;
    Selectable* control = std::exchange(pressed, nullptr).Get();
    if (!control)
        return;
    control->isPressed = false;
    if (!control->IsInteractable())
        return;
    clickFrame = Clock::Frame();
    Guarded([&] { control->OnRelease(screen, control == over); });
}
