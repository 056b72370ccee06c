/*
 * Sells an event's bundles in three columns and hands out what was bought. SetContent takes the
 * saved event and fills the panels. UpdatePanels notes each column's item in Items, which
 * ClickedBuyBundle reads, so that the player buys what the panel showed. RewardBundle then moves
 * the column on, gives the rewards and redraws. The rows, the purchased items and the last pet
 * level and gems live in the saved event, so a column can still show them after its purchase. Tick
 * refreshes the timer and redraws when the saved event is marked dirty.
 */
#include "UI/Events/UIEventBundle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/PetDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Data/StoreReward.h"
#include "Data/Texts/Texts.h"
#include "Data/eAnimTag.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/FadePingPongJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIEventBundlePanelRefs.h"
#include "Presentation/Views/UIEventBundleRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Events/EventTemplate.h"
#include "UI/Parts/BundlePanel.h"
#include "UI/Parts/PetPreview.h"
#include "UI/Parts/Shown.h"
#include "UI/Parts/TimeLeft.h"
#include "Util/ZintRandom.h"

using GameCode::Game;
using GameCode::TOKEN;

constexpr int CostumeColumn = 0, PetColumn = 1, ExclusiveColumn = 2;
constexpr int GemsForALevel = 250;
constexpr int GemsForAnOwnedPet = 500;

// Every column needs tokens, all but the pet column need a costume, and all but the costume column
// need a pet. The functions that fill the columns read the pet without a null check, so
// UpdatePanels must ask this first.
static bool HasWhatItsColumnShows(const StoreItemDef& item, int column)
{
    return item.GetReward(eReward::Tokens) && (column == PetColumn || item.GetReward(eReward::Costume))
        && (column == CostumeColumn || item.GetReward(eReward::Pet));
}

static void FillColumn(const UIEventBundlePanelRefs& panel, const StoreItemDef& item, int column)
{
    const Ref<StoreReward> reward = item.GetReward(column == PetColumn ? eReward::Pet : eReward::Costume);
    BundlePanel::ShowReward(panel, reward, 0, 0);
    panel.RewardValues[1]->SetText(BundlePanel::RewardText(item.GetReward(eReward::Tokens)));
    // A SubValue of 0 still shows as level 1.
    if (column == PetColumn)
        panel.PetLevelValue->SetText(TOKEN("level_x", std::max(1, reward->SubValue)));
}

static void Shimmer(const Ref<UIZintImage>& shine, float start)
{
    GameCode::JuiceClearRecord(shine);
    if (const Ref<FadePingPongJuice> juice = GameCode::JuiceFadeItRetro(shine, 0.35f, 0.6f, 0.666f, eTime::Real))
        juice->StateTimer = start;
}

const std::string& UIEventBundle::TemplateName() const
{
    return EventTemplate(*this, &SpecialEventDef::EventPopupBundleName);
}

