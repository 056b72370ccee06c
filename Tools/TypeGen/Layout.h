#pragma once
#include "Cursors.h"

#include <cstdint>

// A hash of what compiled code takes for granted of a type and of all that it holds by value: fields, bases, virtual functions,
// the values of enumerations. Two builds may share a value whose hash is the same in both.
uint32_t LayoutOf(CXType type);
