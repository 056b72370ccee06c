/*
 * Finds members of types by name, flags, result or parameters, and puts members into words for
 * people. A search by flags passes through Find to GetAllMembers, which climbs from the type to
 * its bases; Where then thins the list and First takes its front. As derived types come first,
 * First prefers a member to the one it hides. The Cached functions share one MemberCache until
 * CacheMembers replaces it. Extension methods are sought the other way round, through the static
 * types of an assembly.
 */
#include "Dev/Reflection/ZintReflectionExtensions.h"
#include "Assets/Asset.h"
#include "Core/Text.h"
#include "Scene/Component.h"
#include "Util/ZintDelegateExtensions.h"
#include "Util/ZintStringExtensions.h"

namespace ZintReflectionExtensions {

using Flags = ZintBindingFlags;

struct MemberCache {
    std::function<MemberList(const TypeDesc*)> Members
        = Memoize<MemberList, const TypeDesc*>([](auto* type) { return GetMembers(*type); });
    // Misses are kept too, as an empty Member. The flags are not part of the key, since
    // CachedGetMember uses one fixed set.
    std::map<std::pair<const TypeDesc*, std::string>, Member> ByName;
    std::function<TypeList()> RuntimeTypes = Memoize<TypeList>(std::function(FindRuntimeTypes));

