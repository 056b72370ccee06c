#pragma once
#include <functional>
#include <string>

// Stands in for advertisements that pay out when watched to the end. There are none here: a short pause takes their place.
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

void Update();

}
