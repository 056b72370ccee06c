#pragma once
#include "Scene/Transform.h"

// The objects that stand at the top, and what happens to all objects once a frame.
class Scene {
public:
    static const RecycledVector<Transform*>& Roots();

    // The first live component of that kind, in the order of the scene.
    template <class C> static C* FindFirst()
    {
        for (Transform* root : Roots())
            if (root->Owner().IsActive())
                if (C* found = root->Owner().FindBelow<C>())
                    return found;
        return nullptr;
    }

    // A deep copy in its present state, under the parent as its last child, keeping the place relative to the parent.
    // References within the copied tree point into the copy; callbacks are not copied.
    static Ref<SceneObject> Copy(const SceneObject& source, Transform* parent = nullptr);
    template <class C>
        requires std::is_base_of_v<Component, C>
    static Ref<C> Copy(const C& source, Transform* parent = nullptr)
    {
        return static_cast<C*>(CopyComponent(source, parent));
    }

    // At the end of the frame, or of the frame in which so many seconds of game time have passed. A transform stands for
    // its object. Until then it still answers. Nothing, or what is already destroyed, is no error.
    static void Destroy(Object* thing, float delay = 0);
    static void DestroyNow(Object* thing);

    static void Tick();                  // components, then late components
    static inline bool IsHalted = false; // by the loop: no component ticks before the restart
    static void EndFrame();              // carries out what was destroyed
    static void SendPause(bool isPaused);
    static void SendQuit();
    static void SendDrawGizmos();
    static void Clear(); // everything, at once

private:
    friend class SceneObject;
    friend class Transform;
    static Component* CopyComponent(const Component& source, Transform* parent);
    static RecycledVector<Transform*>& MutableRoots();
    static void Add(Component& component);
};
