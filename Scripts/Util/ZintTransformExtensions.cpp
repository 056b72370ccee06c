#include "Util/ZintTransformExtensions.h"
#include "Core/Clock.h"
#include "Scene/Collider.h"
#include "Util/Mesh.h"
#include "Util/ZintStringExtensions.h"

constexpr float Degrees = 57.29578f;

void SetPosition(ObjectArg it, std::optional<Vec3> position)
{
    if (position)
        it.T().SetPosition(*position);
}

void SetPosition(ObjectArg it, Vec3 position, Space space)
{
    if (space == Space::Self)
        it.T().SetLocalPosition(position);
    else
        it.T().SetPosition(position);
}

Vec3 GetPosition(ObjectArg it, Space space)
{
    return space == Space::Self ? it.T().LocalPosition() : it.T().Position();
}

void SetX(ObjectArg it, float x)
{
    const Vec3 position = it.T().Position();
    it.T().SetPosition(Vec3(x, position.y, position.z));
}

void SetY(ObjectArg it, float y)
{
    const Vec3 position = it.T().Position();
    it.T().SetPosition(Vec3(position.x, y, position.z));
}

void SetZ(ObjectArg it, float z)
{
    it.T().SetPosition(Vec3(it.T().Position2(), z));
}

void SetXY(ObjectArg it, float x, float y)
{
    it.T().SetPosition(Vec2{x, y});
}

void IncXY(ObjectArg it, float x, float y)
{
    it.T().SetPosition(it.T().Position2() + Vec2{x, y});
}

void SetLocalX(ObjectArg it, float x)
{
    const Vec3 position = it.T().LocalPosition();
    it.T().SetLocalPosition(Vec3(x, position.y, position.z));
}

void SetLocalY(ObjectArg it, float y)
{
    const Vec3 position = it.T().LocalPosition();
    it.T().SetLocalPosition(Vec3(position.x, y, position.z));
}

void SetLocalZ(ObjectArg it, float z)
{
    it.T().SetLocalPosition(Vec3(it.T().LocalPosition2(), z));
}

void SetLocalXY(ObjectArg it, float x, float y)
{
    it.T().SetLocalPosition(Vec2{x, y});
}

void SetLocalXZ(ObjectArg it, float x, float z)
{
    it.T().SetLocalPosition(Vec3(x, it.T().LocalPosition().y, z));
}

void IncLocalXY(ObjectArg it, float x, float y)
{
    it.T().SetLocalPosition(it.T().LocalPosition2() + Vec2{x, y});
}

void IncLocalZ(ObjectArg it, float z)
{
    it.T().SetLocalPosition(it.T().LocalPosition() + Vec3(0, 0, z));
}

void OffsetChildren(ObjectArg it, Vec3 offset)
{
    for (Transform* child : it.T().Children())
        child->SetLocalPosition(child->LocalPosition() + offset);
}

void SetScaleX(ObjectArg it, float x)
{
    const Vec3 scale = it.T().LocalScale();
    it.T().SetLocalScale({x, scale.y, scale.z});
}

void SetScaleY(ObjectArg it, float y)
{
    const Vec3 scale = it.T().LocalScale();
    it.T().SetLocalScale({scale.x, y, scale.z});
}

void SetScaleZ(ObjectArg it, float z)
{
    const Vec3 scale = it.T().LocalScale();
    it.T().SetLocalScale({scale.x, scale.y, z});
}

void SetScaleXY(ObjectArg it, float x, float y)
{
    it.T().SetLocalScale({x, y, it.T().LocalScale().z});
}

void LookAtOnY(ObjectArg it, Vec3 target)
{
    const Vec2 way = target.XY() - it.T().Position2();
    if (way.Length() <= 1e-5f)
        return;
    const Transform* parent = it.T().Parent(); // may be mirrored
    const Vec2 up = parent ? parent->ToWorld().Inverse().Direction(way) : way;
    it.T().SetLocalEulerZ(std::atan2(-up.x, up.y) * Degrees);
}

float DegreesToTransform(ObjectArg it, ObjectArg other)
{
    const Vec2 way = other.T().Position2() - it.T().Position2();
    return std::atan2(way.y, way.x) * Degrees;
}

void Reset(ObjectArg it)
{
    ResetPosition(it);
    ResetRotation(it);
    ResetScale(it);
}

void ResetRecursive(ObjectArg it)
{
    Reset(it);
    for (Transform* child : it.T().Children())
        ResetRecursive(*child);
}

void SetParentAndReset(ObjectArg it, const Ref<Transform>& parent)
{
    it.T().SetParent(parent.Get());
    Reset(it);
}

void CopyTo(ObjectArg source, ObjectArg destination)
{
    destination.T().SetLocalPosition(source.T().LocalPosition());
    destination.T().SetLocalEulerZ(source.T().LocalEulerZ());
    destination.T().SetLocalScale(source.T().LocalScale());
}

List<Ref<Transform>> GetChildren(ObjectArg it)
{
    return {it.T().Children().begin(), it.T().Children().end()};
}

void SetActiveChildren(ObjectArg it, int count)
{
    int index = 0;
    for (const Ref<Transform>& child : GetChildren(it))
        SetActiveIfNot(child, index++ < count);
}

Ref<Transform> SetActiveChild(ObjectArg it, int index)
{
    const List<Ref<Transform>> children = GetChildren(it);
    for (int i = 0; i < children.Count(); ++i)
        SetActiveIfNot(children[i], i == index);
    return index >= 0 && index < children.Count() ? children[index] : nullptr;
}

void GoodOldDoubleToggle(ObjectArg it)
{
    Toggle(it);
    Toggle(it);
}

void SetParentActive(ObjectArg it, bool active)
{
    SetActive(it.T().Parent(), active);
}

