/*
 * Looks up costumes and builds their texts and icon from Id.
 */
#include "Data/Defs/CostumeDef.h"

#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Presentation/Screens/GameUI.h"
#include "Render/Texture.h"

Ref<CostumeDef> CostumeDef::Get(eCostume costume)
{
    return GameCode::Datas->GetCostumeData(costume);
}

Ref<Sprite> CostumeDef::GetUncachedIcon()
{
    const Ref<Sprite> icon = FindIcon(fmt::format("Costume_{}", Id));
    // A missing sprite comes back as the default icon, so this means that the costume has no
    // picture of its own, and its head piece's is used.
    if (GameCode::UI && icon == GameCode::UI->DefaultIcon)
        return FindIcon(fmt::format("Gear_{}", HeadId));
    return icon;
}

std::string CostumeDef::GetUncachedDesc()
{
    return GameCode::TOKEN(fmt::format("costume_desc_{}", Id));
}

std::string CostumeDef::GetUncachedName()
{
    return GameCode::TOKEN(fmt::format("costume_name_{}", Id));
}
