#pragma once
#include "Frame/Diagnostics.h"

// Returns the row of an enumeration value. Such values also come from saved games, settings and gifts: for one that is not in the
// table it returns the first row, and writes to the log.
template <class T, class E> Ref<T> RowOf(const List<Ref<T>>& table, E value)
{
    const int index = int(value);
    if (index >= 0 && index < table.Count()) [[likely]]
        return table[index];
    GameCode::fatal(fmt::format("There is no {} {}", TypeOf<E>().Name, index));
    return table.empty() ? nullptr : table[0];
}
