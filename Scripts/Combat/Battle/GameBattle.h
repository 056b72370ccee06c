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
    Fighting, // enemies come, or the summoned one fights
    Grinding, // a rest until the street is empty; before a boss, enemies without end
    Summon,
};
enum class eFrenzyState : int { None, PendingRoutine, EndedRoutine, StartedRoutine };

// How an enemy comes, where that differs from the usual: SpawnEnemy(type, level, place, {.Facing = eFacing::Left}).
struct EnemySpawn {
    int Flags = 0; // eEnemyFlags
    std::optional<eFacing> Facing;
    int Layer = 0;       // 0: as its template has it
    int PalleteRow = -1; // -1: drawn
    std::optional<eEnemyState> State;
    std::optional<int> SortOrder; // otherwise drawn
    bool AddToList = true;        // without, it is only for show: nothing ticks or hits it
};

// How a wave begins: SetWave(3, {.Distance = 0}).
struct WaveStart {
    int SpawnKills = 0;            // as many of its enemies are beaten already
    std::optional<float> Distance; // that the fighter walks before the first enemy comes; otherwise drawn
    bool UpdateUI = true;
};

// What follows a wave that is over.
struct WaveEnd {
    bool SpawnHPItem = false; // a pizza, if the fighter is hurt
    bool UpdateUI = true;
};

// The fight of the current level: its waves, its enemies, and who stands where.
class GameBattle : public ZintObject {
public:
    using EnemyMatch = std::function<bool(const EnemyInst&)>;
    using WaveMatch = std::function<bool(const WaveDef&)>;

    List<Ref<EnemyInst>> Enemies; // in the order in which they came; dead ones until their bodies go
    bool DoneCivilianSpawn = false;
    eBossEntrance BossEntrance = eBossEntrance::Container; // of the next one that has none of its own
    eBossEntrance MinibossEntrance = eBossEntrance::Container;
    Ref<SavedWave> CurrentWave;
    Ref<SavedLevel> CurrentLevel;
    Ref<EnemyInst> ActiveMiniboss;
    Ref<EnemyInst> ActiveBoss;
    eBattleState State = eBattleState::NormalFight;
    eBattleSubstate SubState = eBattleSubstate::None;
    eFrenzyState FrenzyState = eFrenzyState::None;
    bool FrenzyFullSequence = true; // the next frenzy begins with all that belongs to it
    int SpawnTotalRemaining = 0;    // of the wave
    int SpawnGroupRemaining = 0;
    List<WeightedValue> SpawnList; // who comes; values are eEnemy
    int SpawnGroup = 0;
    float SpawnTimer = 0;
    float SpawnDistance = 0; // the fighter still has to walk
    float LastMasteryBlowTime = 0;

    inline static bool REFRESH_AND_SHOW_BUNDLE_POPUP = false; // wished for, once only the HUD is open

    // ---- Life and waves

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
    void KillAllEnemies(bool regularKill); // irregular: they are just gone
    void ResetAbilityCooldowns(bool includeSupers);
    void SetSpawnDistance(float value) { SpawnDistance = value; }
    Ref<EnemyInst> SpawnEnemy(eEnemy enemyType, int enemyLevel, Vec2 position, const EnemySpawn& spawn = {});
    Ref<EnemyInst> SpawnWaveEnemy(Vec2 spawnPos, eEnemyFlags flags);
    void CheckChestDrop(const EnemyInst& enemy);

    // ---- Where the fight stands

    int SpawnTotal() const;
    int SpawnKills() const;
    void SetSpawnKills(int value);
    int WavesCleared() const;
    void SetWavesCleared(int value);
    Ref<WaveDef> GetWaveAtIndex(int index) const;                   // nothing outside of the level
    int GetWaveIndex(int startIndex, const WaveMatch& match) const; // -1: none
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
    float GetKillProgress() const; // through the level, 0..1
    static int2d GetEnemyLevelRange(int waveNumber);
    int GetBossLevel() const;
    int GetMinibossLevel() const;
    Vec2 GetSpawnPos(float spawnDirection) const; // beyond the edge of the view
    bool IsInKillZone(const EnemyInst& enemy) const;

    // ---- Who stands where. The dead count only where no side and no kind is asked for.

    int GetLiveEnemyCount(eEnemy type = eEnemy::None) const;
    bool HasLiveEnemies(eEnemy type = eEnemy::None) const { return GetLiveEnemyCount(type) > 0; }
    int GetEnemyCount(float relativeToX, std::optional<eFacing> dir = {}, const EnemyMatch& match = {}) const;
    int GetEnemyCountInRange(
        float testingPositionX, float range, std::optional<eFacing> dir = {}, const EnemyMatch& match = {}) const;
    Ref<EnemyInst> GetClosestEnemyInDirection(eFacing dir, float relativeToX) const;
    Ref<EnemyInst> GetFurthestEnemyOnScreenInDirection(eFacing dir, float relativeToX) const;
    void GetEnemiesInDirection(eFacing dir, List<Ref<EnemyInst>>& outList, const EnemyMatch& match = {}) const; // of the fighter
    void GetEnemiesInRadius(Vec2 point, float radius, List<Ref<EnemyInst>>& outList) const;
    bool TryGetEnemiesWithinRadius(List<Ref<EnemyInst>>& outList, float positionX, float radius) const;
    Vec2 GetAverageEnemiesPos(Vec2 startP, float facing, float minRadius, float maxRadius) const; // where to aim
    void DamageEnemiesInRadius(Vec2 point, float radius, DamageParams dp);
    static eEnemy GetWeightedEnemy(const List<WeightedValue>& enemies);

    // ---- Bosses and minibosses

    Ref<EnemyInst> SpawnBoss();
    Ref<EnemyInst> SpawnMiniboss();
    void ClearEnemiesForBOMB(float leftSpeed, float rightSpeed); // sends them off the screen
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

    // ---- Frenzies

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
    bool TickSpawn(float dtTime, eEnemyFlags flags); // true: somebody has come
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
    static Ref<UIHudRefs> GetHudRefs(); // nothing before the screens stand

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
