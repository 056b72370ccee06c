#pragma once
#include "Core/List.h"
#include "Core/Ref.h"
#include "Scene/SceneObject.h"
#include "Util/IsPresent.h"
#include "Util/Mesh.h"

#include <bit>
#include <functional>
#include <string_view>

// Small operations on values and lists. For texts see ZintUtils.Text.h, for scenes and curves ZintUtils.Scene.h.
namespace ZintUtils {

// Makes the list exactly newSize items long. Items that stay are not changed.
template <class T, class F> void UpdateList(List<T>& list, int newSize, F&& newInstance)
{
    if (list.IsAbsent())
        list = List<T>();
    while (list.Count() < newSize)
        list.push_back(newInstance());
    list.resize(size_t(newSize));
}
template <class T> void UpdateList(List<T>& list, int newSize)
{
    UpdateList(list, newSize, [] { return T{}; });
}
// New items are new objects, or, without allocateNew, null.
template <class T> void UpdateList(List<Ref<T>>& list, int newSize, bool allocateNew)
{
    UpdateList(list, newSize, [&] { return allocateNew ? New<T>() : Ref<T>(); });
}

// Gives the target the length of the reference. Items that it lacks are copied from there. A longer target becomes a copy of the
// reference.
template <class T> void UpdateArray(List<T>& target, const List<T>& reference)
{
    if (target.size() > reference.size())
        target = reference;
    target.insert(target.end(), reference.begin() + ptrdiff_t(target.size()), reference.end());
}

template <class T> void AllocArray(List<Ref<T>>& array, int length) // a new object for each element
{
    array.clear();
    UpdateList(array, length, true);
}
template <class T> void AllocIfNull(Ref<T>& target)
{
    if (!target)
        target = New<T>();
}
template <class T> void NewOrClear(List<T>& list)
{
    if (list.IsAbsent())
        list = List<T>();
    list.clear();
}
template <class T> void ArrayAdd(List<T>& array, std::type_identity_t<T> value)
{
    array.push_back(std::move(value));
}
template <class T> void Swap(T& a, T& b)
{
    std::swap(a, b);
}

// Two Refs to nothing are equal; a Ref to a destroyed object refers to nothing.
template <class T> bool GenericEquals(const T& a, const std::type_identity_t<T>& b)
{
    return a == b;
}
template <class T> bool AreEqual(const List<T>& a, const List<T>& b) // an absent list equals no list, not even another absent one
{
    return !a.IsAbsent() && !b.IsAbsent() && a == b;
}

// Hashes that are stored in saved games: they must be the same in every run and every build.
template <class T> int HashOf(const T& value)
{
    if constexpr (std::is_enum_v<T> || (std::is_integral_v<T> && sizeof(T) <= 4)) {
        return int(value);
    } else if constexpr (std::is_integral_v<T>) {
        return int(uint32_t(value) ^ uint32_t(uint64_t(value) >> 32));
    } else if constexpr (std::is_same_v<T, float>) {
        return value == 0 ? 0 : value != value ? 0x7F800000 : std::bit_cast<int>(value);
    } else if constexpr (std::is_convertible_v<T, std::string_view>) {
        uint32_t hash = 2166136261u; // FNV-1a over the bytes
        for (const char c : std::string_view(value))
            hash = (hash ^ uint8_t(c)) * 16777619u;
        return int(hash);
    } else if constexpr (requires { value.Id(); }) {
        return value.Id();
    } else {
        return value.GetHashCode();
    }
}

template <class... Items> int CombineHashCodes(const Items&... items)
{
    uint32_t hash = 17;
    ((hash = IsPresent(items) ? hash * 31 + uint32_t(HashOf(items)) : hash), ...);
    return int(hash);
}

template <class C> Ref<C> NewGO(const std::string& name, const Ref<Transform>& parent = nullptr)
{
    return SceneObject::Create(name, parent.Get())->template Add<C>();
}
template <class C> Ref<C> NewGO(const std::string& name, PrimitiveType primitive, const Ref<Transform>& parent)
{
    return CreatePrimitive(primitive, name, parent)->template Add<C>();
}

// Copies the fields that both types have with the same name and type, and the properties, too, if asked to.
void ReflectiveClone(void* destination, const TypeDesc& destinationType, const void* source, const TypeDesc& sourceType,
    bool CopyPublicProperites = false);

}
