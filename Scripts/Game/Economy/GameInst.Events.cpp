#include "Game/GameInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Data/Defs/SlotItemDef.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Game/Economy/ChestInst.h"
#include "Game/Economy/Home.h"
#include "Online/Server/GameServer.h"
#include "Online/Server/GameSessionStats.h"
#include "Online/Settings/TimedItemDef.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/FloatingTexts/HitStreakText.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/UIElement.h"
#include "Presentation/Screens/UIShowRequest.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Shown.h"
#include "UI/Run/UIHud.h"

constexpr float WelcomeToBundle = 15; // seconds
constexpr double JustOver = -0.001;   // seconds left of an event that has ended: at exactly 0 it would neither run nor have ended
constexpr uint64_t LeastForTokens = 100; // mastery points
constexpr int PetColumn = 1;
constexpr double AboutToEnd = 0.1;    // seconds
constexpr uint64_t LongestAnswer = 5; // seconds after a start in which the server's settings may still arrive

static const UIHudRefs& HudViews()
{
    return *Cast<UIHudRefs>(GameCode::UI->Hud->RefsValue);
}

bool GameInst::IsInsideEvent() const
{
    return SaveData->IsInsideEvent;
}

eSpecialEvent GameInst::ActiveEvent() const
{
    return SaveData->SpecialEvent->Type;
}

uint64_t GameInst::TokenToJadePointsConversion(uint64_t tokens)
{
    return tokens == 0 ? 0 : std::max(LeastForTokens, GetAverageMasteryCost(float(tokens) / 1000));
}

// The end of an event

static void BringGoldHome(GameInst& game, SavedSpecialEvent& event)
{
    uint64_t& gold = game.SaveData->Currencies[size_t(eCurrency::Gold)];
    gold += std::min(std::exchange(event.Gold, 0), std::numeric_limits<uint64_t>::max() - gold);
    UIHud::SetDirty(eHudPortion::Currency);
}

static bool IsRequested(const GameUI& ui, eUIElement screen)
{
    return std::ranges::any_of(ui.ShowRequests,
        [=](const Ref<UIShowRequest>& request) { return request->ElementType == screen && request->IsPending(); });
}

static bool IsSummaryDue(const GameUI& ui)
{
    return ui.GetActiveElement(eUIElement::EventSummary) || IsRequested(ui, eUIElement::EventSummary);
}

static void EndEvent(GameInst& game, SavedSpecialEvent& event)
{
    game.UI->RemoveActionItem(eActionItem::EventBundle);
    game.UI->CloseActiveElement(eUIElement::EventWindow);
    game.UI->CloseActiveElement(eUIElement::EventBundle);
    game.UI->RemoveAllRequests(eUIElement::EventWelcome);
    SetShown(HudViews().EventButton_1, false);
    if (event.EnterCount <= 0) {
        event.Reset();
        return;
    }
    BringGoldHome(game, event);
    if (IsSummaryDue(*game.UI)) // the settings came late, and have ended the event once more
        return;
    const Ref<UIEventSummaryContent> content = New<UIEventSummaryContent>();
    content->Event = &event;
    game.UI->RequestElement(eUIElement::EventSummary, content);
    Home::PreferLastRequest(); // the other screens that wait are for home
}

// Into an event, and out of it

static int flashingSession = 0; // the session whose white flash hides the way into an event or out of it; 0: none

static bool IsRunning(const SavedSpecialEvent& event)
{
    return event.Type != eSpecialEvent::None && event.TimeLeft > 0;
}

// The gold of a time away belongs to the side where the player was. So he is welcomed back there before he enters or leaves.
static bool IsWelcomeDue(const GameInst& game)
{
    return IsRunning(*game.SaveData->SpecialEvent) && IsRequested(*game.UI, eUIElement::WelcomeBack);
}

// Returns whether the player can enter or leave an event now: nothing may be under way, because play then begins anew.
static bool CanTeleport(const GameInst& game)
{
    return !game.IsTimePaused() && game.CutscenePushCount == 0 && !game.IsSaveHeld && !game.IsDeparting() && !IsWelcomeDue(game);
}

static void WelcomeToEvent(GameInst& game, SavedSpecialEvent& event)
{
    const Ref<ChestInst> tokens = game.GetPopulatedChestRaw(eReward::Tokens, Truncate<uint64_t>(event.WelcomeTokens));
    game.AwardChest(*tokens, eRewardSource::EventIntro);
    game.UI->RequestRewards(tokens, GameCode::TOKEN("g_rewards"));
    if (game.Server->IsConnected)
        event.BundleTimer1 = game.Server->CurrentEvent->BundleWelcomePop_s;
}

