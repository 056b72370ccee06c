#pragma once
#include "Core/Ref.h"

// A function parameter that takes an object, a pointer or a Ref. It may be null: * and -> then raise GameError.
template <class T> class Arg {
public:
    Arg(T& thing)
        : thing(&thing)
    {
    }
    Arg(T* thing)
        : thing(thing)
    {
    }
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Arg(const Ref<U>& ref)
        : thing(ref.Get())
    {
    }

    explicit operator bool() const { return thing; }
    T& operator*() const
    {
        if (!thing) [[unlikely]]
            RaiseGone(TypeOf<std::remove_const_t<T>>());
        return *thing;
    }
    T* operator->() const { return &**this; }

private:
    T* thing;
};
