#include "Frame/GamePlatform_Google.h"
#include "Online/Services/ZintSOCIAL.h"
#include "Phone/GamesService.h"
#include "Phone/Notifications.h"
#include "Phone/System.h"
#include "Phone/TrustedClock.h"
#include "Types/Json.h"

constexpr const char* NotificationIcon = "applications-games";

void GamePlatform_Google::Init()
{
    StartServices([this] { LoginTime = GetTimeNoCheat(); });
}

std::string GamePlatform_Google::GetSaveFolder()
{
    return System::DataFolder().string();
}

// The service works on one request after the other. Each carries its own bytes and callback, so that none can take over
// those of another.
void GamePlatform_Google::Cloud_Save(Bytes data)
{
    if (!ZintSOCIAL::IsLoggedIn()) {
        Log::Info("[GOOGLE] Can't save to cloud. Player is not authenticated");
        return;
    }
    if (data.empty()) {
        Log::Error("[GOOGLE] Nothing to save: the copy stays as it is");
        return;
    }
    Log::Info("[GOOGLE] Saving to cloud");
    CloudState = eGoogleCloudState::Saving;
    OpenSavedGame([&](const std::string& metadata) {
        Log::Info("[GOOGLE] Saving to " + metadata);
        Commit(std::move(data));
    });
}

void GamePlatform_Google::Cloud_Load(std::function<void(std::optional<Bytes>)> callback)
{
    if (!ZintSOCIAL::IsLoggedIn()) {
        Log::Info("[GOOGLE] Can't load from cloud. Player is not authenticated");
        return;
    }
    Log::Info("[GOOGLE] Loading from cloud");
    CloudState = eGoogleCloudState::Loading;
    OpenSavedGame([&](const std::string&) {
        Log::Info("[GOOGLE] Reading binary data from save file...");
        ReadBinaryData(std::move(callback));
    });
}

void GamePlatform_Google::OpenSavedGame(const std::function<void(const std::string&)>& opened)
{
    GamesService::OpenedGame game;
    try {
        if (!Social() || !Social()->HasSavedGames())
            return Log::Error("[GOOGLE] GooglePlatform.Social.SavedGame Null");
        game = GamesService::OpenSavedGame(Cloud_GetFileName());
    } catch (const std::exception& error) {
        return Log::Error(fmt::format("[GOOGLE] Error opening file: '{} | Exception: {}", Cloud_GetFileName(), error.what()));
    }
    if (game.Status != GamesService::RequestStatus::Success)
        return Log::Error("[GOOGLE] Error opening game file. Status: " + EnumName(game.Status));
    try {
        opened(game.Metadata);
    } catch (const std::exception& error) {
        Log::Error(fmt::format("[GOOGLE] Error in OnSavedGameOpened: {}", error.what()));
    }
}

std::function<void()> GamePlatform_Google::BeginRequest()
{
    ++unansweredRequests;
    return [self = Ref<GamePlatform_Google>(this)] {
        if (self && --self->unansweredRequests == 0)
            self->CloudState = eGoogleCloudState::Idle;
    };
}

void GamePlatform_Google::Commit(Bytes data)
{
    const DateTime now = GetTimeNoCheat();
    GamesService::SavedGame game{
        .Exists = true,
        .Content = std::move(data),
        .PlayedSeconds = (now - LoginTime).TotalSeconds(),
        .Description = "Saved Game at " + now.Text(),
    };
    GamesService::StoreSavedGame(Cloud_GetFileName(), std::move(game), [end = BeginRequest()](bool isStored) {
        Log::Info(isStored ? "[GOOGLE] Success writing save file" : "[GOOGLE] Failed writing save file");
        end();
    });
}

void GamePlatform_Google::ReadBinaryData(std::function<void(std::optional<Bytes>)> callback)
{
    const auto answered = [callback = std::move(callback), end = BeginRequest()](bool isRead, GamesService::SavedGame game) {
        if (isRead)
            Log::Info("[GOOGLE] Success loading game from cloud");
        else
            Log::Error("[GOOGLE] Error reading game. Status: " + EnumName(GamesService::RequestStatus::InternalError));
        if (callback)
            Guarded([&] { callback(isRead && game.Exists ? std::optional(std::move(game.Content)) : std::nullopt); });
        end();
    };
    GamesService::LoadSavedGame(Cloud_GetFileName(), answered);
}

const GamesService::Client* GamePlatform_Google::Social()
{
    return GamesService::ActiveClient();
}

int GamePlatform_Google::ColotToInt(Color color)
{
    const auto byte = [](float share) { return Round(std::clamp(share, 0.f, 1.f) * 255); };
    return byte(color.r) << 16 | byte(color.g) << 8 | byte(color.b);
}

std::string GamePlatform_Google::GetNotifCallbackJson(int type)
{
    return Json::WriteText(LocalNotifCallback{.notifType = type});
}

bool GamePlatform_Google::Notif_IsSupported()
{
    return Notifications::IsSupported();
}

void GamePlatform_Google::Notif_Clear()
{
    Notifications::CancelAll();
}

void GamePlatform_Google::Notif_Cancel(int id)
{
    Notifications::Cancel(id);
}

void GamePlatform_Google::Notif_Schedule(int id, float delay, const std::string& title, const std::string& message)
{
    Notifications::Schedule(
        id, delay, title, message, {.Icon = NotificationIcon, .HasSound = true, .CallbackData = GetNotifCallbackJson(id)});
}

void GamePlatform_Google::Notif_ClearReceived()
{
    Notifications::ClearShown();
}

DateTime GamePlatform_Google::GetTimeNoCheat()
{
    return {TrustedClock::LocalTicks()};
}

DateTime GamePlatform_Google::GetTimeNoCheatUTC()
{
    return {TrustedClock::UtcTicks()};
}
