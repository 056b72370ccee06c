#pragma once
#include "Frame/ZintObject.h"

// What the notifications are about. Each is scheduled under its number + 1.
enum class ePushNotif : int {
    BossWaiting,
    MinibossWaiting,
    FrenzyWaiting,
    WeMissYou,
    FeaturedSidekick,
    MaxGold,
    DailyReward,
    ForgettingReward,
    EventUpcoming,
    EventEnding,
    SpecialWaveWaiting,
    Count
};

// Messages that bring the player back while the game is closed.
class GamePushNotifs : public ZintObject {
public:
    void Init(); // cancels and clears all
    void ClearAll();
    void ScheduleAll();
};
