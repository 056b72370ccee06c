#pragma once
#include "Dev/Reflection/Attributes.h"
#include "Dev/Reflection/MemberInfo.h"
#include "Dev/Reflection/ZintBindingFlags.h"

#include <filesystem>

// Finds types and their members, for developers' tools. Searches the type tables, which know all fields, and the functions and
// properties that carry a mark. An assembly is a module, "Engine" or "Game"; a generic definition is the name of a template.
// Failures raise GameError.
namespace ZintReflectionExtensions {

using TypeList = List<const TypeDesc*>;
using MemberList = List<MemberInfo>;
using Member = std::optional<MemberInfo>;

// ---- Members (ZintReflectionExtensions.Members.cpp)

void CacheMembers(); // clears the three caches, which are filled when they are needed
MemberList CachedGetMembers(const TypeDesc& type);
Member CachedGetMember(const TypeDesc& type, const std::string& name);
TypeList CachedGetRuntimeTypes(); // of the game's own modules

// Returns the type's own members, then those of its bases, up to peak but without it.
MemberList GetAllMembers(const TypeDesc* type, const TypeDesc* peak, ZintBindingFlags flags);
MemberList GetAllMembers(const TypeDesc* type, const TypeDesc* peak = &TypeOf<Object>());
inline MemberList GetMembers(const TypeDesc& type)
{
    return GetAllMembers(&type);
}
Member GetMemberFromAll(const TypeDesc& type, std::string_view name, const TypeDesc* peak, ZintBindingFlags flags);
// Stops below Component, Asset or Object.
Member GetMemberFromAll(const TypeDesc& type, std::string_view name, ZintBindingFlags flags);
Member GetMemberByName(const TypeDesc& type, std::string_view name, ZintBindingFlags flags);
MemberList GetMembersBeneath(const TypeDesc& type, const TypeDesc& other, ZintBindingFlags flags, bool inclusive);
MemberList GetMembersBeneath(const TypeDesc& type, const TypeDesc& other, bool inclusive);

using DataTypeFallback = std::function<const TypeDesc&(const MemberInfo&)>;
const TypeDesc& GetDataType(const MemberInfo& member, const DataTypeFallback& fallback = {});
TypeList GetMembersTypes(const MemberList& members);
bool IsStatic(const MemberInfo& member);
bool IsDefined(const MemberInfo& member, const TypeDesc& attributeType, bool inherit = false); // the member may be a type
inline List<AttributeDesc> GetAttributes(const TypeDesc& type)
{
    return MemberInfo(type).Attributes();
}
std::string NiceName(const MemberInfo& member); // my_field: My Field

bool IsAutoProperty(const MemberInfo& property); // can be read and written, and a private field has its name
inline bool IsIndexer(const MemberInfo& property)
{
    return !property.Parameters().empty();
}
inline bool CanReadWrite(const MemberInfo& property)
{
    return property.CanRead() && property.CanWrite();
}

// ---- Methods. An extension is a static method that is marked with ExtensionAttribute.

inline AnyValue Invoke(const MemberInfo& method, const AnyValue& target)
{
    return method.Invoke(target);
}
bool IsExtensionMethod(const MemberInfo& method);
std::span<const ParameterDesc> GetActualParams(const MemberInfo& method);
std::string GetParamsNames(const MemberInfo& method);
std::string GetFullName(const MemberInfo& method, std::string_view extensionPrefix = "[ext] ");
inline bool AreMethodsEqualForDeclaringType(const MemberInfo& first, const MemberInfo& second)
{
    return first == second; // a method found through a derived class is the same record
}
inline bool IsDeclaredIn(const MemberInfo& method, const TypeDesc& type)
{
    return method.DeclaringType == &type;
}
bool IsMethodImplemented(const TypeDesc& type, std::string_view name, const TypeList& parameterTypes);
Member GetMethod(const TypeDesc& type, std::string_view name, const TypeList& parameterTypes, ZintBindingFlags flags);

// Without parameterTypes, this returns methods with any parameters.
MemberList GetMethods(const TypeDesc& type, const TypeDesc& resultType, const std::optional<TypeList>& parameterTypes,
    ZintBindingFlags flags, bool exact);
MemberList GetExtensionMethods(const TypeDesc& forType, std::string_view assembly, const TypeDesc& higherType,
    const TypeDesc& resultType, const std::optional<TypeList>& parameterTypes, ZintBindingFlags modifiers, bool exact);
MemberList GetExtensionMethods(const TypeDesc& forType, const List<std::string_view>& assemblies, const TypeDesc& higherType,
    const TypeDesc& resultType, const std::optional<TypeList>& parameterTypes, ZintBindingFlags modifiers, bool exact);

// ---- Kinds of types

const TypeDesc* GetSqeuenceElementType(const TypeDesc& type);
const TypeDesc* GetListElementType(const TypeDesc& type);
bool IsPrimitive(const TypeDesc& type);
bool IsNumeric(const TypeDesc& type);
bool IsStatic(const TypeDesc& type); // it has static members only
bool IsStruct(const TypeDesc& type);
bool IsInterface(const TypeDesc& type);
bool IsAbstractNotInterface(const TypeDesc& type);
bool IsCollection(const TypeDesc& type);
inline bool IsIList(const TypeDesc& type)
{
    return Types::IsSequence(type);
}
inline bool IsConstructedGenType(const TypeDesc& type)
{
    return !type.Name.empty(); // a template without its arguments is no type, and has no description
}

// ---- Relations

inline bool IsA(const TypeDesc& type, const TypeDesc& other)
{
    return Types::IsAssignable(type, other);
}
bool IsAssignableFrom(const TypeList& to, const TypeList& from);
bool IsSubclassOfRawGeneric(const TypeDesc& type, std::string_view definition);
bool IsImplementerOfRawGeneric(const TypeDesc& type, std::string_view definition);
bool IsSubclassOrImplementerOfRawGeneric(const TypeDesc& type, std::string_view definition);
TypeList GetBaseClasses(const TypeDesc* type);
TypeList GetBaseTypes(const TypeDesc& type); // base classes, then interfaces

// These return the arguments of templates. An argument that has no description is nullptr.
TypeList GetParentGenericArguments(const TypeDesc& type, std::string_view definition);
TypeList FirstBaseGenArgs(const TypeDesc& type);
TypeList GetGenericArgsInThisOrAbove(const TypeDesc& type);
TypeList GetGenericArgsInRawParents(const TypeDesc& type, std::string_view definition);

TypeList GetChildren(const TypeDesc& type, std::string_view assembly, bool directlyUnder);
TypeList GetChildren(const TypeDesc& type, bool directlyUnder);
TypeList GetConcreteChildren(const TypeDesc& type, std::string_view assembly, bool directlyUnder);
TypeList GetConcreteChildren(const TypeDesc& type, bool directlyUnder);
TypeList GetConcreteChildren(const TypeDesc& type, const List<std::filesystem::path>& libraries); // see CodeLibrary

// ---- Instances

AnyValue GetDefaultValue(const TypeDesc& type); // nothing for objects, texts and lists
AnyValue GetDefaultValueEmptyIfString(const TypeDesc& type);
AnyValue ActivatorInstance(const TypeDesc& type);
AnyValue EmptyInstance(const TypeDesc& type); // all its fields zero
AnyValue NewInstance(const TypeDesc& type);
std::function<AnyValue()> GetEmptyConstructor(const TypeDesc& type);

// ---- All types

inline constexpr std::array<std::string_view, 1> IgnoredAssemblies{"Engine"};
std::string_view GetEngineAssembly();
TypeList GetTypes(std::string_view assembly);
TypeList GetEngineTypes();
inline TypeList GetAllEngineTypes()
{
    return GetEngineTypes();
}
TypeList GetAllEngineTypesOf(const TypeDesc& type);
TypeList GetAllUserTypesOf(const TypeDesc& type);
TypeList GetAllTypesOf(const TypeDesc& type); // the game's types come first
inline std::span<const TypeDesc* const> GetAllTypes()
{
    return Types::All();
}

// ---- Names

const std::function<std::string(const TypeDesc*)>& NiceNameGetter();
std::string NiceName(const TypeDesc& type); // List<int>
std::string TypeNameGauntlet(const TypeDesc& type);

// ---- The same functions with the type as a template argument

template <class T> TypeList GetAllTypesOf()
{
    return GetAllTypesOf(TypeOf<T>());
}
template <class T> TypeList GetAllUserTypesOf()
{
    return GetAllUserTypesOf(TypeOf<T>());
}
template <class T> TypeList GetAllEngineTypesOf()
{
    return GetAllEngineTypesOf(TypeOf<T>());
}
template <class T> bool IsA(const TypeDesc& type)
{
    return IsA(type, TypeOf<T>());
}
template <class T> bool IsSubclassOf(const TypeDesc& type)
{
    return &type != &TypeOf<T>() && type.Is(TypeOf<T>());
}
template <class T> Ref<T> ActivatorInstance(const TypeDesc& type)
{
    if (!IsA<T>(type))
        throw GameError(fmt::format("No {} can be made from {}", TypeOf<T>().Name, type.Name));
    return Ref<T>::FromId(ActivatorInstance(type).AsObject()->Id());
}
template <class T> MemberList GetMembersBeneath(const TypeDesc& type, ZintBindingFlags flags, bool includeGenArgMembers)
{
    return GetMembersBeneath(type, TypeOf<T>(), flags, includeGenArgMembers);
}
template <class T> MemberList GetMembersBeneath(const TypeDesc& type, bool includeGenArgMembers)
{
    return GetMembersBeneath(type, TypeOf<T>(), includeGenArgMembers);
}

// Returns the attributes of type T, or of a type that derives from it.
template <class T> List<const T*> OfKind(const List<AttributeDesc>& attributes)
{
    List<const T*> found;
    for (const AttributeDesc& attribute : attributes)
        if (IsA<T>(*attribute.Type))
            found.push_back(static_cast<const T*>(attribute.Value));
    return found;
}
template <class T> List<const T*> GetAttributes(const MemberInfo& member)
{
    return OfKind<T>(member.Attributes());
}
template <class T> const T* GetAttribute(const List<AttributeDesc>& attributes)
{
    const List<const T*> found = OfKind<T>(attributes);
    return found.empty() ? nullptr : found.front();
}
template <class T> const T* GetAttribute(const MemberInfo& member)
{
    return GetAttribute<T>(member.Attributes());
}
template <class T> bool HasAttribute(const MemberInfo& member)
{
    return GetAttribute<T>(member) != nullptr;
}
template <class T> List<const T*> GetCustomAttributes(const TypeDesc& type, bool inherit = false)
{
    return OfKind<T>(MemberInfo(type).Attributes(inherit));
}
template <class T> const T* GetCustomAttribute(const TypeDesc& type, bool inherit = false)
{
    return GetAttribute<T>(MemberInfo(type).Attributes(inherit));
}
template <class T> bool IsDefined(const MemberInfo& member, bool inherit = false)
{
    return IsDefined(member, TypeOf<T>(), inherit);
}
template <class T> bool AnyDefined(const List<AttributeDesc>& attributes) // T marks the type of one of them
{
    return std::ranges::any_of(attributes, [](const AttributeDesc& attribute) { return IsDefined<T>(*attribute.Type); });
}

}
