/*
 * Builds and runs the pickup rows of the bag. A filtered and sorted list decides their order, and
 * a pooled scroll view draws them, so a row stands for a pickup only while it carries that
 * pickup's instance id. Clicks and effects therefore go from row to record, or back, through that
 * id at the moment they run. A purchase pays first, then activates the pickup, then redraws from
 * the save.
 */
#include "UI/Player/UIPlayerBag2.h"
#include "Data/Colors.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/PickupDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Controls/UIZintScrollviewPooled.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIPickupRefs.h"
#include "Presentation/Views/UIPlayerBag2Refs.h"
#include "Save/Records/SavedData.h"
#include "UI/Canvas.h"
#include "UI/Parts/ListRow.h"
#include "UI/Parts/PriceButton.h"
#include "UI/Parts/Shown.h"
#include "Util/ZintMath.h"

constexpr float SpendVolume = 1.5f;
constexpr float NewPickupPause = 0.1f; // from row to row
constexpr Color UnknownIcon{0.2f, 0.2f, 0.2f, 1}, UnknownFrame{0.75f, 0.75f, 0.75f, 1}, UnknownRow{0.55f, 0.55f, 0.55f, 1};

// The list is a copy, but its entries are the save's own records, so IsNew and IsExpanded set
// through it change the saved pickups. The filter must run before the sort, which reads Data()
// without a null check.
void UIPlayerBag2::ListPickups()
{
    Pickups = GameCode::Game->SaveData->Pickups;
    std::erase_if(Pickups, [](const Ref<SavedPickup>& pickup) {
        const Ref<PickupDef> data = pickup->Data();
        return !data || data->Kind != ePickupKind::AttackItem || data->IsDisabled;
    });
    // False sorts before true, so found pickups come first: a found one with SortOrder 7 gives
    // (false, 7) and stands above an unfound one with (true, 2).
    std::ranges::stable_sort(
        Pickups, {}, [](const Ref<SavedPickup>& pickup) { return std::pair(!pickup->IsFound, pickup->Data()->SortOrder); });
}

void UIPlayerBag2::ShowPickups()
{
    const UIPlayerBag2Refs& views = *Refs();
    // Rows take their popup state from the record, so this makes the tab start with its popups
    // closed.
    for (const Ref<SavedPickup>& pickup : Pickups)
        pickup->IsExpanded = false;
    if (!views.PickupsSV->IsInitialized())
        views.PickupsSV->Initialize(views.PickupsLayout, views.PickupRefs, 1);
    // The callback reads Pickups whenever a row is filled, so the list must keep the count given
    // here until the next Set.
    views.PickupsSV->Set(Pickups.Count(),
        [this](ISVItem& view, int index) { SetPickupUI(&dynamic_cast<UIPickupRefs&>(view), Pickups[size_t(index)]); });
    views.PickupsSV->PopulateItems();
    UpdatePickupsAvail();
    DoNewPickupsFX();
}

Ref<UIPickupRefs> UIPlayerBag2::GetPickupUI(const Ref<SavedPickup>& pickup) const
{
    return Refs()->PickupsSV->GetItem<UIPickupRefs>(pickup->InstanceId());
}

// A row

static PriceButton PriceOf(const UIPickupRefs& view, const SavedPickup& pickup)
{
    return {view.BuyText, eCurrency::Gems, uint64_t(pickup.Data()->BuyPrice)};
}

// Returns how many purchases are still possible. Charges that are left count as purchases, rounded up.
static int GetBuysLeft()
{
    // Divided as float, since integer division would drop the remainder before Ceil sees it. If
    // the maximum were 5 and a purchase gave 3 uses, 4 uses left would count as 2 purchases and
    // leave 3. More uses than the maximum covers give a negative result.
    return GameParams::PICKUP_BUY_MAX
        - ZintMath::Ceil(float(GameCode::Game->SaveData->GetPickupTotalUses()) / GameParams::PICKUP_BUY_USES);
}

static void SetPickupBG(const UIPickupRefs& view, const SavedPickup& pickup)
{
    const bool isLoaded = pickup.IsFound && GameCode::Game->SaveData->IsPickupActive_SLOW(pickup.Type);
    view.Frame->SetColor(pickup.IsFound ? Colors::White : UnknownFrame);
    view.MainBG->SetColor(pickup.IsFound ? Colors::White : UnknownRow);
    ListRow::SetLook(view.MainBG, pickup.IsFound && !isLoaded ? eRowLook::Quiet : eRowLook::Plain);
    SetShown(view.GlowBG, isLoaded);
}

std::string UIPlayerBag2::GetFoundText(ePickup type)
{
    if (const Ref<LevelDef> level = GameCode::Datas->Levels->GetPickupLevel(type))
        return GameCode::TOKEN("pickup_found_in", "yellow", level->GetName());
    GameCode::fatal("Pickup should have been assigned a level: " + EnumName(type));
    return GameCode::TOKEN("pickup_locked");
}

