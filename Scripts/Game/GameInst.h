#pragma once
#include "Assets/Curve.h"
#include "Core/Color.h"
#include "Core/DateTime.h"
#include "Core/Routine.h"
#include "Core/Vec.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"
#include "Frame/eTime.h"

class ActorInst;
class ActorRefs;
class BaseJuice;
class BinaryReader;
class BinaryWriter;
class BossChestRefs;
class BounceJuicePool;
class CurvesAsset;
class DamageText;
class EnemyInst;
class GameAch;
class GameAds;
class GameAudio;
class GameBattle;
class GameCamera;
class GameData;
class GameDebug;
class GameInput;
class GameLOC;
class GameLevel;
class GameMetrics;
class GameObjectPool;
class GamePushNotifs;
class GameQuests;
class GameSecrets;
class GameServer;
class GameSessionStats;
class GameTips;
class GameUI;
class GrenadeRefs;
class InspectClass;
class Material;
class PetInst_Base;
class PetInst_Real;
class PickupRefs;
class PlayerInst;
class ProjectileInst;
class SceneObject;
class SpawnableInst;
class Sprite;
class SpriteRenderer;
class StatusEffectInst;
class TrainRefs;
class Transform;
class UIHudAbilityRefs;
class UILevelComplete;
class UIQuestRefs;
class UIZintImage;
class UIZintLayout;
class UIZintText;
class ZintAnimScript;
class ZintAnimStorage;
class ZintResources;
enum class eAdLocations : int;
enum class eFacing : int;
enum class eDamageFlags : int;
enum class eLeaderboard : int;
enum class ePetState : int;
enum class eRewardSource : int;
enum class eSpawnable : int;
enum class eStatusEffect : int;
enum class eStatusOperator : int;
enum class eStoreItemSubtype : int;
enum class eStoreItemFlag : int;
struct AbilityDef;
struct AttackDef;
struct AttribDef;
struct BundleDefGroup;
struct ChestDef;
struct ChestInst;
struct DamageParams;
struct GearDef;
struct LevelDef;
struct LevelSpawnInfo;
struct MilestoneDef;
struct OfflineSimResult;
struct PetDef;
struct SavedBundle;
struct SavedData;
struct SavedGear;
struct SavedLevel;
struct SavedPet;
struct SavedPickup;
struct SavedQuest;
struct SavedScroll;
struct SavedSpecialEvent;
struct SavedWR;
struct SavedWave;
struct SpawnParams;
struct StoreItemDef;
struct StoreReward;
struct TimeParams;
struct UIGameOverContent;

enum class eGameState : int { Playing, Cutscene };
enum class eEventTeleport : int { None, TeleportIn, TeleportOut };
enum class eDepartState : int { None, Seeking, BeganTick, Ticking, Leaving };
enum class ePendingFlags : int { None = 0, DevNote = 1, AbilityUnlock = 2 };
FLAG_SET(ePendingFlags)
enum class eEnemyDifficulty : int { Normal, Hard, VeryHard, Impossible, Insane, Count };

struct ReviveInfo {
    int currentReviveIndex = 0; // revives since the player last started over, or died in another kind of fight
};

// How a currency is added: IncreaseCurrency(eCurrency::Gold, 9, source, {.UseCap = true}).
struct CurrencyGain {
    bool UpdateUI = true; // false: the HUD shows the money later, when the flying coins arrive
    bool UseCap = false;  // gold stops at GetCurrencyMax
};

// How charges of a weapon are loaded.
struct PickupCharges {
    bool PlayAudio = false;
    bool SpawnText = false;
    bool AddToFront = false; // these charges are spent before those that were loaded earlier
    int UseCount = 0;        // 0 or less: as many as one purchase brings
};

// How a pickup appears on the street.
struct PickupEntrance {
    bool FadeIt = false;
    bool PopIt = false;
};

// People who run towards the fighter and past him.
struct CivilianCrowd {
    int CivCount = 0;
    bool WithZombies = false; // zombies chase some of the civilians
    float MoveSpeed = 1;
    float SpawnOffset = 0;  // distance from the right edge of the view to where they start
    float MoveDelayMin = 0; // seconds between one civilian and the next
    float MoveDelayMax = 0;
};

// The one session: from start-up until the game ends or restarts. It makes and owns everything that lives that long.
// Each theme below has a source file of its own.
class GameInst : public ZintObject {
public:
    GameInst();

    // ---- Life (GameInst.cpp)

    // Builds the session, and stores the three globals as soon as each exists. Returns true for a new player.
    bool Initialize(Ref<GameUI>& ui, Ref<GameData>& datas, Ref<GameServer>& server);
    void TickGame();
    void OnPauseChanged(bool isPaused);
    void OnQuit();
    bool CanSaveOnQuit() const { return !IsMastery && !IsSaveHeld; }
    void GameQuit();
    void SoftReset(); // plays on from the saved level, without loading anything anew

    Ref<ZintResources> Resources;
    Ref<GameData> Datas;
    Ref<GameUI> UI;
    Ref<GameServer> Server;
    Ref<GameLOC> LOC;
    Ref<CurvesAsset> Curves;
    Ref<ZintAnimStorage> EffectStorage;
    Ref<GameAudio> Audio;
    Ref<GameCamera> Camera;
    Ref<GameLevel> Level;
    Ref<GameBattle> Battle;
    Ref<PlayerInst> Player;
    Ref<GameInput> Input;
    Ref<PetInst_Base> Pet; // never null: without a pet it is one that does nothing
    Ref<GameTips> Tips;
    Ref<GameMetrics> Metrics;
    Ref<GameAch> Ach;
    Ref<GamePushNotifs> Notifs;
    Ref<GameSecrets> Secrets;
    Ref<GameQuests> Quests;
    Ref<GameAds> Ads;
    Ref<GameSessionStats> SessionStats;
    Ref<GameDebug> DBG;
    Ref<InspectClass> InspectMe;

