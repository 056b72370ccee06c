#pragma once
#include "Render/SpriteRenderer.h"
#include "Scene/Collider.h"
#include "Scene/Scene.h"

// A function parameter that takes a scene object or any of its components, directly or through a Ref. It may be null: * and ->
// then raise GameError.
class ObjectArg {
public:
    ObjectArg(std::nullptr_t) { }
    ObjectArg(SceneObject& object)
        : object(&object)
    {
    }
    ObjectArg(SceneObject* object)
        : object(object)
    {
    }
    ObjectArg(const Component& component)
        : object(&component.Owner())
    {
    }
    ObjectArg(const Component* component)
        : object(component ? &component->Owner() : nullptr)
    {
    }
    template <class T>
    ObjectArg(const Ref<T>& ref)
        : ObjectArg(ref.Get())
    {
    }

    explicit operator bool() const { return object; }
    SceneObject* Get() const { return object; }
    SceneObject& operator*() const
    {
        if (!object) [[unlikely]]
            RaiseGone(TypeOf<SceneObject>());
        return *object;
    }
    SceneObject* operator->() const { return &**this; }
    Transform& T() const { return (**this).GetTransform(); }

private:
    SceneObject* object = nullptr;
};

// Showing and hiding. Only IsActiveInHierarchy looks at the object's parents, too.
inline void Show(ObjectArg object)
{
    object->SetActive(true);
}
inline void Hide(ObjectArg object)
{
    object->SetActive(false);
}
inline void Activate(ObjectArg object)
{
    object->SetActive(true);
}
inline void Deactivate(ObjectArg object)
{
    object->SetActive(false);
}
inline void SetActive(ObjectArg object, bool active)
{
    object->SetActive(active);
}
inline void ToggleActive(ObjectArg object)
{
    object->SetActive(!object->IsActive());
}
inline void Toggle(ObjectArg object) // does nothing for null
{
    if (object)
        ToggleActive(object);
}
inline bool IsActive(ObjectArg object)
{
    return object && object->IsActive();
}
inline bool IsActiveInHierarchy(ObjectArg object)
{
    return object && object->IsActiveInScene();
}

// Returns whether the object has changed.
inline bool SetActiveIfNot(ObjectArg object, bool active)
{
    if (object->IsActive() == active)
        return false;
    object->SetActive(active);
    return true;
}
inline bool ShowIfHidden(ObjectArg object)
{
    return SetActiveIfNot(object, true);
}
inline bool HideIfShown(ObjectArg object)
{
    return SetActiveIfNot(object, false);
}
template <class T> void SetActiveIfNot(const List<Ref<T>>& objects, bool active)
{
    for (const Ref<T>& object : objects)
        SetActiveIfNot(object, active);
}

// The same, but returns the component, so that calls can be chained.
template <class C> const Ref<C>& GetActive(const Ref<C>& component, bool active)
{
    SetActiveIfNot(component, active);
    return component;
}
template <class C> const Ref<C>& GetShown(const Ref<C>& component)
{
    return GetActive(component, true);
}
template <class C> const Ref<C>& GetHidden(const Ref<C>& component)
{
    return GetActive(component, false);
}

// Switches the component itself on or off.
inline void Enable(Component& component)
{
    component.SetEnabled(true);
}
inline void Disable(Component& component)
{
    component.SetEnabled(false);
}
template <class C> const Ref<C>& GetEnabled(const Ref<C>& component)
{
    Enable(*component);
    return component;
}
template <class C> const Ref<C>& GetDisabled(const Ref<C>& component)
{
    Disable(*component);
    return component;
}

// Parents and children. Returns null, or an empty list or text, if there is none. Inactive objects are found, too.
void SetParent(ObjectArg object, const Ref<Transform>& parent); // the object keeps its place in the world
std::string GetParentName(ObjectArg object);
Ref<SceneObject> GetChild(ObjectArg object, std::string_view name, bool isRecursive = false); // depth first
Ref<SceneObject> GetChildWithTag(ObjectArg object, std::string_view tag); // the object itself, or an active one below
Ref<SceneObject> GetParent(ObjectArg object, std::string_view name);      // the nearest one of that name
List<Ref<SceneObject>> GetParents(ObjectArg object);                      // nearest first
Ref<Transform> GetChild(const Transform& transform, std::string_view name, bool isRecursive = false);
List<Ref<SceneObject>> GetChildren(SceneObject& object);

// The same as GetParents, found one by one.
class ParentObjects {
public:
    explicit ParentObjects(Transform* first)
        : current(first)
    {
    }
    ParentObjects begin() const { return *this; }
    std::default_sentinel_t end() const { return {}; }
    SceneObject& operator*() const { return current->Owner(); }
    void operator++() { current = current->Parent(); }
    bool operator==(std::default_sentinel_t) const { return !current; }

private:
    Ref<Transform> current;
};
inline ParentObjects EnumerateParentObjects(ObjectArg object)
{
    return ParentObjects(object.T().Parent());
}

std::string GetLongName(ObjectArg object); // "A.B.C", from the root
inline std::string GetParentsString(ObjectArg object)
{
    return GetLongName(object);
}

