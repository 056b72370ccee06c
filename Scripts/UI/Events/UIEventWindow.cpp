/*
 * Runs the window of a special event, with a main tab for token bundles and rewards and a second
 * tab for quests. SetContent takes the saved event, builds both lists and then selects the main
 * tab, which fills the rows and measures them. Tick keeps the window in step with the save: it
 * closes when the time runs out, rebuilds the lists when the event's rewards change, and refreshes
 * the open tab once a second. Buttons hold row indices, so the lists and their rows must keep the
 * same order between rebuilds. Teleporting is only requested here and takes effect once the window
 * has closed.
 */
#include "UI/Events/UIEventWindow.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Game/Economy/GameQuests.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Online/Server/GameServer.h"
#include "Online/Services/GameMetrics.h"
#include "Online/Settings/TimedItemDef.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIEventRewardRefs.h"
#include "Presentation/Views/UIEventWindowRefs.h"
#include "Presentation/Views/UIQuestRefs.h"
#include "Presentation/Views/UIRefs.h"
#include "Presentation/Views/UITokenRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Events/EventTemplate.h"
#include "UI/Parts/Celebrate.h"
#include "UI/Parts/FramedReward.h"
#include "UI/Parts/PriceButton.h"
#include "UI/Parts/ProgressRow.h"
#include "UI/Parts/RewardLook.h"
#include "UI/Parts/Shown.h"
#include "UI/Parts/StoreCell.h"
#include "UI/Parts/TabBar.h"
#include "UI/Parts/TimeLeft.h"

using GameCode::Game;
using GameCode::TOKEN;

constexpr float TokensToRewards = 8; // the gap between the tokens and the rewards
constexpr float DescHeight = 37;     // of a reward's description; the facts of a pet take a part of it
// The first number divides the unlock price of a pet to get the price of one upgrade; the second
// is the step to which that price is rounded.
constexpr int UpgradesToAnUnlock = 6, PriceStep = 1000;
constexpr Color NotForSale{0.6f, 0.6f, 0.6f, 1};

const std::string& UIEventWindow::TemplateName() const
{
    return EventTemplate(*this, &SpecialEventDef::EventPopupName);
}

// Tabs and badges start hidden, because SetContent later selects the main tab with force and the
// badges are set from the state of the quests.
void UIEventWindow::OnLoaded()
{
    UIElement::OnLoaded();
    const UIEventWindowRefs& views = *Refs();
    for (const Ref<UIQuestRefs>& row : views.QuestRefs)
        SetShown(row->CollectNotif_EX, false);
    for (size_t tab = 0; tab < views.Tabs.size(); ++tab) {
        SetShown(views.Tabs[tab], false);
        SetShown(views.TabNotifs_EX[tab], false);
    }
}

void UIEventWindow::SetCallbacks()
{
    SetCloseButton(Refs()->CloseButton, eAudio::UIClose);
    Refs()->EventButton->SetCallback([this] { ClickedEvent(); }).SetClickSFX(eAudio::ScrollsTeleportUp);
    TabBar::Bind<eEventTab>(Refs()->TabButtons, [this](eEventTab tab) { ClickedTab(tab); });
}

void UIEventWindow::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    ShouldTeleport = false;
    SavedEvent = Game->SaveData->SpecialEvent;
    const UIEventWindowRefs& views = *Refs();
    // Without an active event there is no definition to read, so the header, description and icon
    // stay as they were.
    if (Game->IsEventActive()) {
        SpecialEventDef& data = *SpecialEventDef::Get(SavedEvent->Type);
        views.EventDesc->SetText(data.GetDesc());
        views.EventHeader->SetText(TOKEN(fmt::format("event_header_{}", data.Id)));
        views.TabIcons[0]->SetSprite(GameCode::UI->GetSprite(data.HudEventIcon));
        views.TabIcons[0]->SetNativeSize();
    }
    views.EventButtonText->SetText(TOKEN(Game->IsInsideEvent() ? "event_button_out" : "event_button_in"));
    ListRewards();
    ListTokens();
    SetShown(views.Purse, !Game->IsInsideEvent()); // inside the event, the HUD shows the tokens
    SetShown(views.TokenCurrency, !Game->IsInsideEvent());
    SetShown(views.TokenCurrencyIcon, !Game->IsInsideEvent());
    // Must follow the SetShown calls, since UpdateCurrency writes the amount only while the purse
    // text is shown.
    UpdateCurrency();
    // Comes last, because the main tab measures the cells and rows that ListTokens and ListRewards
    // have just shown or hidden. Force is needed, as CurrentTab may already be Main from an
    // earlier showing.
    SelectTab(eEventTab::Main, true);
}

