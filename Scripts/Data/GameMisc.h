#pragma once
#include "Core/Vec.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

enum class eAdLocations : int { AfterMinibossChest, AfterBossChest, AfterWelcomeBack, AfterMastery, AfterFrenzy, Count };
enum class eInterstitial : int { AfterMinibossChest, AfterStageClear, AfterKO, AfterMastery, Count };

// Where a rewarded advertisement may be offered.
struct GameAdSettings : ZintObject {
    List<eAdLocations> EnabledLocations{eAdLocations::AfterBossChest, eAdLocations::AfterMinibossChest, eAdLocations::AfterFrenzy,
        eAdLocations::AfterMastery, eAdLocations::AfterWelcomeBack};
    List<eAdLocations> TicksInterstitials{
        eAdLocations::AfterMinibossChest, eAdLocations::AfterBossChest, eAdLocations::AfterFrenzy};
    int InterstitialTicker = 2;

    void tickInterstitials();
    void resetTicker() { ticker = InterstitialTicker; }

private:
    int ticker = 2;
};

// In the settings file, but not used any more.
struct GameInterstitials : ZintObject {
    bool IsEnabled = false;
    float PresentationMinWait = 60;
    List<eInterstitial> EnabledList;
    MARKED(DisplayAttribute{.DisplayFlags = eDisplay::EnumList, .MetaType = "eInterstitial"}) List<int> Trackers{16, 8, 16, 8};
};

// In the settings file, but not used any more.
struct AdChestTime : ZintObject {
    eAdChest Type = eAdChest::Normal;
    Vec2 TimeBaseRange;
    Vec2 TimeGrowthRange;
    int MaxTicks = 0;
    float WaitTime = 0;

    AdChestTime() = default;
    AdChestTime(eAdChest type, Vec2 base, Vec2 growth, int maxTicks)
        : Type(type)
        , TimeBaseRange(base)
        , TimeGrowthRange(growth)
        , MaxTicks(maxTicks)
        , WaitTime(3600)
    {
    }
};

// All times are seconds.
struct PushNotifSettings : ZintObject {
    float WeMissYouTime = 86400;
    float EventEndingTime = 3600;
    float WeMissYouTime_2 = 259200;
    float WeMissYouTime_3 = 432000;
    float EventMissYouTime = 172800;
};

// How fast the enemies grow with their level.
struct GameplaySettings : ZintObject {
    float MAGIC_1 = 250;
    float MAGIC_2 = 55;
    float MAGIC_3 = 5;
    float MAGIC_4 = 20;
};

// Miscellaneous tuning: these defaults, until the downloaded settings replace them.
struct GameMisc : ZintObject {
    Ref<PushNotifSettings> PushNotifs = New<PushNotifSettings>();
    int RateUsWelcomeBack = 4;
    bool CanDownloadData = false;
    bool CanUploadData = false;
    List<Ref<AdChestTime>> AdChestTimes{New<AdChestTime>(eAdChest::Normal, Vec2{180, 330}, Vec2{115, 145}, 8),
        New<AdChestTime>(eAdChest::Super, Vec2{510, 666}, Vec2{120, 210}, 4)};
    List<float> AdChestTimes_v2{120, 240}; // seconds, by eAdChest
    int DRInterval = 86400;                // seconds between daily rewards
    Ref<GameInterstitials> Interstitials = New<GameInterstitials>();
    bool GameOverAds = true;
    NOT_FROM_FILE Ref<GameAdSettings> GameAds = New<GameAdSettings>();
    Ref<GameplaySettings> Gameplay = New<GameplaySettings>();
    Vec2 PickupSpawnTimeRange{180, 360}; // seconds
};
