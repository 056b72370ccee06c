/*
 * Shows an advertisement that pays gems for opening the linked page, and keeps the saved number of
 * showings that are left. The button to the page sets ShouldGiveReward, and the reward is paid
 * when the window starts to close; the close button only uses up one showing.
 */
#include "UI/Offers/UIZintAd.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Online/Server/GameServer.h"
#include "Online/Services/GameMetrics.h"
#include "Online/Services/Help.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIZintAdRefs.h"
#include "Save/Records/SavedData.h"

using GameCode::Game;
using GameCode::TOKEN;

static int RewardAmount()
{
    // A negative setting counts as no gems, both in the text and in the payment.
    return std::max(GameCode::Server->Settings->InternalAdsSettings->RewardAmount, 0);
}

void UIZintAd::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    // Cleared for each showing; otherwise a visit during an earlier one would be paid again when
    // this one closes.
    ShouldGiveReward = false;
    const UIZintAdRefs& views = *Refs();
    views.LeftPromptText1->SetText(TOKEN("new_game"));
    views.LeftPromptText2->SetText(TOKEN("from_us"));
    views.DownloadText->SetText(TOKEN("download"));
    views.RewardText->SetText(TOKEN("collect_amount_gems", RewardAmount()));
}

void UIZintAd::SetCallbacks()
{
    Refs()->CloseButton->SetCallback([this] { ClickedClose(); });
    Refs()->ToShopButton->SetCallback([this] { ClickedGoStore(); });
}

void UIZintAd::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    if (newState == eUIElementState::Opened)
        Game->Metrics->SubmitInternalAdShown();
    else if (newState == eUIElementState::Closing && ShouldGiveReward)
        Game->GiveAndShowGemReward(RewardAmount(), eRewardSource::PromoAd, "g_rewards", true);
}

void UIZintAd::ClickedClose()
{
    if (!IsOpened())
        return;
    int& showsLeft = Game->SaveData->InternalAd->ShowCountLeft;
    // Takes one away without going below zero: 3 becomes 2, while 1, 0 and -2 all become 0.
    showsLeft = std::max(showsLeft, 1) - 1;
    Close();
}

void UIZintAd::ClickedGoStore()
{
    if (!IsOpened())
        return;
    Game->SaveData->InternalAd->ShowCountLeft = 0;
    Game->Metrics->SubmitInternalAdDownloadClicked();
    GameCode::OpenLink(GameParams::CrossPromoLink, true);
    // Must be set before Close(), because SetState() reads it when the closing begins.
    ShouldGiveReward = true;
    Close();
}