// Fills the third column. After the purchase, it goes on showing the level and the gems that the player got.
void UIEventBundle::FillExclusiveColumn(const StoreItemDef& item, bool isDead)
{
    const UIEventBundlePanelRefs& panel = *Refs()->PanelRefs[ExclusiveColumn];
    const Ref<StoreReward> pet = item.GetReward(eReward::Pet);
    // RewardBundle drops rewards by the same test, so a pet that is dimmed in a live offer is one
    // that the purchase would not hand out.
    const bool hasPet = !isDead && Game->CanPurchaseEventBundleReward(ExclusiveColumn, pet);
    // Only a live offer is calculated. Once the pet has gained its levels, adding SubValue again
    // would be wrong: level 3 with a SubValue of 2 shows 5, and a new calculation would show 7, as
    // far as MaxLevel allows.
    if (!isDead) {
        SavedEvent->LastPetLevel = std::min(SavedPet::MaxLevel, Game->SaveData->GetPet(ePet(pet->Value))->Level + pet->SubValue);
        SavedEvent->LastPetGems = GetGemCompensation(pet);
    }
    BundlePanel::PulseSavings(panel);
    BundlePanel::ShowReward(panel, item.GetReward(eReward::Costume), 2, 0);
    BundlePanel::ShowFrame(panel, pet, 1);
    panel.RewardValues[0]->SetText(BundlePanel::RewardText(item.GetReward(eReward::Tokens)));
    panel.RewardValues[1]->SetText("+" + GameCode::TEXT_K(SavedEvent->LastPetGems));
    panel.RewardValues[3]->SetText(BundlePanel::RewardText(pet));
    panel.PetLevelValue->SetText(TOKEN("level_x", SavedEvent->LastPetLevel));
    panel.PetExclusiveBannerText->SetText(TOKEN("exclusive"));
    if (hasPet)
        PetPreview::Loop(panel.RewardIcons[3], *PetDef::Get(ePet(pet->Value)), eAnimTag::Idle);
    else
        PetPreview::Stand(panel.RewardIcons[3], *PetDef::Get(ePet(pet->Value)));
    SetShown(panel.RewardDims[1], !hasPet);

    const auto [tokensPlace, gemsPlace] = GemsAndTokensPositions;
    const bool hasGems = SavedEvent->LastPetGems > 0;
    SetShown(panel.RewardGems, hasGems);
    // Without gems, the tokens move to the middle of the two places: with x at 10 and 30, they
    // stand at 20.
    panel.RewardTokens->SetLocalPosition(hasGems ? tokensPlace : (tokensPlace + gemsPlace) * 0.5f);
    SetShown(panel.ShineGems, !isDead);
    SetShown(panel.ShineTokens, !isDead);
    // The lambda holds the two images themselves, so a frame later it needs neither this screen
    // nor the panel reference.
    if (!isDead)
        GameCode::RunNextFrame([gems = panel.ShineGems, tokens = panel.ShineTokens] {
            Shimmer(gems, 1);
            Shimmer(tokens, ZintRandom::Inclusive(0.5f, 1.f));
        });
}

void UIEventBundle::UpdatePanels()
{
    for (int column = 0; column < SavedSpecialEvent::ColumnCount; ++column) {
        const UIEventBundlePanelRefs& panel = *Refs()->PanelRefs[size_t(column)];
        const eStoreItemSubtype type
            = Game->GetCurrentBundleItem(column, SavedEvent->BundleRow(column), SavedEvent->PurchasedItem(column));
        Items[size_t(column)] = type;
        const Ref<StoreItemDef> item = GameCode::Datas->GetStoreItem(type);
        if (!item || !HasWhatItsColumnShows(*item, column)) {
            BundlePanel::ShowSoldOut(panel);
            continue;
        }
        // A dead column still shows its item, marked as owned and not buyable. Only a column
        // without a fitting item shows as sold out.
        const bool isDead = Game->IsEventBundleColumnDead(column, type);
        BundlePanel::ShowOffer(panel, *item);
        BundlePanel::SetBuyable(panel, !isDead);
        if (isDead)
            BundlePanel::ShowOwned(panel);
        if (column == ExclusiveColumn)
            FillExclusiveColumn(*item, isDead);
        else
            FillColumn(panel, *item, column);
    }
}

int UIEventBundle::GetGemCompensation(const Ref<StoreReward>& reward)
{
    if (!reward)
        return 0;
    const int level = Game->SaveData->GetPetLevel(ePet(reward->Value));
    // Level 0 counts as not owned. An owned pet one level below MaxLevel with a SubValue of 3
    // passes the limit by 2 levels, which gives 2 * 250 + 500 = 1000 gems.
    return GemsForALevel * std::max(level + reward->SubValue - SavedPet::MaxLevel, 0) + (level > 0 ? GemsForAnOwnedPet : 0);
}

void UIEventBundle::OnLoaded()
{
    UIElement::OnLoaded();
    const UIEventBundlePanelRefs& panel = *Refs()->PanelRefs[ExclusiveColumn];
    // Read once, before UpdatePanels can move the tokens. Later, the middle place could be taken
    // for their own. The tokens come first in the array, and FillExclusiveColumn unpacks it in
    // this order.
    GemsAndTokensPositions = {panel.RewardTokens->LocalPosition(), panel.RewardGems->LocalPosition()};
}

