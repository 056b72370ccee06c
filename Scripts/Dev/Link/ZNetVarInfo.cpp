/*
 * Decides which members of a type a console gets to see, and reads, writes or calls them for it.
 * GetVarsInfo is the way in: GetMembers collects the MemberInfo records, Take drops those that
 * fail the IsValid checks, and the Wrap functions turn the rest into entries that stay cached per
 * type. GetValue, SetValue and Invoke work on such an entry together with a target, which the
 * entry itself does not hold. An entry without MetaInfo stands for a list element and goes by
 * Index.
 */
#include "Dev/Link/ZNetVarInfo.h"
#include "Core/DateTime.h"
#include "Data/Defs/BaseDef.h"
#include "Dev/Link/ZNetCommands.h"
#include "Dev/Link/ZNetHelper.h"
#include "Dev/Link/ZNetTypeCache.h"
#include "Dev/Link/ZNetValues.h"
#include "Dev/Reflection/TypeSpelling.h"
#include "Scene/Component.h"

namespace Reflection = ZintReflectionExtensions;

constexpr std::string_view ForbiddenTypes[]
    = {"MemberInfo", "std::set", "std::unordered_set", "std::map", "std::unordered_map", "KeyedMap", "std::stack", "std::queue"};

// GetMembers shows these in the order given here. A name that no longer matches a member is
// skipped without a message, so renaming an engine member means changing its entry too.
static const std::map<std::string_view, List<std::string_view>> EngineMembers{
    {"SceneObject", {"Name", "Tag", "Layer"}},
    {"Transform", {"LocalPosition", "LocalEulerZ", "LocalScale"}},
    {"Camera", {"Size", "Background", "Clears", "ScreenPart", "Order", "Target"}},
    {"AudioSource", {"Clip", "Volume", "Pitch", "Loops"}},
    {"BoxCollider", {"Offset", "Size"}},
    {"CircleCollider", {"Offset", "Radius"}},
    {"Material", {"Name", "Shader"}},
    {"Texture", {"Name", "Width", "Height", "Filter"}},
    {"SpriteRenderer", {"Color", "FlipX", "FlipY", "Sprite"}},
    {"Sprite", {"Name"}},
};

// Returns the value's text for an error message, and never raises an error itself.
static std::string TextOf(const AnyValue& value)
{
    try {
        return value.ToString();
    } catch (const std::exception&) {
        // ToString gives "null" for nothing instead of raising an error, so a value that lands
        // here has a type to name.
        return std::string(value.Type()->Name);
    }
}

AnyValue ZNetVarInfo::GetValue(const AnyValue& target) const
{
    if (IsMethod() || (!IsStatic() && !target))
        return {};
    try {
        return MetaInfo ? MetaInfo->GetValue(target) : ZNetHelper::GetAtSafeNonGeneric(target, Index);
    } catch (const std::exception& error) {
        Log::Error(fmt::format("Error getting member value: {} in: {} {}", Name, TextOf(target), error.what()));
        return {};
    }
}

void ZNetVarInfo::SetValue(const AnyValue& target, const AnyValue& value) const
{
    if (!IsStatic() && !target)
        return;
    try {
        // Elements have no MetaInfo and are written by place. A property that CanWrite turns down
        // is passed over without an error in the log.
        if (!MetaInfo)
            ZNetHelper::SetAtSafe(target, Index, value);
        else if (IsField() || MetaInfo->CanWrite())
            MetaInfo->SetValue(target, value);
    } catch (const std::exception& error) {
        Log::Error(fmt::format("Error setting member value: {} to: {} {}", Name, TextOf(value), error.what()));
    }
}

AnyValue ZNetVarInfo::Invoke(const AnyValue& target) const
{
    if (!IsMethod() || (!IsStatic() && !target))
        return {};
    try {
        // An extension is a static function, so the target travels as its one argument instead of
        // as the object called upon.
        return IsExtension() ? MetaInfo->Invoke({}, {target}) : MetaInfo->Invoke(target);
    } catch (const std::exception& error) {
        Log::Error(fmt::format("Failed invoke method: {} {}", Name, error.what()));
        return {};
    }
}

std::string ZNetVarInfo::ToString() const
{
    return fmt::format("{} {}", MetaType ? TypeSpelling(Types::Held(*MetaType).Name).ShortName() : "", Name);
}

