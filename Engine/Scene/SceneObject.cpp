#include "Scene/RectTransform.h"
#include "Scene/Scene.h"

Transform& Component::GetTransform() const
{
    return owner->GetTransform();
}

const std::string& Component::Name() const
{
    return owner->Name;
}

void Component::SetEnabled(bool enabled)
{
    isEnabled = enabled;
    owner->SetLive(*this, isEnabled && owner->IsActiveInScene());
}

void Component::Tick()
{
    ticks = false;
}

void Component::LateTick()
{
    ticksLate = false;
}

SceneObject::SceneObject(std::string name)
    : Name(std::move(name))
{
}

SceneObject::~SceneObject()
{
    // In reverse order: the transform was added first, and is there until the others are gone.
    for (size_t i = components.size(); i-- > 0;)
        delete components[i];
}

SceneObject& SceneObject::Make(std::string name, bool isRect)
{
    Objects::ExpectType(TypeOf<SceneObject>());
    auto* object = new SceneObject(std::move(name));
    object->transform = static_cast<Transform*>(&object->Add(isRect ? TypeOf<RectTransform>() : TypeOf<Transform>()));
    return *object;
}

static Ref<SceneObject> PutIntoScene(SceneObject& object, Transform* parent)
{
    object.GetTransform().SetParent(parent, false);
    return &object;
}

Ref<SceneObject> SceneObject::Create(std::string name, Transform* parent)
{
    return PutIntoScene(Make(std::move(name), false), parent);
}

Ref<SceneObject> SceneObject::CreateRect(std::string name, Transform* parent)
{
    return PutIntoScene(Make(std::move(name), true), parent);
}

Ref<SceneObject> SceneObject::CreateTemplate(std::string name, bool isRect)
{
    SceneObject& object = Make(std::move(name), isRect);
    object.isTemplateRoot = true;
    return &object;
}

bool SceneObject::IsTemplate() const
{
    const Transform* top = transform;
    while (top->Parent())
        top = top->Parent();
    return top->Owner().isTemplateRoot;
}

Component& SceneObject::Add(const TypeDesc& type)
{
    Object* made = type.Make ? type.Make() : nullptr;
    auto* component = dynamic_cast<Component*>(made);
    if (!component) {
        delete made;
        throw GameError("Not a component that can be made: " + std::string(type.Name));
    }
    component->owner = this;
    components.push_back(component);
    SetLive(*component, isActiveInScene);
    return *component;
}

void SceneObject::SetActive(bool active)
{
    if (active == isActive)
        return;
    isActive = active;
    RefreshActive();
}

void SceneObject::RefreshActive()
{
    const Transform* parent = transform->Parent();
    const bool isNowActive = isActive && (parent ? parent->Owner().isActiveInScene : !isTemplateRoot);
    if (isNowActive == isActiveInScene)
        return;
    isActiveInScene = isNowActive;

    // Callbacks may add components and children, move or switch them; the lists are read afresh at each step.
    for (size_t i = 0; i < components.size() && isActiveInScene == isNowActive; ++i) {
        SetLive(*components[i], isNowActive && components[i]->isEnabled);
        if (!isNowActive)
            Routines::StopAll(*components[i]);
    }
    for (size_t i = 0; i < transform->Children().size() && isActiveInScene == isNowActive; ++i)
        transform->Children()[i]->Owner().RefreshActive();
}

void SceneObject::SetLive(Component& component, bool live)
{
    if (component.isLive == live)
        return;
    component.isLive = live;
    if (live)
        Scene::Add(component);
    Guarded([&] { live ? component.OnEnable() : component.OnDisable(); });
}
