/*
 * Binds the marked public fields of a component to components found by name among its own object
 * and those below it. FindRefs goes through the fields, and for each marked one FindValue picks an
 * anchor object, collects the components that fit and returns the new value, which is compared
 * with the old one and stored. A missing optional leaves the field as it was, while an optional
 * that holds an empty AnyValue sets it to nothing. Errors pile up in one string, which is logged
 * once at the end if asked for.
 */
#include "Dev/Drawing/FastFinder.h"
#include "Dev/Reflection/ZintReflectionExtensions.h"
#include "Scene/Transform.h"

namespace FastFinder {

namespace Reflection = ZintReflectionExtensions;

static bool IsComponent(const TypeDesc& type)
{
    return type.Kind == TypeKind::Ref && Reflection::IsA<Component>(type);
}

static SceneObject* FindAnchor(const Component& target, std::string_view name, bool isRecursive)
{
    // Both names stand for the object of the component itself. They differ later: for a single
    // field, "T" also searches the objects below.
    if (name == "this" || name == "T")
        return &target.Owner();
    List<Ref<Transform>> places;
    target.Owner().FindAllBelow(places, true);
    // The first match wins. Without isRecursive only direct children count.
    for (const Ref<Transform>& place : places)
        if (place->Name() == name && (isRecursive || place->Parent() == &target.GetTransform()))
            return &place->Owner();
    return nullptr;
}

static List<Ref<Component>> FindComponents(
    const SceneObject& anchor, const TypeDesc& type, bool withBelow, std::string_view prefix)
{
    List<Ref<Component>> found;
    anchor.FindAllBelow(found, true);
    // Drops components of another type, those on other objects unless withBelow is set, and those
    // whose name lacks the prefix. An empty prefix fits every name.
    std::erase_if(found, [&](const Ref<Component>& component) {
        return !Reflection::IsA(component->Type(), type) || (!withBelow && &component->Owner() != &anchor)
            || !component->Name().starts_with(prefix);
    });
    return found;
}

// Makes a list or an array of the components. An array takes only as many as it has room for.
static AnyValue ListOf(const TypeDesc& type, const List<Ref<Component>>& components)
{
    const AnyValue list = NewInstance(type);
    if (type.Resize)
        type.Resize(list.Data(), components.size());
    for (size_t i = 0; i < components.size(); ++i)
        list.SetElement(i, AnyValue::Of(components[i]));
    return list;
}

// Returns nothing if the field cannot be bound.
static std::optional<AnyValue> FindValue(
    const Component& target, const MemberInfo& field, const FindMeAttribute& mark, std::string& errors)
{
    const TypeDesc& type = *field.DataType;
    const std::string_view name = mark.OverrideName.empty() ? field.Name : mark.OverrideName;
    // For a list it is the type of the elements that has to be a component, not the list itself.
    const bool isList = Reflection::IsIList(type), isSupported = IsComponent(isList ? *type.Element : type);
    const SceneObject* anchor = FindAnchor(target, name, mark.Recursive);
    if (anchor && !isSupported) {
        errors += fmt::format("Unsupported {}: {} {}\n", isList ? "array/list" : "field", Reflection::NiceName(type), field.Name);
        return std::nullopt;
    }
    // Returns even when nothing was found, so an anchor without fitting components gives an empty
    // list and no error.
    if (anchor && isList)
        return ListOf(type, FindComponents(*anchor, *type.Element, true, mark.Prefix));
    // Without an anchor the list is empty and the code goes on to the error below. A single field
    // ignores the mark's prefix and takes the first component found.
    if (const auto found = anchor ? FindComponents(*anchor, type, name == "T", {}) : List<Ref<Component>>(); !found.empty())
        return AnyValue::Of(found.front());
    errors += fmt::format("No reference found for: {}\n", field.Name);
    if (!isSupported)
        return std::nullopt;
    // Clears the field, so that it doesn't keep a reference from an earlier binding.
    return isList ? NewInstance(type) : AnyValue();
}

bool FindRefs(Component& target, const TypeDesc& targetType, bool logErrors)
{
    const AnyValue owner = AnyValue::Of(&target);
    std::string errors;
    bool hasChanged = false;
    for (const MemberInfo& field : Reflection::GetAllMembers(&targetType, nullptr, ZintBindingFlags::InstancePublic)) {
        const auto* mark = field.Kind == MemberKind::Field ? Reflection::GetAttribute<FindMeAttribute>(field) : nullptr;
        const std::optional<AnyValue> value = mark ? FindValue(target, field, *mark, errors) : std::nullopt;
        if (!value)
            continue;
        // The old value has to be read before SetValue replaces it. Lists are compared as values,
        // single fields by the object they refer to.
        hasChanged |= (value->IsSequence() ? IsDirty_List : IsDirty_Component)(field.GetValue(owner), *value);
        field.SetValue(owner, *value);
    }
    if (logErrors && !errors.empty())
        Log::Error("FastFinder completed with ERRORS:\n" + errors);
    return hasChanged;
}

bool IsDirty_Component(const AnyValue& before, const AnyValue& now)
{
    return before.AsObject() != now.AsObject();
}

bool IsDirty_List(const AnyValue& before, const AnyValue& now)
{
    return before != now;
}

AnyValue NewInstance(const TypeDesc& type)
{
    return Reflection::NewInstance(type);
}

}
