#include "Scene/Scene.h"
#include "Scene/RectTransform.h"

#include <unordered_map>

static RecycledVector<Transform*> roots;

// Live components in the order in which they became live. A component that is live no more stays here until all have ticked.
static std::vector<Ref<Component>> ticking;

struct Doomed {
    int Id;
    double At; // game time
};
static std::vector<Doomed> doomed;

const RecycledVector<Transform*>& Scene::Roots()
{
    return roots;
}

RecycledVector<Transform*>& Scene::MutableRoots()
{
    return roots;
}

void Scene::Add(Component& component)
{
    if (component.isListed || (!component.ticks && !component.ticksLate))
        return;
    component.isListed = true;
    ticking.push_back(&component);
}

void Scene::Tick()
{
    const size_t count = ticking.size();
    const auto tickAll = [&](bool Component::*wants, void (Component::*tick)()) {
        for (size_t i = 0; i < count && !IsHalted; ++i) {
            Component* component = ticking[i].Get();
            if (component && component->isLive && component->*wants)
                Guarded([&] { (component->*tick)(); });
        }
    };
    tickAll(&Component::ticks, &Component::Tick);
    tickAll(&Component::ticksLate, &Component::LateTick);
    std::erase_if(ticking, [](const Ref<Component>& ref) {
        Component* component = ref.Get();
        if (component && component->isLive && (component->ticks || component->ticksLate))
            return false;
        if (component)
            component->isListed = false;
        return true;
    });
}

static void SendToAll(const std::function<void(Component&)>& call)
{
    List<Ref<Component>> all;
    for (Transform* root : roots)
        root->Owner().FindAllBelow(all);
    for (const Ref<Component>& component : all)
        if (component && component->IsLive())
            Guarded([&] { call(*component); });
}

void Scene::SendPause(bool isPaused)
{
    SendToAll([&](Component& component) { component.OnPause(isPaused); });
}

void Scene::SendQuit()
{
    SendToAll([](Component& component) { component.OnQuit(); });
}

void Scene::SendDrawGizmos()
{
    SendToAll([](Component& component) { component.OnDrawGizmos(); });
}

// To destroy a transform means to destroy its object.
static Object* WhatToDestroy(Object* thing)
{
    const auto* transform = dynamic_cast<Transform*>(thing);
    return transform ? &transform->Owner() : thing;
}

void Scene::Destroy(Object* thing, float delay)
{
    if (thing)
        doomed.push_back({WhatToDestroy(thing)->Id(), Clock::Time() + std::max(delay, 0.f)});
}

void Scene::DestroyNow(Object* thing)
{
    if (!thing)
        return;
    thing = WhatToDestroy(thing);
    if (auto* component = dynamic_cast<Component*>(thing)) {
        SceneObject& owner = component->Owner();
        owner.SetLive(*component, false);
        Routines::StopAll(*component);
        Guarded([&] { component->OnDestroy(); });
        std::erase(owner.components, component);
        delete component;
        return;
    }
    auto* object = dynamic_cast<SceneObject*>(thing);
    if (!object) {
        delete thing;
        return;
    }
    if (object->isDoomed)
        return; // a callback of its own destruction destroys it again
    object->isDoomed = true;
    object->SetActive(false);
    while (!object->transform->children.empty())
        DestroyNow(object->transform->children.back());
    for (size_t i = 0; i < object->components.size(); ++i)
        Guarded([&] { object->components[i]->OnDestroy(); });
    std::erase(object->transform->Siblings(), object->transform);
    delete object;
}

void Scene::EndFrame()
{
    // Things that callbacks destroy meanwhile are added behind `count`. Their turn comes at the end of the next frame.
    const double now = Clock::Time();
    const size_t count = doomed.size();
    for (size_t i = 0; i < count; ++i)
        if (doomed[i].At <= now) {
            const int id = std::exchange(doomed[i].Id, 0);
            DestroyNow(Objects::Find(id));
        }
    std::erase_if(doomed, [](const Doomed& entry) { return entry.Id == 0; });
}

void Scene::Clear()
{
    while (!roots.empty())
        DestroyNow(roots.back());
    doomed.clear();
}
