#pragma once
#include "Combat/Enemies/EnemyInst.h"
#include "Data/eEnemy.h"
#include "Util/ZintRandom.h"

class MinibossChestRefs;
class PlayerInst;
class RectTransform;
class UIElement;
class UIHudRefs;
enum class eAdLocations : int;
struct ChestInst;
struct LevelDef;
struct SavedLevel;
struct SavedWave;
struct WaveDef;

enum class eBattleState : int { NormalFight, BossFight, MinibossFight, MasteryFight };
enum class eBattleSubstate : int {
    None,
    Waiting,  // the fighter walks on
    Fighting, // enemies come, or the boss fights
    Grinding, // no more enemies come until the street is empty; before a boss, they come without end
    Summon,
};
enum class eFrenzyState : int { None, PendingRoutine, EndedRoutine, StartedRoutine };

// Options for a new enemy: SpawnEnemy(type, level, place, {.Facing = eFacing::Left}).
struct EnemySpawn {
    int Flags = 0; // eEnemyFlags
    std::optional<eFacing> Facing;
    int Layer = 0;       // 0: the template's
    int PalleteRow = -1; // -1: drawn at random
    std::optional<eEnemyState> State;
    std::optional<int> SortOrder; // not set: drawn at random
    bool AddToList = true;        // false: the enemy is only for show, and nothing ticks or hits it
};

// Options for the start of a wave: SetWave(3, {.Distance = 0}).
struct WaveStart {
    int SpawnKills = 0;            // this many of the wave's enemies count as beaten already
    std::optional<float> Distance; // the fighter walks this far before the first enemy comes; not set: drawn at random
    bool UpdateUI = true;
};

// Options for the end of a wave.
struct WaveEnd {
    bool SpawnHPItem = false; // a pizza, if the fighter is hurt
    bool UpdateUI = true;
};

// The fight of the current level: its waves, its enemies and where they stand.
class GameBattle : public ZintObject {
public:
    using EnemyMatch = std::function<bool(const EnemyInst&)>;
    using WaveMatch = std::function<bool(const WaveDef&)>;

    List<Ref<EnemyInst>> Enemies; // in the order in which they came; a dead enemy stays here until its body disappears
    bool DoneCivilianSpawn = false;
    eBossEntrance BossEntrance = eBossEntrance::Container; // of the next boss, if its EnemyDef has none
    eBossEntrance MinibossEntrance = eBossEntrance::Container;
    Ref<SavedWave> CurrentWave;
    Ref<SavedLevel> CurrentLevel;
    Ref<EnemyInst> ActiveMiniboss;
    Ref<EnemyInst> ActiveBoss;
    eBattleState State = eBattleState::NormalFight;
    eBattleSubstate SubState = eBattleSubstate::None;
    eFrenzyState FrenzyState = eFrenzyState::None;
    bool FrenzyFullSequence = true; // the next frenzy begins with the whole scene, drone included
    int SpawnTotalRemaining = 0;    // enemies of the wave that are still to come
    int SpawnGroupRemaining = 0;
    List<WeightedValue> SpawnList; // the enemies that may come; values are eEnemy
    int SpawnGroup = 0;
    float SpawnTimer = 0;
    float SpawnDistance = 0; // how far the fighter still has to walk before enemies come
    float LastMasteryBlowTime = 0;

    // Set to open the popup of the bundle as soon as only the HUD is open.
    inline static bool REFRESH_AND_SHOW_BUNDLE_POPUP = false;

    // ---- Life and waves (GameBattle.cpp, GameBattle.Progress.cpp)

