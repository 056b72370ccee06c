#pragma once
#include "Data/GameMisc.h"
#include "Frame/IPlatform.h"
#include "Online/Services/GamePushNotifs.h"
#include "Online/Settings/FeaturedSidekickSettings.h"
#include "Online/Settings/GamePromoDef.h"
#include "Online/Settings/ServerBundleSettings.h"
#include "Save/Records/SavedInternalAd.h"

enum class ReviveType : int { None, AdWatch, ReviveScroll, Gems };

// What the first, the second and every later revive of a chain cost.
struct ReviveTypeOrder : ZintObject {
    ReviveType firstRevive = ReviveType::AdWatch;
    ReviveType secondRevive = ReviveType::AdWatch;
    ReviveType thirdRevivePlus = ReviveType::AdWatch;
};

struct ReviveConfig : ZintObject {
    Ref<ReviveTypeOrder> bossMiniBossFrenzy = New<ReviveTypeOrder>();
    Ref<ReviveTypeOrder> normal = New<ReviveTypeOrder>();
};

// The game's own advertisement, and the limit for advertisements after the welcome-back screen.
struct ZintAdSettings : ZintObject {
    int ShowTime = 0;
    int WaitTime = 0;
    int KillCount = 0;
    int FirstWaitTime = 0;
    eInteralAdType Type = eInteralAdType::None;
    std::string StartTime;
    std::string EndTime;
    eTimeFlags Recurrence = eTimeFlags::None;
    int ShowCountMax = 3;
    int RewardAmount = 20; // gems
    int welcomeBackAdsLimit = 10;
    int welcomeBackAdsRefreshHours = 24;
    NOT_FROM_FILE TimeSpan RemainingTime;

    double RealTicks() const; // seconds left now
    bool IsActive() const { return RealTicks() > 0; }
};

// Changes an item of the catalogue: its first reward, its ribbon.
struct StoreItemOverride : ZintObject {
    eStoreItemSubtype Type{};
    bool UseRewardValue = false;
    bool UseFlag = false;
    int RewardValue = 0;
    eStoreItemFlag Flag = eStoreItemFlag::Nothing;

    std::string ToString() const { return fmt::format("[{}={}]", EnumName(Type), RewardValue); }
};

struct PlatformAdSettings : ZintObject {
    bool welcomeBackAds = false;
    bool GameOverAds = true;
    float bonusGoldMod = 1;
};

struct PlatformSettingsDef : ZintObject {
    eZintPlatform Platform = eZintPlatform::Steam;
    std::string ForceVersion; // older versions ask for an update
    Ref<PlatformAdSettings> Ads = New<PlatformAdSettings>();
    List<ePushNotif> EnabledNotifs;
    List<Ref<TimedDevNote>> DevNotes;

    std::string ToString() const { return std::string(EnumName(Platform)); }
};

// What the studio can change without a new version of the game. The names are the keys of the settings file.
struct ZintServerSettings : ZintObject {
    ZintServerSettings();

    // Reads the clear text of a settings file, and leaves out what this version of the game does not know. No entry of a list is
    // null, and there is at least one platform. Raises an error if the text cannot be read.
    static Ref<ZintServerSettings> Read(std::string_view json);

    std::string CommitMessage;
    Ref<ReviveConfig> Revive = New<ReviveConfig>();
    Ref<GameMisc> Misc = New<GameMisc>();
    Ref<ServerBundleSettings> StoreBundles = New<ServerBundleSettings>();
    Ref<ZintAdSettings> InternalAdsSettings = New<ZintAdSettings>();
    Ref<FeaturedSidekickSettings> FeaturedPetSettings = New<FeaturedSidekickSettings>();
    List<Ref<TimedSale>> StoreSales;
    MARKED(DisplayAttribute{.DisplayFlags = eDisplay::Arrows}) List<eStoreItemSubtype> StoreItems;
    List<Ref<StoreItemOverride>> StoreOverrides;
    List<Ref<TimedEvent>> SpecialEvents;
    List<Ref<PlatformSettingsDef>> Platforms;
    Ref<GamePromoDef> GamePromo = New<GamePromoDef>();
    std::string TimeStamp;
    NOT_FROM_FILE int CurrentPlatformIndex = 0;

    PlatformSettingsDef& CurrentPlatform() const { return *Platforms[size_t(CurrentPlatformIndex)]; }
    PlatformAdSettings& Ads() const { return *CurrentPlatform().Ads; }
    void PickPlatform(eZintPlatform platform); // a platform without an entry gets the first one
    Ref<StoreItemOverride> GetOverride(eStoreItemSubtype itemType) const;
    void SetDefaultStoreItems();
};
