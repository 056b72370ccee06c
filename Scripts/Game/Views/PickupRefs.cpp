#include "Game/Views/PickupBoomBoxRefs.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Render/SpriteRenderer.h"

void PickupRefs::Initialize(int typeId, Ref<Sprite> icon, bool canTick)
{
    TypeId = typeId;
    CanTick = canTick;
    BodyR->SetSprite(icon);
    HoverOriginalY = BodyT->LocalPosition().y;
    if (ShineT)
        CurrentAngle = ShineT->LocalEulerZ();
}

void PickupBoomBoxRefs::Initialize(int typeId, Ref<Sprite>, bool canTick)
{
    TypeId = typeId;
    CanTick = canTick;
    if (ZintAnimScript* beat = Owner().FindBelow<ZintAnimScript>()) {
        beat->PlayClip();
        beat->GetAnimator().OnFinished = {};
    }
}
