#pragma once
#include <cstddef>
#include <vector>

// Small blocks of memory that are kept for the next one who needs that size: what the game makes and drops all the time
// (objects, routines, short lists) then costs no allocation. For the game's thread alone.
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

// A base for what is made with new, often.
struct Recycled {
    static void* operator new(size_t size) { return Recycling::Take(size); }
    static void operator delete(void* block, size_t size) { Recycling::GiveBack(block, size); }
};
