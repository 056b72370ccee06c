/*
 * Walks the transform tree to find, create, re-layer and destroy scene objects and their
 * components. The get-or-add functions run the matching search first and create only when it gives
 * null. Paths go through one loop, OperateOnRelativeAtPath: a finder looks up each name from the
 * current object, and an operation then decides whether a missing step raises an error, ends the
 * walk or gets created. What the operation returns is where the next step starts. ClearChildren
 * and ClearComponents destroy through ZintUObjectExtensions::Destroy, which detaches a scene
 * object first.
 */
#include "Util/ZintGameObjectExtensions.h"
#include "Util/ZintTransformExtensions.h"

void SetParent(ObjectArg object, const Ref<Transform>& parent)
{
    object.T().SetParent(parent.Get());
}

std::string GetParentName(ObjectArg object)
{
    const Transform* parent = object.T().Parent();
    return parent ? parent->Name() : "";
}

// Checks a child before going into its own children, and finishes that branch before the next
// sibling. With children A and X, where A also has a child X, a recursive search returns the X
// under A, not the direct child.
Ref<SceneObject> GetChild(ObjectArg object, std::string_view name, bool isRecursive)
{
    for (Transform* child : object.T().Children()) {
        if (child->Name() == name)
            return &child->Owner();
        if (!isRecursive)
            continue;
        if (const Ref<SceneObject> found = GetChild(child->Owner(), name, true))
            return found;
    }
    return nullptr;
}

// Searches through the owner, so both overloads follow the same order, and turns the found object
// back into its transform.
Ref<Transform> GetChild(const Transform& transform, std::string_view name, bool isRecursive)
{
    const Ref<SceneObject> child = GetChild(transform.Owner(), name, isRecursive);
    return child ? &child->GetTransform() : nullptr;
}

List<Ref<SceneObject>> GetChildren(SceneObject& object)
{
    List<Ref<SceneObject>> children;
    for (Transform* child : object.GetTransform().Children())
        children.push_back(&child->Owner());
    return children;
}

// The tag of the object itself is checked even while it is inactive. An inactive child is skipped
// with its whole branch, so a tagged object under it isn't found.
Ref<SceneObject> GetChildWithTag(ObjectArg object, std::string_view tag)
{
    if (object->Tag == tag)
        return object.Get();
    for (Transform* child : object.T().Children())
        if (child->Owner().IsActive())
            if (const Ref<SceneObject> found = GetChildWithTag(*child, tag))
                return found;
    return nullptr;
}

// Starts at the parent, so the object's own name never counts as a match.
Ref<SceneObject> GetParent(ObjectArg object, std::string_view name)
{
    for (Transform* parent = object.T().Parent(); parent; parent = parent->Parent())
        if (parent->Name() == name)
            return &parent->Owner();
    return nullptr;
}

List<Ref<SceneObject>> GetParents(ObjectArg object)
{
    List<Ref<SceneObject>> parents;
    for (SceneObject& parent : EnumerateParentObjects(object))
        parents.push_back(&parent);
    return parents;
}

// Recursion builds the name from the root down: for C under B under A, the call for A gives "A",
// the one for B "A.B".
std::string GetLongName(ObjectArg object)
{
    const Transform* parent = object.T().Parent();
    return parent ? GetLongName(*parent) + "." + object->Name : object->Name;
}

List<Ref<Component>> GetAllComponents(ObjectArg object)
{
    return {object->Components().begin(), object->Components().end()};
}

List<Ref<Object>> GetAllComponentsIncludingSelf(ObjectArg object)
{
    List<Ref<Object>> all{object.Get()};
    all.insert(all.end(), object->Components().begin(), object->Components().end());
    return all;
}

List<std::string> GetComponentsNames(ObjectArg object)
{
    List<std::string> names;
    for (const Component* component : object->Components())
        names.emplace_back(component->Type().Name);
    return names;
}

