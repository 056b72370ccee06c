#pragma once
#include "Combat/DamageParams.h"
#include "Data/Enums.h"
#include "Game/Views/ActorRefs.h"
#include "Game/eFacing.h"
#include "Presentation/ZintAnimator.h"

// A fighter of the street: the player's, an enemy, a pet.
class ActorInst : public ZintObject {
public:
    EnumArray<eAttrib, float> AttribValues;
    Ref<ActorRefs> RefsValue;
    int Flags = 0;
    float Health = 0;
    ZintAnimator BodyAnim;

    Vec2 Position() const { return RefsValue->T->LocalPosition2(); }
    void SetPosition(Vec2 value) { RefsValue->T->SetLocalPosition(value); }
    Bounds BodyBounds() const;
    eFacing Facing() const { return IsFlipped() ? eFacing::Left : eFacing::Right; }
    void SetFacing(eFacing value) { SetFlipped(value == eFacing::Left); }
    float GetAttribValue(eAttrib attrib) const { return AttribValues[attrib]; }
    void SetAttribValue(eAttrib attrib, float value) { AttribValues[attrib] = value; }
    float GetMaxHealth() const { return AttribValues[eAttrib::MaxHP]; }
    float GetDamage() const { return AttribValues[eAttrib::ATK]; }
    void SetShadowColor();
    void SetLayer(int layer);

    virtual int BodySortOrder() const;
    virtual void SetHealth(float value) { Health = value; }
    virtual bool IsFlipped() const;
    virtual void SetFlipped(bool value);
    virtual Color BodyColor() const;
    virtual void SetBodyColor(Color value);
    virtual float PlayAnimation(eAnimTag tag, float speed = 1);
    virtual void RebuildAttribsCache() { }
};
