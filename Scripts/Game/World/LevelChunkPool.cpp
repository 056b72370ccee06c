/*
 * Supplies the pool with its rules for street pieces: a free piece fits only if its RuntimeHash
 * equals that of ChunkWanted, and a new one is cloned from that template under ChunkParent.
 */
#include "Game/World/LevelChunkPool.h"
#include "Frame/ZintResources.h"
#include "Util/ZintGameObjectExtensions.h"

int LevelChunkPool::GetFreeIndex()
{
    for (int i = 0; i < FreeList.Count(); ++i)
        if (FreeList[size_t(i)]->RuntimeHash == ChunkWanted->RuntimeHash)
            return i;
    // No free piece came from this template.
    return -1;
}

void LevelChunkPool::Activate(const Ref<LevelChunkRefs>& item)
{
    ShowIfHidden(item);
}

void LevelChunkPool::Deactivate(const Ref<LevelChunkRefs>& item)
{
    HideIfShown(item);
}

Ref<LevelChunkRefs> LevelChunkPool::NewInstance()
{
    return GameCode::Instantiate(ChunkWanted, ChunkParent);
}
