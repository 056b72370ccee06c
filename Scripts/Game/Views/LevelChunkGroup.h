#pragma once
#include "Scene/SceneObject.h"
#include "Scene/Transform.h"

// Parts of a piece of street that come and go together.
struct LevelChunkGroup {
    List<Ref<Transform>> Items;

    void SetActive(bool value) const
    {
        for (const Ref<Transform>& item : Items)
            if (item && item->Owner().IsActive() != value)
                item->Owner().SetActive(value);
    }
};
