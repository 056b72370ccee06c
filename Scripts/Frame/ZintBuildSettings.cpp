#include "Frame/ZintBuildSettings.h"
#include "Frame/GameEngine.h"
#include "Frame/ZintResources.h"
#include "Phone/System.h"

#include <random>

// Returns a GUID of version 4: random, except for the bits that mark the version.
static std::string NewGuid()
{
    std::random_device device; // not the game's random numbers: a download would change the game that a seed gives
    std::uniform_int_distribution<uint64_t> bits;
    uint64_t high = bits(device), low = bits(device);
    high = (high & ~0xF000ull) | 0x4000;
    low = (low & ~(3ull << 62)) | (2ull << 62);
    return fmt::format(
        "{:08x}-{:04x}-{:04x}-{:04x}-{:012x}", high >> 32, high >> 16 & 0xFFFF, high & 0xFFFF, low >> 48, low & 0xFFFFFFFFFFFF);
}

std::string ZintBuildSettings::DownloadURL() const
{
    return fmt::format("{}/{}?c={}", SettingsFolderURL(), SettingsLocalPath(), NewGuid());
}

Ref<ZintBuildSettings> ZintBuildSettings::Load()
{
    const Ref<Bundle> bundle = Bundle::Load(ZintResources::GetBundlePath("shared"));
    if (const auto settings = Cast<ZintBuildSettings>(bundle ? bundle->LoadAsset(FILENAME) : nullptr))
        return settings;
    const Ref<ZintBuildSettings> settings = New<ZintBuildSettings>();
    settings->LoadValues();
    return settings;
}

std::string ZintBuildSettings::BuildSettingsPath()
{
    return (System::DataFolder() / "Resources" / FILENAME).string() + ".json";
}

static void Fill(std::string& field, const std::string& value)
{
    if (field.empty())
        field = value;
}

void ZintBuildSettings::LoadValues()
{
    Fill(GameName, "New Game");
    Fill(GameVersion, "1.0.0");
    Fill(IconPath, (System::DataFolder() / "Art/Icons/icon_1024").string());
    Fill(IOS_Identifier, "com.zintworks.IDENTIFIER");
    Fill(Android_Identifier, "com.zintworks.IDENTIFIER");
    Fill(Android_KeyAliasName, Android_DefaultKeyAliasName);
    if (Android_MinimumAPILevel <= 0)
        Android_MinimumAPILevel = 16;
}

ZintBuildSettings& GameCode::BuildSettings()
{
    return *GameEngine::Instance->BuildSettings;
}
