#pragma once
#include "Audio/Audio.h"
#include "Render/Camera.h"
#include "Scene/Collider.h"
#include "Scene/RectTransform.h"
#include "Util/Arg.h"
#include "Util/int2d.h"

// Points of a box, at the depth of its centre.
inline Vec3 PointOf(const Bounds& box, float x, float y)
{
    return {box.Center.x + box.Extents.x * x, box.Center.y + box.Extents.y * y, box.Center.z};
}
inline Vec3 TopLeft(const Bounds& box)
{
    return PointOf(box, -1, 1);
}
inline Vec3 TopCenter(const Bounds& box)
{
    return PointOf(box, 0, 1);
}
inline Vec3 TopRight(const Bounds& box)
{
    return PointOf(box, 1, 1);
}
inline Vec3 CenterLeft(const Bounds& box)
{
    return PointOf(box, -1, 0);
}
inline Vec3 CenterRight(const Bounds& box)
{
    return PointOf(box, 1, 0);
}
inline Vec3 BottomLeft(const Bounds& box)
{
    return PointOf(box, -1, -1);
}
inline Vec3 BottomCenter(const Bounds& box)
{
    return PointOf(box, 0, -1);
}
inline Vec3 BottomRight(const Bounds& box)
{
    return PointOf(box, 1, -1);
}
inline Bounds SetCenter(const Bounds& box, Vec3 center)
{
    return {center, box.Extents};
}
Vec2 RandomPointWithinBounds(const Bounds& box);
Vec2 ClampedPositionInBounds(const Bounds& box, Vec2 position);

// Cameras
Vec3 GetWorldMouse(Arg<const Camera> camera);
float GetScreenUnitsPerWorldUnit(Arg<const Camera> camera);
void SetAspect(Arg<Camera> camera); // 16:9, with bars where the screen is wider or narrower
Rect LetterboxFor(float width, float height);
Bounds GetCameraBounds(Arg<const Camera> camera); // what the camera sees of the world

// Hit boxes
inline Vec2 GetExtents(Arg<const BoxCollider> box)
{
    return box->Size / 2;
}
void SetSize(Arg<BoxCollider> box, std::optional<float> x, std::optional<float> y); // a side that is not given stays as it is
Bounds GetWorldBounds(Arg<const BoxCollider> box);                                  // its size is not scaled by the transform
void Set(Arg<CircleCollider> circle, float radius, Vec2 offset);                    // does nothing for null

// Layers. The last one, 31, never matches.
inline bool IsInLayerMask(int mask, int layer)
{
    return (mask & int(1u << (layer & 31))) > 0;
}
inline bool IsInLayerMask(int mask, const SceneObject& object)
{
    return IsInLayerMask(mask, object.Layer);
}

// Rectangles of the user interface
void SetWidth(Arg<RectTransform> rect, float width);
void SetHeight(Arg<RectTransform> rect, float height);
inline float GetWidth(Arg<const RectTransform> rect)
{
    return rect->SizeDelta().x;
}
inline float GetHeight(Arg<const RectTransform> rect)
{
    return rect->SizeDelta().y;
}
void SetSize(Arg<RectTransform> rect, int2d size);
// Fixes the rectangle to that edge; its size stays.
void SetInsetFromParentEdge(Arg<RectTransform> rect, RectEdge edge, float distance);

// Mixers store decibels. These functions take and return shares of the full volume.
void SetVolumeLinear(Arg<AudioMixer> mixer, std::string_view parameter, float volume);
float GetVolumeLinear(Arg<const AudioMixer> mixer, std::string_view parameter);
