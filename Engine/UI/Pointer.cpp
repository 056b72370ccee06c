#include "UI/Pointer.h"
#include "Render/Window.h"
#include "UI/CanvasWalk.h"
#include "UI/Controls.h"
#include "UI/Input.h"

static constexpr float DragDistance = 3; // layout units: a shorter way is a trembling finger
static constexpr float DoubleTapDistance = 12;

// What the pointer went down on.
static Ref<Selectable> pressed;
static Ref<ScrollView> around;
static Vec2 pressPoint;
static double pressTime = 0;                                          // real time
static std::vector<std::pair<Ref<const SceneObject>, double>> awoken; // groups whose controls began to take taps, and when
static bool isScrolling = false;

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

void PointerEvents::Awaken(const CanvasGroup& group)
{
    std::erase_if(awoken, [](const auto& entry) { return !entry.first || !IsRecent(entry.second); });
    awoken.emplace_back(&group.Owner(), Clock::RealTime());
}

// Returns whether the control began to take taps after the last press, and that press was recent and at the same place.
static bool HasJustAwoken(const Component& control, Vec2 screen)
{
    if (!IsRecent(pressTime) || Distance(screen, pressPoint) > DoubleTapDistance * float(Window::PixelScale()))
        return false;
    return std::ranges::any_of(awoken, [&](const auto& entry) {
        return entry.first && entry.second >= pressTime && control.GetTransform().IsBelow(entry.first->GetTransform());
    });
}

void PointerEvents::Press(Vec2 screen, const SceneObject* object)
{
    isScrolling = false;
    around = FindAbove<ScrollView>(object);
    pressed = FindAbove<Selectable>(object);
    if (!dynamic_cast<InputField*>(pressed.Get()))
        InputField::CloseAll();
    const bool isSecondHalf = pressed && HasJustAwoken(*pressed, screen);
    pressPoint = screen;
    if (!isSecondHalf)
        pressTime = Clock::RealTime();
    if (isSecondHalf || (pressed && !pressed->IsInteractable()))
        pressed = nullptr;
    if (!pressed)
        return;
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
    if (control->IsInteractable())
        Guarded([&] { control->OnRelease(screen, control == over); });
}
