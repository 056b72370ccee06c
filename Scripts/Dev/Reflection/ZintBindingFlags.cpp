/*
 * Writes a set of flags as text, with the standard names from the enum's type table and the six
 * further ones from a local list.
 */
#include "Dev/Reflection/ZintBindingFlags.h"

#include <fmt/ranges.h>

std::string ZintBindingFlags::ToString() const
{
    constexpr std::pair<ZintBindingFlags, std::string_view> ownNames[]
        = {{PartialNameMatch, "PartialNameMatch"}, {TrimExplicitlyImplemented, "TrimExplicitlyImplemented"},
            {ExcludeExplicitlyImplemented, "ExcludeExplicitlyImplemented"}, {ExcludeBackingMembers, "ExcludeBackingMembers"},
            {IgnoreParameterModifiers, "IgnoreParameterModifiers"}, {ExcludeHiddenMembers, "ExcludeHiddenMembers"}};
    List<std::string_view> names;
    for (const EnumValue& standard : TypeOf<BindingFlags>().Values)
        if (IsSet(BindingFlags(standard.Value)))
            names.push_back(standard.Name);
    for (const auto& [flag, name] : ownNames)
        if (IsSet(flag))
            names.push_back(name);
    // The order is alphabetical and not by bit: Static (8) and Public (16) give "Public | Static".
    // No flags give an empty text.
    std::ranges::sort(names);
    return fmt::format("{}", fmt::join(names, " | "));
}
