/*
 * Finds pickups in the game's table, picks the attack for a swing and builds texts and icons from
 * the row's Id. The text about giving is cached in the row and lives until OnLOCChanged clears it.
 */
#include "Data/Defs/PickupDef.h"

#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Data/Tables/RowOf.h"
#include "Data/Texts/Texts.h"
#include "Util/ZintRandom.h"

Ref<PickupDef> PickupDef::Get(ePickup pickup)
{
    return GameCode::Datas->Pickups->Get(pickup);
}

eAttackType PickupDef::GetAttack() const
{
    // The coin is flipped only if a second attack is set, so a pickup with one attack uses up no
    // random number. None has to be the lowest value for this comparison to work.
    return Attack2 > eAttackType::None && ZintRandom::CoinFlip() ? Attack2 : Attack1;
}

const std::string& PickupDef::GetGiveText()
{
    // The number of uses is built into the text, so it is fixed together with the words until the
    // cache is cleared.
    if (CachedGiveText.empty())
        CachedGiveText = GameCode::TOKEN(fmt::format("pickup_give_{}", Id), GameParams::PICKUP_BUY_USES);
    return CachedGiveText;
}

Ref<Sprite> PickupDef::GetUncachedIcon()
{
    return FindIcon(fmt::format("Pickup_{}", Id));
}

std::string PickupDef::GetUncachedDesc()
{
    return GameCode::TOKEN(fmt::format("pickup_desc_{}", Id));
}

std::string PickupDef::GetUncachedName()
{
    return GameCode::TOKEN(fmt::format("pickup_name_{}", Id));
}

void PickupDef::OnLOCChanged()
{
    BaseDef::OnLOCChanged();
    CachedGiveText.clear();
}

std::string PickupDef::ToString() const
{
    return EnumName(Type);
}

Ref<PickupDef> GamePickupData::Get(ePickup type) const
{
    // PickupDef::Get ends up here as well, so both ways find the same row.
    return RowOf(Items, type);
}
