#pragma once
#include <cstddef>

// Returns how many times this thread has allocated memory so far.
size_t CountAllocations();
