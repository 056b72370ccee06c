/*
 * Gives the game its fixed numbers as inline constexpr values, so the files that include this
 * share one definition and can use the numbers in constant tables, as the attack table does with
 * AttackPushback. Some values depend on others or stand in where a table leaves one out; the
 * comments below say which, so that they are changed together.
 */
#pragma once
#include "Core/Vec.h"
#include "Data/Enums.h"
#include "Util/int2d.h"

// Tuning numbers that several parts of the game share. Times are seconds, distances are world units.
namespace GameParams {

// The fighter and the autopilot
inline constexpr float IdleWaitTime = 0.25f;
inline constexpr float PlayerInvincibleTime = 0.8f;
inline constexpr float FlickerTimeSmall = 0.075f;
inline constexpr float FlickerTimeBig = 5;
inline constexpr float AutoAttackRate = 0;
inline constexpr float AutoIdleTime = 0.85f;
inline constexpr float KOChanceMul = 0.8f;
inline constexpr float PlayerMinAttackDistance = 32;
inline constexpr float PlayerMinNoticeDistance = 166.6f;
inline constexpr float PlayerAttackSpeedIdle = 1.5f;
// 2.5 against 1.5 when idle makes manual attacks about 1.67 times as fast.
inline constexpr float PlayerAttackSpeedManual = 2.5f;
inline constexpr float PlayerAttackThrust = 1.666f;
// The attack table shares this push between its ordinary moves and CandyCaneBat; its special
// attacks have 0.
inline constexpr float AttackPushback = 2.499f;
inline constexpr float PlayerHPRegenAfterWave = 0.3f;
inline constexpr float ReviveInvincibility = 2;

// Screens
inline constexpr float AutoTapTime_Map = 16;
inline constexpr float AutoTapTime_GameOver = 11;
inline constexpr float AutoTapTime_StageClear = 8;
inline constexpr float AutoTapTime_Rewards = 4;
inline constexpr int CloseButtonSize = 16;
inline constexpr float LoadingFadeOutDuration = 0.25f;
inline constexpr float LoadingFadeInDuration = 0.4f;
inline constexpr float LoadingStayDuration = 1;
inline constexpr float UnlockContinueWait = 1;
inline constexpr float TipTapDelay = 1;

// Enemies
inline constexpr float EnemyDeathTime = 1;
inline constexpr float EnemyGetUpSpeed = 2;
inline constexpr float EnemyGetUpTime = 0.175f;
inline constexpr float EnemySpeedMulFast = 6.66f;
inline constexpr float EnemySpeedMulBase = 3.5f;
inline constexpr float EnemyInvincibleTime = 0.2f;
// Negative is down, so a positive y in a knockout force such as KOForceInitial throws upwards.
inline constexpr float Gravity = -660.6f;

// Waves, spawning and the subway
inline constexpr int FrenzyWaveClearRequired = 14;
inline constexpr int FrenzyTriesCount = 3;
inline constexpr float CivilianSpawnChance = 0.4f;
inline constexpr int SpawnLevelVariance = 1;
inline constexpr float SpawnZoneRange = 0.2f;
inline constexpr int TrainDepartTime = 30;
inline constexpr float TrainDoorOpenDuration = 0.5f;
inline constexpr float SubwaySpawnLevelMul = 0.75f;

// The camera
inline constexpr float CameraFarClip = 1;
// Has to stay below CameraFarClip, since a camera draws what lies between the two distances.
inline constexpr float CameraNearClip = 0.5f;
inline constexpr float CameraLocalZ = -1;

// Abilities and projectiles
inline constexpr float FireburstLifetime = 1.666f;
inline constexpr float FireballLifetime = 4;
// At a steady 225 units a second, a fireball covers 900 units in the 4 seconds of
// FireballLifetime.
inline constexpr float FireballSpeed = 225;
inline constexpr float SpiderballSpeed = 150;
inline constexpr float CloneLifetime = 4;
// Over the 4 seconds of CloneLifetime this comes to about 507 units.
inline constexpr float CloneSpeed = 126.66f;
inline constexpr float DivoChance = 0.05f;
inline constexpr float VampireHealPercent = 0.25f;

// Pickups and secrets
inline constexpr float BasketBallSpawnChance = 0.3f;
inline constexpr float BasketBallAboboChance = 0.2f;
inline constexpr float PupSecretChance = 0.05f;
inline constexpr float PizzaHealPercent = 0.35f;
// PICKUP_BUY_MAX purchases of 150 uses make 10 * 150 = 1500, which is PICKUP_USES_MAX. Keep the
// three in step.
inline constexpr int PICKUP_BUY_USES = 150;
inline constexpr int PICKUP_LEVEL_USES = 15;
inline constexpr int PICKUP_BUY_PRICE = 10;
inline constexpr int PICKUP_BUY_MAX = 10;
inline constexpr int PICKUP_USES_MAX = 1500;
inline constexpr int MAX_PICKUPS_ALLOWED_AT_ONCE = 1;
inline constexpr bool PICKUPS_ENABLED = true;

// Economy, progress while away, daily rewards
inline constexpr float OfflineSimulateWaitThreshold = 120;
inline constexpr float OfflineSimRate = 0.2f;
inline constexpr int MaxGoldUpgradeCount = 15;
inline constexpr int MaxGoldOfflineUpgradeCount = 15;
inline constexpr int DRCount = 3;
// 1800 seconds are 30 minutes.
inline constexpr float OfflineForcedChestWait = 1800;
// 432000 / 86400 gives 5 days, the same time as the default of PushNotifSettings::WeMissYouTime_3.
inline constexpr float OfflineWeMissYouRewardTime = 432000;
inline constexpr int OfflineWeMissYouRewardAmount = 20;
inline constexpr int TokensPerJadeUpgrade = 1000;

// The tutorial
inline constexpr int TutorialBossGearId = 2002;
inline constexpr int TutorialBossGearPerkId = 21;
inline constexpr eScroll TUT_SCROLL = eScroll::AbCooldown;

// A list with fewer than six numbers would still compile, and the layers left out would silently
// get 0.
inline constexpr std::array<float, 6> ParalaxSpeeds{-12, 0, 0, 50, 110, 110}; // of each layer of a street
inline constexpr std::array<int, 3> StartingGears{1, 1001, 2001};
inline constexpr std::array<int, 3> StartingQuests{1, 2, 3};
inline constexpr Vec2 EnemyKOTime{0.1f, 0.8f};
inline constexpr Vec2 EnemyIdleTime{0.2666f, 0.7666f};
// InitAttackData gives this to each attack whose own force is zero, so changing it changes all the
// attacks that use Default in their row.
inline constexpr Vec2 KOForceInitial{95, 90};
inline constexpr float MasteryDuration = 15;
inline constexpr int2d EnemySortRange{-16, -8};

// Our own pages, opened in the browser. We have no site yet, and an address in ".example" never exists. OpenLink shows the
// section of the help that has the page's name instead.
inline constexpr const char* WebSite = "https://velvetquarter.example/";
inline constexpr const char* StoreLink = "https://velvetquarter.example/rate";
// Takes its value from WebSite and so has to be declared after it.
inline constexpr const char* CrossPromoLink = WebSite;
inline constexpr const char* SupportLink = "https://velvetquarter.example/support";
inline constexpr const char* TermsLink = "https://velvetquarter.example/terms";
inline constexpr const char* PrivacyLink = "https://velvetquarter.example/privacy";

}
