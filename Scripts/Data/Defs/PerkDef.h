#pragma once
#include "Core/Vec.h"
#include "Data/Defs/BaseDef.h"
#include "Data/Enums.h"
#include "Data/GameDataRecord.h"

// An extra that a piece of gear may carry.
struct PerkDef : BaseDef {
    eAttrib Attrib = eAttrib::None;
    Vec2 ValueRange; // least and most; 0.1 is 10 %
    ePerkCondition Condition = ePerkCondition::None;

    Ref<Sprite> GetUncachedIcon() override;
};

struct GamePerkData : GameDataRecord<PerkDef> { };
