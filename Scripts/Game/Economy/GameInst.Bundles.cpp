#include "Game/GameInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Data/Defs/SlotItemDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Frame/Globals.h"
#include "Game/Scenes/GameTips.h"
#include "Online/Server/GameServer.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/UIShowRequest.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Shown.h"
#include "UI/Parts/TimeLeft.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintUtils.Text.h"

// The bundle offer has three panels. Each panel goes through the server's groups of bundles by itself.

static const List<Ref<BundleDefGroup>>& Groups()
{
    return GameCode::Server->Settings->StoreBundles->BundleList;
}

static Ref<BundleDef> BundleAt(const List<Ref<BundleDefGroup>>& groups, int group, int panel)
{
    return group >= 0 && group < groups.Count() ? groups[size_t(group)]->Items().at(size_t(panel)) : nullptr;
}

// Returns whether an offer may pop up: something has just gone well for the player, and no screen is in the way, nor a lesson
// that has begun in this very frame.
static bool IsPopupMoment()
{
    return GameBattle::REFRESH_AND_SHOW_BUNDLE_POPUP && GameUI::OnlyHudActive() && !GameCode::Game->Tips->IsActive();
}

static int SessionCount()
{
    return Truncate(GameCode::Game->SaveData->GetStat(eStat::SessionCount));
}

// Without a pet to sell, the screen would close again at once. The panels have no pet until the starter bundle is over.
static void PopBundleScreen()
{
    if (!GameCode::Game->TryIncrementingBundlesIfDeadOrMaxed(false))
        return;
    GameCode::UI->ShowElement(eUIElement::Bundle);
}

static void KeepOnHud(eActionItem item, const SavedBundle& bundle)
{
    if (GameCode::UI->PeekActionItem(item, SlotItemDef::Get(item)->SlotIndex))
        GameCode::Game->TickBundleTimerUI(bundle.ShowSecondsLeft());
    else
        GameCode::UI->RequestActionItem(item);
}

static void EndShowing(eActionItem item, SavedBundle& bundle)
{
    GameCode::UI->RemoveActionItem(item);
    bundle.State = eBundleState::Waiting;
}

static void UseUpPopupMoment()
{
    if (GameUI::OnlyHudActive())
        GameBattle::REFRESH_AND_SHOW_BUNDLE_POPUP = false;
}

// Hides the bundles inside an event: their gold would be the event's, a small part of what the same money buys at home.
static void KeepForHome(SavedBundle& bundle)
{
    for (const eActionItem item : {eActionItem::SpecialOffer, eActionItem::TieredBundle})
        GameCode::UI->RemoveActionItem(item);
    if (bundle.IsStarter() && bundle.State == eBundleState::Active && bundle.Timer <= 0)
        bundle.Timer = float(bundle.ShowSecondsLeft()); // the time left stands still inside an event
    UseUpPopupMoment();
}

static void GoOnAtHome(SavedBundle& bundle)
{
    if (bundle.Timer <= 0)
        return;
    bundle.ShowTime_Unix = Truncate(double(GameCode::Game->GetTimeNoCheatUnix()));
    bundle.ShowTime_Unix -= bundle.ShowSecondsLeft() - Truncate(std::exchange(bundle.Timer, 0.f));
}

void GameInst::TickBundle(float dt)
{
    if (IsInsideEvent())
        return KeepForHome(*SaveData->Bundle);
    GoOnAtHome(*SaveData->Bundle);
    if (SaveData->Bundle->IsStarter())
        TickStarterBundle(dt);
    else if (Server->IsConnected)
        TickTieredBundle(dt);
}

