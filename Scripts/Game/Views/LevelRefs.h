#pragma once
#include "Game/Views/LevelLayerRefs.h"

// A street, from its front to its sky.
class LevelRefs : public BaseRefs {
public:
    static constexpr int FLOOR_LAYER_INDEX = 2;

    List<Ref<LevelLayerRefs>> Layers;
    List<Ref<LevelChunkRefs>> Chunks;
};
