#pragma once
#include "Data/Defs/BaseDef.h"
#include "Data/Enums.h"
#include "Data/eAnimTag.h"

// One attribute of an actor.
struct AttribDef {
    eAttrib Type = eAttrib::None;
    float ValueBase = 0;
    float ValueCap = 0; // 0 or less: no limit
    float ValueGrowth = 0;

    void CapValue(float& finalValue) const;
    std::string ToString() const;
};

// What the fighter, the enemies and the pets have in common.
struct ActorDef : BaseDef {
    List<AttribDef> Attribs; // the first of a type counts

    const AttribDef* GetAttrib(eAttrib attrib) const; // nullptr when the actor lacks it

    static eAnimTag GetAnimVariant(eAnimTag tag, int variant);
    static eAnimTag GetRandomAttackVariant(int maxCount);
    static eAnimTag GetRandomIdleVariant(int maxCount);
};

struct PlayerDef : ActorDef { };
