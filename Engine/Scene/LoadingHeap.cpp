#include "Scene/LoadingHeap.h"

#include <malloc.h>
#include <sys/mman.h>

static constexpr size_t Portion = 256 << 10; // the loading thread cannot map a file while one is fetched

// Leaves what the memory holds as it is. A system that does not know how loads more slowly.
static void Fetch(std::stop_token stop, uintptr_t from, uintptr_t end, size_t stride)
{
    for (; from + Portion <= end && !stop.stop_requested(); from += stride)
        madvise(reinterpret_cast<void*>(from), Portion, MADV_POPULATE_WRITE);
}

LoadingHeap::LoadingHeap(size_t bytesAhead)
{
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, INT_MAX);
    if (!bytesAhead)
        return;
    // Once it is free again, this block is the end of the heap, of which the coming ones are cut.
    void* volatile block = std::aligned_alloc(Portion, bytesAhead);
    const auto start = reinterpret_cast<uintptr_t>(block);
    std::free(block);
    for (size_t i = 0; start && i < fetchers.size(); ++i)
        fetchers[i] = std::jthread(Fetch, start + i * Portion, start + bytesAhead, fetchers.size() * Portion);
}

// From now on, what is large is soon given up: its memory goes back at once, instead of waiting in the heap.
LoadingHeap::~LoadingHeap()
{
    fetchers = {};
    mallopt(M_MMAP_MAX, 1 << 16);
    mallopt(M_MMAP_THRESHOLD, 256 << 10);
    mallopt(M_TRIM_THRESHOLD, 4 << 20);
    malloc_trim(0);
}
