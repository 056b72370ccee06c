#include "Situation/Allocations.h"

#include <cstdlib>
#include <new>

static thread_local size_t count = 0;

size_t CountAllocations()
{
    return count;
}

#if __has_feature(address_sanitizer) // the sanitizer brings its own operator new

extern "C" void __sanitizer_malloc_hook(const volatile void*, size_t)
{
    ++count;
}

#else

void* operator new(size_t size)
{
    ++count;
    if (void* memory = std::malloc(size ? size : 1))
        return memory;
    throw std::bad_alloc();
}

void operator delete(void* memory) noexcept
{
    std::free(memory);
}

void operator delete(void* memory, size_t) noexcept
{
    std::free(memory);
}

#endif
