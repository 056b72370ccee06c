#pragma once
#include "Core/Recycling.h"

struct TypeDesc;

// Whatever can be referred to by number: game objects, scene objects, components, assets.
// Numbers start at 1, and grow by one with each object of the process. No number is used again, except by ExpectId.
class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    int Id() const { return id; }
    const TypeDesc& Type() const { return *type; }      // the type it was made as, already known inside constructors
    void Retype(const TypeDesc& twin) { type = &twin; } // the same type, as newly loaded code describes it

    // Spare memory behind every object: reloaded code may add fields to objects that exist already.
    static inline size_t SpareBytes = 0;
    static void* operator new(size_t size) { return SpareBytes ? ::operator new(size + SpareBytes) : Recycling::Take(size); }
    static void operator delete(void* memory, size_t size)
    {
        SpareBytes ? ::operator delete(memory) : Recycling::GiveBack(memory, size);
    }

protected:
    Object();

private:
    const int id;
    const TypeDesc* type;
};

// Finds every living object by its number.
namespace Objects {

inline constexpr unsigned ChunkSize = 4096;
inline constexpr unsigned ChunkCount = 1u << 20; // covers every int, so that no number from outside can miss the table

struct Chunk {
    Object* Slots[ChunkSize] = {};
    unsigned Living = 0;
};

extern Chunk* Chunks[ChunkCount];

inline Object* Find(int id)
{
    const Chunk* chunk = Chunks[unsigned(id) / ChunkSize];
    return chunk ? chunk->Slots[unsigned(id) % ChunkSize] : nullptr;
}

int LastId();
size_t LivingCount();

// Sets the type of the next object that is constructed. Called right before its constructor.
void ExpectType(const TypeDesc& type);
// Sets the number of the next object that is constructed. No living object may have it. Later objects get higher numbers.
void ExpectId(int id);

// Frees an object that is out of the game, but only after a minute of real time: until then, a late hit still finds its attacker.
void Retire(Object& object);
void FreeRetired(double realTime);

// Calls the function with every living object, in the order in which they were made.
template <class F> void ForEach(F&& call)
{
    const unsigned last = unsigned(LastId());
    for (unsigned id = 1; id <= last; ++id) {
        const Chunk* chunk = Chunks[id / ChunkSize];
        if (!chunk)
            id |= ChunkSize - 1;
        else if (Object* object = chunk->Slots[id % ChunkSize])
            call(*object);
    }
}

}