void UIEventWindow::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    if (newState != eUIElementState::Closed)
        return;
    // The exchange clears the request, so one tap leads to one teleport. The direction is decided
    // at this moment: out if the player is inside the event, otherwise in.
    if (std::exchange(ShouldTeleport, false))
        Game->EventTeleportFlag = Game->IsInsideEvent() ? eEventTeleport::TeleportOut : eEventTeleport::TeleportIn;
    Game->Player->RebuildAttribsCache();
}

void UIEventWindow::Tick(float dt)
{
    UIElement::Tick(dt);
    if (IsClosed())
        return;
    // Repeats in each frame until the window is closed, so a Close that has no effect during the
    // opening is tried again.
    if (SavedEvent->TimeLeft <= 0) // the event ended while the window was opening
        Close();
    // A changed list makes the rows, their indices and the scroll height stale. Both lists are
    // rebuilt first, then the current tab is drawn again with force, since the tab itself has not
    // changed.
    if (listedRewards != SavedEvent->Rewards) {
        ListRewards();
        ListTokens();
        SelectTab(CurrentTab, true);
    }
    if (!EverySecond(UpdateTimer, dt))
        return;
    CheckQuestTabNotif();
    if (CurrentTab == eEventTab::Quests)
        TickQuestsTab();
    else
        UpdateEventTime();
}

void UIEventWindow::ClickedEvent()
{
    // A tap counts only while the window is fully open. The |= keeps an accepted request: a second
    // tap during the closing gives true | false, which is still true.
    ShouldTeleport |= IsOpened();
    Close();
}

void UIEventWindow::SelectTab(eEventTab tab, bool force)
{
    const UIEventWindowRefs& views = *Refs();
    // Cleared before the early return, so even choosing the tab that is already open counts as
    // having looked at the window.
    SavedEvent->WantWindowCheck = false;
    if (!TabBar::Select(CurrentTab, tab, force, views.TabButtons, views.Tabs))
        return;
    UpdateTimer = 0;
    SetTabNotif(tab, false);
    if (tab == eEventTab::Main) {
        ShowMainTab();
        return;
    }
    views.TabText->SetText(TOKEN("event_tab_title_2"));
    UpdateQuests();
    views.QuestSV->SetContentSize(*views.QuestLayout);
    views.QuestSV->ResetPosition();
    // Cleared after the quests are drawn. TickQuestsTab selects this tab again while the flag is
    // set, so leaving it set would rebuild the tab and reset the scroll position every second.
    Game->Quests->NotifyEventUI = false;
}

void UIEventWindow::ShowMainTab()
{
    const UIEventWindowRefs& views = *Refs();
    views.RewardTitle->SetText(TOKEN("g_rewards"));
    // The texts and rows are filled before the layouts run, because the measured heights depend on
    // them.
    UpdateEventTime();
    UpdateRewards();
    // Extents are half sizes, hence the factor 2. With a banner of 100, token extents of 40 and
    // reward extents of 150, the content is 100 + 80 + 8 + 300 = 488 high.
    const float tokens = 2 * views.TokenLayout->PerformLayout().Extents.y;
    const float rewards = 2 * views.RewardLayout->PerformLayout().Extents.y;
    views.EventSV->SetContentSize(views.EventBanner->Height() + tokens + TokensToRewards + rewards);
    views.EventSV->ResetPosition();
}

void UIEventWindow::SetTabNotif(eEventTab tab, bool value)
{
    TabBar::SetBadge(Refs()->TabNotifs_EX, tab, value);
}

void UIEventWindow::UpdateCurrency()
{
    if (IsShown(Refs()->TokenCurrency))
        Refs()->TokenCurrency->SetText(GameCode::TEXT_K(Game->GetCurrency(eCurrency::Tokens)));
}

void UIEventWindow::UpdateEventTime()
{
    TimeLeft::Show(Refs()->TabText, "event_ends_in", SavedEvent->TimeLeft, eTimeFormat::UnitsWithDays);
}

// Tokens

void UIEventWindow::ListTokens()
{
    const List<Ref<UITokenRefs>>& cells = Refs()->TokenRefs;
    TokensList.clear();
    // Skips subtypes without a store item and items that are not token bundles. It also stops
    // adding at the number of cells, so an index into TokensList is valid for the cells too.
    for (const eStoreItemSubtype subtype : GameCode::Server->CurrentEvent->Tokens)
        if (const Ref<StoreItemDef> item = GameCode::Datas->GetStoreItem(subtype);
            item && item->IsTokenBundle() && TokensList.size() < cells.size())
            TokensList.push_back(item);
    GameCode::ShowUIRefs(cells, TokensList.Count());
    for (int i = 0; i < TokensList.Count(); ++i)
        UpdateTokenItem(i);
}