    bool HandledFirstUnpause = false;  // the engine reports a resume after each start, which is ignored
    bool SkipOneGameTickFrame = false; // true from a resume until the screens have ticked
    bool WasLoggingIn = true;          // true until the sign-in has answered

    // ---- For developers (Dev/GameInst.Debug.cpp)

    int ReloadCount = 0;
    void Tap(const std::string& targetName); // clicks the named button of the top screen; an empty name goes back
    void OnDrawGizmos();

    // ---- State (GameInst.State.cpp). Cutscenes nest: the session plays on when the last one has ended.

    eGameState State = eGameState::Playing;
    int CutscenePushCount = 0;
    bool IsMastery = false;
    bool IsSubway = false;

    bool SetState(eGameState newState);
    void PushCutscene();
    void PopCutscene();
    bool IsPlaying() const { return State == eGameState::Playing; }
    bool IsCutscene() const { return State == eGameState::Cutscene; }
    bool IsTutorial() const;
    void SetTutorial(bool value);
    void KillActivePickupsAndAbs();
    void Cleanup();
    void KillDummies();
    List<Ref<ActorRefs>> DummyActors; // figures outside of the fight, such as civilians

    // ---- Scenes (Scenes/GameInst.Scenes.cpp). The closing steps run however the body ends: on its last line (isWhole is true),
    // by an error, or because GameCode::Stop has called the scene off.

    using ClosingSteps = std::function<void(bool isWhole)>;
    // Pushes a cutscene, and pops it when the body has ended. After a scene that was cut short or failed, the player also gets
    // back what any scene may take: time, light, HUD, pointer, camera and fighter.
    RoutineHandle RunCutscene(Routine body, ClosingSteps close = {});
    Routine CutsceneCR(Routine body, ClosingSteps close = {}); // the same; ends when the closing steps have run
    RoutineHandle RunScene(Routine body, ClosingSteps close);  // a scene during which the fight goes on
    void EnterLevel(eLevel level); // puts the fighter into a street and plays its music, without a scene

    // ---- Time (GameInst.State.cpp). The frame's times are read once, at its start.

    float FrameTime = 0;
    float FrameTimeUnscaled = 0;
    float FrameDt = 0;
    float FrameDtUnscaled = 0;
    float GameTimeScale = 1;      // speed of play, multiplied with the engine's time scale
    float BattleTimeScale = 1;    // speed of the battle and the enemies, multiplied with that; see HoldBattle
    bool GlobalScaleLock = false; // while true, SetGlobalTimeScale does nothing

    float GetDt(eTime time) const { return time == eTime::Real ? FrameDtUnscaled : FrameDt; }
    float GetGlobalTimeScale() const;
    void SetGlobalTimeScale(float value);
    void InitTimeScales();
    bool IsTimePaused() const { return GetGlobalTimeScale() == 0; }
    bool CanCheckCollisions() const { return GetGlobalTimeScale() > 0; }
    // Returns whether more than minWait seconds have passed since lastTime, and then sets lastTime to now.
    bool CheckLastTime(float minWait, float& lastTime, eTime time) const;

    // The battle stands still while at least one hold is on it, as from a super ability or the game over. Each HoldBattle needs
    // its own ReleaseBattle.
    void HoldBattle();
    void ReleaseBattle();

    // The trusted clock
    DateTime GetTimeNoCheat() const; // local time
    DateTime GetTimeNoCheatUTC() const;
    int64_t GetTimeNoCheatUnix() const;

    // ---- Notices (GameInst.State.cpp)

    ePendingFlags PendingFlags = ePendingFlags::None;
    bool SeenLBTab = false;
    void SetPending(ePendingFlags flag, bool value);
    bool IsPending(ePendingFlags flag) const { return HasAnyFlag(PendingFlags, flag); }
    bool ShouldNotifyLeaderboard() const;
    bool ShouldNotifyAbilities() const;
    bool CanChangeFontMaterial() const;

    // ---- Materials, templates, engine objects (GameInst.State.cpp)

    // Returns the session's own copy of a material, or null if there is none of that name.
    Ref<Material> GetMaterial(const std::string& materialName);
    template <class T>
    Ref<T> SpawnCmp(const std::string& cmpName, Vec3 position) // shows a part of the screens at a place in the world
    {
        return Cast<T>(SpawnCmp(cmpName, position, TypeOf<T>()));
    }
    void TrackEngineObject(const Ref<Object>& target);
    template <class T> Ref<T> FindEngineObjectWithId(int instanceId) const // finds only what TrackEngineObject was given
    {
        const auto found = TrackedEngineObjects.find(instanceId);
        return found == TrackedEngineObjects.end() ? nullptr : Cast<T>(found->second);
    }
    std::unordered_map<std::string, Ref<Material>> LoadedMaterials;
    std::unordered_map<int, Ref<Object>> TrackedEngineObjects;

    Ref<BounceJuicePool> CoinBouncePool;
    Ref<BounceJuicePool> IceChunksPool;
    Ref<BounceJuicePool> ChestBouncePool;
    Ref<GameObjectPool> DamageTextPool_1;
    Ref<GameObjectPool> DamageTextPool_2; // unused

    // ---- Effects in time, ticked by the juice engine (Presentation/Juice/Juice.cpp)

