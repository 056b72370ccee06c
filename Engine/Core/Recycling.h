#pragma once
#include <cstddef>
#include <vector>

// Keeps freed small blocks of memory for the next use of that size: what the game makes and frees all the time (objects,
// routines, short lists) then costs no allocation. Only for the game's thread.
namespace Recycling {

void* Take(size_t size);
void GiveBack(void* block, size_t size);

template <class T> struct Allocator {
    using value_type = T;
    Allocator() = default;
    template <class U> Allocator(const Allocator<U>&) { }
    T* allocate(size_t count) { return static_cast<T*>(Take(count * sizeof(T))); }
    void deallocate(T* block, size_t count) { GiveBack(block, count * sizeof(T)); }
    bool operator==(const Allocator&) const = default;
};

}

template <class T> using RecycledVector = std::vector<T, Recycling::Allocator<T>>;

// A base for types that are often made with new.
struct Recycled {
    static void* operator new(size_t size) { return Recycling::Take(size); }
    static void operator delete(void* block, size_t size) { Recycling::GiveBack(block, size); }
};