static void Teleport(eEventTeleport way)
{
    GameInst& game = *GameCode::Game;
    SavedSpecialEvent& event = *game.SaveData->SpecialEvent;
    const bool isIn = way == eEventTeleport::TeleportIn;
    flashingSession = 0;
    if (!CanTeleport(game)) { // a scene or the like began while the flash rose: the player must wait
        game.EventTeleportFlag = way;
        return;
    }
    if (isIn && (!IsRunning(event) || game.IsInsideEvent()))
        return;
    if (game.Battle->IsOnFrenzyWave())
        game.Battle->SetFrenzyOverlay(false, 0);
    game.UI->HitText->BreakOff();

    game.SaveData->IsInsideEvent = isIn;
    if (isIn) {
        game.UI->Hud->ShowFeaturedButton(game.GetFeaturedPet());
        ++event.EnterCount;
    }
    if (event.TimeLeft < 0)
        BringGoldHome(game, event); // gold that came after the event's end, above all for the time away
    if (event.TimeLeft < 0 && !IsSummaryDue(*game.UI)) {
        event.Reset();
        game.UI->RemoveActionItem(eActionItem::EventBundle);
    }
    SetShown(HudViews().EventGlow_1, !isIn);
    game.SoftReset();
    if (isIn && event.EnterCount == 1)
        WelcomeToEvent(game, event);
    game.SaveGame(true);
}

// When an event is about to end, other screens wait, so that its summary comes first. After a start the server's settings end an
// event that has run out. If they do not arrive, the player goes on inside it.
bool Home::AreRequestsHeld()
{
    const GameInst& game = *GameCode::Game;
    if (flashingSession == game.InstanceId()
        || (game.EventTeleportFlag != eEventTeleport::None && !game.IsSaveHeld && !IsWelcomeDue(game)))
        return true;
    const double timeLeft = game.SaveData->SpecialEvent->TimeLeft;
    if (!game.IsInsideEvent() || timeLeft >= AboutToEnd || IsSummaryDue(*game.UI))
        return false;
    return timeLeft > 0 || game.SessionStats->SessionLength < LongestAnswer;
}

void GameInst::TickSpecialEvent(float dt)
{
    SavedSpecialEvent& event = *SaveData->SpecialEvent;
    if (IsEventActive() && !IsTutorial())
        TickEventBundle(event, dt);
    if (IsEventActive() && event.TimeLeft > 0 && (event.TimeLeft -= dt) <= 0) {
        if (IsTutorial()) {
            event.KillTime(); // the event ends once the tutorial is over
        } else {
            event.TimeLeft = std::min(event.TimeLeft, JustOver);
            EndEvent(*this, event);
        }
    }
    if (EventTeleportFlag == eEventTeleport::None || !CanTeleport(*this))
        return;
    const eEventTeleport way = std::exchange(EventTeleportFlag, eEventTeleport::None);
    if (way == eEventTeleport::TeleportIn && !IsRunning(event))
        return;
    flashingSession = InstanceId();
    ScreenFlashWhite([way] { Teleport(way); });
}

// The event's bundle comes and goes

static void TickLiveBundle(GameInst& game, SavedSpecialEvent& event, float dt)
{
    const bool isConnected = game.Server->IsConnected;
    if (event.TimeLeft > 0)
        event.BundleTimer2 = std::min(event.BundleTimer2, float(event.TimeLeft));
    if ((event.BundleTimer1 -= dt) < 0 && isConnected) {
        event.BundleTimer1 = game.Server->CurrentEvent->BundlePopRate_s;
        if (event.TimeLeft > 0 && !game.IsEventBundleDead() && !game.UI->IsLastElementActive(eUIElement::EventBundle)) {
            game.UI->RemoveAllRequests(eUIElement::EventBundle); // the request that waits already is enough
            game.UI->RequestElement(eUIElement::EventBundle);
        }
    }
    if (game.UI->PeekActionItem(eActionItem::EventBundle, SlotItemDef::Get(eActionItem::EventBundle)->SlotIndex))
        game.TickBundleTimerUI(event.BundleTimeCache, event.BundleTimer2);
    else if (isConnected && !game.IsEventBundleDead())
        game.UI->RequestActionItem(eActionItem::EventBundle);
    if (event.CountDownBundle(dt) < 0 && isConnected)
        game.SetEventBundleWait(event);
}

