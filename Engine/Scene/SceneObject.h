#pragma once
#include "Core/HideFlags.h"
#include "Core/Vec.h"
#include "Scene/Component.h"

class Transform;

// A thing of the scene or of a template: a name, a place, and components that make it what it is.
class SceneObject final : public Object {
public:
    // A new object with nothing but its transform, as the last child of the parent, or at the top of the scene.
    static Ref<SceneObject> Create(std::string name, Transform* parent = nullptr);
    static Ref<SceneObject> CreateRect(std::string name, Transform* parent = nullptr); // with a RectTransform
    static Ref<SceneObject> CreateTemplate(std::string name, bool isRect); // outside of the scene: never live, to be copied

    std::string Name;
    std::string Tag;
    int Layer = 0; // 0..31; cameras and canvases choose by it
    HideFlags Hiding = HideFlags::None;

    Transform& GetTransform() const { return *transform; }

    bool IsActive() const { return isActive; }               // the object's own switch
    bool IsActiveInScene() const { return isActiveInScene; } // its own switch and those of all its parents are on
    void SetActive(bool active);                             // takes effect at once
    bool IsTemplate() const;                                 // belongs to a template, outside of the scene

    template <class C> Ref<C> Add() { return static_cast<C*>(&Add(TypeOf<C>())); }
    Component& Add(const TypeDesc& type);

    // The first component of that kind, in the order in which they were added, or nullptr.
    template <class C> C* Find() const
    {
        for (Component* component : components)
            if (C* found = dynamic_cast<C*>(component))
                return found;
        return nullptr;
    }
    template <class C> Ref<C> FindOrAdd()
    {
        C* found = Find<C>();
        return found ? Ref<C>(found) : Add<C>();
    }

    // The object itself first, then depth first in the order of the children.
    template <class C> C* FindBelow(bool withInactive = false) const;
    template <class C> void FindAllBelow(List<Ref<C>>& found, bool withInactive = false) const;

    const RecycledVector<Component*>& Components() const { return components; } // the transform first

private:
    friend class Component;
    friend class Scene;
    friend class Transform;

    explicit SceneObject(std::string name);
    ~SceneObject() override;
    static SceneObject& Make(std::string name, bool isRect);
    void RefreshActive(); // after a change of its own switch or of a parent
    void SetLive(Component& component, bool live);

    Transform* transform = nullptr;
    RecycledVector<Component*> components;
    bool isActive = true;
    bool isActiveInScene = false;
    bool isTemplateRoot = false;
    bool isDoomed = false; // its destruction has begun
};
