#pragma once
#include "Core/Color.h"
#include "Data/Defs/BaseDef.h"
#include "Data/Enums.h"
#include "Data/GameDataRecord.h"

// A scroll, which the player uses in a fight: it skips the wave, revives the fighter, or helps him for half a minute.
struct ScrollDef : BaseDef {
    eScroll Type = eScroll::Teleport;
    float EffectDuration = 0; // seconds
    int BuyPrice = 0;         // gems
    int SortOrder = 0;        // in the bag
    float EffectValue = 0;    // 3: +300 %, -0.75: -75 %
    float EffectTickRate = 0; // seconds; 0: no ticks
    eAttrib EffectAttrib = eAttrib::None;
    int EffectPalleteRow = 0; // -1: none
    Color OpenFXColor;

    Ref<Sprite> GetUncachedIcon() override;
    std::string GetUncachedDesc() override;
    std::string GetUncachedName() override;
    std::string ToString() const override;
};

struct GameScrollData : GameDataRecord<ScrollDef> {
    Ref<ScrollDef> GetByType(eScroll type) const;
};
