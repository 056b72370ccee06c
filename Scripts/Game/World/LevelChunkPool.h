#pragma once
#include "Game/Views/LevelChunkRefs.h"
#include "Util/ZintPool.h"

// A pool of street pieces, each reused for its own template only. Set ChunkWanted before asking for an item.
class LevelChunkPool : public ZintPool<LevelChunkRefs> {
public:
    Ref<LevelChunkRefs> ChunkWanted; // a template
    Ref<Transform> ChunkParent;

    int GetFreeIndex() override;

protected:
    void Activate(const Ref<LevelChunkRefs>& item) override;
    void Deactivate(const Ref<LevelChunkRefs>& item) override;
    Ref<LevelChunkRefs> NewInstance() override;
};
