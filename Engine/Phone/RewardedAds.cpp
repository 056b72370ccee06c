#include "Phone/RewardedAds.h"
#include "Core/Clock.h"

#include <deque>

namespace RewardedAds {

constexpr double ShowSeconds = 1.5;

struct Due {
    double At; // real time
    std::function<void()> Call;
};
static std::deque<Due> due;
static Events events;
static bool isReady = false;

static void After(double seconds, std::function<void()> call)
{
    due.push_back({Clock::RealTime() + seconds, std::move(call)});
}

static void Tell(const std::function<void()>& listener)
{
    if (listener)
        listener();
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
        isReady = true;
        Tell(events.Loaded);
    });
}

bool IsReady()
{
    return isReady;
}

void Show()
{
    if (!std::exchange(isReady, false)) {
        After(0, [] {
            if (events.DisplayFailed)
                events.DisplayFailed("Nothing is loaded");
        });
        return;
    }
    After(0, [] { Tell(events.Displayed); });
    After(ShowSeconds, [] { Tell(events.RewardReceived); });
    After(ShowSeconds, [] { Tell(events.Hidden); });
}

void Update()
{
    // In the order in which they come due; what they cause waits for the next frame.
    const double now = Clock::RealTime();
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