void GameInst::TickStarterBundle(float)
{
    SavedBundle& bundle = *SaveData->Bundle;
    if (bundle.State == eBundleState::Active) {
        KeepOnHud(eActionItem::SpecialOffer, bundle);
        if (bundle.ShowSecondsLeft() <= 0)
            EndShowing(eActionItem::SpecialOffer, bundle);
    } else if (bundle.State == eBundleState::Waiting && IsPopupMoment()) {
        if (bundle.RefreshSecondsLeft() <= 0) { // the tiered bundles take over
            bundle.KillSelf();
            SetNextBundleGroup(bundle);
            bundle.Activate(true);
            PopBundleScreen();
        } else if (bundle.WaitSecondsLeft() <= 0) {
            bundle.Activate(false);
            if (std::exchange(bundle.Found_On_Session, SessionCount()) != SessionCount())
                PopBundleScreen();
        }
    }
    UseUpPopupMoment();
}

static void BeginTieredShowing(SavedBundle& bundle, bool setRefreshStamp)
{
    bundle.Activate(setRefreshStamp);
    if (GameCode::UI->RequestActionItem(eActionItem::TieredBundle))
        PopBundleScreen();
    bundle.IsDirty = true;
}

static void TickTieredWait(GameInst& game, SavedBundle& bundle)
{
    if (bundle.RefreshSecondsLeft() <= 0) {
        if (!IsPopupMoment())
            return;
        game.SetNextBundleGroup(bundle);
        if (game.TryIncrementingBundlesIfDeadOrMaxed(true))
            BeginTieredShowing(bundle, true);
        else
            bundle.SetRefreshStamp();
    } else if (bundle.ShowSecondsLeft() > 0) {
        if (!game.TryIncrementingBundlesIfDeadOrMaxed(false))
            return; // the offer would end again in the next frame, and flicker on the HUD
        game.UI->RequestActionItem(eActionItem::TieredBundle);
        bundle.State = eBundleState::Active;
    } else if (bundle.WaitSecondsLeft() <= 0) {
        if (!game.TryIncrementingBundlesIfDeadOrMaxed(true))
            bundle.SetWaitTime();
        else if (IsPopupMoment())
            BeginTieredShowing(bundle, false);
    }
}

void GameInst::TickTieredBundle(float)
{
    SavedBundle& bundle = *SaveData->Bundle;
    switch (bundle.State) {
    case eBundleState::Inactive:
        if (!IsPopupMoment() || bundle.Found_On_Session == SessionCount())
            break;
        SetNextBundleGroup(bundle);
        if (TryIncrementingBundlesIfDeadOrMaxed(true)) {
            bundle.Activate(true);
            PopBundleScreen();
        }
        break;
    case eBundleState::Waiting:
        TickTieredWait(*this, bundle);
        break;
    case eBundleState::Active:
        KeepOnHud(eActionItem::TieredBundle, bundle);
        if (!TryIncrementingBundlesIfDeadOrMaxed(false) || bundle.ShowSecondsLeft() <= 0)
            EndShowing(eActionItem::TieredBundle, bundle);
        break;
    case eBundleState::WaitingOnBossOrFrenzyCompletion:
        break;
    }
    UseUpPopupMoment();
}

void GameInst::TickBundleTimerUI(int timeLeft)
{
    const UIHudRefs& hud = *Cast<UIHudRefs>(UI->Hud->RefsValue);
    SetShown(hud.BundleTimeBG, true);
    if (std::exchange(UI->Hud->Cache.BundleSecondsLeft, timeLeft) == timeLeft)
        return;
    int hours = 0, minutes = 0, seconds = 0;
    ZintUtils::GetTimeRemainingHMS(double(timeLeft), hours, minutes, seconds);
    hud.BundleTimeValue->Show(TimeLeft::InOwnUnits(
        hours == 0 ? ZintUtils::GetHMSTimeString(0, minutes, seconds) : ZintUtils::GetHMTimeString(hours, minutes)));
}

void GameInst::TickBundleTimerUI(int& timeCache, float timeLeft)
{
    const int whole = std::max(Truncate(timeLeft), 0);
    if (std::exchange(timeCache, whole % 60) != whole % 60)
        TickBundleTimerUI(whole);
}

// Which group each panel shows

Ref<StoreReward> GameInst::GetBundleStoreRewardIfPetOrCostume(eStoreItemSubtype type) const
{
    static const List<eReward> lasting{eReward::Pet, eReward::Costume};
    const Ref<StoreItemDef> item = Datas->GetStoreItem(type);
    return item ? item->GetReward(lasting) : nullptr;
}

