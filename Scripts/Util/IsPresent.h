#pragma once
#include <optional>
#include <string_view>

namespace ZintUtils {

// Returns whether the value refers to something: a Ref to a live object, a callback, a set optional. True for plain values.
template <class T> bool IsPresent(const T& value)
{
    if constexpr (std::is_same_v<T, std::string_view>) // a comparison with nullptr would read a text from there
        return true;
    else if constexpr (requires { value == nullptr; })
        return !(value == nullptr);
    else if constexpr (requires { value == std::nullopt; })
        return value != std::nullopt;
    else
        return true;
}

}
