#pragma once
#include "Game/Views/LevelChunkRefs.h"

// A layer of a street: the pieces that it is laid out from. Patterns count them in this order.
class LevelLayerRefs : public BaseRefs {
public:
    List<Ref<LevelChunkRefs>> Chunks;

    // Puts that relative point of the chunk (-1..1, from its centre) on a point of the world.
    static void AlignChunkToPivot(LevelChunkRefs& chunk, Vec3 anchorPoint, Vec2 pivot);
};
