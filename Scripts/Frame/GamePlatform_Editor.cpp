#include "Frame/GamePlatform_Editor.h"
#include "Core/Base64.h"
#include "Frame/GameEngine.h"
#include "Online/Services/GamePushNotifs.h"
#include "Phone/Preferences.h"
#include "Phone/System.h"

constexpr const char* SaveName = "EditorSave";
constexpr const char* LoginName = "EditorDummyLogin";
constexpr float SignInSeconds = 2;

void GamePlatform_Editor::Init()
{
    StartServices([this] { LoginTime = GetTimeNoCheat(); });
}

std::string GamePlatform_Editor::GetSaveFolder()
{
    const std::filesystem::path folder = System::DataFolder() / "_Save";
    std::error_code failure;
    std::filesystem::create_directories(folder, failure);
    return folder.string();
}

void GamePlatform_Editor::Cloud_Save(Bytes data)
{
    Preferences::SetText(SaveName, Base64::Encode(data));
}

void GamePlatform_Editor::Cloud_Load(std::function<void(std::optional<Bytes>)> callback)
{
    std::optional<Bytes> data;
    if (const std::string text = Preferences::GetText(SaveName); !text.empty())
        Guarded([&] { data = Base64::Decode(text); }); // a damaged text counts as no copy
    callback(std::move(data));
}

void GamePlatform_Editor::Notif_Schedule(int id, float delay, const std::string&, const std::string&)
{
    GameEngine::RunDelayed(delay, [id] { Log::Error("[Editor Push Notification]: " + EnumName(ePushNotif(id - 1))); });
}

DateTime GamePlatform_Editor::GetTimeNoCheatUTC()
{
    return DateTime::FromUnixSeconds(time(nullptr));
}

bool GamePlatform_Editor::IsLoggedIn()
{
    return Preferences::GetInt(LoginName, 1) == 1;
}

void GamePlatform_Editor::SetLoggedIn(bool isLoggedIn)
{
    Preferences::SetInt(LoginName, isLoggedIn);
}

void GamePlatform_Editor::Social_SignIn()
{
    GameEngine::RunDelayed(SignInSeconds, [] { SetLoggedIn(true); });
}
