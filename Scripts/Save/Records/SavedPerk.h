#pragma once
#include "Frame/ZintObject.h"
#include "Save/Stream/ZS_Attributes.h"

struct PerkDef;

// An extra bonus of a gear piece.
struct SavedPerk : ZintObject {
    SavedPerk() = default;
    SavedPerk(int id, float value)
        : Id(id)
        , Value(value)
    {
    }

    int Id = 0;
    float Value = 0; // 0.05: 5 %

    std::string GetDesc() const; // "+5% ATK"
    Ref<PerkDef> Data() const;

private:
    ZS_IgnoreAttribute NOT_RELOADED mutable Ref<PerkDef> CachedData;
};
