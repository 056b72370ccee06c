/*
 * Makes, shows and hides the objects that BounceJuice throws, so that they can be used many times.
 * Activate undoes what the last flight did to the look, and Deactivate drops callbacks and targets
 * and puts the object back under Parent.
 */
#include "Presentation/Juice/BounceJuicePool.h"
#include "Frame/ZintResources.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintTransformExtensions.h"

void BounceJuicePool::Activate(const Ref<BounceJuice>& item)
{
    item->SetAlpha(1);
    item->SetScale(1);
    Show(item->TargetT());
    // Begin reads StartScale from the target, so the scale must be reset before it.
    item->Begin();
}

// Clears the item's settings, so that its next user starts without them.
void BounceJuicePool::Deactivate(const Ref<BounceJuice>& item)
{
    item->OnFinished = eCallback::None;
    item->OnFinishedCallback = nullptr;
    item->OnBounceCallback = nullptr;
    item->FlyUITarget = nullptr;
    item->FlyAfterTimer = 0;
    item->HasBounced = false;
    item->IsBouncingInUI = false;
    if (SpriteRenderer* picture = item->TargetR())
        picture->SetShift({});
    // The object may have been destroyed; IsUsable then rejects the item.
    if (const Ref<Transform> transform = item->TargetT()) {
        Hide(transform);
        transform->SetParent(Parent.Get());
    }
}

Ref<BounceJuice> BounceJuicePool::NewInstance()
{
    const Ref<SceneObject> object = GameCode::Instantiate(Prefab);
    const Ref<BounceJuice> item = New<BounceJuice>();
    item->Target = &object->GetTransform();
    item->Renderer = object->Find<SpriteRenderer>();
    item->IsKept = true;
    return item;
}