static bool IsWorthShowing(GameInst& game, const Ref<BundleDef>& bundle)
{
    if (!bundle || game.SaveData->Bundle->GetTracker(bundle->Type).IsDead())
        return false;
    const Ref<StoreReward> reward = game.GetBundleStoreRewardIfPetOrCostume(bundle->Type);
    if (!reward)
        return true;
    return reward->Type == eReward::Pet ? !game.SaveData->IsPetMaxed(ePet(reward->Value))
                                        : !game.SaveData->HasCostume(eCostume(reward->Value));
}

static bool HasPetToBuy(const GameInst& game, const BundleDef& bundle)
{
    const Ref<StoreReward> reward = game.GetBundleStoreRewardIfPetOrCostume(bundle.Type);
    return reward && reward->Type == eReward::Pet && !game.SaveData->IsPetMaxed(ePet(reward->Value));
}

// Looks through the groups after the current one, then from the first one on, and at last at the current one.
int GameInst::GetNextBundleIndex(int currentIndex, const List<Ref<BundleDefGroup>>& bundleList, int panelIndex)
{
    const int count = bundleList.Count();
    const int from = currentIndex >= 0 && currentIndex < count ? currentIndex : -1;
    for (int step = 1; step <= count; ++step)
        if (const int group = (from + step) % count; IsWorthShowing(*this, BundleAt(bundleList, group, panelIndex)))
            return group;
    return -1;
}

void GameInst::SetNextBundleGroup(SavedBundle& saved)
{
    for (int panel = 0; panel < SavedBundle::PanelCount; ++panel) {
        if (std::exchange(saved.BoughtThisShowing(panel), false))
            continue; // the panel has moved on with the purchase
        if (const int next = GetNextBundleIndex(saved.PanelIndex(panel), Groups(), panel); next != -1)
            saved.PanelIndex(panel) = next;
    }
}

bool GameInst::TryIncrementingBundlesIfDeadOrMaxed(bool advanceToNewOptions)
{
    SavedBundle& saved = *SaveData->Bundle;
    bool hasPet = false;
    for (int panel = 0; panel < SavedBundle::PanelCount; ++panel) {
        Ref<BundleDef> bundle = BundleAt(Groups(), saved.PanelIndex(panel), panel);
        if (!bundle)
            continue;
        if (!IsWorthShowing(*this, bundle) || saved.GetTracker(bundle->Type).ShouldCycle()) {
            const int next = GetNextBundleIndex(saved.PanelIndex(panel), Groups(), panel);
            if (next == -1)
                continue;
            if (advanceToNewOptions)
                saved.PanelIndex(panel) = next;
            bundle = BundleAt(Groups(), next, panel);
        }
        hasPet |= HasPetToBuy(*this, *bundle);
    }
    return hasPet;
}

void GameInst::CheckBundleValid()
{
    SavedBundle& saved = *SaveData->Bundle;
    for (int panel = 0; panel < SavedBundle::PanelCount; ++panel)
        if (GetNextBundleIndex(saved.PanelIndex(panel), Groups(), panel) != -1)
            return;
    Log::Info("[BundleSaved] ==> CheckBundleValid FoundNone Setting Bundle State to Inactive");
    saved.State = eBundleState::Inactive;
    UI->RemoveActionItem(eActionItem::TieredBundle); // an inactive offer has no tick that would take it off the HUD
}

void GameInst::ShowBundleOffer()
{
    if (SaveData->Bundle->Id < 0)
        return;
    const Ref<UISpecialOfferContent> content = New<UISpecialOfferContent>();
    content->BundleType = eStoreItemSubtype(SaveData->Bundle->Id);
    // The player may tap the offer several times during a scene, while requests wait.
    UI->RemoveAllRequests(eUIElement::SpecialOffer);
    UI->RequestElement(eUIElement::SpecialOffer, content);
    UI->ShowRequests.back()->IsOutdated = [] { return !GameCode::Game->SaveData->Bundle->IsActive(); };
}