template <class C> Ref<C> GetComponentInChild(ObjectArg object, std::string_view path)
{
    const Transform* child = object.T().Find(path);
    return child ? child->Owner().Find<C>() : nullptr;
}

// Components
List<Ref<Component>> GetAllComponents(ObjectArg object);
List<Ref<Object>> GetAllComponentsIncludingSelf(ObjectArg object);
List<std::string> GetComponentsNames(ObjectArg object);
template <class C> bool HasComponent(ObjectArg object)
{
    return object->Find<C>();
}
bool HasComponent(ObjectArg object, const TypeDesc& type);
bool HasComponent(ObjectArg object, std::string_view typeName);
template <class C> Ref<C> AddComponent(ObjectArg object)
{
    return object->Add<C>();
}
inline Ref<Component> AddComponent(ObjectArg object, const TypeDesc& type)
{
    return &object->Add(type);
}
template <class C> Ref<C> GetOrAddComponent(ObjectArg object)
{
    return object->FindOrAdd<C>();
}
Ref<Component> GetOrAddComponent(ObjectArg object, const TypeDesc& type);
inline Ref<Collider> GetCollider(ObjectArg object)
{
    return object->Find<Collider>();
}
inline Ref<SpriteRenderer> GetRenderer(ObjectArg object)
{
    return object->Find<SpriteRenderer>();
}
List<Ref<SpriteRenderer>> GetRenderers(ObjectArg object); // also those of active objects below
template <class C> void ClearComponents(ObjectArg object) // also those of all objects below
{
    List<Ref<C>> found;
    object->FindAllBelow(found, true);
    for (const Ref<C>& component : found)
        Scene::Destroy(component.Get());
}

// Making
Ref<SceneObject> CreateGo(const std::string& name, const Ref<Transform>& parent = nullptr, HideFlags flags = HideFlags::None);
template <class C>
Ref<C> CreateGoWithMb(const std::string& name, const Ref<Transform>& parent = nullptr, HideFlags flags = HideFlags::None)
{
    return CreateGo(name, parent, flags)->Add<C>();
}
template <class C>
Ref<C> CreateGoWithMb(
    const std::string& name, Ref<SceneObject>& created, const Ref<Transform>& parent = nullptr, HideFlags flags = HideFlags::None)
{
    created = CreateGo(name, parent, flags);
    return created->Add<C>();
}
Ref<SceneObject> AddRelative(
    const std::string& name, const std::function<void(Transform&)>& setParent, HideFlags flags = HideFlags::None);
Ref<SceneObject> AddChild(ObjectArg parent, const std::string& name, HideFlags flags = HideFlags::None);
// Creates a parent at the root of the scene, and moves the child to the parent's place.
Ref<SceneObject> AddParent(ObjectArg child, const std::string& name, HideFlags flags = HideFlags::None);
Ref<SceneObject> GetOrAddChild(
    ObjectArg parent, const std::string& name, bool isRecursive = false, HideFlags flags = HideFlags::None);
Ref<SceneObject> GetOrAddParent(ObjectArg child, const std::string& name, HideFlags flags = HideFlags::None);

// Follow a path of names joined by '/'. An empty name counts as a step. If an object is missing, they raise an error, or return
// null.
using StepFinder = std::function<Ref<SceneObject>(const std::string& name, SceneObject& current)>;
using StepOperation = std::function<Ref<SceneObject>(const std::string& name, SceneObject& current, Ref<SceneObject> found)>;
Ref<SceneObject> GetChildAtPath(ObjectArg object, std::string_view path, bool throws = true);
Ref<SceneObject> GetParentAtPath(ObjectArg object, std::string_view path, bool throws = true);
Ref<SceneObject> GetOrAddChildAtPath(ObjectArg object, std::string_view path);
Ref<SceneObject> GetOrAddParentAtPath(ObjectArg object, std::string_view path);
Ref<SceneObject> GetRelativeAtPath(
    ObjectArg object, std::string_view relation, std::string_view path, bool throws, const StepFinder& find);
Ref<SceneObject> GetOrAddRelativeAtPath(ObjectArg object, std::string_view path, const StepFinder& find,
    const std::function<Ref<SceneObject>(const std::string& name, SceneObject& current)>& create);
Ref<SceneObject> OperateOnRelativeAtPath(
    ObjectArg object, std::string_view path, const StepOperation& operate, const StepFinder& find);

// Destroying. It happens at the end of the frame, unless the name says otherwise.
void DestroyAllChildren(ObjectArg object); // they still count as children until then
void DestroyAllChildrenImmediate(ObjectArg object);
void ClearChildren(
    ObjectArg object, const std::function<bool(SceneObject&)>& predicate = {}); // all active ones below, at any depth
void ClearComponents(ObjectArg object, const std::function<bool(Component&)>& predicate = {}); // all but the transform
void SetLayerRecursive(ObjectArg object, int layer);
void SetLayerRecursive(ObjectArg object, std::string_view layer);

namespace ZintUObjectExtensions {
// An object leaves its parent at once, so that it no longer counts among the children. Does nothing for null.
void Destroy(const Ref<Object>& object);
}

inline RoutineHandle Run(Component& component, Routine routine)
{
    return component.Run(std::move(routine));
}
