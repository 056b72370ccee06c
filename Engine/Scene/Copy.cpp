#include "Scene/RectTransform.h"
#include "Scene/Scene.h"

#include <unordered_map>

// Copies a tree of objects. First everything is made, then the fields are copied and references into the old tree are
// turned to the new one, and only then the copy comes alive.

namespace {

using NewIds = std::map<int, int, std::less<>, Recycling::Allocator<std::pair<const int, int>>>;

// Returns the fields that a copy takes over: the type's own and those of its bases, except Object's, since a copy keeps its own
// number. They are worked out once for each type.
const std::vector<FieldDesc>& CopiedFields(const TypeDesc& type)
{
    static std::unordered_map<const TypeDesc*, std::vector<FieldDesc>> plans;
    const auto [found, isNew] = plans.try_emplace(&type);
    if (isNew)
        for (const TypeDesc* part = &type; part && part != &TypeOf<Object>(); part = part->Base)
            for (const FieldDesc& field : part->Fields)
                if (field.Type->Kind != TypeKind::Opaque && field.Type->Copy && !(field.Marks & NotCopied))
                    found->second.push_back(field);
    return found->second;
}

bool HoldsRefs(const TypeDesc& type)
{
    switch (type.Kind) {
    case TypeKind::Ref:
        return true;
    case TypeKind::List:
    case TypeKind::Array:
    case TypeKind::Optional:
        return HoldsRefs(*type.Element);
    case TypeKind::Struct:
        return std::any_of(type.Fields.begin(), type.Fields.end(), [](const FieldDesc& f) { return HoldsRefs(*f.Type); });
    default:
        return false;
    }
}

void TurnRefs(const TypeDesc& type, void* value, const NewIds& newIds)
{
    if (!HoldsRefs(type))
        return;
    if (type.Kind == TypeKind::Ref) {
        int& id = *static_cast<int*>(value); // a Ref holds only the number
        if (const auto found = newIds.find(id); found != newIds.end())
            id = found->second;
    } else if (type.Kind == TypeKind::Struct) {
        for (const FieldDesc& field : type.Fields)
            TurnRefs(*field.Type, field.In(value), newIds);
    } else {
        for (size_t i = 0, count = type.Count(value); i < count; ++i)
            TurnRefs(*type.Element, type.At(value, i), newIds);
    }
}
static_assert(sizeof(Ref<Object>) == sizeof(int));

struct Pair {
    const Component* Old;
    Component* New;
};

SceneObject& MakeTree(const SceneObject& source, Transform* parent, NewIds& newIds, RecycledVector<Pair>& pairs)
{
    SceneObject& copy = *SceneObject::CreateTemplate(source.Name, source.GetTransform().IsRect());
    copy.Tag = source.Tag;
    copy.Layer = source.Layer;
    copy.SetActive(source.IsActive());
    newIds[source.Id()] = copy.Id();
    if (parent)
        copy.GetTransform().SetParent(parent, false);

    pairs.push_back({&source.GetTransform(), &copy.GetTransform()});
    for (const Component* component : source.Components())
        if (component != &source.GetTransform())
            pairs.push_back({component, &copy.Add(component->Type())});
    for (const Transform* child : source.GetTransform().Children())
        MakeTree(child->Owner(), &copy.GetTransform(), newIds, pairs);
    return copy;
}

}

Ref<SceneObject> Scene::Copy(const SceneObject& source, Transform* parent)
{
    NewIds newIds;
    RecycledVector<Pair> pairs;
    SceneObject& copy = MakeTree(source, nullptr, newIds, pairs);
    for (const Pair& pair : pairs)
        newIds[pair.Old->Id()] = pair.New->Id();
    for (const Pair& pair : pairs) {
        const TypeDesc& type = pair.Old->Type();
        const void* from = type.FromObject(const_cast<Component*>(pair.Old));
        void* to = type.FromObject(pair.New);
        for (const FieldDesc& field : CopiedFields(type)) {
            field.Type->Copy(field.In(to), field.In(from));
            TurnRefs(*field.Type, field.In(to), newIds);
        }
    }
    copy.transform->MarkRectChanged();
    copy.transform->SetParent(parent, false);
    return &copy;
}

Component* Scene::CopyComponent(const Component& source, Transform* parent)
{
    const auto& components = source.Owner().Components();
    const size_t index = std::find(components.begin(), components.end(), &source) - components.begin();
    return Copy(source.Owner(), parent)->Components()[index];
}
