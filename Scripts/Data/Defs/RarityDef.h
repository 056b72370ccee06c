/*
 * Describes a rarity: its perk count, frame pictures, name material and card effects. Static
 * getters save callers the lookup of the row.
 */
#pragma once
#include "Data/Defs/BaseDef.h"
#include "Data/Enums.h"
#include "Data/eAudio.h"

struct RarityDef : BaseDef {
    eRarity Type = eRarity::Common;
    int MaxPerkCount = 0;
    std::string FrameIconName1;
    std::string FrameIconName2;
    std::string MaterialName; // of the rarity's name
    std::string CardIcon;
    eAudio CardFlipSound = eAudio::None;

    static Ref<RarityDef> Get(eRarity rarity);
    // This overload would hide the inherited GetName(), which it calls itself; the
    // using-declaration below keeps both visible.
    static const std::string& GetName(eRarity rarity);
    static const std::string& GetMaterialName(eRarity rarity);
    static const std::string& GetFrameIcon1(eRarity rarity);
    static const std::string& GetFrameIcon2(eRarity rarity);
    using BaseDef::GetName;

    std::string GetUncachedName() override;
};
