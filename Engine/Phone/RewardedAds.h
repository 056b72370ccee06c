#pragma once
#include <functional>
#include <optional>
#include <string>

// Stands in for advertisements that pay out when watched to the end. There are none here: the game draws a panel
// for as long as one would run.
// No event fires inside the call that caused it.
namespace RewardedAds {

struct Events {
    std::function<void()> Loaded;
    std::function<void(std::string)> LoadFailed;
    std::function<void()> Displayed;
    std::function<void(std::string)> DisplayFailed;
    std::function<void()> RewardReceived;
    std::function<void()> Hidden;
    std::function<void()> Clicked;
    std::function<void()> RevenuePaid;
};

void Initialize(std::function<void()> done);
void SetEvents(Events events);
void Load();
bool IsReady();
void Show();
void ShowDebugger(const std::string& adUnit); // for developers: shows whether an ad is loaded or running

// For the panel that the game draws.
constexpr double ShowSeconds = 3;
std::optional<double> SecondsLeft(); // nothing while no ad runs
void Close();                        // ends the ad early: it pays nothing

// For tests and other programs that play the game: sets how every ad goes from now on.
enum class Outcome {
    Runs,        // to its end, unless the player closes it
    Watched,     // pays in the next frame
    ClosedEarly, // is hidden in the next frame
    FailsToShow,
    FailsToLoad, // also forgets an ad that was ready
};
void AnswerWith(Outcome outcome);

void Update();
void Reset(); // forgets the ad that runs, the one that is ready and all events to come

}
