/*
 * Answers questions about types from their table entries: what sort of type one is, what it
 * derives from, which template arguments its bases have, which types derive from it, and how to
 * make or name one. Questions about templates are answered from names: Lineage spells out the
 * chain of bases, and its callers compare the parts or look them up. Lists of types come from
 * GetTypes or the cached runtime types and are narrowed by Where. Instances are made through
 * ActivatorInstance, on which the other functions for values build.
 */
#include "Dev/Reflection/ZintReflectionExtensions.h"
#include "Dev/Reflection/TypeSpelling.h"
#include "Util/ZintDelegateExtensions.h"

namespace ZintReflectionExtensions {

// Names must match as a whole; a plain name that is not listed keeps its own spelling, with dots
// for colons.
constexpr TypeAlias TypeNameAlternatives[] = {{"unsigned int", "uint"}, {"long long", "long"}, {"unsigned long", "ulong"},
    {"unsigned long long", "ulong"}, {"std::basic_string", "string"}, {"std::string", "string"}, {"Object", "object"}};

template <class F> static TypeList Where(TypeList types, F&& isTaken)
{
    std::erase_if(types, [&](const TypeDesc* type) { return !isTaken(*type); });
    return types;
}

static TypeList Joined(TypeList first, std::span<const TypeDesc* const> second)
{
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

const TypeDesc* GetSqeuenceElementType(const TypeDesc& type)
{
    return type.Kind == TypeKind::Array ? &Types::Held(*type.Element) : GetListElementType(type);
}

const TypeDesc* GetListElementType(const TypeDesc& type)
{
    return type.Kind == TypeKind::List ? &Types::Held(*type.Element) : nullptr;
}

bool IsPrimitive(const TypeDesc& type)
{
    return type.Kind == TypeKind::Bool || type.Kind == TypeKind::Integer || type.Kind == TypeKind::Float
        || type.Kind == TypeKind::Double;
}

bool IsNumeric(const TypeDesc& type)
{
    return IsPrimitive(type) && type.Kind != TypeKind::Bool && &type != &TypeOf<char>() && &type != &TypeOf<char16_t>();
}

bool IsStatic(const TypeDesc& type)
{
    // all_of is true for an empty list, so the test for functions keeps an empty struct from
    // counting as static.
    return type.Kind == TypeKind::Struct && !type.Base && type.Fields.empty() && type.Properties.empty()
        && !type.Functions.empty()
        && std::ranges::all_of(type.Functions, [](const FunctionDesc& function) { return function.Marks & StaticMember; });
}

bool IsStruct(const TypeDesc& type)
{
    return (type.Kind == TypeKind::Struct && !type.IsAbstract && !IsStatic(type)) || type.Kind == TypeKind::Optional;
}

bool IsInterface(const TypeDesc& type)
{
    return type.Kind == TypeKind::Struct && type.IsAbstract && type.Fields.empty();
}

bool IsAbstractNotInterface(const TypeDesc& type)
{
    return type.IsAbstract && !IsInterface(type);
}

bool IsCollection(const TypeDesc& type)
{
    constexpr std::string_view others[]
        = {"vector", "deque", "queue", "stack", "set", "unordered_set", "map", "unordered_map", "KeyedMap"};
    // Compares the bare template name, so std::vector<int> is found as vector.
    return IsIList(type) || std::ranges::count(others, TypeSpelling(type.Name).ShortName());
}

bool IsAssignableFrom(const TypeList& to, const TypeList& from)
{
    // Entries beyond the shorter list are not compared, and an empty list fits anything, which is
    // why Holds checks the sizes first.
    for (size_t i = 0; i < std::min(to.size(), from.size()); ++i)
        if (!IsA(*from[i], *to[i]))
            return false;
    return true;
}

// Returns the names of the type and of its bases below Object, with the names of the templates between them.
static List<TypeSpelling> Lineage(const TypeDesc& type)
{
    List<TypeSpelling> names;
    for (const TypeDesc* part = &type; part && part != &TypeOf<Object>(); part = part->Base) {
        names.emplace_back(part->Name);
        // A template between two classes is named in TemplateBase and not reached through Base.
        // For a class JuicePool with the template base ZintPool<BounceJuice>, the list starts with
        // JuicePool and ZintPool<BounceJuice>, and goes on with the Base.
        if (!part->TemplateBase.empty())
            names.emplace_back(part->TemplateBase);
    }
    return names;
}

static List<TypeSpelling> Ancestors(const TypeDesc& type)
{
    List<TypeSpelling> names = Lineage(type);
    // Lineage gives nothing for Object, so there may be no first name to remove.
    if (!names.empty())
        names.RemoveAt(0);
    return names;
}

static TypeList InterfacesOf(const TypeDesc& type)
{
    TypeList interfaces;
    for (const TypeDesc* part = &type; part; part = part->Base)
        interfaces = Joined(interfaces, part->Interfaces);
    return interfaces;
}

bool IsSubclassOfRawGeneric(const TypeDesc& type, std::string_view definition)
{
    // The definition is the name without arguments but with its namespace: ZintPool fits
    // ZintPool<BounceJuice>. The type itself counts too.
    return std::ranges::count(Lineage(type), definition, &TypeSpelling::Name);
}

bool IsImplementerOfRawGeneric(const TypeDesc& type, std::string_view definition)
{
    return std::ranges::any_of(
        InterfacesOf(type), [&](const TypeDesc* other) { return IsSubclassOfRawGeneric(*other, definition); });
}

bool IsSubclassOrImplementerOfRawGeneric(const TypeDesc& type, std::string_view definition)
{
    return IsSubclassOfRawGeneric(type, definition) || IsImplementerOfRawGeneric(type, definition);
}

TypeList GetBaseClasses(const TypeDesc* type)
{
    TypeList bases;
    for (const TypeDesc* base = type ? type->Base : nullptr; base; base = base->Base)
        bases.push_back(base);
    return bases;
}

TypeList GetBaseTypes(const TypeDesc& type)
{
    return Joined(GetBaseClasses(&type), InterfacesOf(type));
}

static TypeList ArgumentsOf(const TypeSpelling& spelling)
{
    TypeList arguments;
    for (const std::string_view argument : spelling.Arguments) {
        const TypeSpelling parts(argument);
        // A Ref is looked up as the type it refers to. One entry is added per argument, so
        // positions match those in the template.
        arguments.push_back(Types::Find(parts.Name == "Ref" ? parts.Arguments[0] : argument));
    }
    return arguments;
}

TypeList GetParentGenericArguments(const TypeDesc& type, std::string_view definition)
{
    for (const TypeSpelling& base : Ancestors(type))
        if (base.Name == definition && !base.Arguments.empty())
            return ArgumentsOf(base);
    throw GameError(fmt::format("{} does not derive from a {}", type.Name, definition));
}

TypeList FirstBaseGenArgs(const TypeDesc& type)
{
    for (const TypeSpelling& base : Ancestors(type))
        if (!base.Arguments.empty())
            return ArgumentsOf(base);
    return {};
}

TypeList GetGenericArgsInThisOrAbove(const TypeDesc& type)
{
    // A type with an Element answers with that one; otherwise the nearest base that has arguments
    // decides.
    return type.Element ? TypeList{&Types::Held(*type.Element)} : FirstBaseGenArgs(type);
}

TypeList GetGenericArgsInRawParents(const TypeDesc& type, std::string_view definition)
{
    if (Types::Find(definition))
        return {}; // a type, and no template
    for (const TypeSpelling& base : Ancestors(type)) {
        // A base that is no template ends the search with an error, even if the definition comes
        // further up. GetParentGenericArguments passes over such bases instead.
        if (base.Arguments.empty())
            throw GameError(fmt::format("{} is no template", base.Name));
        if (base.Name == definition)
            return ArgumentsOf(base);
    }
    return {};
}

TypeList GetChildren(const TypeDesc& type, std::string_view assembly, bool directlyUnder)
{
    // IsA holds for the type itself as well, so the first test takes it out.
    return Where(GetTypes(assembly),
        [&](const TypeDesc& child) { return &child != &type && (directlyUnder ? child.Base == &type : IsA(child, type)); });
}

TypeList GetChildren(const TypeDesc& type, bool directlyUnder)
{
    return GetChildren(type, type.Module, directlyUnder);
}

TypeList GetConcreteChildren(const TypeDesc& type, std::string_view assembly, bool directlyUnder)
{
    return Where(GetChildren(type, assembly, directlyUnder), [](const TypeDesc& child) { return !child.IsAbstract; });
}

TypeList GetConcreteChildren(const TypeDesc& type, bool directlyUnder)
{
    return GetConcreteChildren(type, type.Module, directlyUnder);
}

AnyValue GetDefaultValue(const TypeDesc& type)
{
    // Kinds not named here, such as Text and List, give an empty AnyValue.
    return IsPrimitive(type) || IsStruct(type) || type.Kind == TypeKind::Enum ? EmptyInstance(type) : AnyValue();
}

AnyValue GetDefaultValueEmptyIfString(const TypeDesc& type)
{
    return type.Kind == TypeKind::Text ? AnyValue::Of(std::string()) : GetDefaultValue(type);
}

AnyValue ActivatorInstance(const TypeDesc& type)
{
    return type.Make ? AnyValue::Of(type.Make()) : AnyValue::Box(type).Unwrapped();
}

AnyValue EmptyInstance(const TypeDesc& type)
{
    // Starts from an ordinary instance, so the constructor runs here as well. An empty value has
    // nothing to hand to Types::Zero.
    const AnyValue value = ActivatorInstance(type);
    if (value)
        Types::Zero(type, value.Data());
    return value;
}

AnyValue NewInstance(const TypeDesc& type)
{
    try {
        return ActivatorInstance(type);
    } catch (const std::exception&) {
        return EmptyInstance(type); // calls the constructor again, and raises its error if it fails again
    }
}

std::function<AnyValue()> GetEmptyConstructor(const TypeDesc& type)
{
    if (!type.Make && !type.Construct)
        return {};
    // The type is captured by reference, so it must outlive the returned function.
    return [&type] { return ActivatorInstance(type); };
}

std::string_view GetEngineAssembly()
{
    return TypeOf<Object>().Module;
}

TypeList GetTypes(std::string_view assembly)
{
    // Joined copies the table into a list that Where can thin out; this happens anew on each call.
    return Where(Joined({}, Types::All()), [&](const TypeDesc& type) { return type.Module == assembly; });
}

TypeList GetEngineTypes()
{
    return GetTypes(GetEngineAssembly());
}

TypeList GetAllEngineTypesOf(const TypeDesc& type)
{
    return Where(GetEngineTypes(), [&](const TypeDesc& other) { return IsA(other, type); });
}

TypeList GetAllUserTypesOf(const TypeDesc& type)
{
    // Works on the list kept in MemberCache, which CacheMembers replaces.
    return Where(CachedGetRuntimeTypes(), [&](const TypeDesc& other) { return IsA(other, type); });
}

TypeList GetAllTypesOf(const TypeDesc& type)
{
    return Joined(GetAllUserTypesOf(type), GetAllEngineTypesOf(type));
}

const std::function<std::string(const TypeDesc*)>& NiceNameGetter()
{
    // Kept apart from MemberCache, so CacheMembers does not drop these names.
    static const auto getter
        = Memoize<std::string, const TypeDesc*>([](const TypeDesc* type) { return TypeNameGauntlet(*type); });
    return getter;
}

std::string NiceName(const TypeDesc& type)
{
    return NiceNameGetter()(&type);
}

std::string TypeNameGauntlet(const TypeDesc& type)
{
    return ReadableName(type.Name, TypeNameAlternatives);
}

}
