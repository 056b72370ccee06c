#pragma once
#include "Game/Views/LevelChunkRefs.h"

// A layer of a street, and the pieces that it is built from. The patterns of a level number the pieces in this order.
class LevelLayerRefs : public BaseRefs {
public:
    List<Ref<LevelChunkRefs>> Chunks;

    // Moves the chunk so that its point "pivot" (-1..1 from its centre) lies on the anchor point.
    static void AlignChunkToPivot(LevelChunkRefs& chunk, Vec3 anchorPoint, Vec2 pivot);
};