const List<ZNetVarInfo>& ZNetVarInfo::GetVarsInfo(const TypeDesc& type)
{
    static std::unordered_map<const TypeDesc*, List<ZNetVarInfo>> CachedInfo;
    // Growing an unordered_map does not move its entries, and none is erased here, so references
    // returned earlier stay valid.
    const auto [entry, isNew] = CachedInfo.try_emplace(&type);
    if (isNew)
        GetMembers(type, entry->second);
    return entry->second;
}

// Checks and wraps a member according to its kind. funOnly does not reach fields: they need no
// mark, while properties and methods do when it is set.
static void Take(const MemberInfo& member, bool funOnly, List<ZNetVarInfo>& found)
{
    if (member.Kind == MemberKind::Field && ZNetVarInfo::IsValidField(member))
        found.push_back(ZNetVarInfo::WrapField(member));
    else if (member.Kind == MemberKind::Property && ZNetVarInfo::IsValidProperty(member, funOnly))
        found.push_back(ZNetVarInfo::WrapProperty(member));
    else if (member.Kind == MemberKind::Method && ZNetVarInfo::IsValidMethod(member, funOnly))
        found.push_back(ZNetVarInfo::WrapMethod(member));
}

void ZNetVarInfo::GetMembers(const TypeDesc& type, List<ZNetVarInfo>& found)
{
    if (const List<std::string_view> names = GetCustomMemberNames(type); !names.empty()) {
        const List<MemberInfo> all = Reflection::GetMembers(type);
        // Exactly one match is needed: with two overloads of a name the count is 2, and neither is
        // shown.
        for (const std::string_view name : names)
            if (std::ranges::count(all, name, &MemberInfo::Name) == 1)
                Take(*std::ranges::find(all, name, &MemberInfo::Name), false, found);
    } else {
        List<MemberInfo> candidates = GetAllMembers(type);
        // Methods go last; the stable form keeps the found order within both groups.
        std::ranges::stable_partition(candidates, [](const MemberInfo& member) { return member.Kind != MemberKind::Method; });
        for (const MemberInfo& member : candidates)
            Take(member, true, found);
    }
    // Types from the table above get extensions too. WrapMethod has already set Static, and the
    // flag added here tells Invoke how to pass the target.
    for (const MemberInfo& extension : GetExtensions(type))
        found.emplace_back(WrapMethod(extension)).Flags |= ZVarFlags::Extension;
}

List<MemberInfo> ZNetVarInfo::GetAllMembers(const TypeDesc& type)
{
    return Reflection::GetAllMembers(&type, Reflection::IsSubclassOf<Component>(type) ? &TypeOf<Component>() : &TypeOf<Object>());
}

List<std::string_view> ZNetVarInfo::GetCustomMemberNames(const TypeDesc& type)
{
    // The match is on the exact name, so a class derived from Camera finds no entry here and goes
    // through the general search.
    const auto found = EngineMembers.find(type.Name);
    return found == EngineMembers.end() ? List<std::string_view>() : found->second;
}

List<MemberInfo> ZNetVarInfo::GetExtensions(const TypeDesc& type)
{
    List<MemberInfo> extensions = MemberInfo::DeclaredBy(TypeOf<ZNetExtensions>());
    std::erase_if(extensions, [&](const MemberInfo& method) {
        // Parameters()[0] may be read only after the test that there is exactly one.
        return !method.IsStatic() || !ZNetHelper::IsNetFun(method) || method.Parameters().size() != 1
            || !Reflection::IsA(type, *method.Parameters()[0].Type);
    });
    return extensions;
}

bool ZNetVarInfo::IsValidField(const MemberInfo& field)
{
    // The engine does not check its private fields: a wrong value there could corrupt memory.
    if (!field.IsPublic() && field.DeclaringType->Module == Reflection::GetEngineAssembly())
        return false;
    // Leaves out definitions that saved records have cached: with them, the session would not fit into one datagram.
    if (field.DataType->Kind == TypeKind::Ref && Reflection::IsA<BaseDef>(*field.DataType)
        && Reflection::IsDefined<DontReloadAttribute>(field))
        return false;
    return !field.IsStatic() && !ZNetHelper::IsObsolete(field) && !IsIgnored(field) && IsValidType(*field.DataType);
}

