#include "Scene/RectTransform.h"
#include "Scene/Scene.h"

void Transform::MarkMoved() const
{
    // Below a stale transform everything is stale already.
    if (isStale)
        return;
    isStale = true;
    ++version;
    for (const Transform* child : children)
        child->MarkMoved();
}

void Transform::MarkRectChanged() const
{
    MarkMoved();
    if (!isRect || isRectStale)
        return;
    isRectStale = true;
    for (const Transform* child : children)
        if (child->isRect)
            child->MarkRectChanged();
}

void Transform::SetLocalPosition(Vec3 position)
{
    Resolve();
    if (position == localPosition)
        return;
    localPosition = position;
    if (isRect)
        OnMoved(position);
    MarkMoved();
}

void Transform::SetLocalEulerZ(float degrees)
{
    localEulerZ = degrees;
    MarkMoved();
}

void Transform::SetLocalScale(Vec3 scale)
{
    if (scale == localScale)
        return;
    localScale = scale;
    MarkMoved();
}

const Matrix2D& Transform::ToWorld() const
{
    if (!isStale)
        return toWorld;
    Resolve();
    const Matrix2D local = Matrix2D::From(localPosition.XY(), localEulerZ, {localScale.x, localScale.y});
    toWorld = parent ? parent->ToWorld() * local : local;
    worldZ = localPosition.z + (parent ? parent->worldZ : 0);
    isStale = false;
    return toWorld;
}

Vec3 Transform::Position() const
{
    const Matrix2D& matrix = ToWorld();
    return {matrix.tx, matrix.ty, worldZ};
}

void Transform::SetPosition(Vec3 position)
{
    if (!parent)
        return SetLocalPosition(position);
    const Vec2 local = parent->ToWorld().Inverse().Point(position.XY());
    SetLocalPosition(Vec3(local, position.z - parent->worldZ));
}

float Transform::EulerZ() const
{
    return localEulerZ + (parent ? parent->EulerZ() : 0);
}

void Transform::SetEulerZ(float degrees)
{
    SetLocalEulerZ(degrees - (parent ? parent->EulerZ() : 0));
}

Vec2 Transform::WorldScale() const
{
    const Vec2 own = {localScale.x, localScale.y};
    return parent ? parent->WorldScale() * own : own;
}

Vec3 Transform::TransformPoint(Vec3 local) const
{
    const Vec2 point = ToWorld().Point(local.XY());
    return {point, worldZ + local.z};
}

Vec3 Transform::InverseTransformPoint(Vec3 world) const
{
    const Vec2 point = ToWorld().Inverse().Point(world.XY());
    return {point, world.z - worldZ};
}

RecycledVector<Transform*>& Transform::Siblings() const
{
    return parent ? parent->children : Scene::MutableRoots();
}

void Transform::SetParent(Transform* newParent, bool keepsWorldPlace)
{
    if (newParent && newParent->IsBelow(*this))
        throw GameError("An object cannot stand below itself: " + Name());
    const Vec3 position = Position();
    const float angle = EulerZ();
    const Vec2 scale = WorldScale();

    std::erase(Siblings(), this);
    parent = newParent;
    Owner().isTemplateRoot = false;
    Siblings().push_back(this);
    MarkRectChanged();

    if (keepsWorldPlace) {
        const Vec2 above = parent ? parent->WorldScale() : Vec2{1, 1};
        SetEulerZ(angle);
        SetLocalScale({above.x ? scale.x / above.x : 0, above.y ? scale.y / above.y : 0, localScale.z});
        SetPosition(position);
    }
    Owner().RefreshActive();
}

int Transform::SiblingIndex() const
{
    const auto& siblings = Siblings();
    return int(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Transform::SetSiblingIndex(int index)
{
    auto& siblings = Siblings();
    std::erase(siblings, this);
    siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
}

bool Transform::IsBelow(const Transform& other) const
{
    for (const Transform* transform = this; transform; transform = transform->parent)
        if (transform == &other)
            return true;
    return false;
}

Transform* Transform::Find(std::string_view path) const
{
    const size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    for (Transform* child : children)
        if (child->Name() == name)
            return slash == path.npos ? child : child->Find(path.substr(slash + 1));
    return nullptr;
}
