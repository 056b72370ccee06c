#pragma once

struct StoreItemDef;

// Where what has a price in money is bought. Only GameInst::BuyStoreItem comes here.
namespace Till {

// Asks the player in his language, and answers in a later frame. False: another purchase is open, and this one is dropped.
bool Ask(const StoreItemDef& item, std::function<void(bool isBought)> answered);

}