void UIEventWindow::UpdateTokenItem(int i)
{
    const UITokenRefs& cell = *Refs()->TokenRefs[size_t(i)];
    const StoreItemDef& item = *TokensList[size_t(i)];
    StoreCell::Amount amount;
    Game->GetItemRewardValue(item, *item.FirstReward(), amount.Raw, amount.OnSale, amount.SaleBonus);
    StoreCell::Show(cell, cell.BuyText, item, amount);
    // Captures the index and not the item, so a tap buys whatever the cell stands for after the
    // latest ListTokens.
    cell.BuyButton->SetCallback([this, i] { ClickedBuyToken(i); });
}

// The two ways to pay differ in who grants the tokens. For money, BuyStoreItem gets
// RewardTokenItem as its callback; for gems, PriceButton takes the payment here and the reward
// follows at once. An item sold in neither way does nothing.
void UIEventWindow::ClickedBuyToken(int i)
{
    const Ref<StoreItemDef> item = TokensList[size_t(i)];
    if (item->IsSoldForMoney())
        Game->BuyStoreItem(item, RewardTokenItem);
    else if (item->IsSoldForGems()
        && PriceButton{Refs()->TokenRefs[size_t(i)]->BuyText, eCurrency::Gems, uint64_t(item->PriceValue)}.PayOrOffer())
        RewardTokenItem(item, eRewardSource::GemConvert);
}

// Being static, it needs no window, so a purchase may finish after this one has gone.
void UIEventWindow::RewardTokenItem(const Ref<StoreItemDef>& itemData, eRewardSource source)
{
    Game->RewardItem(itemData, source);
}

// Rewards that tokens buy

UIEventWindow::RewardInfo UIEventWindow::GetRewardInfo(const StoreReward& reward)
{
    RewardInfo info;
    BuildRewardInfo(reward, info);
    return info;
}

// Expects info.Cost to hold the unlock price. A locked pet keeps that price, a maxed one cannot be
// bought, and the others get a lower price for one more level.
static void PricePet(const SavedPet& pet, UIEventWindow::RewardInfo& info)
{
    info.CanPurchase = pet.IsLocked() || !pet.IsMaxed();
    if (pet.IsLocked()) {
        info.Level = 1;
        info.Note = TOKEN("g_petunlock");
    } else if (pet.IsMaxed()) {
        info.Cost = std::numeric_limits<int>::max();
        info.Level = pet.Level;
        info.Note = TOKEN("g_maxed");
    } else {
        // Integer division rounds down to a full step, then one step is added, so the price is at
        // least 1000. An unlock price of 20000 gives 3333, then 3000, then 4000; 12000 gives
        // exactly 2000 and still ends at 3000.
        info.Cost = info.Cost / UpgradesToAnUnlock / PriceStep * PriceStep + PriceStep;
        info.Level = pet.Level + 1;
        info.Note = TOKEN("g_petupgrade");
    }
}

void UIEventWindow::BuildRewardInfo(const StoreReward& reward, RewardInfo& info)
{
    // Resets the fields left from the last build but keeps Index, which ties the row to its
    // reward. An early return below therefore leaves a row that cannot be bought, with Level 0 and
    // no texts.
    info = {.Type = reward.Type, .Value = reward.Value, .Index = info.Index};
    if (reward.Type != eReward::Pet && reward.Type != eReward::Costume && reward.Type != eReward::Ability)
        return;
    const RewardLook look = RewardLook::Of(reward.Type, reward.Value);
    if (look.Name.empty()) // the reward names something that does not exist
        return;
    info.Name = look.Name;
    info.Desc = look.Desc;
    info.Icon = look.Icon;
    info.Rarity = look.Rarity.value_or(eRarity::Common);
    info.Cost = std::max(reward.SubValue, 0);
    if (reward.Type == eReward::Pet) {
        PricePet(*Game->SaveData->GetPet(ePet(reward.Value)), info);
    } else {
        info.CanPurchase = !look.IsOwned;
        info.Note = TOKEN(reward.Type == eReward::Costume ? "g_newcostume" : "g_newability");
    }
    info.PurchaseText = info.CanPurchase ? GameCode::TEXT_K(info.Cost) : TOKEN("g_owned");
}

