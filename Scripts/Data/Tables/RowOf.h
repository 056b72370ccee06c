#pragma once
#include "Frame/Diagnostics.h"

// The row of an enumeration value. Such values also come from saved games, settings and gifts: outside of the table it is the
// first row, and a line in the log.
template <class T, class E> Ref<T> RowOf(const List<Ref<T>>& table, E value)
{
    const int index = int(value);
    if (index >= 0 && index < table.Count()) [[likely]]
        return table[index];
    GameCode::fatal(fmt::format("There is no {} {}", TypeOf<E>().Name, index));
    return table.empty() ? nullptr : table[0];
}
