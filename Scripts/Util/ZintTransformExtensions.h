#pragma once
#include "Assets/Curve.h"
#include "Scene/RectTransform.h"
#include "Util/Space.h"
#include "Util/ZintGameObjectExtensions.h"

// Each function changes only the coordinates in its name. They count in the world, unless the name says Local or Reset.
void SetPosition(ObjectArg it, std::optional<Vec3> position); // does nothing without a position
void SetPosition(ObjectArg it, Vec3 position, Space space);
Vec3 GetPosition(ObjectArg it, Space space);
void SetX(ObjectArg it, float x);
void SetY(ObjectArg it, float y);
void SetZ(ObjectArg it, float z);
void SetXY(ObjectArg it, float x, float y);
inline void SetXY(ObjectArg it, Vec2 xy)
{
    SetXY(it, xy.x, xy.y);
}
void IncXY(ObjectArg it, float x, float y);
inline void IncXY(ObjectArg it, Vec2 xy)
{
    IncXY(it, xy.x, xy.y);
}
inline void AddX(ObjectArg it, float x)
{
    IncXY(it, x, 0);
}
inline void AddY(ObjectArg it, float y)
{
    IncXY(it, 0, y);
}

void SetLocalX(ObjectArg it, float x);
void SetLocalY(ObjectArg it, float y);
void SetLocalZ(ObjectArg it, float z);
void SetLocalXY(ObjectArg it, float x, float y);
inline void SetLocalXY(ObjectArg it, Vec2 xy)
{
    SetLocalXY(it, xy.x, xy.y);
}
void SetLocalXZ(ObjectArg it, float x, float z);
void IncLocalXY(ObjectArg it, float x, float y);
inline void IncLocalXY(ObjectArg it, Vec2 xy)
{
    IncLocalXY(it, xy.x, xy.y);
}
inline void IncLocalX(ObjectArg it, float x)
{
    IncLocalXY(it, x, 0);
}
inline void IncLocalY(ObjectArg it, float y)
{
    IncLocalXY(it, 0, y);
}
void IncLocalZ(ObjectArg it, float z);
inline void AddLocalX(ObjectArg it, float x)
{
    IncLocalX(it, x);
}
inline void AddLocalY(ObjectArg it, float y)
{
    IncLocalY(it, y);
}
inline void ModLocalX(ObjectArg it, float x)
{
    IncLocalX(it, x);
}
inline void ModLocalY(ObjectArg it, float y)
{
    IncLocalY(it, y);
}
inline void ModLocalZ(ObjectArg it, float z)
{
    IncLocalZ(it, z);
}
inline void ResetX(ObjectArg it)
{
    SetLocalX(it, 0);
}
inline void ResetY(ObjectArg it)
{
    SetLocalY(it, 0);
}
inline void ResetPosition(ObjectArg it)
{
    it.T().SetLocalPosition(Vec3());
}
void OffsetChildren(ObjectArg it, Vec3 offset);

// Scale, all local.
inline void SetScale(ObjectArg it, float scale)
{
    it.T().SetLocalScale({scale, scale, scale});
}
inline void MulScale(ObjectArg it, float factor)
{
    it.T().SetLocalScale(it.T().LocalScale() * factor);
}
inline void IncScale(ObjectArg it, float value)
{
    it.T().SetLocalScale(it.T().LocalScale() + Vec3(value, value, value));
}
void SetScaleX(ObjectArg it, float x);
void SetScaleY(ObjectArg it, float y);
void SetScaleZ(ObjectArg it, float z);
void SetScaleXY(ObjectArg it, float x, float y);
inline void ResetScale(ObjectArg it)
{
    SetScale(it, 1);
}
inline void InvertFacing(ObjectArg it)
{
    SetScaleX(it, -it.T().LocalScale().x);
}
inline void SetFacing(ObjectArg it, int facing)
{
    SetScaleX(it, float(facing));
} // facing is 1 or -1; the former width is lost

