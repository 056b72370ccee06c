#pragma once
#include "Data/Enums.h"

class UIZintImage;
class UIZintText;

// The price on a Part_PriceButton, and what a tap on it costs.
struct PriceButton {
    Ref<UIZintText> Label;
    eCurrency Currency = eCurrency::Gems;
    uint64_t Price = 0;

    void Show(const Ref<UIZintImage>& icon = nullptr) const;                   // red while it is too high, unless in gems
    void ShowOldPrice(const Ref<UIZintText>& struck, uint64_t oldPrice) const; // only while that is higher

    // False: the player is short. The price flashes, and nothing is spent.
    [[nodiscard]] bool Pay() const;
    // The same, and the offer of what he lacks opens. It calls back when he has bought there.
    [[nodiscard]] bool PayOrOffer(std::function<void()> onBought = {}) const;
};