void UIEventWindow::ListRewards()
{
    listedRewards = SavedEvent->Rewards;
    RewardsList.clear();
    for (int i = 0; i < listedRewards.Count(); ++i) {
        RewardsList.push_back(GetRewardInfo(*listedRewards[size_t(i)]));
        // Remembers the place in listedRewards before the partition moves the rows. If the first
        // of three rewards is owned, the rows show rewards 1, 2, 0, and row 0 has Index 1.
        RewardsList.back().Index = i;
    }
    // Stable, so the rewards for sale and those not for sale each keep the order of the event.
    std::ranges::stable_partition(RewardsList, &RewardInfo::CanPurchase);
    UIEventWindowRefs& views = *Refs();
    GameCode::AllocateUIRefs(views.RewardsList, views.RewardRefs, RewardsList.Count());
    GameCode::ShowUIRefs(views.RewardsList, RewardsList.Count());
    for (const Ref<UIEventRewardRefs>& row : views.RewardsList) {
        SetShown(row->Flash, false);
        SetShown(row->FrameGlow, false);
    }
}

void UIEventWindow::UpdateRewards()
{
    for (int i = 0; i < RewardsList.Count(); ++i)
        UpdateReward(i);
}

void UIEventWindow::UpdateReward(int i)
{
    const RewardInfo& info = RewardsList[size_t(i)];
    const UIEventRewardRefs& row = *Refs()->RewardsList[size_t(i)];
    row.Name->SetText(info.Name);
    row.Desc->SetText(info.Desc);
    row.Note->SetText(info.Note);
    SetShown(row.FrameIcon, bool(info.Icon));
    FramedReward{.Frame = row.Frame, .Icon = info.Icon ? row.FrameIcon : nullptr, .IsLarge = true}.Show(
        {.Icon = info.Icon, .Rarity = info.Rarity});
    SetShown(row.Level, info.Level > 0);
    row.Level->SetText(TOKEN("level_x", info.Level));
    SetPetRewardInfo(info, row);

    (info.CanPurchase ? row.BuyText1 : row.BuyText2)->SetText(info.PurchaseText);
    row.BuyButton->Interactable = info.CanPurchase;
    // The index is the place in RewardsList, not in the event's rewards.
    row.BuyButton->SetCallback([this, i] { ClickedBuyReward(i); });
    row.BG->SetColor(info.CanPurchase ? Color::White() : NotForSale);
    // The frame takes the colour of the background, so both turn grey when the reward is not for
    // sale.
    row.Frame->SetColor(row.BG->color());
    SetShown(row.BuyIcon, info.CanPurchase);
    SetShown(row.BuyText1, info.CanPurchase);
    SetShown(row.BuyText2, !info.CanPurchase);
}

void UIEventWindow::SetPetRewardInfo(const RewardInfo& reward, const UIEventRewardRefs& rewardUI)
{
    // Level stays 0 for a reward whose look was not found, which keeps an unknown pet value away
    // from GetPet.
    const bool isPet = reward.Type == eReward::Pet && reward.Level > 0;
    if (isPet)
        GameCode::UI->PopulatePetInfo(rewardUI.PetInfoValues, *Game->SaveData->GetPet(ePet(reward.Value)));
    SetShown(rewardUI.PetInfo, isPet);
    RectTransform& desc = rewardUI.Desc->transform();
    // The pet facts take their height from the description: if they are 12 high, 37 - 12 = 25
    // remain. Other rewards get the full height back, as rows are reused.
    desc.SetSizeDelta({desc.SizeDelta().x, DescHeight - (isPet ? rewardUI.PetInfo->Size().y : 0)});
}

// The last branch can assume a costume, because BuildRewardInfo makes nothing but pets, costumes
// and abilities purchasable.
static void ReportGrant(const UIEventWindow::RewardInfo& info)
{
    if (info.Type == eReward::Pet)
        Game->Metrics->SubmitPetGrant(ePet(info.Value));
    else if (info.Type == eReward::Ability)
        Game->Metrics->SubmitAbilityGrant(eAbility(info.Value));
    else
        Game->Metrics->SubmitCostumeGrant(eCostume(info.Value));
}