bool ZNetVarInfo::IsValidProperty(const MemberInfo& property, bool funOnly)
{
    const TypeDesc& type = *property.DataType;
    if ((funOnly && !ZNetHelper::IsNetFun(property)) || ZNetHelper::IsObsolete(property) || IsIgnored(property)
        || !IsValidType(type))
        return false;
    // A setter that is static or not public hides the whole property, instead of leaving it
    // visible as read-only.
    if (const FunctionDesc* setter = property.Setter(); setter && setter->Marks & (NotPublic | StaticMember))
        return false;
    // Without a setter, an enum or struct property is hidden, while a read-only int32_t still
    // passes.
    if (!property.Setter() && (type.Kind == TypeKind::Enum || Reflection::IsStruct(type)))
        return false;
    return !IsIndexer(property) && !property.IsStatic();
}

bool ZNetVarInfo::IsValidMethod(const MemberInfo& method, bool funOnly)
{
    // Parameters must be empty because Invoke has nothing to pass but the target.
    return (!funOnly || ZNetHelper::IsNetFun(method)) && method.Parameters().empty();
}

bool ZNetVarInfo::IsValidType(const TypeDesc& given)
{
    static std::unordered_map<const TypeDesc*, bool> IsValidLookup;
    const TypeDesc& type = Types::Held(given);
    if (const auto known = IsValidLookup.find(&type); known != IsValidLookup.end())
        return known->second;
    // A type with an Element is judged by that: List<Ref<Sprite>> leads to Ref<Sprite>, and Held
    // turns this into Sprite, the only one that IsSupported is asked about.
    const bool isValid = !IsStaticType(type) && !IsForbidden(type) && !IsIgnored(type)
        && (type.Element ? IsValidType(*type.Element) : IsSupported(type));
    // Stored by a fresh lookup, because the recursive call may have added entries, and growth of
    // the map invalidates iterators.
    return IsValidLookup[&type] = isValid;
}

bool ZNetVarInfo::IsForbidden(const TypeDesc& type)
{
    return std::ranges::any_of(
        ForbiddenTypes, [&](std::string_view name) { return ZNetHelper::IsSubclassOfRawGeneric(type, name); });
}

bool ZNetVarInfo::IsIgnored(const MemberInfo& member)
{
    // NOT_SAVED hides a member from the console just as NOT_INSPECTED does.
    return Reflection::IsDefined<ZNetIgnoreAttribute>(member, true) || Reflection::IsDefined<NotSavedAttribute>(member, true);
}

template <class... T> static bool IsOneOf(const TypeDesc& type)
{
    return ((&type == &TypeOf<T>()) || ...);
}

bool ZNetVarInfo::IsSupported(const TypeDesc& type)
{
    // An object or interface passes if it names a module. A struct has no such general way in: it
    // must be in the list at the end, so a game's own struct is refused.
    if (type.Kind == TypeKind::Object || Reflection::IsInterface(type))
        return !type.Module.empty();
    if (Reflection::IsPrimitive(type))
        return &type != &TypeOf<int8_t>();
    return type.Kind == TypeKind::Enum || type.Kind == TypeKind::Text || &type == &Types::Void()
        || IsOneOf<DateTime, Vec2, Vec3, Vector4, Color, Matrix4x4, Quaternion, Rect, Bounds, IntPtr, UIntPtr>(type);
}

ZNetVarInfo ZNetVarInfo::WrapField(const MemberInfo& field)
{
    // AssignMetadata must come after WrapMethod, because it looks up the attribute through
    // MetaInfo.
    ZNetVarInfo info = WrapMethod(field);
    info.AssignMetadata();
    return info;
}

ZNetVarInfo ZNetVarInfo::WrapMethod(const MemberInfo& method)
{
    return {.Name = method.Name,
        .MetaType = method.DataType,
        .MetaInfo = method,
        .Flags = method.IsStatic() ? ZVarFlags::Static : ZVarFlags::None};
}

ZNetVarInfo ZNetVarInfo::WrapSeqElement(const TypeDesc& elementType, int index)
{
    // Leaving MetaInfo empty is what makes GetValue and SetValue use the index.
    return {.MetaType = &elementType, .Index = index};
}

void ZNetVarInfo::AssignMetadata()
{
    if (const auto* grep = GetAttribte<ZNetGrepAttribute>())
        MetaGrep = grep->Value;
}
