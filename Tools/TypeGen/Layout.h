#pragma once
#include "Cursors.h"

#include <cstdint>

// Returns a hash of what compiled code relies on in a type and in all that it holds by value: fields, bases, virtual functions,
// the values of enumerations. Two builds may share a value if its type has the same hash in both.
uint32_t LayoutOf(CXType type);
