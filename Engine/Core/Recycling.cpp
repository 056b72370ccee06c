#include "Core/Recycling.h"

static constexpr size_t Step = 16;
// With the address sanitizer nothing is recycled: it only finds errors in blocks that are really freed.
static constexpr size_t Largest = __has_feature(address_sanitizer) ? 0 : 2048;

namespace {

struct FreeBlock {
    FreeBlock* Next;
};

}

static FreeBlock* freeBlocks[Largest / Step + 1]; // one list for each size, in steps

static size_t StepsOf(size_t size)
{
    return (size + Step - 1) / Step;
}

void* Recycling::Take(size_t size)
{
    if (size == 0 || size > Largest)
        return ::operator new(size);
    FreeBlock*& first = freeBlocks[StepsOf(size)];
    return first ? std::exchange(first, first->Next) : ::operator new(StepsOf(size) * Step);
}

void Recycling::GiveBack(void* block, size_t size)
{
    if (size == 0 || size > Largest)
        return ::operator delete(block);
    FreeBlock*& first = freeBlocks[StepsOf(size)];
    first = new (block) FreeBlock{first};
}
