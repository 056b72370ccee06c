/*
 * Builds the purchase question from translated texts and the item's price, and hands it to the
 * Store with the product id and the callback.
 */
#include "UI/Parts/Till.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/Texts/Texts.h"
#include "Phone/Store.h"

bool Till::Ask(const StoreItemDef& item, std::function<void(bool)> answered)
{
    using GameCode::TOKEN;
    const Store::Question question{
        TOKEN("till_title"), TOKEN("till_message", item.GetPriceString()), TOKEN("till_yes"), TOKEN("till_no")};
    return Store::Buy(item.ProductId, question, std::move(answered));
}
