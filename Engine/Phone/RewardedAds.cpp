/*
 * Plays the part of an ad service with a queue of calls. Load, Show and End only queue the calls
 * to the listeners, and Update makes those that are due, so a listener never runs inside the call
 * that caused it. Show uses up the ready ad and sets its end; Update ends it with the reward,
 * Close without. Listeners are looked up when a call is made, so SetEvents also counts for calls
 * already in the queue.
 */
#include "Phone/RewardedAds.h"
#include "Core/Clock.h"
#include "Phone/Dialog.h"

#include <deque>

namespace RewardedAds {

struct Due {
    double At; // real time
    std::function<void()> Call;
};
static std::deque<Due> due;
static Events events;
static bool isReady = false;
static std::optional<double> endsAt; // when the running ad ends, in real time
static Outcome outcome = Outcome::Runs;

static void After(double seconds, std::function<void()> call)
{
    due.push_back({Clock::RealTime() + seconds, std::move(call)});
}

static void Tell(const std::function<void()>& listener)
{
    if (listener)
        listener();
}

static void Tell(const std::function<void(std::string)>& listener, const char* reason)
{
    if (listener)
        listener(reason);
}

// The reward is queued before Hidden, and Update keeps that order, so the game knows of the reward
// when the ad disappears.
static void End(bool isWatched)
{
    endsAt.reset();
    if (isWatched)
        After(0, [] { Tell(events.RewardReceived); });
    After(0, [] { Tell(events.Hidden); });
}

void Initialize(std::function<void()> done)
{
    After(0, [done = std::move(done)] { Tell(done); });
}

void SetEvents(Events listeners)
{
    events = std::move(listeners);
}

void Load()
{
    After(0, [] {
        // The outcome is read when this call is made, so an AnswerWith between Load and the next
        // Update still counts.
        isReady = outcome != Outcome::FailsToLoad;
        if (isReady)
            Tell(events.Loaded);
        else
            Tell(events.LoadFailed, "There is nothing to show");
    });
}

bool IsReady()
{
    return isReady;
}

void Show()
{
    // The exchange comes first, so the ad is used up even when it fails to show, and the next Show
    // needs another Load.
    if (!std::exchange(isReady, false) || outcome == Outcome::FailsToShow) {
        After(0, [] { Tell(events.DisplayFailed, "Nothing is loaded"); });
        return;
    }
    After(0, [] { Tell(events.Displayed); });
    // An ad shown at second 10 ends in the first Update at second 13 or later.
    if (outcome == Outcome::Runs)
        endsAt = Clock::RealTime() + ShowSeconds;
    else
        End(outcome == Outcome::Watched);
}

void ShowDebugger(const std::string& adUnit)
{
    const std::string state = fmt::format("{}: {}", adUnit, endsAt ? "running" : isReady ? "ready" : "not loaded");
    Log::Info("[Ads] " + state);
    Dialog::Show("Advertisements", state);
}

std::optional<double> SecondsLeft()
{
    return endsAt ? std::optional(std::max(0.0, *endsAt - Clock::RealTime())) : std::nullopt;
}

void Close()
{
    if (endsAt)
        End(false);
}

void AnswerWith(Outcome value)
{
    outcome = value;
    if (outcome == Outcome::FailsToLoad)
        isReady = false;
}

void Reset()
{
    due.clear();
    endsAt.reset();
    isReady = false;
}

void Update()
{
    // SecondsLeft stops at exactly 0 once the time has passed, and without an ad it gives nullopt,
    // which does not equal 0.
    if (SecondsLeft() == 0)
        End(true);

    // Calls that are due are made in their order. Those that they cause wait for the next frame.
    const double now = Clock::RealTime();
    // The calls are moved out before any is made, because a listener may call Load, Show or Reset,
    // which change the queue while it would still be walked.
    std::vector<std::function<void()>> calls;
    std::erase_if(due, [&](Due& entry) {
        if (entry.At > now)
            return false;
        calls.push_back(std::move(entry.Call));
        return true;
    });
    for (const auto& call : calls)
        Guarded(call);
}

}
