#pragma once
#include "Core/Ref.h"
#include "Core/Routine.h"
#include "Types/TypeDesc.h"

class SceneObject;
class Transform;

// A part of a scene object: what it looks like, how it behaves. Made by SceneObject::Add, or copied with its object.
class Component : public Object {
public:
    SceneObject& Owner() const { return *owner; }
    Transform& GetTransform() const;
    const std::string& Name() const; // the object's

    // The component's own switch. A component is live while it is enabled and its object and all parents are active.
    bool IsEnabled() const { return isEnabled; }
    void SetEnabled(bool enabled);
    bool IsLive() const { return isLive; }

    // Starts the routine. It ends when the component is destroyed or its object deactivated, but not when only the component
    // is switched off.
    RoutineHandle Run(Routine routine) { return Routines::Start(*this, std::move(routine)); }
    void Stop(RoutineHandle handle) { Routines::Stop(handle); }

protected:
    Component() = default;

    // The engine calls these. An error in one ends that call alone.
    virtual void OnEnable() { }  // each time it becomes live, with all references of its template in place
    virtual void OnDisable() { } // each time it stops being live
    virtual void OnDestroy() { } // once, while its object still exists
    virtual void Tick();         // once a frame while live
    virtual void LateTick();     // once a frame while live, after the Tick of all components
    virtual void OnPause(bool) { }
    virtual void OnQuit() { }
    virtual void OnDrawGizmos() { } // over the finished picture, while DebugDraw is on

private:
    friend class SceneObject;
    friend class Scene;

    SceneObject* owner = nullptr;
    NOT_COPIED bool isLive = false;
    bool isEnabled = true;
    NOT_COPIED bool ticks = true; // false once Component::Tick was called: the class has no Tick of its own
    NOT_COPIED bool ticksLate = true;
    NOT_COPIED bool isListed = false; // in the scene's list of components to tick
};
