#pragma once
#include "Data/Defs/BaseDef.h"
#include "Data/Enums.h"
#include "Data/eCostume.h"

// Three pieces of gear that belong together.
struct CostumeDef : BaseDef {
    eCostume Type = eCostume::None;
    int HeadId = 0;
    int ShirtId = 0;
    int FootId = 0;

    static Ref<CostumeDef> Get(eCostume costume); // nothing outside the table

    Ref<Sprite> GetUncachedIcon() override;
    std::string GetUncachedDesc() override;
    std::string GetUncachedName() override;
};
