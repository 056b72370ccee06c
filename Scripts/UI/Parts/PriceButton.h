#pragma once
#include "Data/Enums.h"

class UIZintImage;
class UIZintText;

// The price on a Part_PriceButton, and what a tap on it costs.
struct PriceButton {
    Ref<UIZintText> Label;
    eCurrency Currency = eCurrency::Gems;
    uint64_t Price = 0;

    void Show(const Ref<UIZintImage>& icon = nullptr) const; // red while the player cannot pay it, except for gems
    void ShowOldPrice(const Ref<UIZintText>& struck, uint64_t oldPrice) const; // hidden unless it is higher

    // Takes the price from the player. If he cannot pay, it only flashes the price, and returns false.
    [[nodiscard]] bool Pay() const;
    // As Pay, but also offers the currency that the player lacks. Calls back when he has bought it there.
    [[nodiscard]] bool PayOrOffer(std::function<void()> onBought = {}) const;
};
