#include "Save/Records/SavedBundle.h"
#include "Data/StoreEnums.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Online/Server/GameServer.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Save/Records/SavedData.h"
#include "Util/ZintStringExtensions.h"

constexpr int RefreshHour = 4; // UTC

// The server client is made last at start-up. Until then, and without a server, the default settings apply.
static const ServerBundleSettings& Settings()
{
    static Ref<ServerBundleSettings> defaults;
    if (!defaults) // a restart retires the defaults
        defaults = New<ServerBundleSettings>();
    const Ref<GameServer>& server = GameCode::Game->Server;
    return server && server->Settings ? *server->Settings->StoreBundles : *defaults;
}

static int64_t Now()
{
    return GameCode::Game->GetTimeNoCheatUnix();
}

// Limits a time to the 32 bits in which it is saved. They last until January 2038.
static int Stored(int64_t unixSeconds)
{
    return int(std::clamp<int64_t>(unixSeconds, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

static int SecondsUntil(int64_t unixSeconds)
{
    return Stored(std::max<int64_t>(unixSeconds - Now(), 0));
}

static int CurrentSession()
{
    return Truncate(GameCode::Game->SaveData->GetStat(eStat::SessionCount));
}

static void LogLine(std::string_view format, const auto&... arguments)
{
    Log::Info("[BundleSaved] " + Formatted(format, {arguments...}));
}

int SavedBundle::ShowSecondsLeft() const
{
    const int64_t minutes = IsStarter() ? Settings().starterDuration_min : Settings().showDuration_min;
    return SecondsUntil(ShowTime_Unix + minutes * 60);
}

int SavedBundle::WaitSecondsLeft() const
{
    return SecondsUntil(WaitTime_Unix);
}

int SavedBundle::RefreshSecondsLeft() const
{
    return SecondsUntil(Refresh_Unix);
}

void SavedBundle::Activate(bool setRefreshStamp)
{
    ShowTime_Unix = Stored(Now());
    SetWaitTime();
    LogLine("Activate({0})", setRefreshStamp);
    LogLine("CURRENT ShowTime_Unix({0}) ShowSecondsLeft({1})  ", ShowTime_Unix, ShowSecondsLeft());
    LogLine("CURRENT WaitTime_Unix({0}) WaitSecondsLeft({1})", WaitTime_Unix, WaitSecondsLeft());
    LogLine("CURRENT Refresh_Unix({0}) RefreshSecondsLeft({1})", Refresh_Unix, RefreshSecondsLeft());
    if (setRefreshStamp)
        SetRefreshStamp();
    State = eBundleState::Active;
    IsPopped = false;
}

void SavedBundle::SetWaitTime()
{
    const int64_t hours = IsStarter() ? Settings().starterFrequency_h : Settings().showFrequency_h;
    WaitTime_Unix = Stored(Now() + hours * 3600);
}

void SavedBundle::SetRefreshStamp()
{
    Found_On_Session = CurrentSession();
    DateTime refresh = GameCode::Game->GetTimeNoCheatUTC().Date().AddSeconds(RefreshHour * 3600);
    if (refresh.UnixSeconds() < Now())
        refresh = refresh.AddDays(1);
    Refresh_Unix = Stored(refresh.UnixSeconds());
    LogLine("SETTING NEW REFRESH STAMP({0})", Refresh_Unix);
}

void SavedBundle::KillSelf()
{
    State = eBundleState::Inactive;
    Id = -1;
}

BundleTracker& SavedBundle::GetTracker(eStoreItemSubtype bundle)
{
    const auto found
        = std::ranges::find_if(TrackList, [&](const Ref<BundleTracker>& tracker) { return tracker->Type == bundle; });
    if (found != TrackList.end())
        return **found;
    TrackList.push_back(New<BundleTracker>());
    TrackList.back()->Type = bundle;
    return *TrackList.back();
}

int SavedBundle::GetCurrentPurchaseCount()
{
    return GetTracker(eStoreItemSubtype(Id)).PurchaseCount;
}

bool SavedBundle::IncPurchaseCount(eStoreItemSubtype bundle)
{
    BundleTracker& tracker = GetTracker(bundle);
    return ++tracker.PurchaseCount >= tracker.PurchaseCountMax;
}

void SavedBundle::DumpCurrentState() const
{
    LogLine("IsStarter({0})", IsStarter());
    LogLine("State({0})", State);
    LogLine("ShowSecondsLeft({0})", ShowSecondsLeft());
    LogLine("WaitSecondsLeft({0})", WaitSecondsLeft());
    LogLine("RefreshSecondsLeft({0})", RefreshSecondsLeft());
    LogLine("ShowTime_Unix({0})", ShowTime_Unix);
    LogLine("WaitTime_Unix({0})", WaitTime_Unix);
    LogLine("Refresh_Unix({0})", Refresh_Unix);
    LogLine("FirstPanelIndex({0})", FirstPanelIndex);
    LogLine("SecondPanelIndex({0})", SecondPanelIndex);
    LogLine("ThirdPanelIndex({0})", ThirdPanelIndex);
    LogLine("BoughtFirstThisShowing({0})", BoughtFirstThisShowing);
    LogLine("BoughtSecondThisShowing({0})", BoughtSecondThisShowing);
    LogLine("BoughtThirdThisShowing({0})", BoughtThirdThisShowing);
    LogLine("Found_On_Session({0}) CurrentSessionStat({1})", Found_On_Session, CurrentSession());
}

std::string SavedBundle::ToString() const
{
    return fmt::format("{} ({})", EnumName(eStoreItemSubtype(Id)), EnumName(State));
}
