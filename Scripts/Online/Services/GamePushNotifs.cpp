#include "Online/Services/GamePushNotifs.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/Defs/WaveDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Frame/Diagnostics.h"
#include "Game/Economy/Gold.h"
#include "Game/GameInst.h"
#include "Online/Server/GameServer.h"
#include "Online/Settings/ServerDate.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Save/Records/SavedData.h"

using GameCode::Game;
using GameCode::Platform;
using GameCode::Server;
using GameCode::TOKEN;

// Seconds
constexpr float MissYouDelay = 30;
constexpr float ReminderDelay = 180; // for a reminder of what is there already: a full purse, a daily reward
constexpr float WaitingWaveDelay = 300;
constexpr float ShortestDailyRewardWait = 300; // a daily reward that comes sooner counts as there already

void GamePushNotifs::Init()
{
    ClearAll();
    Platform->Notif_ClearReceived();
    Platform->Notif_CancelAll();
}

void GamePushNotifs::ClearAll()
{
    try {
        for (int id = 0; id < int(ePushNotif::Count); ++id)
            Platform->Notif_Cancel(id);
        Platform->Notif_Clear();
    } catch (const std::exception& error) {
        GameCode::fatal(fmt::format("[PushNotif] Error clearing notifications: {}", error.what()));
    }
}

void GamePushNotifs::ScheduleAll()
{
    try {
        if (!Platform->Notif_IsSupported())
            return;
        ClearAll();
        const ZintServerSettings& settings = *Server->Settings;
        for (const List<ePushNotif>& group : NotifGroups)
            ScheduleGroup(*settings.Misc->PushNotifs, settings.CurrentPlatform().EnabledNotifs, group);
    } catch (const std::exception& error) {
        GameCode::fatal(fmt::format("[PushNotif] Error scheduling notifications: {}", error.what()));
    }
}

bool GamePushNotifs::ScheduleGroup(
    const PushNotifSettings& settings, const List<ePushNotif>& enabledList, const List<ePushNotif>& notifs)
{
    return std::ranges::any_of(
        notifs, [&](ePushNotif notif) { return enabledList.Has(notif) && ScheduleSwitch(settings, notif); });
}

// The message comes with the next pet, and names that one.
static bool ScheduleFeaturedPet()
{
    const SavedFeaturedSidekick& saved = *Game->SaveData->FeaturedSidekickInfo;
    const ePet pet = Game->GetNextFeaturedPet();
    const float delay = saved.GetSecondsLeftTillNext();
    if (saved.State != eFeaturedSidekickState::Active || delay <= 0 || pet == ePet::None)
        return false;
    GamePushNotifs::ScheduleInternal(ePushNotif::FeaturedSidekick, delay, TOKEN(fmt::format("pet_alias_{}", int(pet))));
    return true;
}

// Schedules the message for the time when the gold that the fighter earns alone has filled the purse.
static bool ScheduleMaxGold()
{
    const uint64_t limit = Game->GetCurrencyMax(eCurrency::Gold), gold = Game->GetCurrency(eCurrency::Gold);
    const uint64_t room = limit - std::min(gold, limit);
    const uint64_t perKill = GameCode::GetEnemyGoldDrop(Game->SaveData->GetLevel().WavesCleared + 1, Game->IsInsideEvent());
    const float wait = float(room) / float(perKill) * Game->GetOfflineSecondsPerKill();
    GamePushNotifs::ScheduleInternal(ePushNotif::MaxGold, std::max(wait, ReminderDelay));
    return room > 0;
}

static void ScheduleDailyReward()
{
    if (const Ref<SavedDR> next = Game->SaveData->GetActiveDR(); next && next->Timer > ShortestDailyRewardWait)
        GamePushNotifs::ScheduleInternal(ePushNotif::DailyReward, next->Timer);
    else
        GamePushNotifs::ScheduleInternal(ePushNotif::ForgettingReward, ReminderDelay);
}

static int LargestWaveOf(const LevelDef& level)
{
    int enemies = 0;
    for (const ProgressDef& stretch : level.ProgressData)
        for (const int id : stretch.WaveIds)
            if (const Ref<WaveDef> wave = GameCode::Datas->Battle->GetWaveById(id))
                enemies = std::max(enemies, wave->SpawnCount);
    return enemies;
}