void HideChildIfFound(ObjectArg it, std::string_view path)
{
    if (Transform* child = it.T().Find(path))
        Hide(*child);
}

Ref<SceneObject> FindGO(ObjectArg it, std::string_view path)
{
    const Transform* child = it.T().Find(path);
    return child ? &child->Owner() : nullptr;
}

Ref<Transform> FindChildStartsWith(ObjectArg it, std::string_view prefix)
{
    for (Transform* child : it.T().Children())
        if (child->Name().starts_with(prefix))
            return child;
    return nullptr;
}

Ref<Transform> FindChildRecursive(ObjectArg it, std::string_view name, bool ignoresCase)
{
    if (ignoresCase ? EqualsCI(it->Name, name) : it->Name == name)
        return &it.T();
    for (Transform* child : it.T().Children())
        if (const Ref<Transform> found = FindChildRecursive(*child, name, ignoresCase))
            return found;
    return nullptr;
}

List<Ref<Transform>> FindChildrenRecursive(ObjectArg it, std::string_view name)
{
    List<Ref<Transform>> all, found;
    it->FindAllBelow(all, true);
    std::copy_if(
        all.begin(), all.end(), std::back_inserter(found), [&](const auto& transform) { return transform->Name() == name; });
    return found;
}

List<Ref<Transform>> GetParents(const Transform& it)
{
    List<Ref<Transform>> parents;
    for (Transform* parent = it.Parent(); parent; parent = parent->Parent())
        parents.push_back(parent);
    return parents;
}

int GetNestLevel(ObjectArg it, ObjectArg ancestor)
{
    int level = 0;
    for (const Transform* parent = it.T().Parent(); parent && parent != &ancestor.T(); parent = parent->Parent())
        ++level;
    return level;
}

bool NameContains(ObjectArg it, std::string_view text)
{
    return ContainsCI(it->Name, text);
}

Bounds TransformBounds(ObjectArg it, const Bounds& local)
{
    return {it.T().TransformPoint(local.Center), local.Extents};
}

static void Grow(Bounds& all, const Bounds& added)
{
    constexpr float nothing = 1e-10f;
    if (all.Center.SqrLength() < nothing && all.Extents.SqrLength() < nothing)
        all = added;
    else
        all.Encapsulate(added);
}

Bounds GetWorldBounds(ObjectArg it, const List<Ref<SpriteRenderer>>& ignored)
{
    Bounds all;
    for (const Ref<SpriteRenderer>& renderer : GetRenderers(it))
        if (renderer->GetSprite() && !ignored.Has(renderer))
            Grow(all, renderer->GetBounds());
    return all;
}

Bounds GetLocalBounds(ObjectArg it, const List<Ref<SpriteRenderer>>& ignored)
{
    const Bounds world = GetWorldBounds(it, ignored);
    return {it.T().InverseTransformPoint(world.Center), world.Extents};
}

template <class Renderer> static void AddBounds(std::optional<Bounds>& all, ObjectArg it)
{
    List<Ref<Renderer>> renderers;
    it->FindAllBelow(renderers, true);
    for (const Ref<Renderer>& renderer : renderers) {
        if (all)
            all->Encapsulate(renderer->GetBounds());
        else
            all = renderer->GetBounds();
    }
}

Bounds GetCombinedMeshRendererBounds(ObjectArg it)
{
    std::optional<Bounds> all;
    AddBounds<MeshRenderer>(all, it);
    return all.value_or(Bounds());
}

Bounds GetCombinedAllBounds(ObjectArg it)
{
    std::optional<Bounds> all;
    AddBounds<SpriteRenderer>(all, it);
    AddBounds<MeshRenderer>(all, it);
    return all.value_or(Bounds());
}

bool InBounds2D(ObjectArg it, Vec3 min, Vec3 max)
{
    const Vec2 position = it.T().Position2();
    return min.x <= position.x && position.x <= max.x && min.y <= position.y && position.y <= max.y;
}

void PivotToChild(ObjectArg it, const Bounds& child, Vec3 pivot, const List<Ref<Transform>>& ignored)
{
    const Vec3 point = child.Center + Vec3(child.Extents.x * pivot.x, child.Extents.y * pivot.y);
    const Vec3 offset = it.T().Position() - point;
    if (offset.SqrLength() == 0)
        return;
    for (const Ref<Transform>& transform : GetChildren(it))
        if (!ignored.Has(transform))
            transform->SetLocalPosition(transform->LocalPosition() + offset);
    if (const Ref<Collider> collider = GetCollider(it))
        collider->Offset += offset.XY();
}

Routine Move(Ref<Transform> it, Vec3 start, Vec3 end, float time, AnimationCurve curve, bool hidesWhenFinished, float startDelay,
    std::function<void()> onFinished)
{
    if (startDelay > 0)
        co_await Seconds(startDelay);
    if (it)
        it->SetLocalPosition(start);
    for (float elapsed = 0; it && elapsed < time;) {
        elapsed += Clock::UnscaledDt();
        it->SetLocalPosition(start + (end - start) * curve.Evaluate(elapsed / time));
        co_await NextFrame();
    }
    if (it) {
        it->SetLocalPosition(end);
        if (hidesWhenFinished)
            Hide(it);
    }
    if (onFinished)
        onFinished();
}

Routine Scale(Ref<Transform> it, Vec3 startScale, Vec3 endScale, float duration, AnimationCurve curve)
{
    if (it)
        it->SetLocalScale(startScale);
    for (float share = 0; it && duration > 0 && share < 1;) {
        share += Clock::UnscaledDt() / duration;
        it->SetLocalScale(startScale + (endScale - startScale) * curve.Evaluate(share));
        co_await NextFrame();
    }
    if (it)
        it->SetLocalScale(endScale);
}
