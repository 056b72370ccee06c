#include "UI/Offers/UIGamePromo.h"
#include "Data/Texts/Texts.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Online/Services/Help.h"
#include "Online/Settings/GamePromoDef.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIPopupGamePromoRefs.h"
#include "Save/Records/SavedData.h"

using GameCode::TOKEN;

void UIGamePromo::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    if (!Content())
        return;
    const GamePromoDef& promo = *Content()->promo;
    const UIPopupGamePromoRefs& views = *Refs();
    views.WindowTitle->SetText(TOKEN(promo.Title));
    views.GamePromoBG->SetSprite(views.sprites[size_t(std::clamp(int(promo.PopupImage), 0, views.sprites.Count() - 1))]);
    views.DescLabel->SetText(TOKEN(promo.Desc));
    views.PlusCurrencyLabel->SetText(fmt::format("+{}", promo.GemReward));
    views.FollowUsLabel->SetText(TOKEN("g_followus"));
    views.NoThanksLabel->SetText(TOKEN("g_nothanks"));
}

void UIGamePromo::SetCallbacks()
{
    SetCloseButton(Refs()->CloseButton, eAudio::UIClose);
    Refs()->FollowUsButton->SetCallback([this] { ClickedFollowButton(); }).SetClickSFX(eAudio::UIClickPositive);
    Refs()->NoThanksButton->SetCallback([this] { ClickedNoThanks(); }).SetClickSFX(eAudio::UIClickNegative);
}

void UIGamePromo::ClickedFollowButton()
{
    const Ref<UIGamePromoContent> content = IsOpened() ? Content() : nullptr;
    Close();
    if (!content)
        return;
    const GamePromoDef& promo = *content->promo;
    if (promo.HasWebAddress())
        GameCode::OpenLink(promo.FollowURL);
    List<std::string>& followed = content->saveData->GamePromoFollowedURLS;
    if (followed.Has(promo.FollowURL))
        return;
    followed.push_back(promo.FollowURL);
    GameCode::Game->GiveReward(eReward::Gems, Truncate<uint64_t>(promo.GemReward), 0, eRewardSource::GamePromoReward);
    GameCode::UI->ShowDialog(
        {GameCode::Fill(TOKEN(promo.Confirm), "{VALUE}", std::to_string(promo.GemReward))}, 0, eCharacter::Sensei);
}

void UIGamePromo::ClickedNoThanks()
{
    const Ref<UIGamePromoContent> content = IsOpened() ? Content() : nullptr;
    Close();
    if (content && !content->saveData->GamePromoNoThanksURLS.Has(content->promo->FollowURL))
        content->saveData->GamePromoNoThanksURLS.push_back(content->promo->FollowURL);
}
