#include "Frame/GamePlatform_Google.h"
#include "Online/Services/ZintSOCIAL.h"
#include "Phone/GamesService.h"
#include "Phone/Notifications.h"
#include "Phone/System.h"
#include "Phone/TrustedClock.h"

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
    const DateTime now = GetTimeNoCheat();
    GamesService::SavedGame game{
        .Exists = true,
        .Content = std::move(data),
        .PlayedSeconds = (now - LoginTime).TotalSeconds(),
        .Description = "Saved Game at " + now.Text(),
    };
    GamesService::StoreSavedGame(Cloud_GetFileName(), std::move(game),
        [](bool isStored) { Log::Info(isStored ? "[GOOGLE] Success writing save file" : "[GOOGLE] Failed writing save file"); });
}

void GamePlatform_Google::Cloud_Load(std::function<void(std::optional<Bytes>)> callback)
{
    if (!ZintSOCIAL::IsLoggedIn()) {
        Log::Info("[GOOGLE] Can't load from cloud. Player is not authenticated");
        return;
    }
    Log::Info("[GOOGLE] Loading from cloud");
    GamesService::LoadSavedGame(Cloud_GetFileName(), [callback = std::move(callback)](bool isRead, GamesService::SavedGame game) {
        if (isRead)
            Log::Info("[GOOGLE] Success loading game from cloud");
        else
            Log::Error("[GOOGLE] Error reading game. Status: InternalError");
        if (callback)
            callback(isRead && game.Exists ? std::optional(std::move(game.Content)) : std::nullopt);
    });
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
    Notifications::Schedule(id, delay, title, message);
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