    List<Ref<BaseJuice>> JuiceList;
    List<std::function<Ref<BaseJuice>()>> JuiceForcedFunList; // each is called every frame until it returns an effect

    // ---- Levels and their waves (GameInst.Levels.cpp)

    // Plays on from the saved place, repaired if necessary. With simulate, the player first gets the progress of the time away.
    void StartPlaying(bool simulate);
    void SetLevel(eLevel current, eLevel next, int waveIndex, int overrideFrenzyIndex = -1);
    void GotoLevel(eLevel level);
    void BuildWaves(SavedLevel& levelSave, const LevelDef& levelData, int overrideFrenzyIndex, int startWaveIndex);
    eLevel GetNextLevel(eLevel currentLvl, eSpecialEvent event);
    static bool IsInvalidLevelForStart(eLevel level);
    static bool IsInvalidWavesForStart(const List<Ref<SavedWave>>& waves);
    void CheckLevelUnlock(SavedData& data);
    int GetRequiredWave(eLevel levelType);
    Ref<SavedWave> GetWaveOfType(eWaveType waveType);
    void GetWavesOfType(eWaveType waveType, List<Ref<SavedWave>>& waves);
    int GetBossNameVariant(eEnemy enemyType);
    DESCRIBED void SkipTutorial();
    void OnTutorialFinished();
    eLevel CurrentLevel() const;
    Ref<LevelDef> CurrentLevelData() const;

    // ---- Death and revive (Scenes/GameInst.Death.cpp)

    enum class GameOverType : int { None, Frenzy, Boss, MiniBoss };
    inline static ReviveInfo reviveInfo;
    inline static GameOverType lastGameOver = GameOverType::None;

    void OnPlayerDeath(const Ref<EnemyInst>& killer);
    Routine GameOverCR();
    Routine GameOverUpdateUICR(bool isOnFrenzy, bool skipFrenzy);
    Routine SenseiStrikeCR();
    Routine GetUpFromDeathCR(bool isBoss, bool clickedRevive, bool doExplosiveDamage);
    void CheckForUpgradeReminder();
    Ref<UIGameOverContent> GetReviveOffer(GameOverType death);
    void BlastAroundPlayer();
    void RollBackWaves(); // goes back to the wave after the last boss, miniboss or frenzy

    // ---- The camera's helpers (GameInst.State.cpp)

    void ResetClampPoint(); // lets the camera go back by one view's width from the fighter
    void SmoothCameraFollow(float duration);

    // ---- Effects of the whole screen, and texts over the street (World/GameInst.ScreenEffects.cpp)

    Color GlobalShadowColor{0, 0, 0, 0.5f};
    Color GlobalTint = Color::White();  // the street's colour now; the pet and all shadows follow it
    Color RestingTint = Color::White(); // the colour that the street goes back to after a passing tint
    bool IsTinted() const;

    void ScreenFlash(
        Color toColor, TimeParams tp, float alpha, std::function<void()> onFlashed = {}, std::function<void()> onFinished = {});
    void ScreenFlashWhite(std::function<void()> onFlashed = {}, std::function<void()> onFinished = {});
    Routine FlashWhiteCR(); // ends when the flash is at its brightest
    void SetGlobalColor(Color tint);
    void SmoothSetColor(Color value, float duration);
    void SmoothTintColor(Color mul, float duration, eTime time);
    void RestoreTint(float duration, eTime time); // after SmoothTintColor: goes back to RestingTint
    void Afterglow(Color color, float duration);  // lets the street glow after a flash, unless it has a tint already
    void SmoothTintEnemies(Color mul, float duration, eTime time);
    // Stops time for holdDuration seconds, and covers the street with the transition `id` meanwhile.
    void NegativeFX(float holdDuration, int id, Color c, std::function<void()> onFinished = {});
    void SpawnStageText(eLevel level);
    void SpawnWaveText(int currentWave);
    void SpawnLevelUpText(float x);
    void SpawnPickupText(ePickup pickup);
    void SpawnFightText();
    void SpawnArrow(); // the arrow that points on along the street
    Ref<DamageText> FightJuice;

    // ---- Currencies and rewards (Economy/GameInst.Currencies.cpp). Inside the special event, gold means the event's own gold.

    uint64_t GetCurrency(eCurrency currency) const;
    void SetCurrency(eCurrency currency, uint64_t value);
    void IncreaseCurrency(eCurrency currency, uint64_t amount, eRewardSource source, const CurrencyGain& gain = {});
    void DecreaseCurrency(eCurrency currency, uint64_t amount, bool updateUI = true);
    // Takes the whole amount or nothing; returns whether it did.
    bool TryDecreaseCurrency(eCurrency currency, uint64_t amount, bool updateUI = true);
    bool HasCurrency(eCurrency currency, uint64_t amount) const { return GetCurrency(currency) >= amount; }
    bool CanAffordUpgrade(eGearType gearType);
    uint64_t GetCurrencyMax(eCurrency currency);
    bool IsGoldMaxed();
    uint64_t GetAverageGearCost(float times);    // gold rewards are given in this unit
    uint64_t GetAverageMasteryCost(float times); // rewards of mastery points are given in this unit
    uint64_t GetCurrencyAmount(eReward currency, double units);
    void GiveReward(eReward reward, uint64_t value, int subValue, eRewardSource source);
    void GiveReward(const StoreReward& reward, uint64_t finalValue, eRewardSource source);
    void AwardChest(const ChestInst& chest, eRewardSource source);
    // These return a chest for the screen that shows rewards. They give nothing to the player.
    Ref<ChestInst> BuildRewardsChest(const List<Ref<StoreReward>>& rewards);
    Ref<ChestInst> BuildRewardsChest(const StoreItemDef& item);
    void GiveAndShowGemReward(int rewardAmount, eRewardSource source, const std::string& token, bool immediate);
    void FlyRewardIcon(const Ref<UIZintImage>& image, Ref<Sprite> smallIcon, eReward rewardType, int quantity);
    static bool GetIsCurrencyReward(eReward reward);
    Ref<Transform> GetRewardFlyTarget(eReward reward); // Returns null for rewards whose icon does not fly.

