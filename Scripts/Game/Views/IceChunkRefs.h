#pragma once
#include "Game/Views/SpawnableRefs.h"

// A piece of a frozen enemy.
class IceChunkRefs : public SpawnableRefs {
public:
    List<Ref<Sprite>> Images;
};