    static TypeList FindRuntimeTypes()
    {
        TypeList types;
        for (const TypeDesc* type : Types::All())
            if (!Contains(type->Module, "Dbg") && !Contains(type->Module, "Editor")
                && !std::ranges::count(IgnoredAssemblies, type->Module))
                types.push_back(type);
        return types;
    }
};

static MemberCache& Cache()
{
    static MemberCache cache;
    return cache;
}

void CacheMembers()
{
    // Looks nothing up: ByName is empty again, and both Memoize functions are new ones.
    Cache() = {};
}

MemberList CachedGetMembers(const TypeDesc& type)
{
    return Cache().Members(&type);
}

Member CachedGetMember(const TypeDesc& type, const std::string& name)
{
    const auto [entry, isNew] = Cache().ByName.try_emplace({&type, name});
    if (isNew)
        entry->second = GetMemberByName(type, name, Flags::StaticInstanceAnyVisibility);
    return entry->second;
}

TypeList CachedGetRuntimeTypes()
{
    return Cache().RuntimeTypes();
}

template <class F> static MemberList Where(MemberList members, F&& isTaken)
{
    std::erase_if(members, [&](const MemberInfo& member) { return !isTaken(member); });
    return members;
}

static Member First(const MemberList& members)
{
    return members.empty() ? Member() : members.front();
}

// Returns the type's members, with inherited ones unless the flags have DeclaredOnly.
static MemberList Find(const TypeDesc& type, Flags flags)
{
    // The peak itself is left out of the climb, so the type's Base as peak leaves just the type.
    // Null lets it run to the end of the chain.
    return GetAllMembers(&type, flags.IsSet(Flags::DeclaredOnly) ? type.Base : nullptr, flags);
}

static MemberList Find(const TypeDesc& type, std::string_view name, Flags flags)
{
    return Where(Find(type, flags), [&](const MemberInfo& member) {
        return flags.IsSet(Flags::IgnoreCase) ? EqualsCI(member.Name, name) : member.Name == name;
    });
}

MemberList GetAllMembers(const TypeDesc* type, const TypeDesc* peak, Flags flags)
{
    MemberList members;
    // A member needs a fitting bit from both pairs: with InstancePublic, a public static fails the
    // first test. A null type gives an empty list, and so does a type that is its own peak.
    for (; type && type != peak; type = type->Base)
        for (const MemberInfo& member : MemberInfo::DeclaredBy(*type))
            if (flags.IsSet(member.IsStatic() ? Flags::Static : Flags::Instance)
                && flags.IsSet(member.IsPublic() ? Flags::Public : Flags::NonPublic))
                members.push_back(member);
    return members;
}

MemberList GetAllMembers(const TypeDesc* type, const TypeDesc* peak)
{
    return GetAllMembers(type, peak, Flags::AllMembers | Flags::DeclaredOnly);
}

Member GetMemberFromAll(const TypeDesc& type, std::string_view name, const TypeDesc* peak, Flags flags)
{
    return First(Where(GetAllMembers(&type, peak, flags), [&](const MemberInfo& member) { return member.Name == name; }));
}

Member GetMemberFromAll(const TypeDesc& type, std::string_view name, Flags flags)
{
    // Leaves out what the common base class declares: for a component the climb stops below
    // Component, for an asset below Asset. Component itself therefore yields nothing.
    const TypeDesc& peak = IsA<Component>(type) ? TypeOf<Component>() : IsA<Asset>(type) ? TypeOf<Asset>() : TypeOf<Object>();
    return GetMemberFromAll(type, name, &peak, flags);
}

Member GetMemberByName(const TypeDesc& type, std::string_view name, Flags flags)
{
    return First(Find(type, name, flags));
}

MemberList GetMembersBeneath(const TypeDesc& type, const TypeDesc& other, Flags flags, bool inclusive)
{
    return Where(Find(type, flags), [&](const MemberInfo& member) {
        // If Enemy derives from Actor and Actor is the other type, a search in Enemy takes the
        // members of both when inclusive, and otherwise those of Enemy alone.
        return inclusive ? IsA(*member.DeclaringType, other) : member.DeclaringType != &other && member.DeclaringType->Is(other);
    });
}

MemberList GetMembersBeneath(const TypeDesc& type, const TypeDesc& other, bool inclusive)
{
    return GetMembersBeneath(type, other, Flags::AllMembers, inclusive);
}

const TypeDesc& GetDataType(const MemberInfo& member, const DataTypeFallback& fallback)
{
    // DeclaredBy sets DataType for its members, to Types::Void for a function without a result, so
    // what gets past this is a description of a type or an empty one.
    if (member.DataType)
        return *member.DataType;
    if (!fallback)
        throw GameError("Member is not a field, property, method nor does it have a fallback type");
    return fallback(member);
}

TypeList GetMembersTypes(const MemberList& members)
{
    TypeList types;
    for (const MemberInfo& member : members)
        types.push_back(&GetDataType(member));
    return types;
}

bool IsStatic(const MemberInfo& member)
{
    if (member.Kind == MemberKind::Type)
        throw GameError(fmt::format("Unable to determine IsStatic for member {}.\nMemberType was {} but only fields, properties "
                                    "and methods are supported.",
            member.Name, EnumName(member.Kind)));
    return member.IsStatic();
}

bool IsDefined(const MemberInfo& member, const TypeDesc& attributeType, bool inherit)
{
    // IsA lets an attribute derived from the one asked for count as well.
    return std::ranges::any_of(
        member.Attributes(inherit), [&](const AttributeDesc& found) { return IsA(*found.Type, attributeType); });
}

std::string NiceName(const MemberInfo& member)
{
    std::string name = member.Kind == MemberKind::Method ? GetFullName(member) : std::string(member.Name);
    // Drops an underscore and raises the letter behind it: move_speed becomes moveSpeed before it
    // is split. One at the very end stays, as nothing follows it.
    for (size_t i = 0; i + 1 < name.size(); ++i)
        if (name[i] == '_')
            name.replace(i, 2, Text::Upper(name.substr(i + 1, 1)));
    return SplitPascalCase(name);
}

bool IsAutoProperty(const MemberInfo& property)
{
    // A private field of the same type whose name differs at most in case, such as health for
    // Health, counts as the store behind the property. The list can also hold the property itself,
    // so fields are counted by kind.
    const MemberList hidden
        = Find(*property.DeclaringType, property.Name, Flags::InstancePrivateDeclaredOnly | Flags::Static | Flags::IgnoreCase);
    return CanReadWrite(property) && std::ranges::count(hidden, MemberKind::Field, &MemberInfo::Kind);
}

bool IsExtensionMethod(const MemberInfo& method)
{
    return method.IsStatic() && !method.Parameters().empty() && IsStatic(*method.DeclaringType)
        && IsDefined<ExtensionAttribute>(method);
}

std::span<const ParameterDesc> GetActualParams(const MemberInfo& method)
{
    // The bool serves as the offset: 1 skips the extended object of an extension method, 0 keeps
    // the whole list.
    return method.Parameters().subspan(IsExtensionMethod(method));
}

std::string GetParamsNames(const MemberInfo& method)
{
    std::string names;
    for (const ParameterDesc& parameter : GetActualParams(method))
        names += fmt::format("{}{} {}", names.empty() ? "" : ", ", NiceName(*parameter.Type), parameter.Name);
    return names;
}

std::string GetFullName(const MemberInfo& method, std::string_view extensionPrefix)
{
    return fmt::format("{}{}({})", IsExtensionMethod(method) ? extensionPrefix : "", method.Name, GetParamsNames(method));
}

static TypeList TypesOf(std::span<const ParameterDesc> parameters)
{
    TypeList types;
    for (const ParameterDesc& parameter : parameters)
        types.push_back(parameter.Type);
    return types;
}

static bool Holds(const TypeList& to, const TypeList& from, bool exact)
{
    if (exact)
        return std::ranges::equal(to, from, [](auto* a, auto* b) { return &Types::Held(*a) == &Types::Held(*b); });
    // IsAssignableFrom compares up to the end of the shorter list, so without the size test one
    // type would match a list of two that begins with it.
    return to.size() == from.size() && IsAssignableFrom(to, from);
}

bool IsMethodImplemented(const TypeDesc& type, std::string_view name, const TypeList& parameterTypes)
{
    return GetMethod(type, name, parameterTypes, Flags::InstancePublic | Flags::Static).has_value();
}

Member GetMethod(const TypeDesc& type, std::string_view name, const TypeList& parameterTypes, Flags flags)
{
    return First(Where(Find(type, name, flags), [&](const MemberInfo& member) {
        return member.Kind == MemberKind::Method && Holds(parameterTypes, TypesOf(member.Parameters()), true);
    }));
}

MemberList GetMethods(
    const TypeDesc& type, const TypeDesc& resultType, const std::optional<TypeList>& parameterTypes, Flags flags, bool exact)
{
    return Where(Find(type, flags), [&](const MemberInfo& member) {
        // The result must match exactly whatever exact says, which affects the parameters alone.
        // No parameter list accepts any parameters, while an empty one accepts just functions that
        // take none.
        return member.Kind == MemberKind::Method && Holds({&resultType}, {member.DataType}, true)
            && (!parameterTypes || Holds(*parameterTypes, TypesOf(member.Parameters()), exact));
    });
}

MemberList GetExtensionMethods(const TypeDesc& forType, std::string_view assembly, const TypeDesc& higherType,
    const TypeDesc& resultType, const std::optional<TypeList>& parameterTypes, Flags modifiers, bool exact)
{
    MemberList found;
    for (const TypeDesc* type : GetTypes(assembly)) {
        if (!IsStatic(*type))
            continue;
        // The parameters are left open here, as those of an extension method begin with the
        // extended object; they are compared below without it.
        for (const MemberInfo& method : GetMethods(*type, resultType, std::nullopt, modifiers | Flags::Static, exact)) {
            if (!IsExtensionMethod(method))
                continue;
            const TypeDesc* target = method.Parameters()[0].Type;
            // Without exact, the first parameter may be a base of forType, but none above
            // higherType. If Enemy derives from Actor and Actor from Thing, a search for Enemy
            // with Actor as the limit takes methods for Enemy and Actor, but not for Thing.
            if (Holds({target}, {&forType}, exact) && (exact || IsA(*target, higherType))
                && (!parameterTypes || Holds(TypesOf(GetActualParams(method)), *parameterTypes, exact)))
                found.push_back(method);
        }
    }
    return found;
}

MemberList GetExtensionMethods(const TypeDesc& forType, const List<std::string_view>& assemblies, const TypeDesc& higherType,
    const TypeDesc& resultType, const std::optional<TypeList>& parameterTypes, Flags modifiers, bool exact)
{
    MemberList found;
    for (const std::string_view assembly : assemblies)
        std::ranges::copy(GetExtensionMethods(forType, assembly, higherType, resultType, parameterTypes, modifiers, exact),
            std::back_inserter(found));
    return found;
}

}
