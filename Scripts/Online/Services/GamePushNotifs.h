#pragma once
#include "Frame/ZintObject.h"

struct PushNotifSettings;
struct TimedEvent;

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
    // In each group, only the first message that is enabled and has something to say is scheduled.
    List<List<ePushNotif>> NotifGroups{{ePushNotif::WeMissYou}, {ePushNotif::FeaturedSidekick}, {ePushNotif::SpecialWaveWaiting},
        {ePushNotif::MaxGold}, {ePushNotif::DailyReward}, {ePushNotif::EventUpcoming, ePushNotif::EventEnding}};

    void Init(); // cancels and clears all
    void ClearAll();
    void ScheduleAll(); // schedules those that the downloaded settings enable for this platform; without settings, none

    // These return true if the rest of the group must be left out.
    static bool ScheduleGroup(
        const PushNotifSettings& settings, const List<ePushNotif>& enabledList, const List<ePushNotif>& notifs);
    static bool ScheduleSwitch(const PushNotifSettings& settings, ePushNotif notif);
    static bool ScheduleForUpcoming(ePushNotif notif, const List<Ref<TimedEvent>>& timedItems,
        const std::function<std::string(const TimedEvent&)>& getContext);

    // The context is the name of the pet or event.
    static void ScheduleInternal(ePushNotif notif, float delay, const std::string& context = {});
    static std::string GetTimedEventName(const TimedEvent& event);
};