    void Initialize(SavedLevel& levelSave);
    void Tick(float dtTime, float dtDistance); // seconds of the battle, and how far the fighter has walked
    void SetWave(int waveIndex, const WaveStart& start = {});
    void RestartWave(); // after the fighter's death
    void GoToNextWave(const WaveMatch& condition = {});
    void TriggerBOMB(); // summons the boss or the miniboss
    void OnWaveCleared(const WaveEnd& end = {});
    void IncWavesCleared(int value);
    void OnEnemyDied(const Ref<EnemyInst>& enemy, const DamageParams& dp);
    void OnBOMBDeath();
    void KillAllEnemies(bool regularKill); // false: they just disappear
    void ResetAbilityCooldowns(bool includeSupers);
    void SetSpawnDistance(float value) { SpawnDistance = value; }
    Ref<EnemyInst> SpawnEnemy(eEnemy enemyType, int enemyLevel, Vec2 position, const EnemySpawn& spawn = {});
    Ref<EnemyInst> SpawnWaveEnemy(Vec2 spawnPos, eEnemyFlags flags);
    void CheckChestDrop(const EnemyInst& enemy);

    // ---- State of the fight (GameBattle.State.cpp)

    int SpawnTotal() const;
    int SpawnKills() const;
    void SetSpawnKills(int value);
    int WavesCleared() const;
    void SetWavesCleared(int value);
    Ref<WaveDef> GetWaveAtIndex(int index) const;                   // Returns nothing if the level has no such wave.
    int GetWaveIndex(int startIndex, const WaveMatch& match) const; // Returns -1 if there is none.
    Ref<SavedWave> GetFrenzyWave() const;
    bool IsOnNormalWave() const;
    bool IsOnBossWave() const;
    bool IsOnMinibossWave() const;
    bool IsOnFrenzyWave() const;
    bool IsOnBOMBWave() const { return IsOnBossWave() || IsOnMinibossWave(); }
    bool IsOnLastWave() const;
    bool IsWaiting() const { return SubState == eBattleSubstate::Waiting; }
    bool IsBOMBFight() const { return State == eBattleState::BossFight || State == eBattleState::MinibossFight; }
    bool IsGrindingBOMB() const { return IsBOMBFight() && SubState == eBattleSubstate::Grinding; }
    bool IsFightingBOMB() const { return IsBOMBFight() && SubState == eBattleSubstate::Fighting; }
    bool IsSummoningBOMB() const { return IsBOMBFight() && SubState == eBattleSubstate::Summon; }
    bool IsFightingBoss() const { return State == eBattleState::BossFight && SubState == eBattleSubstate::Fighting; }
    bool IsFightingMB() const { return State == eBattleState::MinibossFight && SubState == eBattleSubstate::Fighting; }
    bool CanSpawnNewPickup() const;
    static bool CanSpawnCivsInLevel(eLevel level) { return level != eLevel::Sewer; }
    bool CanSpawnPupSecret() const;
    float GetKillProgress() const; // of the whole level, 0..1
    static int2d GetEnemyLevelRange(int waveNumber);
    int GetBossLevel() const;
    int GetMinibossLevel() const;
    Vec2 GetSpawnPos(float spawnDirection) const; // Returns a place beyond the edge of the view.
    bool IsInKillZone(const EnemyInst& enemy) const;

    // ---- Positions of enemies (GameBattle.Enemies.cpp). Dead enemies count only where neither a side nor a type is given.

    int GetLiveEnemyCount(eEnemy type = eEnemy::None) const;
    bool HasLiveEnemies(eEnemy type = eEnemy::None) const { return GetLiveEnemyCount(type) > 0; }
    int GetEnemyCount(float relativeToX, std::optional<eFacing> dir = {}, const EnemyMatch& match = {}) const;
    int GetEnemyCountInRange(
        float testingPositionX, float range, std::optional<eFacing> dir = {}, const EnemyMatch& match = {}) const;
    Ref<EnemyInst> GetClosestEnemyInDirection(eFacing dir, float relativeToX) const;
    Ref<EnemyInst> GetFurthestEnemyOnScreenInDirection(eFacing dir, float relativeToX) const;
    // Adds the living enemies on this side of the fighter.
    void GetEnemiesInDirection(eFacing dir, List<Ref<EnemyInst>>& outList, const EnemyMatch& match = {}) const;
    void GetEnemiesInRadius(Vec2 point, float radius, List<Ref<EnemyInst>>& outList) const;
    bool TryGetEnemiesWithinRadius(List<Ref<EnemyInst>>& outList, float positionX, float radius) const;
    Vec2 GetAverageEnemiesPos(Vec2 startP, float facing, float minRadius, float maxRadius) const; // Returns a place to aim at.
    void DamageEnemiesInRadius(Vec2 point, float radius, DamageParams dp);
    static eEnemy GetWeightedEnemy(const List<WeightedValue>& enemies);

