#include "Game/Economy/TimeAway.h"
#include "Combat/Battle/GameBattle.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Save/Records/SavedData.h"

namespace TimeAway {

static std::optional<DateTime> lastFrame; // UTC
static TimeSpan unpaid;
static TimeSpan unpaidAtHome; // time after the end of the event that the player is still in
static double eventAhead = 0; // seconds

void Begin()
{
    lastFrame = {};
    unpaid = unpaidAtHome = {};
    eventAhead = 0;
}

static bool IsLong(double seconds)
{
    return seconds > GameParams::OfflineSimulateWaitThreshold;
}

static void Note(TimeSpan passed)
{
    const GameInst& game = *GameCode::Game;
    SavedSpecialEvent& event = *game.SaveData->SpecialEvent;
    const double seconds = passed.TotalSeconds(), inEvent = std::max(0.0, event.TimeLeft);
    TimeSpan atHome;
    if (game.IsInsideEvent() && seconds > inEvent)
        atHome = IsLong(inEvent) ? TimeSpan::FromSeconds(seconds - inEvent) : passed;
    unpaidAtHome.Ticks += atHome.Ticks;
    unpaid.Ticks += passed.Ticks - atHome.Ticks;

    if (event.Type == eSpecialEvent::None)
        return;
    event.TimeLeft -= seconds;
    event.BundleTimer2 -= float(seconds);
    event.BundleTimer1 -= float(seconds);
}

void NoteStart()
{
    const GameInst& game = *GameCode::Game;
    if (const TimeSpan passed = game.GetTimeNoCheat() - game.SaveData->SuspendTime; IsLong(passed.TotalSeconds()))
        Note(passed);
}

void NoteFrame()
{
    GameInst& game = *GameCode::Game;
    const DateTime now = game.GetTimeNoCheatUTC();
    const TimeSpan passed = now - std::exchange(lastFrame, now).value_or(now);
    if (!IsLong(passed.TotalSeconds()))
        return;
    game.SkipOneGameTickFrame = true;
    SavedSpecialEvent& event = *game.SaveData->SpecialEvent;
    const double timeLeft = event.TimeLeft;
    Note(passed);
    if (timeLeft > 0 && event.TimeLeft <= 0)
        event.KillTime(); // after a start the server's settings end the event, but they arrive only once
    eventAhead += timeLeft - event.TimeLeft;
    if (game.IsTutorial())
        Take(); // during the tutorial the time away earns nothing
}

void Pay()
{
    GameInst& game = *GameCode::Game;
    const bool isOnHisWay = game.Battle->CurrentLevel.Get() != &game.SaveData->GetLevel(); // into an event or out of it
    if (isOnHisWay || !game.CanSaveOnQuit()) // during a mastery there are no waves to advance
        return;
    if (!game.IsInsideEvent())
        unpaid.Ticks += std::exchange(unpaidAtHome, {}).Ticks;
    if (unpaid != TimeSpan())
        game.SimulateOffline(GameParams::OfflineSimulateWaitThreshold);
}

TimeSpan Take()
{
    eventAhead = 0;
    return std::exchange(unpaid, {});
}

DateTime LastPlayed()
{
    const GameInst& game = *GameCode::Game;
    const DateTime now = game.GetTimeNoCheatUTC();
    return game.GetTimeNoCheat() - (now - lastFrame.value_or(now)) - unpaid - unpaidAtHome;
}

double EventAhead()
{
    return eventAhead;
}

}
