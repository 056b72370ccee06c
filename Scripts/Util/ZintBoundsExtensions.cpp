/*
 * Picks points in boxes, relates the screen to the world, and sets the sizes and places of hit
 * boxes and interface rectangles, as well as mixer volumes. The functions share no state of their
 * own; they read and write the objects passed in. SetAspect takes its numbers from LetterboxFor,
 * and the two volume functions convert in opposite directions.
 */
#include "Util/ZintBoundsExtensions.h"
#include "Render/Window.h"
#include "UI/Input.h"
#include "Util/ZintNumberExtensions.h"
#include "Util/ZintVectorExtensions.h"

Vec2 RandomPointWithinBounds(const Bounds& box)
{
    return RandomXYOffset(box.Center.XY(), box.Extents.XY());
}

Vec2 ClampedPositionInBounds(const Bounds& box, Vec2 position)
{
    return Clamp(position, box.Min().XY(), box.Max().XY());
}

Vec3 GetWorldMouse(Arg<const Camera> camera)
{
    return camera->ScreenToWorld(Input::PointerPosition());
}

float GetScreenUnitsPerWorldUnit(Arg<const Camera> camera)
{
    // Subtracting the origin's place on the screen cancels the camera's position and leaves the
    // length of one unit along x.
    return camera->WorldToScreen({1, 0, 0}).x - camera->WorldToScreen({0, 0, 0}).x;
}

Rect LetterboxFor(float width, float height)
{
    const float ratio = width / height / 1.7777778f;
    // The result is in shares of the screen. A 4:3 screen has a ratio of 0.75: full width, height
    // 0.75, starting at 0.125. A 32:9 screen has a ratio of 2: width 0.5, starting at 0.25.
    return ratio < 1 ? Rect{0, (1 - ratio) / 2, 1, ratio} : Rect{(1 - 1 / ratio) / 2, 0, 1 / ratio, 1};
}

void SetAspect(Arg<Camera> camera)
{
    camera->ScreenPart = LetterboxFor(float(Window::Width()), float(Window::Height()));
}

Bounds GetCameraBounds(Arg<const Camera> camera)
{
    return {camera->GetTransform().Position(), Vec3(camera->ViewSize() / 2)};
}

void SetSize(Arg<BoxCollider> box, std::optional<float> x, std::optional<float> y)
{
    box->Size = {x.value_or(box->Size.x), y.value_or(box->Size.y)};
}

Bounds GetWorldBounds(Arg<const BoxCollider> box)
{
    return {box->GetTransform().TransformPoint(Vec3(box->Offset)), Vec3(GetExtents(box))};
}

void Set(Arg<CircleCollider> circle, float radius, Vec2 offset)
{
    if (!circle)
        return;
    circle->Radius = radius;
    circle->Offset = offset;
}

void SetWidth(Arg<RectTransform> rect, float width)
{
    rect->SetSizeDelta({width, rect->SizeDelta().y});
}

void SetHeight(Arg<RectTransform> rect, float height)
{
    rect->SetSizeDelta({rect->SizeDelta().x, height});
}

void SetSize(Arg<RectTransform> rect, int2d size)
{
    rect->SetSizeDelta({float(size.Value1), float(size.Value2)});
}

void SetInsetFromParentEdge(Arg<RectTransform> rect, RectEdge edge, float distance)
{
    const bool isAcross = edge == RectEdge::Left || edge == RectEdge::Right;
    const bool isFarEdge = edge == RectEdge::Right || edge == RectEdge::Top;
    // Selects x or y once, so the same lines serve all four edges and the other axis keeps its
    // values.
    float Vec2::*axis = isAcross ? &Vec2::x : &Vec2::y;

    Vec2 min = rect->AnchorMin(), max = rect->AnchorMax(), position = rect->AnchoredPosition();
    const float size = rect->SizeDelta().*axis, pivot = rect->Pivot().*axis;
    // With both anchors on one edge, the size no longer depends on the parent's.
    min.*axis = max.*axis = isFarEdge ? 1 : 0;
    // Size 100, pivot 0.5 and distance 10 give 60 from the left edge and -60 from the right one.
    position.*axis = isFarEdge ? -distance - size * (1 - pivot) : distance + size * pivot;
    rect->SetAnchors(min, max);
    rect->SetAnchoredPosition(position);
}

void SetVolumeLinear(Arg<AudioMixer> mixer, std::string_view parameter, float volume)
{
    mixer->SetFloat(parameter, LinearToDBVolume(volume));
}

float GetVolumeLinear(Arg<const AudioMixer> mixer, std::string_view parameter)
{
    float decibels = 0;
    // Without a value from the mixer, the full volume is assumed.
    return mixer->GetFloat(parameter, decibels) ? DBToLinearVolume(decibels) : 1;
}
