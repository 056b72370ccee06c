#pragma once
#include "Data/StoreEnums.h"

class UIStoreCellRefs;
class UIZintImage;
class UIZintText;
struct StoreItemDef;
struct StoreReward;

// Shows an item of the catalogue on a Part_StoreCell.
namespace StoreCell {

// The amount of the item's first reward.
struct Amount {
    uint64_t Raw = 0;
    uint64_t OnSale = 0; // what the buyer gets
    float SaleBonus = 0; // 0.25: a quarter more
};

// Sets the button's colour, the picture, the amounts, the ribbon and the price. The screen itself sets the button's callback.
void Show(const UIStoreCellRefs& cell, const Ref<UIZintText>& priceText, const StoreItemDef& item, Amount amount);

void ShowOldAmount(const UIStoreCellRefs& cell, Amount amount); // struck through, during a sale
void ShowRibbon(const Ref<UIZintText>& text, const Ref<UIZintImage>& ribbon, eStoreItemFlag flag, float saleBonus);
void ShowAmount(const Ref<UIZintText>& label, const StoreReward& reward, uint64_t value);
void ShowPrice(const StoreItemDef& item, const Ref<UIZintImage>& icon, const Ref<UIZintText>& label); // the icon may be nothing

}