// Schedules the message for the time when the fighter, on his own, gets to the next wave that needs the player.
static bool ScheduleSpecialWave()
{
    const LevelDef& level = *Game->CurrentLevelData();
    const SavedLevel& saved = Game->SaveData->GetLevel();
    const int enemies = LargestWaveOf(level);
    if (enemies <= 0)
        return false;
    for (int index = saved.WaveIndex; index < std::min(level.WaveCount, saved.Waves.Count()); ++index) {
        const Ref<WaveDef> wave = saved.Waves[size_t(index)]->Data();
        if (!wave || !(wave->IsBOMBWave() || wave->IsFrenzyWave()))
            continue;
        const ePushNotif notif = wave->IsBossWave() ? ePushNotif::BossWaiting
            : wave->IsMinibossWave()                ? ePushNotif::MinibossWaiting
                                                    : ePushNotif::FrenzyWaiting;
        const int ahead = index - saved.WaveIndex;
        GamePushNotifs::ScheduleInternal(
            notif, ahead == 0 ? WaitingWaveDelay : Game->GetOfflineSecondsPerKill() * float(enemies * (ahead + 1)));
        return true;
    }
    return false;
}

static void ScheduleEventEnding(float secondsBefore)
{
    const SavedSpecialEvent& event = *Game->SaveData->SpecialEvent;
    const float delay = float(event.TimeLeft) - secondsBefore;
    if (Game->IsEventActive() && delay > 0)
        GamePushNotifs::ScheduleInternal(ePushNotif::EventEnding, delay, SpecialEventDef::GetName(event.Type));
}

bool GamePushNotifs::ScheduleSwitch(const PushNotifSettings& settings, ePushNotif notif)
{
    const bool isAboutProgress
        = notif == ePushNotif::MaxGold || notif == ePushNotif::DailyReward || notif == ePushNotif::SpecialWaveWaiting;
    if (isAboutProgress && Game->IsTutorial())
        return false; // the time away brings nothing yet, and there is no shop
    switch (notif) {
    case ePushNotif::WeMissYou:
        ScheduleInternal(notif, MissYouDelay);
        return true;
    case ePushNotif::FeaturedSidekick:
        return ScheduleFeaturedPet();
    case ePushNotif::MaxGold:
        return ScheduleMaxGold();
    case ePushNotif::DailyReward:
        ScheduleDailyReward();
        return true;
    case ePushNotif::SpecialWaveWaiting:
        return ScheduleSpecialWave();
    case ePushNotif::EventUpcoming:
        return ScheduleForUpcoming(notif, Server->Settings->SpecialEvents, GetTimedEventName);
    case ePushNotif::EventEnding:
        ScheduleEventEnding(settings.EventEndingTime);
        return false;
    case ePushNotif::BossWaiting: // ScheduleSpecialWave and ScheduleDailyReward schedule these
    case ePushNotif::MinibossWaiting:
    case ePushNotif::FrenzyWaiting:
    case ePushNotif::ForgettingReward:
    case ePushNotif::Count:
        break;
    }
    return false;
}

bool GamePushNotifs::ScheduleForUpcoming(
    ePushNotif notif, const List<Ref<TimedEvent>>& timedItems, const std::function<std::string(const TimedEvent&)>& getContext)
{
    const DateTime now = Platform->GetTimeNoCheatUTC();
    for (const Ref<TimedEvent>& event : timedItems)
        if (const std::optional<DateTime> start = event ? ServerDate::Read(event->StartTime) : std::nullopt; start > now) {
            ScheduleInternal(notif, float((*start - now).TotalSeconds()), getContext(*event));
            return true;
        }
    return false;
}

void GamePushNotifs::ScheduleInternal(ePushNotif notif, float delay, const std::string& context)
{
    const int id = int(notif) + 1;
    std::string title = TOKEN(fmt::format("notif_title_{}", id)), message = TOKEN(fmt::format("notif_body_{}", id));
    if (notif == ePushNotif::FeaturedSidekick) {
        message = GameCode::Fill(message, "{SIDEKICK}", context);
    } else if (notif == ePushNotif::EventUpcoming || notif == ePushNotif::EventEnding) {
        title = GameCode::Fill(title, "{EVENT}", context);
        message = GameCode::Fill(message, "{EVENT}", context);
    }
    Log::Info(fmt::format("[PushNotif]Internal Scheduling: {0}, Delay: {1}", EnumName(notif), delay));
    Platform->Notif_Schedule(id, delay, title, message);
}

std::string GamePushNotifs::GetTimedEventName(const TimedEvent& event)
{
    return SpecialEventDef::GetName(event.Type);
}
