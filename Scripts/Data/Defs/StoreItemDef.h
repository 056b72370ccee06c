#pragma once
#include "Data/Enums.h"
#include "Data/StoreEnums.h"
#include "Frame/ZintObject.h"

struct StoreReward;

// Something that is sold. The downloaded settings may change its flag and the amount of its first reward.
struct StoreItemDef : ZintObject {
    bool IsDisabled = false;
    std::string ProductId; // the store's id for an item that is sold for money
    eStoreItemType Type = eStoreItemType::GemBundle;
    eStoreItemSubtype Subtype = eStoreItemSubtype::SpecialBundle_1;
    eStoreItemFlag Flag = eStoreItemFlag::Nothing;
    eStorePrice PriceType = eStorePrice::Money;
    eStoreItemMainType MainType = eStoreItemMainType::Consumable;
    int PriceValue = 0; // dollars, less a cent: 5 is $4.99; or gems
    int DealValue = 0;  // savings in percent
    bool HideDecorations = false;
    List<Ref<StoreReward>> Rewards;
    std::string IconBig;
    std::string IconSmall;
    int CardCount = 0;
    List<int> CardRarityWeights; // by eRarity

    Ref<StoreReward> FirstReward() const;
    bool IsSoldForGems() const { return PriceType == eStorePrice::Gems; }
    bool IsSoldForMoney() const { return PriceType == eStorePrice::Money; }
    bool IsSpecialBundle() const { return Type == eStoreItemType::SpecialBundle; }
    bool IsTokenBundle() const { return Type == eStoreItemType::TokenBundle; }
    bool IsCostume() const { return Type == eStoreItemType::Costume; }

    // Returns the first reward of that type, or of one of those types, that is not in preventList.
    Ref<StoreReward> GetReward(eReward rewardType) const;
    Ref<StoreReward> GetReward(const List<eReward>& rewardTypes, const List<Ref<StoreReward>>& preventList = {}) const;

    std::string GetPriceString() const;
    std::string ToString() const;
};
