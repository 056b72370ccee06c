/*
 * Ends an event for the player: shows what he won and turns his remaining tokens into
 * eCurrency::MP. SetContent collects the quests, shows what the tokens are worth and builds the
 * reward list, which the arrows move through by UpdateRewardDisplay. The balances change only in
 * ClickedLeave, which the back key calls too. It then asks for the teleport out of the event, or
 * resets the event if the player is not inside it.
 */
#include "UI/Events/UIEventSummary.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/Texts/Texts.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Game/Economy/Home.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIEventSummaryRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Events/EventTemplate.h"
#include "UI/Parts/ArrowStrip.h"
#include "UI/Parts/FramedReward.h"
#include "UI/Parts/Shown.h"

using GameCode::Game;
using GameCode::TOKEN;

static std::string AmountOverName(uint64_t amount, eCurrency currency)
{
    return GameCode::TEXT_K(amount) + "\n" + GameCode::GetCurrencyName(currency);
}

const std::string& UIEventSummary::TemplateName() const
{
    return EventTemplate(*this, &SpecialEventDef::EventPopupSummaryName);
}

void UIEventSummary::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    // The content may bring its own event. Without content, the one in the save is shown.
    Event = Content() ? Content()->Event : Game->SaveData->SpecialEvent;
    const UIEventSummaryRefs& views = *Refs();
    views.EventCompleteText->SetText(SpecialEventDef::GetName(Event->Type));
    views.EventCompleteSubText->SetText(TOKEN("event_summary_sub_title"));
    views.EventConversionText->SetText(TOKEN("event_summary_conversion"));
    views.ContinueText->SetText(TOKEN("g_continue"));
    Home::CollectEventQuests(); // the player cannot collect them after this
    // Read after the quests are collected, because their rewards may change the balance.
    const uint64_t tokens = Game->SaveData->Tokens();
    views.TokensAmountText->SetText(AmountOverName(tokens, eCurrency::Tokens));
    views.JadeAmountText->SetText(AmountOverName(Game->TokenToJadePointsConversion(tokens), eCurrency::MP));

    RewardsList.clear();
    for (const Ref<StoreReward>& reward : Event->Rewards)
        RewardsList.push_back(RewardLook::Of(reward));
    // Stable, so that both groups keep the event's order: A, B, C, D with B and D owned becomes B,
    // D, A, C.
    std::ranges::stable_partition(RewardsList, &RewardLook::IsOwned);
    RewardListOffset = 0;
    UpdateRewardDisplay(0);
}

void UIEventSummary::SetCallbacks()
{
    Refs()->LeaveEventButton->SetCallback([this] { ClickedLeave(); }).SetClickSFX(eAudio::ScrollsTeleportDown);
    Refs()->ArrowLeftButton->SetCallback([this] { ClickedArrowLeft(); }).SetClickSFX(eAudio::UIClick_3);
    Refs()->ArrowRightButton->SetCallback([this] { ClickedArrowRight(); }).SetClickSFX(eAudio::UIClick_3);
}

void UIEventSummary::UpdateRewardDisplay(int offsetUpdate)
{
    const UIEventSummaryRefs& views = *Refs();
    const ArrowStrip strip{RewardListOffset, views.Icons.Count(), int(RewardsList.size()), false};
    strip.Move(offsetUpdate);
    for (size_t slot = 0; slot < views.Icons.size(); ++slot) {
        // A negative item means that the slot has no reward. All four of its pieces are hidden
        // then, so that nothing remains from an earlier position.
        const int item = strip.ItemAt(int(slot));
        for (const auto* pieces : {&views.Frames, &views.Icons, &views.Locks, &views.Dimmers})
            SetShown((*pieces)[slot], item >= 0);
        if (item >= 0)
            FramedReward{.Frame = views.Frames[slot],
                .Icon = views.Icons[slot],
                .Lock = views.Locks[slot],
                .Dim = views.Dimmers[slot],
                .IsLarge = true}
                .Show(RewardsList[size_t(item)]);
    }
}

void UIEventSummary::ClickedLeave()
{
    // Ignores taps and the back key while the screen is not fully open.
    if (!IsOpened())
        return;
    // Read anew, not kept from SetContent, so that the balance of this moment is converted. Both
    // calls below use this one amount, so the tokens taken match the tokens paid for.
    const uint64_t tokens = Game->SaveData->Tokens();
    Game->IncreaseCurrency(eCurrency::MP, Game->TokenToJadePointsConversion(tokens), eRewardSource::EventExitConversion);
    Game->DecreaseCurrency(eCurrency::Tokens, tokens);
    GameCode::UI->RemoveAllRequests(eUIElement::EventBundle); // the tokens of that offer would buy nothing any more
    // Inside the event, only the flag is set and the event keeps its data. Outside, it is reset at
    // once and its action item goes too.
    if (Game->IsInsideEvent()) {
        Game->EventTeleportFlag = eEventTeleport::TeleportOut;
    } else {
        Event->Reset();
        GameCode::UI->RemoveActionItem(eActionItem::EventBundle);
    }
    Close();
}