// Rows are reused for other pickups, so each part is set both ways here, shown or hidden.
void UIPlayerBag2::SetPickupUI(const Ref<UIPickupRefs>& view, const Ref<SavedPickup>& pickup)
{
    PickupDef& data = *pickup->Data();
    const bool isFound = pickup->IsFound;
    view->DataInstanceId = pickup->InstanceId();
    view->Icon->SetSprite(data.GetIcon());
    view->Icon->SetNativeSize();
    view->Icon->SetColor(isFound ? Colors::White : UnknownIcon);
    view->NameText->SetText(data.GetName());
    SetShown(view->BuyButton, isFound);
    SetShown(view->InfoButton, isFound);
    SetShown(view->GiveText, isFound);
    SetShown(view->LockIcon, !isFound);
    SetShown(view->LockText, !isFound);
    InfoPopups::SetOpenAtOnce(view->InfoPopup, pickup->IsExpanded);
    SetPickupBG(*view, *pickup);
    if (!isFound)
        return view->LockText->SetText(GetFoundText(pickup->Type));
    view->GiveText->SetText(data.GetGiveText());
    view->InfoDesc->SetText(data.GetDesc());
    PriceOf(*view, *pickup).Show();
    // The callbacks hold the row and not the pickup. The click handlers look up DataInstanceId, so
    // they act on whatever the row shows by then.
    view->BuyButton->SetCallback([this, view] { ClickedPickupBuy(view); });
    view->InfoButton->SetCallback([this, view] { ClickedPickupInfo(view); });
    view->InfoPopupButton->SetCallback([this, view] { ClickedPickupInfo(view); });
}

void UIPlayerBag2::UpdatePickupsAvail()
{
    const UIPlayerBag2Refs& views = *Refs();
    const int left = GetBuysLeft();
    const bool isMaxed = left <= 0;
    views.PickupsAvail->SetStyle(eFontStyle::Bold, isMaxed);
    views.PickupsAvail->SetSize(isMaxed ? 10 : 8);
    views.PickupsAvail->SetText(isMaxed ? GameCode::TOKEN("g_maxed") : GameCode::TOKEN("pickup_avail", left));
    views.PickupsAvail->SetColor(isMaxed ? Colors::Yellow : Colors::White);
    SetShown(views.PickupsDim, isMaxed);
    for (const Ref<ISVItem>& item : views.PickupsSV->Items) {
        const Ref<UIPickupRefs> view = Cast<UIPickupRefs>(item);
        view->BuyButton->Interactable = view->InfoButton->Interactable = !isMaxed;
    }
}

void UIPlayerBag2::RefreshPickupPrices()
{
    for (const Ref<SavedPickup>& pickup : Pickups)
        if (const Ref<UIPickupRefs> view = GetPickupUI(pickup))
            PriceOf(*view, *pickup).Show();
}

void UIPlayerBag2::HighlightPickup(const UIPickupRefs& view)
{
    GameCode::Game->SpawnTapRing(view.Icon->position(), T, 1);
    GameCode::JuiceFlashIt(view.FlashBG);
}

void UIPlayerBag2::DoNewPickupsFX()
{
    for (int i = 0; i < Pickups.Count(); ++i) {
        const Ref<SavedPickup> pickup = Pickups[size_t(i)];
        // The flag is cleared when the effect is scheduled, so a second call doesn't repeat it,
        // even if the bag closes before it plays.
        if (!std::exchange(pickup->IsNew, false))
            continue;
        // The delay follows the row number, not the count of new pickups: new rows 0 and 3 flash
        // after 0 and 0.3 seconds.
        GameCode::RunDelayed(float(i) * NewPickupPause, [this, pickup] {
            // By now the bag may be closed, the other tab open or the row scrolled away, so the
            // row is looked up only here.
            const Ref<UIPickupRefs> view = !IsClosed() && CurrentTab == eTab::Pickups ? GetPickupUI(pickup) : nullptr;
            if (!view)
                return;
            HighlightPickup(*view);
            GameCode::Game->Audio->PlayAtMostEvery(1, eAudio::CrateAppear);
        });
    }
}

// Buying

void UIPlayerBag2::ClickedPickupBuy(const Ref<UIPickupRefs>& view)
{
    const Ref<SavedPickup> pickup = FindInstance<SavedPickup>(view->DataInstanceId);
    // The payment comes last in this chain, so nothing is charged for an unfound pickup or once
    // the maximum is reached.
    if (!pickup || !pickup->IsFound || GetBuysLeft() <= 0
        || !PriceOf(*view, *pickup).PayOrOffer([this] { RefreshPickupPrices(); }))
        return;
    GameInst& game = *GameCode::Game;
    game.Audio->Play(eAudio::UiGemSpend, SpendVolume);
    // Activation must come before the refreshes below, which read the uses and the active state
    // from the save.
    game.PickupActivate(*pickup, {.PlayAudio = true});
    RefreshPickupPrices();
    UpdatePickupsAvail();
    SetPickupBG(*view, *pickup);
    GameCode::JuicePopIt(Refs()->PickupsAvail, 0.05f, 0.1f, eTime::Real);
    HighlightPickup(*view);
    game.Metrics->Submit(eMetricType::PickupBuy, "Type", int(pickup->Type));
}

// The popup that tells what a pickup is

static void SetPickupExpand(const UIPickupRefs& view, SavedPickup& pickup, bool isOpen)
{
    pickup.IsExpanded = isOpen;
    InfoPopups::SetOpen(view.InfoPopup, isOpen);
}

void UIPlayerBag2::ClickedPickupInfo(const Ref<UIPickupRefs>& view)
{
    const Ref<SavedPickup> pickup = FindInstance<SavedPickup>(view->DataInstanceId);
    // TickPickups closes open popups on a press. Without this check, the click of that same press
    // would find IsExpanded false and open the popup again.
    if (pickup && !popups.WasClosedByThisPress(view->InfoPopup))
        SetPickupExpand(*view, *pickup, !pickup->IsExpanded);
}

void UIPlayerBag2::TickPickups()
{
    if (!popups.TakePress())
        return;
    for (const Ref<SavedPickup>& pickup : Pickups)
        if (const Ref<UIPickupRefs> view = pickup->IsExpanded ? GetPickupUI(pickup) : nullptr) {
            popups.NoteClosed(view->InfoPopup);
            SetPickupExpand(*view, *pickup, false);
        }
}
