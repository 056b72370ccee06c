#pragma once
#include "Scene/SceneObject.h"

// How the sprites below a transform are set to whole pixels. See SpritePainter.
struct PixelHold {
    Vec2 Place; // in the last picture
    Vec2 Shift; // towards the pixel that it keeps
    int Frame = -1;
};

// Where an object stands below its parent, and the tree of objects itself.
// Rotation turns about z, counter-clockwise, in degrees. A position's z is added to the parent's, and has no effect on drawing.
class Transform : public Component {
public:
    Transform() = default;
    bool IsRect() const { return isRect; } // a RectTransform
    CALLABLE PROPERTY Vec3 LocalPosition() const
    {
        Resolve();
        return localPosition;
    }
    Vec2 LocalPosition2() const { return LocalPosition().XY(); }
    void SetLocalPosition(Vec3 position);
    void SetLocalPosition(Vec2 position) { SetLocalPosition({position, localPosition.z}); }
    CALLABLE PROPERTY float LocalEulerZ() const { return localEulerZ; }
    void SetLocalEulerZ(float degrees);
    CALLABLE PROPERTY Vec3 LocalScale() const { return localScale; }
    void SetLocalScale(Vec3 scale);

    Vec3 Position() const; // in the world
    Vec2 Position2() const { return Position().XY(); }
    void SetPosition(Vec3 position);
    void SetPosition(Vec2 position) { SetPosition({position, Position().z}); }
    float EulerZ() const;
    void SetEulerZ(float degrees);
    Vec2 WorldScale() const;

    const Matrix2D& ToWorld() const; // valid until this transform or a parent moves
    Vec3 TransformPoint(Vec3 local) const;
    Vec3 InverseTransformPoint(Vec3 world) const;

    Transform* Parent() const { return parent; }
    void SetParent(Transform* parent, bool keepsWorldPlace = true); // becomes the last child; nullptr: top of the scene
    int ChildCount() const { return int(children.size()); }
    Transform& Child(int index) const { return *At(children, index); }
    const RecycledVector<Transform*>& Children() const { return children; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);              // ends exactly there; below 0 means first, past the end last
    bool IsBelow(const Transform& other) const;   // also true for the transform itself
    Transform* Find(std::string_view path) const; // names joined by '/', inactive ones too

    // Changes when its place in the world changes, also when a parent moves.
    uint32_t Version() const { return version; }

protected:
    enum class Rectangle { Yes };
    explicit Transform(Rectangle)
        : isRectStale(true)
        , isRect(true)
    {
    }

    // A rectangle's position follows from its anchors; it is worked out when it is read.
    virtual void ResolveRect() const { }
    virtual void OnMoved(Vec3) { } // after SetLocalPosition: a rectangle works out its anchored position
    void MarkMoved() const;
    void MarkRectChanged() const; // also marks the rectangles below, which may hang on this one

    mutable Vec3 localPosition;
    NOT_COPIED mutable bool isRectStale = false;

private:
    friend class SceneObject;
    friend class Scene;
    friend class SpritePainter;

    void Resolve() const
    {
        if (isRectStale) [[unlikely]]
            ResolveRect();
    }
    RecycledVector<Transform*>& Siblings() const;

    // What a move changes lies together in memory, which makes moving faster.
    NOT_COPIED bool isRect = false;
    NOT_COPIED mutable bool isStale = true;
    NOT_COPIED mutable uint32_t version = 0;
    RecycledVector<Transform*> children;

    Transform* parent = nullptr;
    float localEulerZ = 0;
    Vec3 localScale{1, 1, 1};
    NOT_COPIED mutable Matrix2D toWorld;
    NOT_COPIED mutable float worldZ = 0;
    NOT_COPIED mutable PixelHold hold;
};

template <class C> C* SceneObject::FindBelow(bool withInactive) const
{
    if (!withInactive && !isActive)
        return nullptr;
    if (C* found = Find<C>())
        return found;
    for (Transform* child : transform->Children())
        if (C* found = child->Owner().FindBelow<C>(withInactive))
            return found;
    return nullptr;
}

template <class C> void SceneObject::FindAllBelow(List<Ref<C>>& found, bool withInactive) const
{
    if (!withInactive && !isActive)
        return;
    for (Component* component : components)
        if (dynamic_cast<C*>(component))
            found.push_back(Ref<C>::FromId(component->Id()));
    for (Transform* child : transform->Children())
        child->Owner().FindAllBelow(found, withInactive);
}
