#include "Dev/Reload/GamePatcher.h"
#include "Dev/Reflection/AnyValue.h"
#include "Dev/Reflection/TypeSpelling.h"
#include "Phone/System.h"
#include "Scene/Scene.h"

#include <chrono>
#include <cstring>
#include <malloc.h>
#include <set>

namespace GamePatcher {

static std::string PatchLog;
static std::chrono::steady_clock::time_point LogWatch;

static void* DataOf(Object& object)
{
    return object.Type().FromObject(&object);
}

static bool IsOfGame(const TypeDesc& type)
{
    return !type.Module.empty() && type.Module != "Engine";
}

// Calls a function with each field of a type and of its bases, except for the number and the type that every object has.
template <class F> static void ForEachField(const TypeDesc& type, F&& call)
{
    for (const TypeDesc* part = &type; part && part != &TypeOf<Object>(); part = part->Base)
        for (const FieldDesc& field : part->Fields)
            call(*part, field);
}

static List<Ref<Object>> ObjectsOfGame()
{
    List<Ref<Object>> objects;
    Objects::ForEach([&](Object& object) {
        if (IsOfGame(object.Type()))
            objects.push_back(&object);
    });
    return objects;
}

static const TypeDesc* Named(const Types::Tables& tables, std::string_view name)
{
    const auto found = std::ranges::find(tables.Types, name, &TypeDesc::Name);
    return found == tables.Types.end() ? nullptr : *found;
}

void GetTypeFields(const TypeDesc& type, List<const FieldDesc*>& fields)
{
    for (const uint32_t visibility : {NoMarks, NotPublic})
        ForEachField(type, [&](const TypeDesc&, const FieldDesc& field) {
            if ((field.Marks & (NotPublic | NotReloaded)) == visibility)
                fields.push_back(&field);
        });
}

const FieldDesc* FindField(const List<const FieldDesc*>& fields, std::string_view name)
{
    const auto found = std::ranges::find(fields, name, &FieldDesc::Name);
    return found == fields.end() ? nullptr : *found;
}

bool AreTypesFromDifferentDLLs(const TypeDesc& a, const TypeDesc& b)
{
    if (a.Element && b.Element)
        return AreTypesFromDifferentDLLs(*a.Element, *b.Element);
    return &a != &b && (IsOfGame(a) || IsOfGame(b));
}

bool IsZintObjectType(const TypeDesc& type)
{
    return type.Name == "ZintObject" || (type.Base && IsZintObjectType(*type.Base)); // compares names, to find types of any build
}

const TypeDesc* GetZintObjectRTT(const Object& srcObject, const Types::Tables& assembly)
{
    return Named(assembly, srcObject.Type().Name);
}

Object* NewInstanceOfType(const TypeDesc& type)
{
    Object* object = nullptr;
    if (type.Make && Guarded([&] { object = type.Make(); }))
        Types::Zero(type, DataOf(*object));
    return object;
}

// ---- Values from one build's layout into another's

static bool IsSameValue(const FieldDesc& a, const FieldDesc& b)
{
    if (a.Type->Kind != b.Type->Kind)
        return false;
    return a.Type->Name == b.Type->Name
        || (a.Type->Kind != TypeKind::Opaque && ReadableName(a.Type->Name, {}) == ReadableName(b.Type->Name, {}));
}

// Calls a function with each field that is reloaded, and the earlier field of the same name. If a class and its base both have
// such a field, the one of the same class is taken. Otherwise the field may have moved from one to the other.
template <class F> static void ForEachCounterpart(const TypeDesc& toType, const TypeDesc& fromType, F&& call)
{
    List<const FieldDesc*> fromFields;
    GetTypeFields(fromType, fromFields);
    ForEachField(toType, [&](const TypeDesc& owner, const FieldDesc& to) {
        const FieldDesc* from = FindField(fromFields, to.Name);
        ForEachField(fromType, [&](const TypeDesc& otherOwner, const FieldDesc& other) {
            if (from && otherOwner.Name == owner.Name && other.Name == to.Name)
                from = &other;
        });
        if (from && !(to.Marks & NotReloaded) && IsSameValue(to, *from))
            call(to, *from);
    });
}

static bool IsCallback(const TypeDesc& type)
{
    return type.Kind == TypeKind::Opaque && type.Construct && type.Destroy;
}

static void MoveFields(const TypeDesc& toType, void* to, const TypeDesc& fromType, void* from);

static void MoveValue(const TypeDesc& toType, void* to, const TypeDesc& fromType, void* from)
{
    if (toType.Kind == TypeKind::Struct || toType.Kind == TypeKind::Object)
        return MoveFields(toType, to, fromType, from);
    // Finds the value by name: its number may have changed.
    if (toType.Kind == TypeKind::Enum && toType.Layout != fromType.Layout) {
        const int64_t before = AnyValue::Read(fromType, from).ToInteger();
        const int64_t now = toType.ValueOf(fromType.NameOf(before)).value_or(before);
        std::memcpy(to, &now, toType.Size);
    } else if (toType.At) {
        const size_t count = fromType.Count(from);
        if (toType.Resize)
            toType.Resize(to, count);
        if (toType.IsAbsent && !fromType.IsAbsent(from) && count == 0 && toType.Construct) {
            toType.Destroy(to); // an empty list differs from an absent one in a saved game
            toType.Construct(to);
        }
        for (size_t i = 0; i < std::min(count, toType.Count(to)); ++i)
            MoveValue(*toType.Element, toType.At(to, i), *fromType.Element, fromType.At(from, i));
    } else if (toType.Copy) {
        toType.Copy(to, from);
    }
}

static void MoveField(const FieldDesc& toField, void* to, const FieldDesc& fromField, void* from)
{
    if (toField.Type->Kind != TypeKind::Opaque)
        MoveValue(*toField.Type, to, *fromField.Type, from);
    else if (toField.Type->Swap && toField.Layout == fromField.Layout)
        toField.Type->Swap(to, from);
}

static void MoveFields(const TypeDesc& toType, void* to, const TypeDesc& fromType, void* from)
{
    if (toType.Copy && toType.Layout == fromType.Layout)
        return toType.Copy(to, from);
    Types::Zero(toType, to);
    ForEachCounterpart(toType, fromType, [&](const FieldDesc& toField, const FieldDesc& fromField) {
        MoveField(toField, toField.In(to), fromField, fromField.In(from));
    });
}

void HandOverStatics(const Types::Tables& earlier)
{
    for (const StaticDesc& to : Types::Statics())
        for (const StaticDesc& from : earlier.Statics)
            if (to.Address != from.Address && to.Owner == from.Owner && to.Field.Name == from.Field.Name
                && !(to.Field.Marks & NotReloaded) && IsSameValue(to.Field, from.Field))
                MoveField(to.Field, to.Address, from.Field, from.Address);
}

// ---- What stands in the way

bool LayoutsDiffer(const Types::Tables& earlier, const Types::Tables& next)
{
    return std::ranges::any_of(earlier.Types, [&](const TypeDesc* type) {
        const TypeDesc* successor = Named(next, type->Name);
        return successor && successor->Layout != type->Layout;
    });
}

// Returns whether the type has bytes that are no field, no padding and no pointer to virtual functions. Such bytes belong to a
// base that the tables don't describe.
static bool HasUnknownBytes(const TypeDesc& type)
{
    std::map<size_t, size_t> sizes{{0, sizeof(Object)}, {type.Size, 0}};
    ForEachField(type, [&](const TypeDesc&, const FieldDesc& field) { sizes[field.Offset] = field.Type->Size; });
    size_t allowed = 0, unknown = 0, end = 0;
    for (const TypeDesc* part = &type; part; part = part->Base)
        allowed += part->Interfaces.size();
    for (const auto& [offset, size] : sizes)
        unknown += (offset - std::min(offset, std::exchange(end, offset + size))) / sizeof(void*);
    return unknown > allowed;
}

// Returns the name of a field whose value would be lost, or an empty text.
static std::string_view FindStuckField(const TypeDesc& toType, const TypeDesc& fromType, std::set<const TypeDesc*>& seen)
{
    std::string_view stuck;
    if (!seen.insert(&toType).second || (toType.Copy && toType.Layout == fromType.Layout))
        return stuck;
    ForEachCounterpart(toType, fromType, [&](const FieldDesc& to, const FieldDesc& from) {
        const TypeDesc *inner = to.Type, *fromInner = from.Type;
        bool canMove = inner->Kind != TypeKind::Opaque || IsCallback(*inner) || (inner->Swap && to.Layout == from.Layout);
        for (; inner->At; inner = inner->Element, fromInner = fromInner->Element)
            canMove &= inner->Resize || inner->Kind == TypeKind::Array;
        if (!canMove || (inner->Kind == TypeKind::Struct && !FindStuckField(*inner, *fromInner, seen).empty()))
            stuck = to.Name;
    });
    return stuck;
}

static std::string FindObstacle(const TypeDesc& type, const TypeDesc& successor)
{
    std::set<const TypeDesc*> seen;
    if (!successor.MakeAt)
        return fmt::format("{} has changed, and has no constructor without arguments", type.Name);
    if (HasUnknownBytes(type))
        return fmt::format("{} has changed, and its table does not know all its fields", type.Name);
    if (const std::string_view field = FindStuckField(successor, type, seen); !field.empty())
        return fmt::format("what {}::{} holds has changed, and tables cannot look into it", type.Name, field);
    return {};
}

// Adds the places of all objects that lie inside of this one: they are built anew with it.
static void NoteEmbedded(Object& object, std::set<const void*>& places)
{
    ForEachField(object.Type(), [&](const TypeDesc&, const FieldDesc& field) {
        if (field.Type->Kind == TypeKind::Object)
            places.insert(field.In(DataOf(object)));
    });
}

std::string FindObstacle(const Types::Tables& next)
{
    std::map<const TypeDesc*, const TypeDesc*> successors;
    std::set<const void*> embedded;
    for (const Ref<Object>& object : ObjectsOfGame()) {
        const TypeDesc& type = object->Type();
        const auto [entry, isFirst] = successors.try_emplace(&type);
        const TypeDesc* successor = entry->second = isFirst ? GetZintObjectRTT(*object, next) : entry->second;
        if (!successor)
            return fmt::format("there is no {} any more, and one is alive", type.Name);
        if (successor->Layout == type.Layout)
            continue;
        if (std::string obstacle = isFirst ? FindObstacle(type, *successor) : ""; !obstacle.empty())
            return obstacle;
        NoteEmbedded(*object, embedded);
        if (!embedded.contains(DataOf(*object)) && successor->Size > malloc_usable_size(DataOf(*object)))
            return fmt::format("{} has outgrown its place", type.Name);
    }
    return {};
}

// ---- Objects

bool TryPatchByReference(const TypeDesc& srcType, Object& srcObject, const TypeDesc& dstType, Object*& dstObject)
{
    if (srcType.Layout == dstType.Layout)
        srcObject.Retype(dstType);
    const bool isDone = &srcObject.Type() == &dstType;
    dstObject = isDone ? &srcObject : NewInstanceOfType(dstType);
    return isDone;
}

// Destroys the objects that constructors have made for their fields since lastId. These fields have their old values again.
static void DestroyMadeSince(int lastId, Object* keeper)
{
    std::set<const void*> kept;
    if (keeper)
        NoteEmbedded(*keeper, kept);
    for (int id = lastId + 1, last = Objects::LastId(); id <= last; ++id) {
        Object* object = Objects::Find(id);
        if (object && !kept.contains(DataOf(*object)) && (IsOfGame(object->Type()) || Cast<SceneObject>(object)))
            Scene::DestroyNow(object);
    }
}

Object* PatchObject(Object* srcObject, const TypeDesc& srcType, const TypeDesc& dstType)
{
    const int lastId = Objects::LastId();
    Object* holder = nullptr;
    if (!srcObject || TryPatchByReference(srcType, *srcObject, dstType, holder))
        return holder;
    if (!holder) {
        Scene::DestroyNow(srcObject);
        return nullptr;
    }
    const int id = srcObject->Id();
    void* const place = DataOf(*srcObject);
    MoveFields(dstType, DataOf(*holder), srcType, place);
    srcObject->~Object();
    Objects::ExpectId(id);
    Object* patched = dstType.MakeAt(place);
    MoveFields(dstType, place, dstType, DataOf(*holder));
    delete holder;
    DestroyMadeSince(lastId, patched);
    return patched;
}

int PatchAll()
{
    int count = 0;
    for (const Ref<Object>& object : ObjectsOfGame()) {
        const TypeDesc* successor = object ? Types::Find(object->Type().Name) : nullptr;
        if (!successor || !AreTypesFromDifferentDLLs(object->Type(), *successor))
            continue;
        if (successor->Layout != object->Type().Layout)
            Log(fmt::format("Built anew: {} {}\n", successor->Name, object.Id()));
        count += PatchObject(object.Get(), object->Type(), *successor) != nullptr;
    }
    return count;
}

void DropCaches()
{
    for (const Ref<Object>& object : ObjectsOfGame())
        ForEachField(object->Type(), [&](const TypeDesc&, const FieldDesc& field) {
            if (field.Marks & NotReloaded)
                Types::Zero(*field.Type, field.In(DataOf(*object)));
        });
}

static void DropCallbacks(const TypeDesc& type, void* value)
{
    if (IsCallback(type)) {
        type.Destroy(value);
        type.Construct(value);
    } else if (type.At && (type.Element->At || type.Element->Kind == TypeKind::Struct)) {
        for (size_t i = 0; i < type.Count(value); ++i)
            DropCallbacks(*type.Element, type.At(value, i));
    } else {
        ForEachField(type, [&](const TypeDesc& owner, const FieldDesc& field) {
            if (IsOfGame(owner))
                DropCallbacks(*field.Type, field.In(value));
        });
    }
}

void DropCallbacks()
{
    for (const Ref<Object>& object : ObjectsOfGame())
        if (object)
            DropCallbacks(object->Type(), DataOf(*object));
}

// ---- The log

void BeginLogging()
{
    PatchLog.clear();
    LogWatch = std::chrono::steady_clock::now();
}

void Log(std::string_view text)
{
    PatchLog += text;
}

void EndLogging()
{
    std::ranges::stable_sort(LogTimes, std::greater(), &TimedItem_t::Time);
    const std::chrono::duration<float> total = std::chrono::steady_clock::now() - LogWatch;
    std::string text = fmt::format("\nPATCH TIMES: (Total is {0}s)\n", total.count());
    for (const TimedItem_t& item : std::exchange(LogTimes, {}))
        text += fmt::format("\n\t{0}:{1}", item.Name, item.Time);
    System::WriteWhole(System::DataFolder() / "PatcherLog.txt", text + "\n\n\n>>>>>PATCH LOG>>>>>\n\n\n" + PatchLog);
}

}
