/*
 * Gives a piece of gear its shared data and its texts. Values and costs come from the type's lists
 * by rarity, the type and rarity rows from the game tables. The type row and the unlock text are
 * cached in the piece.
 */
#include "Data/Defs/GearDef.h"

#include "Data/Defs/GameGearData.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"

void GearTypeDef::GetValue(eRarity rarity, float& base, float& growth) const
{
    // Both lists need an entry for this rarity.
    base = ValueBase[size_t(rarity)];
    growth = ValueGrowth[size_t(rarity)];
}

void GearTypeDef::GetCost(eRarity rarity, float& base, float& growth) const
{
    base = CostBase[size_t(rarity)];
    growth = CostGrowth[size_t(rarity)];
}

Ref<GearDef> GearDef::Get(int gearId)
{
    return GameCode::Datas->Gears->GetById(gearId);
}

Ref<RarityDef> GearDef::RarityData() const
{
    return GameCode::Datas->GetRarityDef(Rarity);
}

Ref<GearTypeDef> GearDef::TypeData()
{
    // The row is kept from the first call on, so a later change of Type has no effect here.
    if (!CachedTypeData)
        CachedTypeData = GameCode::Datas->Gears->GetTypeDef(Type);
    return CachedTypeData;
}

const std::string& GearDef::GetUnlockText(bool useCache)
{
    // With useCache false the text is built anew and replaces the stored one, which also changes
    // what earlier references show.
    if (useCache && !CachedUnlockText.empty())
        return CachedUnlockText;
    CachedUnlockText = UnlockEvent == eSpecialEvent::None
        ? GameCode::TOKEN("unlocked_in_bundle")
        : GameCode::TOKEN("unlocked_in_x_event", SpecialEventDef::GetName(UnlockEvent));
    return CachedUnlockText;
}

Ref<Sprite> GearDef::GetUncachedIcon()
{
    return FindIcon(fmt::format("Gear_{}", Id));
}

std::string GearDef::GetUncachedDesc()
{
    return GameCode::TOKEN(fmt::format("gear_desc_{}", Id));
}

std::string GearDef::GetUncachedName()
{
    return GameCode::TOKEN(fmt::format("gear_name_{}", Id));
}

void GearDef::OnLOCChanged()
{
    // The unlock text is made of translated tokens as well, so it must go together with the name
    // and description, or cached calls would keep the old language.
    BaseDef::OnLOCChanged();
    CachedUnlockText.clear();
}

std::string GearDef::ToString() const
{
    return fmt::format("{} {} Gear (Id={})", EnumName(Rarity), EnumName(Type), Id);
}
