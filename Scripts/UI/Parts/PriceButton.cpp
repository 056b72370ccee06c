#include "UI/Parts/PriceButton.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "UI/Parts/Shown.h"

void PriceButton::Show(const Ref<UIZintImage>& icon) const
{
    GameCode::SetCurrencyLabel(Label, Price, Currency);
    if (icon)
        icon->SetSprite(GameCode::GetCurrencyIcon(Currency));
}

void PriceButton::ShowOldPrice(const Ref<UIZintText>& struck, uint64_t oldPrice) const
{
    SetShown(struck, oldPrice > Price);
    struck->SetText("<color=red><s></color>" + GameCode::TEXT_K(oldPrice));
}

bool PriceButton::Pay() const
{
    if (GameCode::Game->TryDecreaseCurrency(Currency, Price))
        return true;
    GameCode::NotEnoughCurrency(Currency, Label);
    return false;
}

bool PriceButton::PayOrOffer(std::function<void()> onBought) const
{
    if (Pay())
        return true;
    if (Currency == eCurrency::Gems)
        GameCode::Game->ShowGemOffer(Price, std::move(onBought));
    else
        GameCode::Game->ShowNECOffer(Currency, Price, std::move(onBought));
    return false;
}
