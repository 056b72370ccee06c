#include "Render/Camera.h"
#include "Render/Window.h"
#include "Scene/Transform.h"

static std::vector<Camera*> cameras;

void Camera::OnEnable()
{
    cameras.push_back(this);
}

void Camera::OnDisable()
{
    std::erase(cameras, this);
}

const std::vector<Camera*>& Camera::All()
{
    // There are few cameras, and they are nearly always in order already.
    const auto isBefore
        = [](const Camera* a, const Camera* b) { return std::pair(a->Order, a->Id()) < std::pair(b->Order, b->Id()); };
    if (!std::is_sorted(cameras.begin(), cameras.end(), isBefore))
        std::sort(cameras.begin(), cameras.end(), isBefore);
    return cameras;
}

Camera* Camera::Main()
{
    return All().empty() ? nullptr : All().front();
}

// Returns the aspect of the camera's part of the screen, also when it draws into a texture: its view keeps its shape then.
float Camera::Aspect() const
{
    return Window::Width() * ScreenPart.w / (Window::Height() * ScreenPart.h);
}

Vec2 Camera::ViewSize() const
{
    return {Size * 2 * Aspect(), Size * 2};
}

static Vec2 ScreenSize()
{
    return {float(Window::Width()), float(Window::Height())};
}

Vec3 Camera::ViewToWorld(Vec2 view) const
{
    return GetTransform().Position2() + (view - Vec2{0.5f, 0.5f}) * ViewSize();
}

Vec2 Camera::WorldToView(Vec3 world) const
{
    const Vec2 offset = world.XY() - GetTransform().Position2(), size = ViewSize();
    return {offset.x / size.x + 0.5f, offset.y / size.y + 0.5f};
}

Vec3 Camera::ScreenToWorld(Vec2 screen) const
{
    const Vec2 size = ScreenSize();
    return ViewToWorld({(screen.x / size.x - ScreenPart.x) / ScreenPart.w, (screen.y / size.y - ScreenPart.y) / ScreenPart.h});
}

Vec2 Camera::WorldToScreen(Vec3 world) const
{
    return (ScreenPart.Min() + WorldToView(world) * ScreenPart.Size()) * ScreenSize();
}
