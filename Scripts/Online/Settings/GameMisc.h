#pragma once
#include "Data/Enums.h"
#include "Core/Vec.h"
#include "Frame/ZintObject.h"

enum class eAdLocations : int { AfterMinibossChest, AfterBossChest, AfterWelcomeBack, AfterMastery, AfterFrenzy, Count };

// Seconds.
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
    List<float> AdChestTimes_v2{120, 240}; // seconds, by eAdChest
    int DRInterval = 86400;                // seconds between daily rewards
    bool GameOverAds = true;
    Ref<GameplaySettings> Gameplay = New<GameplaySettings>();
    Vec2 PickupSpawnTimeRange{180, 360}; // seconds
};
