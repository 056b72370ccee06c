/*
 * Fills the advertisement for the pets with its translated texts over a turning shine; a press of
 * its button closes it and opens the shop on the pets tab.
 */
#include "UI/Offers/UISidekickPromo.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UISidekickPromoRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/TurningShine.h"
#include "UI/Shop/UIShop.h"

using GameCode::TOKEN;

void UISidekickPromo::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    const UISidekickPromoRefs& views = *Refs();
    views.GoText->SetText(TOKEN("sidekick_promo_go"));
    views.TitleText->SetText(TOKEN("sidekick_promo_title"));
    views.SubText->SetText(TOKEN("sidekick_promo_subtitle"));
    views.PromoText->SetText(TOKEN("sidekick_promo_text"));
    StartTurningShine(*this, views.Shine);
}

void UISidekickPromo::SetCallbacks()
{
    Refs()->GoButton->SetCallback([this] { ClickedGo(); });
}

void UISidekickPromo::ClickedGo()
{
    // A press counts only while the window is open.
    if (!IsOpened())
        return;
    Close();
    // If the element shown is not a UIShop, the cast yields nothing and no tab is selected.
    if (const Ref<UIShop> shop = Cast<UIShop>(GameCode::UI->ShowElement(eUIElement::Shop)))
        shop->SelectTab(eShopTab::Pets, true);
}
