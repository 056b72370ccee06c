#pragma once
#include <optional>

namespace ZintUtils {

// Whether there is something: a Ref to a living thing, a callback, a set optional. Plain values always are.
template <class T> bool IsPresent(const T& value)
{
    if constexpr (requires { value == nullptr; })
        return !(value == nullptr);
    else if constexpr (requires { value == std::nullopt; })
        return value != std::nullopt;
    else
        return true;
}

}
