/*
 * Leads from an eRarity to its row and hands out the row's strings. The static getters use the row
 * without a check, so each rarity asked for needs one.
 */
#include "Data/Defs/RarityDef.h"

#include "Data/GameData.h"
#include "Data/Texts/Texts.h"

Ref<RarityDef> RarityDef::Get(eRarity rarity)
{
    return GameCode::Datas->GetRarityDef(rarity);
}

const std::string& RarityDef::GetName(eRarity rarity)
{
    return Get(rarity)->GetName();
}

const std::string& RarityDef::GetMaterialName(eRarity rarity)
{
    return Get(rarity)->MaterialName;
}

const std::string& RarityDef::GetFrameIcon1(eRarity rarity)
{
    return Get(rarity)->FrameIconName1;
}

const std::string& RarityDef::GetFrameIcon2(eRarity rarity)
{
    return Get(rarity)->FrameIconName2;
}

std::string RarityDef::GetUncachedName()
{
    // Id, not Type, chooses the text.
    return GameCode::TOKEN(fmt::format("rarity_{}", Id));
}
