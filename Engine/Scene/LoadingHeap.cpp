#include "Scene/LoadingHeap.h"

#include <climits>
#include <malloc.h>

static constexpr int SpareBytes = 3 << 20;
static constexpr int MostMappings = 1 << 16; // glibc's default for M_MMAP_MAX
static constexpr int MappedFromBytes = 256 << 10;
static constexpr int TrimmedFromBytes = SpareBytes + (1 << 20);

static void Touch(volatile char* bytes, size_t count)
{
    static constexpr size_t PageSize = 4096;
    for (size_t at = 0; at < count; at += PageSize)
        bytes[at] = 0;
}

LoadingHeap::LoadingHeap(size_t bytesAhead)
{
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, INT_MAX);
    if (!bytesAhead)
        return;
    ahead = std::make_unique_for_overwrite<char[]>(bytesAhead);
    const size_t share = bytesAhead / touchers.size();
    for (size_t i = 0; i < touchers.size(); ++i)
        touchers[i] = std::jthread(Touch, &ahead[i * share], share);
}

void LoadingHeap::HandOver()
{
    touchers = {};
    ahead = nullptr;
}

void LoadingHeap::KeepSpare()
{
    spare.resize(SpareBytes);
}

// After loading, large blocks are mostly short-lived. They get mappings of their own again, which go back to the system as soon
// as they are freed.
LoadingHeap::~LoadingHeap()
{
    HandOver();
    mallopt(M_MMAP_MAX, MostMappings);
    mallopt(M_MMAP_THRESHOLD, MappedFromBytes);
    mallopt(M_TRIM_THRESHOLD, TrimmedFromBytes);
    malloc_trim(0);
}
