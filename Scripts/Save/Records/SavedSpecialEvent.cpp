#include "Save/Records/SavedSpecialEvent.h"
#include "Data/Enums.h"
#include "Data/StoreReward.h"
#include "Save/Stream/ZintSerializer.h"

List<Ref<SavedAbilitySlot>> SavedSpecialEvent::NewSlots()
{
    List<Ref<SavedAbilitySlot>> slots;
    while (slots.Count() < int(eAbilityTier::Count))
        slots.push_back(New<SavedAbilitySlot>());
    return slots;
}

void SavedSpecialEvent::Reset()
{
    for (const Ref<SavedGear>& gear : Gears)
        if (gear)
            gear->Retire();
    // Takes over all defaults from a new record. The shop's rewards and the fields that are not saved keep their values.
    const Ref<SavedSpecialEvent> fresh = New<SavedSpecialEvent>();
    for (const FieldDesc& field : TypeOf<SavedSpecialEvent>().Fields)
        if (ZintSerializer::IsSaved(field) && field.In(this) != &Rewards)
            field.Type->Copy(field.In(this), field.In(fresh.Get()));
    Objects::Retire(*fresh);
}

bool SavedSpecialEvent::CheckCanNewlyAffordItem(uint64_t oldCurrency, uint64_t newCurrency, eCurrency type)
{
    const auto isNewlyAffordable = [&](const Ref<StoreReward>& reward) {
        const uint64_t price = uint64_t(std::max(reward->SubValue, 0));
        return oldCurrency < price && price <= newCurrency;
    };
    const bool isAnyNew = type == eCurrency::Tokens && std::ranges::any_of(Rewards, isNewlyAffordable);
    WantWindowCheck |= isAnyNew;
    return isAnyNew;
}
