#pragma once
#include "Scene/SceneObject.h"
#include "Util/ZintPool.h"

// A pool of copies of one template.
class GameObjectPool : public ZintPool<SceneObject> {
public:
    Ref<SceneObject> Prefab;
    Ref<Transform> Parent;

    int GetFreeIndex() override; // the first inactive one

protected:
    void Activate(const Ref<SceneObject>& item) override;
    void Deactivate(const Ref<SceneObject>& item) override;
    Ref<SceneObject> NewInstance() override;
};
