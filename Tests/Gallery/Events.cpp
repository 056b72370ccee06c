/*
 * Fills the screens of events, bundles, promos and ads with fixed content and registers them as
 * gallery samples. Most event samples go through Begin, which waits for the server, copies the
 * event's values from the settings into the save and refreshes its bundle; the screen is shown
 * only after that, so it finds its data in place. The table at the end hands the functions over
 * during static initialisation, and they run when a sample is opened.
 */
#include "Data/Defs/SpecialEventDef.h"
#include "Frame/Globals.h"
#include "Gallery.h"
#include "Game/Economy/GameQuests.h"
#include "Game/GameInst.h"
#include "Online/Server/GameServer.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIEventWindowRefs.h"
#include "Save/Records/SavedData.h"
#include "Scene/Loop.h"
#include "UI/Events/UIEventWelcome.h"
#include "UI/Events/UIEventWindow.h"

using GameCode::Game;
using GameCode::UI;
using enum eSpecialEvent;

// Blocks, stepping the game's loop, until the server is connected, and only then dereferences its
// settings.
static const ZintServerSettings& Settings()
{
    while (!GameCode::Server->IsConnected)
        Loop::Step();
    return *GameCode::Server->Settings;
}

// Begins the event with the values of the settings, whatever the date is.
static void Begin(eSpecialEvent type)
{
    // The result of the search is dereferenced at once, so the settings must hold an event of this
    // type.
    const Ref<TimedEvent> timed
        = *std::ranges::find(Settings().SpecialEvents, type, [](const Ref<TimedEvent>& event) { return event->Type; });
    GameCode::Server->CurrentEvent = timed;
    SavedSpecialEvent& event = *Game->SaveData->SpecialEvent;
    // The reset has to come before the assignments below, which fill the record anew.
    event.Reset();
    event.Type = type;
    event.TimeLeft = event.BundleTimer2 = 1'000'000;
    event.Rewards = timed->Rewards;
    event.QuestCount = timed->QuestCount;
    event.WelcomeTokens = timed->WelcomeTokens;
    Game->SaveData->Currencies[size_t(eCurrency::Tokens)] = 12'500;
    // Goes last, when the record already has its type, timers and rewards.
    Game->RefreshEventBundle(event);
}

static void ShowOf(eSpecialEvent type, eUIElement screen)
{
    Begin(type);
    UI->ShowElement(screen);
}

static UIEventWindow& ShowWindow(eSpecialEvent type)
{
    Begin(type);
    return *Cast<UIEventWindow>(UI->ShowElement(eUIElement::EventWindow));
}

static void ShowRewardShop()
{
    ShowWindow(Christmas);
    // ShowWindow has just made the window the active element, so these are its refs.
    Cast<UIEventWindowRefs>(UI->GetActiveElement()->RefsValue)->EventSV->SetPosition1D(1);
}

static void ShowQuests()
{
    UIEventWindow& window = ShowWindow(Halloween);
    // The quests are refreshed before the tab is clicked, so that the tab opens on the new ones.
    Game->Quests->Refresh_Event();
    window.SavedEvent->QuestRefreshTimer = 45'296;
    window.ClickedTab(eEventTab::Quests);
}

static void ShowWelcome(eSpecialEvent type, int page)
{
    Begin(type);
    UIEventWelcome& welcome = *Cast<UIEventWelcome>(UI->ShowElement(eUIElement::EventWelcome));
    // Clicks on as a player would; if the counter already stands at page, nothing is clicked.
    while (welcome.ScreenCounter < page)
        welcome.ClickedNext();
}

static void ShowBundleWithGems()
{
    // The pets are unlocked before ShowOf, because Begin refreshes the bundle and should find them
    // owned by then.
    for (const ePet pet : {ePet(7), ePet(8)})
        Game->SaveData->UnlockPet(pet);
    ShowOf(Christmas, eUIElement::EventBundle);
}

static void ShowTieredBundle()
{
    // Called only for its wait; the returned settings are not used.
    Settings();
    Game->SetNextBundleGroup(*Game->SaveData->Bundle);
    Game->SaveData->Bundle->Activate(true);
    UI->ShowElement(eUIElement::Bundle);
}

static void ShowFeatured(int index)
{
    Settings();
    Game->SaveData->FeaturedSidekickInfo->PetIndex = index;
    // 45'296 seconds are 12 * 3600 + 34 * 60 + 56, so the countdown starts at 12:34:56 and each of
    // its digits differs.
    Game->SaveData->FeaturedSidekickInfo->NextRefreshTime = Game->GetTimeNoCheatUTC().AddSeconds(45'296);
    UI->ShowElement(eUIElement::FeaturedSidekick);
}

static void ShowPromo()
{
    const Ref<UIGamePromoContent> content = New<UIGamePromoContent>();
    content->promo = New<GamePromoDef>();
    content->saveData = Game->SaveData;
    UI->ShowElement(eUIElement::GamePromo, content);
}

static const Gallery::Samples samples({
    {"EventWindow", [] { ShowWindow(Halloween); }},
    {"EventRewards", ShowRewardShop},
    {"EventQuests", ShowQuests},
    {"EventWelcome", [] { ShowWelcome(Halloween, 1); }},
    {"EventWelcomeEnd", [] { ShowWelcome(Christmas, 3); }},
    {"EventBundle", [] { ShowOf(Halloween, eUIElement::EventBundle); }},
    {"EventBundleGems", ShowBundleWithGems},
    {"EventSummary", [] { ShowOf(Christmas, eUIElement::EventSummary); }},
    {"Bundle", ShowTieredBundle},
    {"FeaturedSidekick", [] { ShowFeatured(0); }},
    {"SidekickPromo", [] { UI->ShowElement(eUIElement::SidekickPromo); }},
    {"GamePromo", ShowPromo},
    {"ZintAd", [] { UI->ShowElement(eUIElement::ZintAd); }},
    {"FakeAd", [] { UI->ShowElement(eUIElement::FakeAd); }},
});
