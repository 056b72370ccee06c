#pragma once
#include <optional>
#include <string_view>

namespace ZintUtils {

// Whether there is something: a Ref to a living thing, a callback, a set optional. Plain values always are.
template <class T> bool IsPresent(const T& value)
{
    if constexpr (std::is_same_v<T, std::string_view>) // compared with nullptr, it would read a text from there
        return true;
    else if constexpr (requires { value == nullptr; })
        return !(value == nullptr);
    else if constexpr (requires { value == std::nullopt; })
        return value != std::nullopt;
    else
        return true;
}

}