    // ---- Progress while the game was closed (Economy/GameInst.Offline.cpp)

    float GetOfflineTimeMul() const;
    float GetOfflineSecondsPerKill() const;
    Ref<OfflineSimResult> SimulateOffline(float waitThreshold); // also gives the player the progress, but not yet the gold
    Ref<OfflineSimResult> SimulateOffline(
        eLevel simLevel, DateTime suspendTime, bool isEvent, int waveIndex, int wavesCleared, float waitThreshold);
    void PayOfflineGold(); // Pays the gold of LastSuccessfulSim, once: when its screen closes, or with a save before that.
    Ref<OfflineSimResult> LastSuccessfulSim;

    // ---- The player's progress, and the file that keeps it (Save/GameInst.Save.cpp, GameInst.Repair.cpp)

    using Bytes = std::vector<uint8_t>;
    Ref<SavedData> SaveData;
    bool IsSaveHeld = false;          // during a mastery and a teleport: the file keeps the run as it was before
    std::function<void()> BeforeQuit; // completes a scene that is paid for, if the player quits in the midst of it
    bool IsPendingCloudCheck = false; // the cloud check waits until the player has signed in
    // A new player's cloud check is open until it has found nothing or the player has answered its question. As long as it is, no
    // save replaces the cloud's copy, and the next start checks again.
    bool IsCloudCheckOpen = false;

    void SaveGame(bool toCloud); // another thread writes the file; quit and restart wait for it
    void SaveGame(const Ref<SavedData>& data, bool toCloud);
    void EraseSave();
    static std::string GetSavePath(int version); // 1: the old file, 2: the current one, 0: their folder
    static std::string GetLoadPath();
    Ref<SavedData> LoadDataFromDisk(); // Returns a new record if no file can be read.
    void CleanupLegacySaves();
    static std::string LoadSaveDataFromDiskAsString(); // for the support team; empty if there is no file

    // The cloud's copy of the progress. The player is asked before it replaces the progress on this machine.
    void PerformCloudCheck();
    bool LoadDataFromCloud(std::optional<Bytes> cloudBytes); // Returns false if the copy is missing or unusable.
    void LoadCloudPrompt(const Ref<SavedData>& cloudData);
    static Ref<SavedData> LoadDataFromBytes(Bytes& bytes); // reads either version of the file; unscrambles the bytes in place

    // The form of the file
    static void WriteHeader(BinaryWriter& writer, int version);
    // Scrambles plain bytes, and unscrambles scrambled ones: in place, or into a destination of the same length.
    static void BufferCook(std::span<uint8_t> source, int version, std::optional<std::span<uint8_t>> destination = {});
    // Returns whether the buffer begins with the header and goes on after it.
    static bool CompareHeader(std::span<const uint8_t> buffer, std::span<const uint8_t> header);
    static int GetBufferVersion(std::span<const uint8_t> buffer);
    static void EatHeader(Bytes& buffer, int version);
    static void EatHeader(BinaryReader& reader, int version);

    // Brings a loaded record to the current version, and mends values that make no sense with this game's content.
    void PostProcessSaveData(SavedData& data);
    void CloseBrokenEvent(SavedData& data); // the player leaves the event, and gets all that was earned in it
    void ValidateQuestList(List<Ref<SavedQuest>>& quests);
    static bool IsInvalidSavedActionSlot(eActionItem item);

    // ---- Enemies (Combat/Enemies/GameInst.Enemies.cpp; their pieces in EnemyInst.Death.cpp)

    void InitAttribMuls();
    void TickEnemies(float dt, bool tickState);
    void KillEnemy(const Ref<EnemyInst>& enemy); // removes the enemy and its view, without a death
    float GetEnemyAttribValue(eAttrib attrib, float valueBase, float valueGrowth, int atLevel) const;
    float GetEnemyAttribValue(const AttribDef& attrib, int atLevel) const;
    float GetPetAttribValue(const AttribDef& attrib, int level, int powerLevel) const;
    eEnemyDifficulty GetBossDifficulty(eEnemy enemyType, int wavesCleared) const;
    void GibsBlow(
        const List<Ref<SpriteRenderer>>& renderers, float forceMulX, float forceMulY, bool lerpRed); // throws the pieces
    static void GibsMelt(const Ref<BaseJuice>& juice);

    // ---- Damage and status effects (Combat/Actors/GameInst.Damage.cpp)

    List<Ref<StatusEffectInst>> StatusEffects;
    EnumArray<eAttrib, float> PlayerAttribMuls;
    EnumArray<eAttrib, float> EnemyAttribMuls;
    float PlayerATKMul = 1; // raised in the fight against the tutorial's boss
    Vec2 KOForceDefault;    // the force that knocks enemies out; larger in a mastery fight
    float LastKillSlowmoTime = -1;
    float LastKillHitFXTime = 0;
    float LastVampireHealTime = 0;
    void TickStatusEffects(float dt);
    Ref<StatusEffectInst> AddStatusEffect(
        const Ref<ActorInst>& target, eAttrib attrib, float value, float duration, eStatusOperator op, float tickRate);
    Ref<StatusEffectInst> AddStatusEffect(const Ref<ActorInst>& target, eStatusEffect type, float damage, float duration,
        float tickRate, float pushBack, eDamageFlags flags, int sourceId);
    bool HasStatusEffect(const Ref<ActorInst>& target, eStatusEffect effect) const; // with several flags: any of them
    bool HasStatusEffect(const Ref<ActorInst>& target, eAttrib attrib) const;
    bool IsActorValid(const Ref<ActorInst>& actor) const; // Returns whether the actor still has its view.

