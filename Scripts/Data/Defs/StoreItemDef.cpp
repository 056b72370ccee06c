/*
 * Searches a store item's rewards and writes its price. The searches return null when nothing
 * fits.
 */
#include "Data/Defs/StoreItemDef.h"

#include "Data/StoreReward.h"
#include "Data/Texts/Texts.h"

Ref<StoreReward> StoreItemDef::FirstReward() const
{
    return Rewards.empty() ? nullptr : Rewards[0];
}

Ref<StoreReward> StoreItemDef::GetReward(eReward rewardType) const
{
    // The explicit list selects the overload below, with nothing excluded.
    return GetReward(List<eReward>{rewardType});
}

Ref<StoreReward> StoreItemDef::GetReward(const List<eReward>& rewardTypes, const List<Ref<StoreReward>>& preventList) const
{
    // The order of Rewards decides, not the order of rewardTypes.
    for (const Ref<StoreReward>& reward : Rewards)
        if (rewardTypes.Has(reward->Type) && !preventList.Has(reward))
            return reward;
    return nullptr;
}

std::string StoreItemDef::GetPriceString() const
{
    // A PriceValue of 5 gives "$4.99" for money; gem prices are shown as a plain amount.
    return IsSoldForMoney() ? fmt::format("${}.99", PriceValue - 1) : GameCode::TEXT_K(float(PriceValue));
}

std::string StoreItemDef::ToString() const
{
    return fmt::format("{} ({})", EnumName(Subtype), GetPriceString());
}