void UIEventBundle::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    // Comes before the calls below, because they read SavedEvent.
    SavedEvent = Game->SaveData->SpecialEvent;
    // The panels are filled anew below, so an earlier mark would only bring a needless flash from
    // Tick.
    SavedEvent->IsBundleUIDirty = false;
    Refs()->WindowTitle->SetText(Game->IsEventActive() ? TOKEN(fmt::format("event_bundle_title_{}", int(SavedEvent->Type))) : "");
    UpdateBundleTimer();
    UpdatePanels();
}

void UIEventBundle::SetCallbacks()
{
    SetCloseButton(Refs()->CloseButton, eAudio::UIClose);
    for (int i = 0; i < SavedSpecialEvent::ColumnCount; ++i)
        Refs()->PanelRefs[size_t(i)]->BuyButton->SetCallback([this, i] { ClickedBuyBundle(i); });
}

void UIEventBundle::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    if (newState == eUIElementState::Closed)
        Game->Player->RebuildAttribsCache();
}

void UIEventBundle::Tick(float dt)
{
    UIElement::Tick(dt);
    if (IsClosed() || !EverySecond(UpdateTimer, dt))
        return;
    UpdateBundleTimer();
    // The exchange clears the mark while reading it, so one change brings one flash. The panels
    // are redrawn in the flash's callback.
    if (std::exchange(SavedEvent->IsBundleUIDirty, false))
        Game->ScreenFlashWhite([this] { UpdatePanels(); });
}

void UIEventBundle::UpdateBundleTimer()
{
    TimeLeft::Show(Refs()->TimerValue, "event_bundle_ends_in", SavedEvent->BundleTimer2, eTimeFormat::UnitsWithDays);
}

void UIEventBundle::ClickedBuyBundle(int panelIndex)
{
    const eStoreItemSubtype type = Items.at(size_t(panelIndex));
    // Asked again at the tap, because the column may have gone dead since UpdatePanels drew it.
    if (Game->IsEventBundleColumnDead(panelIndex, type))
        return;
    // The column's number goes along in the callback, because RewardBundle needs it to find the
    // row in the saved event.
    Game->BuyStoreItem(GameCode::Datas->GetStoreItem(type),
        [this, panelIndex](const Ref<StoreItemDef>& item, eRewardSource source) { RewardBundle(panelIndex, *item, source); });
}

void UIEventBundle::RewardBundle(int panelIndex, const StoreItemDef& item, eRewardSource source)
{
    // Choose the column's next offer before the player gets the rewards, because the choice depends on what he owns.
    int& row = SavedEvent->BundleRow(panelIndex);
    // The row is a reference into the saved event. Only the costume column can have a further
    // offer. The others go to -1 with their first purchase, and a column at -1 records the bought
    // item in PurchasedItem.
    row = panelIndex == CostumeColumn ? Game->GetNextBundleRow(CostumeColumn, row) : -1;
    if (row == -1)
        SavedEvent->PurchasedItem(panelIndex) = int(item.Subtype);

    // A copy, because gems are added and rewards erased below, while the store item must keep its
    // list for later use.
    List<Ref<StoreReward>> rewards = item.Rewards;
    if (panelIndex == ExclusiveColumn) {
        // FillExclusiveColumn saved this amount before the purchase, so the player gets the gems
        // that the panel showed.
        if (SavedEvent->LastPetGems > 0)
            rewards.push_back(New<StoreReward>(eReward::Gems, SavedEvent->LastPetGems));
        std::erase_if(
            rewards, [](const Ref<StoreReward>& reward) { return !Game->CanPurchaseEventBundleReward(ExclusiveColumn, reward); });
    }
    const Ref<StoreReward> gold = item.GetReward(eReward::Gold);
    BundlePanel::GiveAndReveal(rewards, gold ? Truncate<uint64_t>(gold->Value) : 0, source);
    UpdatePanels();
    if (!Game->IsEventBundleDead())
        return;
    Game->SetEventBundleWait(*SavedEvent);
    // Waits until the rewards screen is no longer the active last element, so that this one does
    // not close beneath it.
    GameCode::RunWhen([] { return !GameCode::UI->IsLastElementActive(eUIElement::Rewards); }, [this] { Close(); });
}