    // Blasts hit all enemies whose x lies within the radius. V1 throws them away from the source by KOForce, V2 by a random force
    // unless it is given one.
    void ExplosiveDamageV1(Vec2 sourcePos, float amount, float radius, eDamageFlags flags);
    void ExplosiveDamageV1(Vec2 sourcePos, const DamageParams& dp, float radius, bool showDamageText);
    void ExplosiveDamageV2(Vec2 sourcePos, float radius, const DamageParams& dp, std::optional<Vec2> forceOverride = {});
    void ThrowTrainBomb(); // kills the enemies on the platform when the fighter leaves by train
    void BlowGrenade(const Ref<GrenadeRefs>& grenade, float blowRadius, const DamageParams& dp, int blowCount);

    void ShowDamageText(const Ref<EnemyInst>& enemy, const DamageParams& dp);
    void ShowDamageText(
        const Ref<ActorInst>& source, const DamageParams& dp, Vec2 hitTextPos, const Ref<EnemyInst>& victim = nullptr);
    void ShowHealText(float healAmount);

    // ---- Projectiles and short effects (Combat/Projectiles/GameInst.Projectiles.cpp, GameInst.Spawnables.cpp)

    List<Ref<ProjectileInst>> Projectiles;
    List<Ref<SpawnableInst>> SpawnList;
    void TickProjectiles(float dt, float dtScaled);
    void TickSpawnables(float dt, float dtUnscaled);
    void KillProjectiles();
    void ProjectileExplode(const Ref<ProjectileInst>& proj);
    void ProjShowDamage(const Ref<EnemyInst>& enemy, const DamageParams& dp);
    void RemoveProjStatusEffects(ProjectileInst& proj, DamageParams& dp); // while a super ability is active
    Ref<Transform> SpawnScorch(Vec2 pos, int sortOrder);
    // Shows a short effect; nothing else creates one. Returns null for eSpawnable::None.
    Ref<SpawnableInst> SpawnItem(eSpawnable spawnType, std::optional<Vec2> position, SpawnParams params);
    Ref<SpawnableInst> SpawnItem(eSpawnable spawnType, std::optional<Vec2> position);

    // ---- Abilities (Combat/Abilities/GameInst.Abilities.cpp)

    bool IsAbilityLocked(eAbility ability);
    bool IsAbilityLocked(const Ref<AbilityDef>& ability, SavedData& data);
    bool TickAbilitySlots(float dt); // Returns whether a cooldown is running, which the HUD must show.
    void UseAbilitySlot(int slotIndex, bool ignoreCooldown);
    void UseAbilitySlot(UIHudAbilityRefs& slotUI, bool ignoreCooldown);
    bool EquipAbility(eAbility ability); // Returns false if the ability is unknown or already equipped.
    bool EquipAbility(const Ref<AbilityDef>& ability);
    void SpawnTapRing(Vec3 position, const Ref<Transform>& parent, float scale);
    void KillBoombox() { } // does nothing: the boom box ends when its charges are spent
    void SuperEndBlow(float damage, float radius, const std::string& beamAnim);
    void SuperSpawnBeam(const std::string& clipName);
    void OnAbilityUnlocked(const Ref<AbilityDef>& ability);
    void OnSpecialUnlocked(const Ref<AttackDef>& attack);

    // ---- Pets (Combat/Pets/GameInst.Pets.cpp)

    void SetEquippedPet(ePet pet);
    bool IsPetEquipped(ePet pet) const;
    bool IsPetEquipped(const SavedPet& pet) const;
    Vec2 GetPetSpawnPos() const; // behind the fighter
    Ref<PetInst_Real> SpawnEquippedPet();
    // The caller must tick the pet. With layer 0 it keeps its template's layer.
    Ref<PetInst_Real> SpawnPet(
        ePet petType, Vec2 pos, int sortOrder, eFacing facing, int layer = 0, std::optional<ePetState> state = {});

    // ---- Scrolls (Combat/Pickups/GameInst.Scrolls.cpp, GameInst.Teleport.cpp)

    bool CanUseScroll(const Ref<SavedScroll>& scroll) const;
    bool UseScroll(const Ref<SavedScroll>& scroll);
    void UseScrollFX(SavedScroll& scroll);
    void UseTeleportScroll(bool toBoss); // with toBoss false: to the next boss or miniboss, whichever comes first
    Routine UseTeleportScrollCR(bool toBoss);
    void TickScrolls(float dt);
    void KillActiveScrolls();
    void PauseActiveScrolls();
    void ResumePausedScrolls();
    void SetActiveScrollsFX(bool value);

    // ---- Pickups of the street (Combat/Pickups/GameInst.Pickups.cpp)

