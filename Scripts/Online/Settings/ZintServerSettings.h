#pragma once
#include "Frame/ZintObject.h"
#include "Online/Settings/GameMisc.h"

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

// The game's own advertisements.
struct ZintAdSettings : ZintObject {
    int welcomeBackAdsRefreshHours = 24;
    int welcomeBackAdsLimit = 10;
};

// Where a rewarded advertisement may be offered.
struct GameAdSettings : ZintObject {
    List<eAdLocations> EnabledLocations{eAdLocations::AfterBossChest, eAdLocations::AfterMinibossChest, eAdLocations::AfterFrenzy,
        eAdLocations::AfterMastery, eAdLocations::AfterWelcomeBack};
};

struct ServerMiscSettings : ZintObject {
    Ref<GameAdSettings> GameAds = New<GameAdSettings>();
};

// What the studio can change without a new version of the game.
struct ZintServerSettings : ZintObject {
    Ref<ServerMiscSettings> Misc = New<ServerMiscSettings>();
    Ref<ReviveConfig> Revive = New<ReviveConfig>();
    Ref<ZintAdSettings> InternalAdsSettings = New<ZintAdSettings>();
};
