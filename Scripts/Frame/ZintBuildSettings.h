#pragma once
#include "Assets/Asset.h"
#include "Frame/IPlatform.h"

enum class eZintBuildTarget : int { Android, iOS, Windows64, Windows32, Linux, Mac };
enum class eZintBackend : int { Interpreted, Compiled };

// Base of the game's data assets.
class ZintAsset : public Asset { };

// What this build is, and the address of its server.
class ZintBuildSettings : public ZintAsset {
public:
    static constexpr const char* FILENAME = "ZintBuildSettings";
    static constexpr const char* LOGGING_SYMBOL = "ZW_LOGGING";
    static constexpr const char* DEBUG_SYMBOL = "ZW_DEBUG";
    static constexpr const char* ZWS_MENU = "ZintWorks";
    static constexpr const char* Android_DefaultKeyAliasName = "cube";

    std::string GameName;
    std::string GameVersion; // three numbers with points between them
    int BuildVersion = 0;
    bool IsDebug = false; // the server keeps the players of such a build apart from the real ones
    bool IsCheat = false; // shows the developers' buttons, and uses the test settings

    // For the build tools. Signing keys and passwords are no part of this: the tools read them from their environment.
    bool buildAppBundle = false;
    eZintBackend Backend = eZintBackend::Interpreted;
    eZintBuildTarget BuildTarget = eZintBuildTarget::Android;
    eZintPlatform BuildPlatform = eZintPlatform::Steam;
    std::string IconPath;
    std::string IOS_Identifier;
    std::string IOS_AppleTeamId;
    int Android_MinimumAPILevel = 0;
    std::string Android_Identifier;
    std::string Android_KeyAliasName;
    std::string uiScriptPath = "Scripts/UI";
    std::string uiPrefabPath = "Resources/UI";
    std::string jsonDataPath = "Data/JSON/";

    std::string SettingsServerBaseURL;                           // scheme and host, without a slash at the end
    std::string SettingsTestLocalPath = "vqr/Settings_Test.txt"; // names under the server's settings folder
    std::string SettingsLiveLocalPath = "vqr/Settings_Live.txt";

    bool IsServerTestSettings() const { return IsCheat; }
    const std::string& SettingsLocalPath() const { return IsCheat ? SettingsTestLocalPath : SettingsLiveLocalPath; }
    std::string GetDiskSpaceURL() const { return SettingsServerBaseURL + "/scripts/Services.php?action=GetDiskSpace"; }
    std::string GetTimeURL() const { return SettingsServerBaseURL + "/scripts/Services.php?action=GetServerTime"; }
    std::string SettingsFolderURL() const { return SettingsServerBaseURL + "/settings"; }
    std::string SettingsUploadURL() const { return SettingsFolderURL() + "/UploadSettings.php"; }
    std::string DownloadURL() const; // Returns a new address each time, so that no cache answers.

    static Ref<ZintBuildSettings> Load(); // Returns the settings in the bundle, or else the defaults.
    static std::string BuildSettingsPath();
    void LoadValues(); // fills what is empty
};

namespace GameCode {
ZintBuildSettings& BuildSettings();
}
