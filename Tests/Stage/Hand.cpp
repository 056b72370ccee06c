#include "Hand.h"
#include "Presentation/Screens/RectInfo.h"
#include "Render/Window.h"
#include "UI/Controls.h"
#include "UI/Input.h"
#include "UI/Pointer.h"

constexpr float PressTime = 0.07f;
constexpr float WheelStep = 24; // layout units
constexpr Vec2 SpotsOfAButton[] = {{0.5f, 0.5f}, {0.15f, 0.15f}, {0.85f, 0.85f}, {0.85f, 0.15f}, {0.15f, 0.85f}};

template <class C> static const C* FindAbove(const Transform& start)
{
    for (const Transform* at = &start; at; at = at->Parent())
        if (const C* found = at->Owner().Find<C>())
            return found;
    return nullptr;
}

static RectInfo AreaOf(const Component& part)
{
    return RectInfo(static_cast<const RectTransform&>(part.GetTransform()));
}

// Returns a place where a tap reaches this control, and nothing that lies over it.
template <class C> static std::optional<Vec2> FindFreeSpot(const C& control)
{
    const RectInfo area = AreaOf(control);
    List<Ref<SceneObject>> hits;
    for (const Vec2 share : SpotsOfAButton) {
        const Vec2 spot = area.Min + area.Size * share;
        if (spot.x < 0 || spot.y < 0 || spot.x >= float(Window::Width()) || spot.y >= float(Window::Height()))
            continue;
        PointerEvents::RayCast(spot, hits);
        if (!hits.empty() && FindAbove<C>(hits.front()->GetTransform()) == &control)
            return spot;
    }
    return {};
}

void Hand::Tick(double second)
{
    now = second;
    if (isDown && now >= releaseAt) {
        Input::ReleasePointer();
        isDown = false;
    }
}

bool Hand::Tap(Vec2 pixel)
{
    Input::PressPointer(pixel);
    isDown = true;
    releaseAt = now + PressTime;
    return true;
}

bool Hand::Press(const Ref<Button>& button)
{
    if (!button || !button->IsLive() || !button->IsInteractable() || PointerEvents::WouldRefuse(*button))
        return false;
    if (const std::optional<Vec2> spot = FindFreeSpot(*button))
        return Tap(*spot);
    const ScrollView* view = FindAbove<ScrollView>(button->GetTransform());
    if (!view)
        return false;
    const Vec2 way = (AreaOf(*button).MidCenter - AreaOf(*view).MidCenter) / float(Window::PixelScale());
    return Scroll(*view, std::round((view->IsVertical ? way.y : -way.x) / WheelStep));
}

bool Hand::PressOnce(const Ref<Button>& button)
{
    if (HasPressed(button) || !Press(button))
        return false;
    if (isDown)
        pressed.insert(button.Id());
    return true;
}

bool Hand::Scroll(const ScrollView& view, float steps)
{
    const std::optional<Vec2> spot = FindFreeSpot(view);
    if (!spot)
        return false;
    Input::MovePointer(*spot);
    Input::AddScroll(steps);
    return true;
}

bool Hand::PressBack()
{
    Input::PressBack();
    return true;
}

bool Hand::Type(std::string_view text)
{
    Input::Type(text);
    return true;
}
