#pragma once

struct StoreItemDef;

// Sells what has a price in money. Only GameInst::BuyStoreItem calls it.
namespace Till {

// Asks the player in his language, and calls back in a later frame. Returns false if another purchase is still open; this one is
// then dropped.
bool Ask(const StoreItemDef& item, std::function<void(bool isBought)> answered);

}