void UIEventWindow::ClickedBuyReward(int index)
{
    // The event may have changed since the last Tick, and then the row no longer matches its
    // reward. CanPurchase stops a second tap on a reward just bought, while its button still looks
    // active until the flash redraws it.
    if (listedRewards != SavedEvent->Rewards || index >= RewardsList.Count() || !RewardsList[size_t(index)].CanPurchase)
        return;
    RewardInfo& info = RewardsList[size_t(index)];
    const UIEventRewardRefs& row = *Refs()->RewardsList[size_t(index)];
    if (!PriceButton{row.BuyText1, eCurrency::Tokens, uint64_t(info.Cost)}.PayOrOffer([this] { UpdateCurrency(); })) {
        if (IsShown(Refs()->TokenCurrency))
            GameCode::JuicePopNEC(Refs()->TokenCurrency);
        return;
    }
    Game->GiveReward(info.Type, uint64_t(info.Value), 0, eRewardSource::EventReward);
    UpdateCurrency();
    // Saves after both the payment and the reward, so the save holds the two together.
    Game->SaveGame(true);
    // The purchase has changed what the row offers: an unlocked pet now has an upgrade price, a
    // costume is owned. Index finds the reward, as the row's own place may differ. The row is not
    // sorted again, so the indices held by the buttons stay right.
    BuildRewardInfo(*listedRewards[size_t(info.Index)], info);

    SetShown(row.FrameGlow, true);
    GameCode::JuicePopIt(&row.Frame->transform(), 0.2f, 0.1f, eTime::Real);
    GameCode::JuiceFlashIt(row.Flash, 0.05f, 0.1f, [this, index] {
        // The flash calls back later, when the window may be unloaded or the list shorter.
        if (IsLoaded() && index < RewardsList.Count())
            UpdateReward(index);
    });
    Game->SpawnTapRing(row.BuyButton->position(), T, 0.75f);
    Game->Audio->Play(eAudio::UiGemSpend);
    Game->Audio->Play(eAudio::UIEquipAbility);
    ReportGrant(info);
}

// Quests

bool UIEventWindow::CheckQuestTabNotif()
{
    const bool hasNews = GameQuests::HasCompletedQuest(SavedEvent->Quests) || Game->Quests->NotifyEventUI;
    SetTabNotif(eEventTab::Quests, hasNews);
    return hasNews;
}

void UIEventWindow::UpdateQuests()
{
    UIEventWindowRefs& views = *Refs();
    GameCode::AllocateUIRefs(views.QuestList, views.QuestRefs, SavedEvent->Quests.Count());
    GameCode::ShowUIRefs(views.QuestList, SavedEvent->Quests.Count());
    for (int i = 0; i < SavedEvent->Quests.Count(); ++i)
        UpdateQuest(i);
}

void UIEventWindow::UpdateQuest(int index)
{
    const UIEventWindowRefs& views = *Refs();
    UIQuestRefs& row = *views.QuestList[size_t(index)];
    const Ref<SavedQuest> quest = SavedEvent->Quests[size_t(index)];
    row.Index = index;
    // The row is hidden but not removed, so row and quest indices stay equal.
    if (!quest || !quest->Data()) {
        SetShown(&row, false);
        return;
    }
    row.QuestRewardIcon->SetSprite(GameCode::GetCurrencyIcon(eCurrency::Tokens));
    row.QuestRewardIcon->SetNativeSize();
    if (ProgressRow::Show(
            row, *quest, true, Truncate<uint64_t>(quest->RewardFinalValue), [this, index] { ClickedQuestCollect(index); }))
        views.QuestSV->SetContentSize(*views.QuestLayout);
    // Marks the quest as drawn; TickQuestsTab skips it until something sets the flag again.
    quest->IsDirty = false;
}

void UIEventWindow::TickQuestsTab()
{
    // Waits until the window is fully open. SelectTab then allocates rows for the new quests and
    // clears the flag.
    if (Game->Quests->NotifyEventUI && IsOpened()) // new quests have been drawn
        SelectTab(eEventTab::Quests, true);
    const UIEventWindowRefs& views = *Refs();
    // The quest list may have changed before its rows were allocated. With five quests and three
    // rows, the first three are refreshed.
    for (int i = 0; i < std::min(SavedEvent->Quests.Count(), views.QuestList.Count()); ++i) {
        const Ref<SavedQuest> quest = SavedEvent->Quests[size_t(i)];
        if (!quest || !quest->IsDirty)
            continue;
        // Clears IsDirty, so a completed quest is celebrated once per change and not every second.
        UpdateQuest(i);
        if (quest->IsComplete())
            Celebrate::BecameReady(T, views.QuestList[size_t(i)]->T);
    }
    TimeLeft::Show(views.QuestTimer, "quest_collect_time", SavedEvent->QuestRefreshTimer, eTimeFormat::Units);
}

void UIEventWindow::ClickedQuestCollect(int index)
{
    // The quests can be replaced while an old row is still on screen, so the index is checked
    // against the current list.
    if (index >= SavedEvent->Quests.Count() || !SavedEvent->Quests[size_t(index)])
        return;
    Game->HandleCollectQuest(*SavedEvent->Quests[size_t(index)], Refs()->QuestList[size_t(index)], Refs()->QuestLayout);
    UpdateCurrency();
}
