/*
 * Builds a template's tree in two passes: MakeObject creates each object with its components, then
 * ReadTemplate fills in their fields. A field may refer to an object further down the list, so
 * fields have to wait until the whole tree exists. Both passes depend on order, since references
 * and entries are matched to objects and components by position.
 */
#include "Assets/TemplateReader.h"
#include "Scene/Transform.h"

#include <nlohmann/json.hpp>

using nlohmann::json;

static SceneObject& MakeObject(const json& entry, const std::vector<SceneObject*>& others)
{
    SceneObject& object = *SceneObject::CreateTemplate(entry.at("name"), entry.value("isRect", false));
    object.Layer = entry.value("layer", 0);
    object.Tag = entry.value("tag", "");
    object.SetActive(entry.value("active", true));
    // The list holds just the objects made so far, so a parent's index must be lower than the
    // object's own. Without a parent, the object stays at the top.
    if (const int parent = entry.value("parent", -1); parent >= 0)
        object.GetTransform().SetParent(&At(others, parent)->GetTransform(), false);

    for (const json& component : entry.at("components")) {
        const std::string name = component.at("type");
        // The object already has its transform. It is skipped here but still counts as a component
        // in the numbering.
        if (name == object.GetTransform().Type().Name)
            continue;
        const TypeDesc* type = Types::Find(name);
        if (!type)
            throw GameError(fmt::format("{}: no component is called {}", object.Name, name));
        object.Add(*type).SetEnabled(component.value("enabled", true));
    }
    return object;
}

Ref<SceneObject> ReadTemplate(
    const json& entries, const Json::FindRef& findAsset, const std::function<void(Ref<SceneObject>)>& made)
{
    std::vector<SceneObject*> objects;
    for (const json& entry : entries)
        objects.push_back(&MakeObject(entry, objects));
    const Ref<SceneObject> top = At(objects, 0);
    made(top);

    const Json::FindRef find = [&](const TypeDesc& target, const std::string& reference) {
        if (!reference.starts_with('#'))
            return findAsset(target, reference);
        // For "#3.1", atoi stops at the dot and gives object 3; the text after the dot gives
        // component 1.
        const SceneObject& object = *At(objects, size_t(std::atoi(reference.c_str() + 1)));
        const size_t dot = reference.find('.');
        return dot == reference.npos ? object.Id()
                                     : At(object.Components(), size_t(std::atoi(reference.c_str() + dot + 1)))->Id();
    };
    for (size_t i = 0; i < objects.size(); ++i) {
        const json& components = entries[i].at("components");
        for (size_t c = 0; c < components.size(); ++c) {
            // Entry c belongs to component c because MakeObject added them in this order. Leaving
            // one out there would give its fields to its neighbour.
            Component& component = *At(objects[i]->Components(), c);
            if (!components[c].contains("fields"))
                continue;
            // An error in one field is logged, and the others are still read.
            for (const auto& [name, value] : components[c]["fields"].items())
                Guarded([&] {
                    const TypeDesc& type = component.Type();
                    const FieldDesc* field = type.FindField(name);
                    if (!field || Json::IsIdentity(*field))
                        throw GameError(fmt::format("{}: {} has no {}", objects[i]->Name, type.Name, name));
                    Json::Read(value, *field->Type, field->In(type.FromObject(&component)), find);
                });
        }
    }
    return top;
}
