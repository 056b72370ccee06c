#pragma once
#include "Presentation/Juice/BounceJuice.h"
#include "Scene/SceneObject.h"
#include "Util/ZintPool.h"

// Bouncing things of one template: coins, chunks of ice.
class BounceJuicePool : public ZintPool<BounceJuice> {
public:
    Ref<SceneObject> Prefab;
    Ref<Transform> Parent; // parent of the unused ones

protected:
    void Activate(const Ref<BounceJuice>& item) override;
    void Deactivate(const Ref<BounceJuice>& item) override;
    Ref<BounceJuice> NewInstance() override;
    bool IsUsable(const Ref<BounceJuice>& item) const override { return item && item->TargetT(); }
};
