#pragma once
#include "Core/List.h"
#include "Types/TypeDesc.h"

// Questions about types, for developers' tools. What stands for an attribute is a mark on a field.
namespace ZintReflectionExtensions {

template <class T> bool IsA(const TypeDesc& type)
{
    return type.Is(TypeOf<T>());
}
template <class T> bool IsSubclassOf(const TypeDesc& type)
{
    return &type != &TypeOf<T>() && IsA<T>(type);
}

List<const TypeDesc*> TypesUsableAs(const TypeDesc& wanted, std::string_view module); // no module: all
template <class T> List<const TypeDesc*> GetAllUserTypesOf()
{
    return TypesUsableAs(TypeOf<T>(), "Game");
}
template <class T> List<const TypeDesc*> GetAllEngineTypesOf()
{
    return TypesUsableAs(TypeOf<T>(), "Engine");
}
template <class T> List<const TypeDesc*> GetAllTypesOf() // the game's first
{
    List<const TypeDesc*> types = GetAllUserTypesOf<T>();
    const List<const TypeDesc*> engineTypes = GetAllEngineTypesOf<T>();
    types.insert(types.end(), engineTypes.begin(), engineTypes.end());
    return types;
}

inline bool IsDefined(const FieldDesc& field, FieldMarks mark)
{
    return field.Marks & mark;
}

// A new one by its type. What cannot be made, or is no T, raises GameError.
template <class T> Ref<T> ActivatorInstance(const TypeDesc& type)
{
    if (!IsA<T>(type) || !type.Make)
        throw GameError(fmt::format("No {} can be made from {}", TypeOf<T>().Name, type.Name));
    return static_cast<T*>(type.Make());
}

// The fields that types below T declare, and T itself when asked for.
List<const FieldDesc*> MembersBeneath(const TypeDesc& type, const TypeDesc& top, bool withTop);
template <class T> List<const FieldDesc*> GetMembersBeneath(const TypeDesc& type, bool includeGenArgMembers)
{
    return MembersBeneath(type, TypeOf<T>(), includeGenArgMembers);
}

}
