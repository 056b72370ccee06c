#pragma once
#include "Core/Errors.h"
#include "Core/Object.h"

#include <functional>
#include <type_traits>
#include <utility>

template <class T> const TypeDesc& TypeOf();
namespace Types {
template <class T> struct Storage;
}

// A reference to an object that may be destroyed while others still refer to it: a number and a checked look-up.
// Once the object is gone, the reference is false as a condition, and -> and * raise GameError.
// T may be an Object or an interface that objects implement.
template <class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) { }

    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(U* object)
        : id(object ? NumberOf(object) : 0)
    {
    }

    template <class U>
        requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
    Ref(const Ref<U>& other)
        : id(other.Id())
    {
    }

    // Returns the object, or nullptr if it is gone. The pointer is safe only within the current call.
    T* Get() const
    {
        Object* object = Objects::Find(id);
        if constexpr (std::is_base_of_v<Object, T>)
            return static_cast<T*>(object);
        else
            return dynamic_cast<T*>(object);
    }

    T* operator->() const { return &**this; }
    T& operator*() const
    {
        T* object = Get();
        if (!object) [[unlikely]]
            RaiseGone(Types::Storage<T>::Desc);
        return *object;
    }

    explicit operator bool() const { return Objects::Find(id) != nullptr; }
    int Id() const { return id; } // stays the same when the object is gone

    // Two references to nothing are equal, whatever each once referred to.
    friend bool operator==(const Ref& a, const Ref& b) { return a.id == b.id || (!a && !b); }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }
    template <class U>
        requires std::is_convertible_v<U*, T*>
    friend bool operator==(const Ref& a, U* b)
    {
        return a == Ref(b);
    }

    static Ref FromId(int id) // the number must be that of a T, which only FindObject<T> checks
    {
        Ref ref;
        ref.id = id;
        return ref;
    }

private:
    template <class U> static int NumberOf(const U* object)
    {
        if constexpr (std::is_base_of_v<Object, U>)
            return static_cast<const Object*>(object)->Id(); // many records have an Id of their own, too
        else
            return object->Id();
    }

    int id = 0;
};

template <class T> struct std::hash<Ref<T>> {
    size_t operator()(const Ref<T>& ref) const { return size_t(ref.Id()); }
};

// Makes an object and enters it in the registry under a new number. It lives until Objects::Retire or Scene::DestroyNow is
// called with it.
template <class T, class... Arguments> Ref<T> New(Arguments&&... arguments)
{
    Objects::ExpectType(TypeOf<T>());
    return new T(std::forward<Arguments>(arguments)...);
}

// Returns the same object as another type, or nothing if it is not of that type.
template <class T, class U> T* Cast(U* object)
{
    return dynamic_cast<T*>(object);
}
template <class T, class U> Ref<T> Cast(const Ref<U>& ref)
{
    return dynamic_cast<T*>(ref.Get()) ? Ref<T>::FromId(ref.Id()) : nullptr;
}

// Returns the object of that number, or nothing if it is gone or no T.
template <class T> Ref<T> FindObject(int id)
{
    return dynamic_cast<T*>(Objects::Find(id)) ? Ref<T>::FromId(id) : nullptr;
}
