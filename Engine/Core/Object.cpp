#include "Core/Object.h"
#include "Core/Clock.h"
#include "Types/TypeDesc.h"

#include <deque>
#include <sys/mman.h>
#include <unistd.h>

namespace Objects {

constexpr double SecondsUntilFreed = 60;

Chunk* Chunks[ChunkCount];

static int lastId = 0;
static int expectedId = 0;
static size_t living = 0;
static const TypeDesc* expectedType = nullptr;

struct Retired {
    int Id;
    double Since;
};
static std::deque<Retired, Recycling::Allocator<Retired>> retired;

static int Add(Object* object)
{
    const unsigned id = unsigned(expectedId ? std::exchange(expectedId, 0) : ++lastId);
    Chunk*& chunk = Chunks[id / ChunkSize];
    if (!chunk)
        chunk = new Chunk;
    chunk->Slots[id % ChunkSize] = object;
    ++chunk->Living;
    ++living;
    return int(id);
}

// Gives a page without objects back to the system, so that one object that stays does not keep the memory of its whole chunk.
// Such a page reads as zeros afterwards, which are empty slots.
static void GiveBackPageIfDone(Chunk& chunk, unsigned id)
{
    static const ptrdiff_t slotsOfPage = sysconf(_SC_PAGESIZE) / ptrdiff_t(sizeof(Object*));
    const ptrdiff_t slot = id % ChunkSize;
    const ptrdiff_t first = slot - ptrdiff_t(uintptr_t(chunk.Slots + slot) / sizeof(Object*)) % slotsOfPage;
    const ptrdiff_t end = first + slotsOfPage;
    if (first < 0 || end > ChunkSize || id - slot + end - 1 > lastId)
        return;
    if (std::all_of(chunk.Slots + first, chunk.Slots + end, std::logical_not()))
        madvise(chunk.Slots + first, size_t(slotsOfPage) * sizeof(Object*), MADV_DONTNEED);
}

static void Remove(unsigned id)
{
    Chunk*& chunk = Chunks[id / ChunkSize];
    chunk->Slots[id % ChunkSize] = nullptr;
    --living;
    // A chunk is never needed again when all its numbers were given out and their objects are gone.
    if (--chunk->Living == 0 && unsigned(lastId) / ChunkSize > id / ChunkSize) {
        delete chunk;
        chunk = nullptr;
    } else {
        GiveBackPageIfDone(*chunk, id);
    }
}

int LastId()
{
    return lastId;
}

size_t LivingCount()
{
    return living;
}

void ExpectType(const TypeDesc& type)
{
    expectedType = &type;
}

void ExpectId(int id)
{
    if (id <= 0 || Find(id))
        throw GameError(fmt::format("No new object can have the number {}", id));
    expectedId = id;
    lastId = std::max(lastId, id);
}

void Retire(Object& object)
{
    retired.push_back({object.Id(), Clock::RealTime()});
}

void FreeRetired(double realTime)
{
    while (!retired.empty() && realTime - retired.front().Since >= SecondsUntilFreed) {
        Object* object = Find(retired.front().Id);
        retired.pop_front();
        delete object;
    }
}

}

Object::Object()
    : id(Objects::Add(this))
    , type(Objects::expectedType ? Objects::expectedType : &TypeOf<Object>())
{
    Objects::expectedType = nullptr;
}

Object::~Object()
{
    Objects::Remove(unsigned(id));
}
