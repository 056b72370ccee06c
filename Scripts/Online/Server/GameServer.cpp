/*
 * Fetches the game's settings and the server's time, and works out from both which sale, developer
 * notes and event are active. Initialize settles the server's address and starts the downloads.
 * DownloadSettingsCR then fetches the settings, decodes them, asks for the time, and replaces
 * Settings near its end. If the settings cannot be fetched or read, the old ones stay; if only the
 * time is missing, the new ones are still taken.
 */
#include "Online/Server/GameServer.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Online/Server/ServerRequests.h"
#include "Online/Server/StandInServer.h"
#include "Online/Settings/ServerDate.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Save/Records/SavedData.h"
#include "Types/Json.h"
#include "Util/ZintStringExtensions.h"
#include "Util/ZintUtils.Text.h"

using namespace ServerRequests;

constexpr int DownloadRetries = 5;
constexpr float RetryWait = 1; // seconds of game time

void GameServer::Initialize(SavedData& data, bool isNewPlayer)
{
    std::string& address = GameCode::BuildSettings().SettingsServerBaseURL;
    // The reference leads into the build settings, so the override and the trimming last, and
    // PlayerServerURL builds on the same field. The script paths begin with a slash, so "host//"
    // has to become "host" here.
    address = AddressOverride.value_or(address);
    while (address.ends_with('/'))
        address.pop_back();
    // Has to happen before the downloads below start, because their URLs then name no host.
    if (address.empty())
        StandInServer::PlugIn();

    ZintUtils::SessionStartTime = Clock::RealTime();
    CurrentEvent = New<TimedEvent>();
    CurrentSale = New<TimedSale>();
    Settings = New<ZintServerSettings>();
    GameCode::Run(DownloadSettingsCR());
    GameCode::Run(OnPlayerLoginCR(&data, isNewPlayer));
}

void GameServer::Tick(float dt)
{
    LBRefreshTimer = std::max(LBRefreshTimer - dt, 0.f);
}

std::string GameServer::GetTableName(const std::string& tablePrefix)
{
    std::string platform;
    // Called only for the platform's name; what it returns is dropped. In a debug build "PLAYER"
    // gives "PLAYER_DEV" on each platform.
    LBGetTableName(platform);
    return tablePrefix + "_" + (GameCode::BuildSettings().IsDebug ? "DEV" : platform);
}

Routine GameServer::DownloadFileCR(std::string url, int currentTries, int totalTries, float waitBetweenPings,
    std::function<void(std::optional<std::string>)> setValue)
{
    // Counts both ends: from 0 to 5 that is six requests. setValue is called once in either case,
    // with the body or with nullopt.
    for (; currentTries <= totalTries; ++currentTries) {
        const WebRequest request = WebRequest::Get(url);
        co_await Answered(request);
        if (request.Error().empty()) {
            setValue(request.Body());
            co_return;
        }
        Log::Info(fmt::format("[Server] ERROR: failed to download from {0}. Waiting {1} seconds to try again. Error: {2}", url,
            waitBetweenPings, request.Error()));
        co_await GameCode::Wait(waitBetweenPings);
    }
    setValue(std::nullopt);
    Log::Error("Exceeded maximum number of tries to download the data from the server. " + url);
}

// Downloads a text. It is empty if that fails.
static Routine Download(std::string url, std::string& text)
{
    // The body goes into the caller's variable, which must live until the routine ends;
    // DownloadSettingsCR keeps it in its own frame and awaits. To the caller an empty body looks
    // like a failure.
    return GameServer::DownloadFileCR(std::move(url), 0, DownloadRetries, RetryWait,
        [&text](std::optional<std::string> body) { text = std::move(body).value_or(""); });
}

static Ref<ZintServerSettings> ReadSettings(std::string_view scrambled)
{
    std::string json;
    try {
        if (scrambled.size() > Json::LongestText) // checked here, because unscrambling takes time, too
            throw GameError("the text is too long");
        json = ZintUtils::XORString(scrambled, ZintUtils::SharedXORKey);
        return Trimmed(json) == "null" ? nullptr : ZintServerSettings::Read(json);
    } catch (const std::exception& error) {
        Log::Error(fmt::format("[Server] Exiting download routine. JSON Validation failed ERROR ({0}). DATA ({1}): ",
            ForTheLog(error.what()), ForTheLog(json)));
        return nullptr;
    }
}

Routine GameServer::DownloadSettingsCR()
{
    const std::string url = GameCode::BuildSettings().DownloadURL();
    std::string file;
    co_await Download(url, file);
    if (file.empty()) {
        Log::Info("[Server] ERROR Failed to download game settings: " + url);
        co_return;
    }
    Log::Info("[Server] SUCCESS Downloaded game settings");
    const Ref<ZintServerSettings> settings = ReadSettings(file);
    if (!settings)
        co_return;
    // Comes before TakeServerTime, which reads the notes of the current platform.
    settings->PickPlatform(GameCode::Platform->Type());

    std::string time;
    co_await Download(GameCode::BuildSettings().GetTimeURL(), time);
    TakeServerTime(time, *settings);

    if (settings->StoreItems.empty())
        settings->SetDefaultStoreItems();
    Settings = settings;
    Log::Info("[DEBUG] HandleServerSettings");
    GameCode::Game->HandleServerSettings();
}

void GameServer::TakeServerTime(const std::string& text, const ZintServerSettings& settings)
{
    IsConnected = false;
    if (text.empty())
        return Log::Info("[Server] ERROR Failed to grab time from server");
    Log::Info("[Server] SUCCESS grabbed time from server");
    const std::optional<DateTime> time = ServerDate::Read(text);
    // An unreadable time resets this to the default DateTime, but the sale, notes and event stay
    // as they were.
    CurrentTimeUTC = time.value_or(DateTime());
    if (!time)
        return Log::Info(fmt::format("[Server] ERROR failed to parse time value from server: {}", ForTheLog(text)));
    IsConnected = true;

    Log::Info("[DEBUG] Finding active sales");
    // Uses the parameter, because the Settings member still holds the old ones here.
    CurrentSale = FindActiveItem(settings.StoreSales, CurrentTimeUTC);
    CurrentSale->IsNew = CurrentSale->IsActive();
    // FindActiveItems only appends, so notes of an earlier download would stay.
    ActiveDevNotes.clear();
    Log::Info("[DEBUG] Finding active dev notes");
    FindActiveItems(ActiveDevNotes, settings.CurrentPlatform().DevNotes, CurrentTimeUTC,
        [](const TimedDevNote& note) { return !note.Title.empty() && !note.Message.empty(); });
    Log::Info("[DEBUG] Finding active events");
    CurrentEvent = FindActiveItem(settings.SpecialEvents, CurrentTimeUTC, IsPlayable);
}
