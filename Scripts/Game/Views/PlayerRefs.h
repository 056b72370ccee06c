#pragma once
#include "Game/Views/ActorRefs.h"

// The fighter.
class PlayerRefs : public ActorRefs {
public:
    Ref<Transform> EffectT; // drawn over the body, in step with it
    Ref<SpriteRenderer> EffectR;
    MAY_BE_UNBOUND Ref<PalleteRenderer> EffectPR;
    Ref<Transform> HealthBarT;
    Ref<SpriteRenderer> HealthBarBG;
    Ref<SpriteRenderer> HealthBarFill;
    Ref<Sprite> HealthFrame; // the pictures of HealthBarBG
    Ref<Sprite> HealthFrameLow;
    Ref<Sprite> HealthFrameBeat; // takes turns with HealthFrameLow
    Ref<SpriteRenderer> PickupBarFill;
    Ref<Transform> PickupBarFillT;
    Ref<SpriteRenderer> TopR; // clothes: head, shirt, pants
    Ref<PalleteRenderer> TopPR;
    Ref<SpriteRenderer> MidR;
    Ref<PalleteRenderer> MidPR;
    Ref<SpriteRenderer> LowR;
    Ref<PalleteRenderer> LowPR;
    Ref<SpriteRenderer> AlertR;
    Ref<Transform> AlertT;
    List<Ref<SpriteRenderer>> OutlineR;
    List<Ref<Transform>> OutlineT;
    List<Ref<SpriteRenderer>> Renderers; // all of them
};
