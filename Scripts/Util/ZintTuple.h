#pragma once
#include "Util/ZintStringExtensions.h"
#include "Util/ZintUtils.h"

// Two values of any kind, fit as a key.
template <class T1, class T2> struct ZintTuple {
    T1 Item1{};
    T2 Item2{};

    std::string ToString() const { return Formatted("[{0}, {1}]", {Item1, Item2}); }
    int GetHashCode() const { return ZintUtils::CombineHashCodes(Item1, Item2); }
    bool operator==(const ZintTuple&) const = default;
};

namespace Tuple {
template <class T1, class T2> ZintTuple<T1, T2> Create(T1 item1, T2 item2)
{
    return {std::move(item1), std::move(item2)};
}
}

template <class T1, class T2> struct std::hash<ZintTuple<T1, T2>> {
    size_t operator()(const ZintTuple<T1, T2>& tuple) const { return size_t(tuple.GetHashCode()); }
};