// Returns the first match in component order, or null. HasComponent and GetOrAddComponent both use
// it, so they agree on what counts as present.
static Component* FindComponent(const SceneObject& object, const TypeDesc& type)
{
    for (Component* component : object.Components())
        if (component->Type().Is(type))
            return component;
    return nullptr;
}

bool HasComponent(ObjectArg object, const TypeDesc& type)
{
    return FindComponent(*object, type);
}

bool HasComponent(ObjectArg object, std::string_view typeName)
{
    const TypeDesc* type = Types::Find(typeName);
    return type && HasComponent(object, *type);
}

Ref<Component> GetOrAddComponent(ObjectArg object, const TypeDesc& type)
{
    Component* found = FindComponent(*object, type);
    return found ? found : &object->Add(type);
}

List<Ref<SpriteRenderer>> GetRenderers(ObjectArg object)
{
    List<Ref<SpriteRenderer>> found;
    object->FindAllBelow(found);
    return found;
}

Ref<SceneObject> CreateGo(const std::string& name, const Ref<Transform>& parent, HideFlags flags)
{
    const Ref<SceneObject> created = SceneObject::Create(name, parent.Get());
    created->Hiding = flags;
    return created;
}

// The object has no parent yet, but already has its flags, when setParent places it.
Ref<SceneObject> AddRelative(const std::string& name, const std::function<void(Transform&)>& setParent, HideFlags flags)
{
    const Ref<SceneObject> created = CreateGo(name, nullptr, flags);
    setParent(created->GetTransform());
    return created;
}

Ref<SceneObject> AddChild(ObjectArg parent, const std::string& name, HideFlags flags)
{
    return CreateGo(name, &parent.T(), flags);
}

// The new object isn't put between the child and its old parent: the child leaves that one.
Ref<SceneObject> AddParent(ObjectArg child, const std::string& name, HideFlags flags)
{
    const Ref<SceneObject> parent = CreateGo(name, nullptr, flags);
    SetParentAndReset(child, &parent->GetTransform());
    return parent;
}

// With isRecursive the search covers all depths, but a new object is made directly under the
// parent.
Ref<SceneObject> GetOrAddChild(ObjectArg parent, const std::string& name, bool isRecursive, HideFlags flags)
{
    const Ref<SceneObject> found = GetChild(parent, name, isRecursive);
    return found ? found : AddChild(parent, name, flags);
}

Ref<SceneObject> GetOrAddParent(ObjectArg child, const std::string& name, HideFlags flags)
{
    const Ref<SceneObject> found = GetParent(child, name);
    return found ? found : AddParent(child, name, flags);
}

// Fits GetChild to StepFinder. The search stays with direct children, so each path step goes down
// exactly one level.
static Ref<SceneObject> FindDirectChild(const std::string& name, SceneObject& current)
{
    return GetChild(current, name);
}

// A step may pass over ancestors with other names: from D under C under B under A, the path "B/A"
// skips C.
static Ref<SceneObject> FindParent(const std::string& name, SceneObject& current)
{
    return GetParent(current, name);
}

Ref<SceneObject> OperateOnRelativeAtPath(
    ObjectArg object, std::string_view path, const StepOperation& operate, const StepFinder& find)
{
    if (!object)
        throw GameError("Nothing to start from: inside");
    Ref<SceneObject> current = object.Get();
    // With `<=`, the text after a last '/' counts as a step, and an empty path is one step with an
    // empty name. For "a/bc", start is 0, then 2, then 5, which is past the length of 4 and ends
    // the loop.
    for (size_t start = 0; current && start <= path.size();) {
        const size_t end = std::min(path.find('/', start), path.size());
        const std::string name(path.substr(start, end - start));
        current = operate(name, *current, find(name, *current));
        start = end + 1;
    }
    // Ending up at the starting object counts as having found nothing.
    return current == object.Get() ? nullptr : current;
}

