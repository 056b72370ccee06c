#pragma once
#include "Scene/Transform.h"

// The objects at the top of the tree, and what happens to all objects once a frame.
class Scene {
public:
    static const RecycledVector<Transform*>& Roots();

    // Returns the first component of that kind on an active object, in the order of the scene, or nullptr.
    template <class C> static C* FindFirst()
    {
        for (Transform* root : Roots())
            if (root->Owner().IsActive())
                if (C* found = root->Owner().FindBelow<C>())
                    return found;
        return nullptr;
    }

    // Makes a deep copy in the present state, as the last child of the parent, at the same place relative to it.
    // References within the copied tree point into the copy; callbacks are not copied.
    static Ref<SceneObject> Copy(const SceneObject& source, Transform* parent = nullptr);
    template <class C>
        requires std::is_base_of_v<Component, C>
    static Ref<C> Copy(const C& source, Transform* parent = nullptr)
    {
        return static_cast<C*>(CopyComponent(source, parent));
    }

    // Destroys a thing at the end of this frame, or of the frame in which the delay (seconds of game time) has passed. Until then
    // it can be used. To destroy a transform means to destroy its object. nullptr and what is already destroyed do nothing.
    static void Destroy(Object* thing, float delay = 0);
    static void DestroyNow(Object* thing);

    static void Tick();                  // Tick of all live components, then their LateTick
    static inline bool IsHalted = false; // set by the loop: no component ticks until the restart
    static void EndFrame();              // destroys what Destroy was called with
    static void SendPause(bool isPaused);
    static void SendQuit();
    static void SendDrawGizmos();
    static void Clear(); // destroys everything at once

private:
    friend class SceneObject;
    friend class Transform;
    static Component* CopyComponent(const Component& source, Transform* parent);
    static RecycledVector<Transform*>& MutableRoots();
    static void Add(Component& component);
};