static void EndBundleCooldown(GameInst& game, SavedSpecialEvent& event)
{
    const TimedEvent& current = *game.Server->CurrentEvent;
    game.RefreshEventBundle(event);
    if (game.IsEventBundleDead()) {
        event.BundleTimer2 = current.BundleCooldown_s;
    } else {
        event.BundleTimer2 = current.BundleDuration_s;
        event.BundleTimer1 = 0;
        event.FlowState = SavedSpecialEvent::BundleLive;
    }
    game.SaveGame(false);
}

void GameInst::TickEventBundle(SavedSpecialEvent& event, float dt)
{
    const auto hasPlayedEnough
        = [&] { return !IsTimePaused() && IsPlaying() && (event.BundleTimer1 -= dt) < 0 && Server->IsConnected; };
    switch (event.FlowState) {
    case SavedSpecialEvent::BeforeWelcome:
        if (hasPlayedEnough()) {
            event.BundleTimer1 = WelcomeToBundle;
            event.FlowState = SavedSpecialEvent::BeforeBundle;
            UI->CheckEventUI();
        }
        break;
    case SavedSpecialEvent::BeforeBundle:
        if (hasPlayedEnough()) {
            event.FlowState = SavedSpecialEvent::BundleLive;
            event.BundleTimer2 = Server->CurrentEvent->BundleDuration_s;
            RefreshEventBundle(event);
        }
        break;
    case SavedSpecialEvent::BundleLive:
        TickLiveBundle(*this, event, dt);
        break;
    case SavedSpecialEvent::BundleCooldown:
        if (event.CountDownBundle(dt) < 0)
            EndBundleCooldown(*this, event);
        break;
    }
}

void GameInst::SetEventBundleWait(SavedSpecialEvent& event)
{
    event.FlowState = SavedSpecialEvent::BundleCooldown;
    event.BundleTimer2 = Server->CurrentEvent->BundleCooldown_s;
    UI->RemoveActionItem(eActionItem::EventBundle);
    UI->CloseActiveElement(eUIElement::EventBundle);
    SaveGame(true);
}

// The bundle's three columns: a costume, a pet, and both

static eStoreItemSubtype ItemAt(int column, int row)
{
    const List<Ref<EventBundleRow>>& rows = GameCode::Server->CurrentEvent->BundleRows;
    return row >= 0 && row < rows.Count() ? rows[size_t(row)]->Items().at(size_t(column)) : eStoreItemSubtype::None;
}

bool GameInst::CanPurchaseEventBundleReward(int column, const Ref<StoreReward>& reward) const
{
    if (!reward)
        return false;
    if (reward->Type == eReward::Costume)
        return !SaveData->HasCostume(eCostume(reward->Value));
    if (reward->Type != eReward::Pet)
        return true;
    const ePet pet = ePet(reward->Value);
    return column == PetColumn ? !SaveData->IsPetUnlocked(pet) : !SaveData->IsPetMaxed(pet);
}

bool GameInst::IsEventBundleColumnDead(int column, eStoreItemSubtype itemType) const
{
    const Ref<StoreItemDef> item = Datas->GetStoreItem(itemType);
    if (!item || column < 0 || column >= SavedSpecialEvent::ColumnCount)
        return true;
    return !CanPurchaseEventBundleReward(column, item->GetReward(column == PetColumn ? eReward::Pet : eReward::Costume));
}

int GameInst::GetNextBundleRow(int column, int row) const
{
    const int count = Server->CurrentEvent->BundleRows.Count();
    if (count == 0)
        return -1;
    for (int next = row < 0 ? 0 : (row % count + 1) % count; next < count; ++next)
        if (!IsEventBundleColumnDead(column, ItemAt(column, next)))
            return next;
    return -1;
}

void GameInst::RefreshEventBundle(SavedSpecialEvent& event)
{
    for (int column = 0; column < SavedSpecialEvent::ColumnCount; ++column)
        event.BundleRow(column) = GetNextBundleRow(column, event.BundleRow(column));
    event.IsBundleUIDirty = true;
}

bool GameInst::IsEventBundleDead() const
{
    for (int column = 0; column < SavedSpecialEvent::ColumnCount; ++column)
        if (!IsEventBundleColumnDead(column, ItemAt(column, SaveData->SpecialEvent->BundleRow(column))))
            return false;
    return true;
}

eStoreItemSubtype GameInst::GetCurrentBundleItem(int column, int row, int lastPurchase) const
{
    return row < 0 && lastPurchase >= 0 ? eStoreItemSubtype(lastPurchase) : ItemAt(column, std::max(row, 0));
}