    List<Ref<PickupRefs>> ActivePickups;
    void TickPickups(float dt, float dtUnscaled);
    void TickPickupRefs(float dt);
    void TickPickupRef(PickupRefs& it, float dt);
    void KillActivePickups();
    Vec2 GetPickupSpawnPosition();
    // The pickup that the level introduces; None once the player has found it.
    ePickup GetNewPickupId(const LevelDef& levelData) const;
    static bool IsPickupOpen(const SavedPickup& pickup); // Returns whether the pickup may appear by chance.
    static std::string GetPickupIconName(ePickup pickup);
    void PickupActivate(const SavedPickup& pickup, const PickupCharges& charges = {}); // loads charges of the weapon
    Ref<PickupRefs> SpawnPickup(ePickup pickupType, std::optional<Vec3> spawnPos = {}, const PickupEntrance& entrance = {});
    void CheckPickupTip();
    void PickupUsed(ePickup pickup);     // spends one charge
    eAttackType GetPickupAttack() const; // the attack of the next charge; None without charges

    // ---- The first run, and the sensei (Scenes/GameInst.Intro.cpp)

    void PlayIntro();
    Routine IntroCR();
    Ref<ActorRefs> SpawnSensei(Vec2 position, int sortOrder, eFacing facing, int layer, bool poof);
    void SenseiStomp(const Ref<ActorRefs>& sensei);
    void SenseiPoofOut(const Ref<ActorRefs>& sensei);

    // ---- From one district to the next (Scenes/GameInst.Stages.cpp, GameInst.Civilians.cpp)

    Routine LevelTransitionCR(eLevel spawnLevel, eLevel mapLevelCurrent, eLevel mapLevelNext, int totalWaves, int totalKills,
        uint64_t totalGold, int highestStreak);
    void SpawnCivilians(const CivilianCrowd& crowd);
    void TintPassersBy(Color tint); // who runs by darkens with the street, as under a super ability
    void SpawnCoinDropperAndBum(float moveSpeed, float spawnOffset, float moveDelay);
    Ref<ActorRefs> SpawnCivilian(int id, int palleteRow, Vec2 position, int sortOrder, eFacing facing);
    Routine CoinDropperCR(Ref<ActorRefs> civilian); // the coins are only for show
    Routine PlayerIntroSlideCR();
    Routine PlayFootStepsCR(int count);
    Routine HandleInterruptCR(); // shows at most one offer or question between two levels
    Routine CheerCR(Ref<UILevelComplete> screen, int totalWaves, int totalKills, uint64_t totalGold, int highestStreak);

    // ---- The subway: trains pass, some bring enemies, and one takes the fighter on (Scenes/GameInst.Subway.cpp)

    bool IsTrainZippingBy = false;
    float TrainZipTimer = 0;
    float DepartUpdateTimer = 0;
    int DepartTimer = 0; // seconds until the train leaves
    eDepartState DepartState = eDepartState::None;
    void TickSubway(float dt);
    void TrainZipBy(bool dropEnemies);
    Routine TrainZipByCR(bool dropEnemies);
    Routine EnemyDepartCR(Ref<EnemyInst> enemy);
    void DepartCountdown();
    void TickDepart(float dt);
    void TrainDepart(); // does nothing while a train is leaving already
    bool IsDeparting() const { return Routines::IsRunning(departureScene); }
    Routine TrainDepartCR();
    void RemoveTrains(); // called when the street changes

    // ---- Chests, gear, daily rewards (Economy/GameInst.Chests.cpp, Scenes/GameInst.BossChest.cpp)

    void TickChests(float dt);
    void TickDR(float dt);
    void CheckDailyRewardIds(); // gives a random reward to each day that has none
    void GenerateGearPerks(SavedGear& gear);
    Ref<SavedGear> GenerateGear(int gearId, int level);
    Ref<SavedGear> GetRewardedGear(int gearId); // its level follows that of the gear worn in its place
    Ref<SavedGear> GetRewardedGear(const Ref<GearDef>& gearData);
    Ref<SavedGear> GetRewardedGear(const List<int>& rarityWeights, std::optional<eGearType> tryGearType);
    // Returns gear that can be found in the game, if the list has any.
    Ref<GearDef> GetShuffledEnabledGear(List<Ref<GearDef>>& gears) const;
    int GetGearIdRewardOfRarity(eRarity rarity) const;
    void ForceGearPerk(SavedGear& gear, int perkId);
    void GiveCostume(eCostume costume);
    Ref<ChestInst> GetPopulatedChest(eChestType chestType);
    // Gold and mastery points are given in units.
    Ref<ChestInst> GetPopulatedChest(const List<eReward>& types, const List<uint64_t>& values);
    static Ref<ChestInst> GetPopulatedChestRaw(eReward type, uint64_t value);
    static Ref<ChestInst> GetPopulatedChestRaw(const List<eReward>& types, const List<uint64_t>& values);
    // The chest flies to the HUD and becomes a button there.
    void SpawnChest(Vec2 worldPoint, eActionItem chestAction, const std::string& iconName);
    Routine BossChestSequenceCR();
    // Offers a chest for watching an advertisement, if the settings allow it here and an ad is ready.
    void OfferAd(eAdLocations location);
    Routine BossChestKickCR(Ref<BossChestRefs> chest);
    static Routine PlayAndHideCR(Ref<ZintAnimScript> anim, std::string clipName);

    // ---- Experience and belts (Economy/GameInst.Experience.cpp)

    bool ModPlayerXP(int increment); // Returns whether a level was gained.
    void ForceLevelUp();
    void OnPlayerLevelUp(int newLevel, int previousLevel);
    Ref<SpawnableInst> LevelUpFX(ActorInst& actor);
    bool ModBeltXP(int increment); // Returns whether a belt was gained.
    void OnBeltLevelUp(int newLevel, int previousLevel);

    // ---- Mastery: the run begins again, for points (Economy/GameInst.Mastery.cpp, Scenes/GameInst.MasteryScene.cpp)

