/*
 * Makes copies of the template under the parent and shows or hides them; whether a copy is active
 * tells if it is free.
 */
#include "Util/GameObjectPool.h"
#include "Frame/ZintResources.h"
#include "Util/ZintGameObjectExtensions.h"

int GameObjectPool::GetFreeIndex()
{
    for (int i = 0; i < FreeList.Count(); ++i)
        if (!FreeList[size_t(i)]->IsActive())
            return i;
    // Also the answer when none is inactive.
    return 0;
}

void GameObjectPool::Activate(const Ref<SceneObject>& item)
{
    ShowIfHidden(item);
}

void GameObjectPool::Deactivate(const Ref<SceneObject>& item)
{
    HideIfShown(item);
}

Ref<SceneObject> GameObjectPool::NewInstance()
{
    return GameCode::Instantiate(Prefab, Parent);
}
