#pragma once
#include "Core/List.h"

#include <span>
#include <string>
#include <string_view>

// A type's name as the compiler writes it, taken apart. ZintPool<BounceJuice> has the name "ZintPool" and the argument
// "BounceJuice".
struct TypeSpelling {
    explicit TypeSpelling(std::string_view spelling);

    std::string_view Name;
    List<std::string_view> Arguments; // none: it is no template

    std::string_view ShortName() const; // without namespaces and enclosing classes
};

using TypeAlias = std::pair<std::string_view, std::string_view>;

// Returns the name for people to read: no Ref<>, "float[]" for arrays of any sort, "int?" for optionals, "." between a class and
// what is in it.
std::string ReadableName(std::string_view spelling, std::span<const TypeAlias> aliases);