    bool CanMaster() const;
    bool NeverMasteredBefore() const;
    int GetFirstMilestoneWaves() const;
    int GetMasteryUpCount() const; // how many upgrades the player can pay for now
    bool CanShowMasteryTab() const;
    bool IsMasteryOffered() const; // can be true inside an event, too
    bool CanShowMasteryPanel() const { return !IsInsideEvent() && IsMasteryOffered(); }
    int GetMasteryWavesCleared() const; // at least the waves of the first milestone
    void GetMasteryMilestones(int wavesCleared, List<MilestoneDef>& milestones) const;
    int GetMasteryMilestoneIndex(int wavesCleared) const; // -1 if none is reached
    float GetMasteryMilestoneMul(int wavesCleared) const;
    uint64_t GetMasteryBasePoints(int wavesCleared) const;
    uint64_t GetMasteryGearPoints();
    float GetMasteryBonusPercent() const; // 0.1 is 10 %
    uint64_t GetMasteryPointsReward(int wavesCleared);
    // Adds to the totals of chests and scrolls.
    void GetMasteryRewards(int wavesCleared, uint64_t& masteryPoints, int& totalChests, int& totalScrolls);
    Ref<SavedGear> GetMasteryGear(int wavesCleared, eGearType gearType);
    // Returns the level in which the fighter is after so many waves of the unlocked levels.
    eLevel GetMasteryLevel(int inWaveCount, int& outWaveIndex) const;
    void DoMastery();
    Routine DoMasteryCR(int wavesCleared);

    // ---- Collecting quests, and the rewards for waves (Economy/GameInst.Quests.cpp)

    // Does nothing if the quest is not complete.
    void HandleCollectQuest(SavedQuest& quest, const Ref<UIQuestRefs>& row, const Ref<UIZintLayout>& layout);
    uint64_t GetQuestRewardAmount(eReward rewardType, float rewardValue);
    void GiveQuestReward(eReward rewardType, uint64_t rewardAmount, int rewardSubValue, eRewardSource source);
    void CheckWR(int highestWaveCleared);
    void CheckWR(SavedWR& reward, int highestWaveCleared);
    bool CanShowWR() const { return !IsInsideEvent(); }
    bool CanShowQuestAndAch() const;

    // ---- The store (Economy/GameInst.Store.cpp)

    using RewardFunction = std::function<void(const Ref<StoreItemDef>&, eRewardSource)>;
    static bool IsValidStoreItem(const Ref<StoreItemDef>& item);
    void SetItemFlag(const Ref<UIZintText>& text, const Ref<UIZintImage>& background, float saleBonus, eStoreItemFlag flag);
    static void SetItemValue(const Ref<UIZintText>& text, const StoreReward& reward, uint64_t value);
    void SetItemPrice(const StoreItemDef& item, const Ref<UIZintImage>& priceIcon, const Ref<UIZintText>& priceText);
    static bool CanHaveSales(const StoreItemDef& item, eReward reward);
    uint64_t GetRewardValueRaw(const StoreReward& reward);
    uint64_t GetItemRewardValue(const StoreItemDef& item, const StoreReward& reward); // the running sale is included
    void GetItemRewardValue(
        const StoreItemDef& item, const StoreReward& reward, uint64_t& rawValue, uint64_t& saleValue, float& salePercent);
    void RewardItem(const Ref<StoreItemDef>& item, eRewardSource source); // grants and reveals it
    // Buys an item whose price is in real money. Without a reward function, or when the screen that asked is gone, RewardItem
    // grants the item.
    void BuyStoreItem(const Ref<StoreItemDef>& item, RewardFunction reward);
    // NEC: not enough currency. The function is not called if the screen that asked is gone by then.
    void ShowNECOffer(eCurrency currency, uint64_t price, std::function<void()> onGivenRewards);
    void ShowGemOffer(uint64_t price, std::function<void()> onGivenRewards);

    // ---- Card packs and the featured pet (Economy/GameInst.Cards.cpp)

    Ref<StoreItemDef> GetCardPack() const;
    float GetCardPackDiscount() const;
    int GetCardPackCost(const StoreItemDef& pack, float& discount) const;
    bool IsPetIncludedInRoll(const PetDef& pet) const;
    void ClickedCardBuy();
    // Draws the cards of a pack, and counts them in allPets. The player pays nothing, and gets nothing.
    void ClickedCardBuyDebug(std::map<ePet, int>& allPets);
    ePet GetFeaturedPet() const;     // None while no pet is featured
    ePet GetNextFeaturedPet() const; // the one that takes its place
    void TickFeaturedSidekick(float dt);

    // ---- The starter bundle and the tiered ones (Economy/GameInst.Bundles.cpp)

    void TickBundle(float dt);
    void TickStarterBundle(float dt);
    void TickTieredBundle(float dt);
    void TickBundleTimerUI(int timeLeft);
    void TickBundleTimerUI(int& timeCache, float timeLeft); // updates the text only when the second has changed
    void SetNextBundleGroup(SavedBundle& saved);
    // Returns whether some panel has a pet that can be bought.
    bool TryIncrementingBundlesIfDeadOrMaxed(bool advanceToNewOptions);
    Ref<StoreReward> GetBundleStoreRewardIfPetOrCostume(eStoreItemSubtype type) const;
    int GetNextBundleIndex(int currentIndex, const List<Ref<BundleDefGroup>>& bundleList, int panelIndex); // -1: none
    void CheckBundleValid();
    void ShowBundleOffer();

    // ---- The special event (Economy/GameInst.Events.cpp)