// Rotation, in degrees
inline void SetLocalEulerZ(ObjectArg it, float degrees)
{
    it.T().SetLocalEulerZ(degrees);
}
inline void ResetRotation(ObjectArg it)
{
    it.T().SetLocalEulerZ(0);
}
void LookAtOnY(ObjectArg it, Vec3 target); // turns the object's upper side to the target; does nothing if it is at the same point
inline void LookAtOnY(ObjectArg it, ObjectArg target)
{
    LookAtOnY(it, target.T().Position());
}
float DegreesToTransform(ObjectArg it, ObjectArg other); // -180..180

// Position, scale and rotation
void Reset(ObjectArg it);
void ResetRecursive(ObjectArg it); // also all objects below, even inactive ones
void SetParentAndReset(ObjectArg it, const Ref<Transform>& parent);
void CopyTo(ObjectArg source, ObjectArg destination); // copies local position, rotation and scale

// Children
List<Ref<Transform>> GetChildren(ObjectArg it);
void SetActiveChildren(ObjectArg it, int count); // shows the first children, as many as count, and hides the others
// Shows only that child; for an index outside it hides all, and returns null.
Ref<Transform> SetActiveChild(ObjectArg it, int index);
void GoodOldDoubleToggle(ObjectArg it); // switches the object off and on, or on and off
void SetParentActive(ObjectArg it, bool active);
void HideChildIfFound(ObjectArg it, std::string_view path);
Ref<SceneObject> FindGO(ObjectArg it, std::string_view path);
Ref<Transform> FindChildStartsWith(ObjectArg it, std::string_view prefix);
Ref<Transform> FindChildRecursive(ObjectArg it, std::string_view name, bool ignoresCase = false); // may return the object itself
List<Ref<Transform>> FindChildrenRecursive(ObjectArg it, std::string_view name);
List<Ref<Transform>> GetParents(const Transform& it);   // nearest first
int GetNestLevel(ObjectArg it, ObjectArg ancestor);     // how many objects stand between the two
bool NameContains(ObjectArg it, std::string_view text); // in any letter case

template <class C> Ref<C> GetComponentInChildRecursive(ObjectArg it, std::string_view name)
{
    const Ref<Transform> child = FindChildRecursive(it, name);
    return child ? child->Owner().Find<C>() : nullptr;
}

// Appends every component of the kind, here or below, whose object's name contains the text in any letter case.
template <class C> void GrepFind(ObjectArg it, std::string_view text, List<Ref<C>>& found)
{
    List<Ref<C>> all;
    it->FindAllBelow(all, true);
    for (const Ref<C>& component : all)
        if (NameContains(component, text))
            found.push_back(component);
}

// Boxes
Bounds TransformBounds(ObjectArg it, const Bounds& local); // converts only the centre to the world; the extents stay
Bounds GetWorldBounds(ObjectArg it, const List<Ref<SpriteRenderer>>& ignored = {}); // of all active sprites; empty without any
Bounds GetLocalBounds(ObjectArg it, const List<Ref<SpriteRenderer>>& ignored = {});
Bounds GetCombinedMeshRendererBounds(ObjectArg it); // of all meshes below, even inactive ones
Bounds GetCombinedAllBounds(ObjectArg it);          // the same with the sprites
bool InBounds2D(ObjectArg it, Vec3 min, Vec3 max);

// Moves the children, and the object's own collider, so that a point of their box lies at the object's position. The pivot counts
// in half sizes from the box's centre: (0, -1) is the middle of its lower side.
void PivotToChild(ObjectArg it, const Bounds& child, Vec3 pivot, const List<Ref<Transform>>& ignored = {});
inline void PivotToChild(ObjectArg it, Vec3 center, Vec3 extents, Vec3 pivot, const List<Ref<Transform>>& ignored)
{
    PivotToChild(it, Bounds{center, extents}, pivot, ignored);
}

// Change the local position or scale in unscaled time. The caller must start the routine. It can go a little past the end before
// it sets the end exactly.
Routine Move(Ref<Transform> it, Vec3 start, Vec3 end, float time, AnimationCurve curve = {}, bool hidesWhenFinished = false,
    float startDelay = 0, std::function<void()> onFinished = {});
Routine Scale(Ref<Transform> it, Vec3 startScale, Vec3 endScale, float duration, AnimationCurve curve = {});