// Without throws, the null that is passed on stops the walk at the first missing step. With
// throws, the error names the whole path, not the step.
Ref<SceneObject> GetRelativeAtPath(
    ObjectArg object, std::string_view relation, std::string_view path, bool throws, const StepFinder& find)
{
    return OperateOnRelativeAtPath(
        object, path,
        [&](const std::string&, SceneObject&, Ref<SceneObject> found) {
            if (!found && throws)
                throw GameError(fmt::format("{} wasn't found at path `{}`", relation, path));
            return found;
        },
        find);
}

Ref<SceneObject> GetOrAddRelativeAtPath(ObjectArg object, std::string_view path, const StepFinder& find,
    const std::function<Ref<SceneObject>(const std::string& name, SceneObject& current)>& create)
{
    return OperateOnRelativeAtPath(
        object, path,
        [&](const std::string& name, SceneObject& current, Ref<SceneObject> found) {
            return found ? found : create(name, current);
        },
        find);
}

Ref<SceneObject> GetChildAtPath(ObjectArg object, std::string_view path, bool throws)
{
    return GetRelativeAtPath(object, "child", path, throws, FindDirectChild);
}

Ref<SceneObject> GetParentAtPath(ObjectArg object, std::string_view path, bool throws)
{
    return GetRelativeAtPath(object, "parent", path, throws, FindParent);
}

// Existing steps are reused: for "a/b/c" with only "a" there, b is made under a, and c under b.
Ref<SceneObject> GetOrAddChildAtPath(ObjectArg object, std::string_view path)
{
    return GetOrAddRelativeAtPath(
        object, path, FindDirectChild, [](const std::string& name, SceneObject& current) { return AddChild(current, name); });
}

// At a missing step, the object reached so far moves under a new one without a parent, so the
// steps after it are created, too.
Ref<SceneObject> GetOrAddParentAtPath(ObjectArg object, std::string_view path)
{
    return GetOrAddRelativeAtPath(
        object, path, FindParent, [](const std::string& name, SceneObject& current) { return AddParent(current, name); });
}

void DestroyAllChildren(ObjectArg object)
{
    for (Transform* child : object.T().Children())
        Scene::Destroy(child);
}

// Takes child 0 each time, as each destruction must shorten the list; a rising index would skip
// children.
void DestroyAllChildrenImmediate(ObjectArg object)
{
    while (object.T().ChildCount() > 0)
        Scene::DestroyNow(&object.T().Child(0));
}

// Collects the transforms first, so that detaching objects doesn't disturb the loop. It relies on
// the object's own transform coming first: index 0 is left out, so the object itself survives.
void ClearChildren(ObjectArg object, const std::function<bool(SceneObject&)>& predicate)
{
    List<Ref<Transform>> found;
    object->FindAllBelow(found);
    for (int i = found.Count() - 1; i > 0; --i)
        if (!predicate || predicate(found[i]->Owner()))
            ZintUObjectExtensions::Destroy(&found[i]->Owner());
}

// Runs from the last index down to 1 and so spares the transform at 0: of three components it
// visits 2, then 1.
void ClearComponents(ObjectArg object, const std::function<bool(Component&)>& predicate)
{
    const auto components = object->Components();
    for (size_t i = components.size(); i-- > 1;)
        if (!predicate || predicate(*components[i]))
            ZintUObjectExtensions::Destroy(components[i]);
}

void SetLayerRecursive(ObjectArg object, int layer)
{
    object->Layer = layer;
    for (Transform* child : object.T().Children())
        SetLayerRecursive(*child, layer);
}

void SetLayerRecursive(ObjectArg object, std::string_view layer)
{
    SetLayerRecursive(object, Layers::ByName(layer));
}

void ZintUObjectExtensions::Destroy(const Ref<Object>& object)
{
    if (const Ref<SceneObject> sceneObject = Cast<SceneObject>(object))
        sceneObject->GetTransform().SetParent(nullptr, false);
    Scene::Destroy(object.Get());
}