    eEventTeleport EventTeleportFlag = eEventTeleport::None; // the next tick takes the player into the event or out of it
    bool IsEventActive() const { return ActiveEvent() != eSpecialEvent::None; }
    eSpecialEvent ActiveEvent() const;
    bool IsInsideEvent() const;
    eSpecialEvent GetEventOrNone() const { return IsInsideEvent() ? ActiveEvent() : eSpecialEvent::None; }
    void TickSpecialEvent(float dt);
    void TickEventBundle(SavedSpecialEvent& event, float dt);
    void SetEventBundleWait(SavedSpecialEvent& event);
    void RefreshEventBundle(SavedSpecialEvent& event);
    bool IsEventBundleDead() const;
    int GetNextBundleRow(int column, int row) const; // -1: none
    bool IsEventBundleColumnDead(int column, eStoreItemSubtype itemType) const;
    bool CanPurchaseEventBundleReward(int column, const Ref<StoreReward>& reward) const;
    eStoreItemSubtype GetCurrentBundleItem(int column, int row, int lastPurchase) const;
    uint64_t TokenToJadePointsConversion(uint64_t tokens);

    // ---- What the server's settings bring about (Online/Settings/GameInst.Settings.cpp)

    void HandleServerSettings(); // called once, when the settings have arrived
    void TuneTables();           // puts what the settings change into the tables
    bool CheckDevNote();         // Returns whether a note is shown.
    void ShowForcedUpdateConfirmation();
    bool IsPromoActive() const;

    // ---- The games service (Online/Services/GameInst.Social.cpp)

    void TickLogin();    // when the sign-in has answered, starts the cloud check that waits for it
    void Login(bool) { } // does nothing: the service signs in by itself
    static std::string GetLBId(eLeaderboard leaderboard); // empty if the service has no such board
    void SubmitLBValue(eLeaderboard leaderboard, int value);
    static int GetLBHeadId(SavedData& data); // the head gear that the leaderboard shows for the player

private:
    void LoadAssets();
    void MakeFighterAndServices();
    void MakeWorld();
    void LoadProgress();
    void WelcomeNewPlayer();
    void MakePools();
    void StartBattle();

    void GivePet(ePet pet, int levels);
    void FillChest(ChestInst& chest, eReward type, float value, const ChestDef& recipe);
    Routine LandChestCR(Ref<BossChestRefs> chest, Vec2 place);
    Routine StrikeChestCR(Ref<BossChestRefs> chest, Vec2 place);
    Routine RevealChestCR(Ref<BossChestRefs> chest, Ref<ChestInst> rewards);
    Routine KickChestAwayCR(Ref<BossChestRefs> chest);
    void AwardChestEntry(const ChestInst& chest, eReward type, uint64_t value, eRewardSource source);

    void UnlockForNewLevels();

    int GetOfflineWaveAdvance(eLevel simLevel, int waveIndex, int kills) const;
    void TickTimersAway(float seconds);
    void RenewWelcomeBackAds(float seconds);

    void PullTimeContext();
    void TickPlaying(float dt, float moved);
    void TickCutscene(float dt);
    void TickOffers();
    void TickPlaytime(float dt);
    float TakePlayerMove();
    bool CanProcessPause() const;
    void ReportAndSave(bool toCloud);
    void LeaveForCutscene();
    void MakeEnemiesWait();
    void ReturnToPlaying();
    Ref<Object> SpawnCmp(const std::string& cmpName, Vec3 position, const TypeDesc& component);

    void TickStatusEffect(StatusEffectInst& effect, ActorInst& target);
    void ShowStatusTick(const StatusEffectInst& effect, ActorInst& target);
    float StartClip(SpawnableInst& item);
    void DressUp(SpawnableInst& item);
    static void TickSpawnable(SpawnableInst& item, float dt);

    void RestoreStartPosition(SavedLevel& level);
    void LeaveTutorial();
    void EndCutscene(const ClosingSteps& close, bool isWhole);
    void GiveBackEverything();
    Routine ShowStoryCR();
    Routine MeetSenseiCR();
    Routine CelebrateCR(int totalWaves, int totalKills, uint64_t totalGold, int highestStreak);
    Routine EnterStageCR(eLevel level);
    Routine CheckStageTipsCR();
    void WalkCivilian(const Ref<ActorRefs>& civilian, int slot, float delay, float duration);
    void ChaseCivilian(const Ref<ActorRefs>& civilian, eEnemy type, float delay, float duration);
    Ref<TrainRefs> SpawnTrain(float x);
    Routine StopAndDropCR(Ref<TrainRefs> train);
    void SendTrainOffEmpty();
    Routine BoardTrainCR(Ref<TrainRefs> train, Vec2 door);
    Routine RideToNextLevelCR(Ref<TrainRefs> train, Vec2 door, int kills);
    void ArriveByTrain(bool isWhole);
    GameOverType CountDeath();
    void FallDown();
    void StartOver(bool isSameWave);
    void ReturnToStart();
    void EndGameOver(bool isWhole);
    void PlaceFrenzy(List<Ref<SavedWave>>& waves, const LevelDef& levelData, int overrideFrenzyIndex, int startWaveIndex);

    List<int> levelsBeingShown; // "LEVEL UP!" is still shown for them, and the player gets what they unlock afterwards
    int battleHolds = 0;
    bool hasBrokenScene = false; // true after a scene was cut short or failed; mended when the last cutscene ends
    RoutineHandle passingScene;
    RoutineHandle departureScene;
    Ref<TrainRefs> passingTrain;
    Ref<TrainRefs> departingTrain;
    RoutineHandle smoothingColorCR;
    RoutineHandle tintingEnemiesCR;
    RoutineHandle arrowCR;
    std::optional<float> arrowHome; // the arrow's x in the screen's template
    bool isCurrentSaveRead = false;
};