    // ---- Bosses and minibosses (GameBattle.Bosses.cpp)

    Ref<EnemyInst> SpawnBoss();
    Ref<EnemyInst> SpawnMiniboss();
    void ClearEnemiesForBOMB(float leftSpeed, float rightSpeed); // sends the ordinary enemies off the screen
    void BeginBOMBFight(const Ref<EnemyInst>& enemy, const Ref<PlayerInst>& player);
    void OnBossLanded();
    void OnMinibossLanded();
    void GibsWithinRange(float x, float range, float mulX, float mulY);
    void KOWithinRange(float x, float range, float mulX, float mulY);
    void SpawnContainerSmokes(Vec2 spawnPos, bool extraSmokes);
    Routine ExpectBossCR(Ref<EnemyInst> boss);
    Routine BeginBossIntroCR(Ref<EnemyInst> boss, eBossEntrance entrance);
    Routine BeginMinibossIntroCR(Ref<EnemyInst> miniboss, eBossEntrance entrance);
    Routine SpawnBossContainerCR(Ref<EnemyInst> enemy, bool isBig, Vec2 spawnPos, std::function<void()> onLanded);
    Routine OnBossDeathCR();
    Routine OnMinibossDeathCR(Ref<EnemyInst> enemy);

    // ---- Frenzies (GameBattle.Frenzy.cpp)

    void SetFrenzyOverlay(bool enable, float duration);
    Routine BeginFrenzyCR(bool fullSequence);
    Routine EndFrenzyCR(bool successful);
    Routine FrenzyLogoInCR(Ref<RectTransform> frenzyRT, float stayDuration);
    Routine FrenzyLogoOutCR(Ref<RectTransform> frenzyRT);

private:
    void TickNormalFight(float dtTime, float dtDistance);
    void TickBOMBFight(float dtTime, float dtDistance);
    void TickFight(float dtTime, float dtDistance);
    void TickGroup(float dtTime);
    bool TickSpawn(float dtTime, eEnemyFlags flags); // Returns true if an enemy has come.
    void TickWaveMetric(float dtTime);
    bool WalkOn(float dtDistance);
    void SpawnPassersBy();
    void BeginFrenzy();
    void CheckBossDeath();
    void CheckMinibossDeath();
    void SetSpawnList(const LevelDef& level, const List<int>& enemyIndices);
    void SetSpawnList(const List<WeightedValue>& enemyTypes, int usedCount);
    void SetMasterySpawnList();
    bool IsOnWave(eWaveType type) const;

    void GoOnAfterWave(const WaveEnd& end);
    void ShowTipsAfterWave(bool wasBoss);
    void CountStreetWaves(int value);
    static void SpawnCucumber();
    static Ref<UIHudRefs> GetHudRefs(); // Returns nothing before the HUD is made.

    void PlayEntrance(const Ref<EnemyInst>& enemy, Routine entranceCR);
    void PlayBossDeath();
    Routine JumpDownCR(Ref<EnemyInst> boss, Vec2 ground);
    Routine LeaveContainerCR(Ref<EnemyInst> boss, Vec2 ground);
    Routine ShowFightTextCR();
    Routine KickChestCR(Ref<MinibossChestRefs> chest, int order);
    Routine ShowMinibossChestCR(Ref<ChestInst> chest);
    Routine FlyDroneCR();
    Ref<UIElement> GiveFrenzyReward();
};
