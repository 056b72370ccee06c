#pragma once

// Defines the operators of an enumeration whose values are bits. To be written right after the enumeration.
// clang-format off
#define FLAG_SET(E) \
    constexpr E operator|(E a, E b) { return E(int(a) | int(b)); } \
    constexpr E operator&(E a, E b) { return E(int(a) & int(b)); } \
    constexpr E operator~(E a) { return E(~int(a)); } \
    constexpr E& operator|=(E& a, E b) { return a = a | b; } \
    constexpr E& operator&=(E& a, E b) { return a = a & b; } \
    constexpr bool HasFlag(E set, E flags) { return (set & flags) == flags; } /* all of them */ \
    constexpr bool HasAnyFlag(E set, E flags) { return int(set & flags) != 0; }
// clang-format on
