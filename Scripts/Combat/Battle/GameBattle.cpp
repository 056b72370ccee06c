/*
 * Runs the battle of a level: Tick picks a routine by State, and SubState tells which phase it is
 * in. SetWave loads a wave and sets the counters that spawning then runs down. A normal wave goes
 * from Waiting to Fighting to Grinding and back for each group, until no enemy is left and
 * OnWaveCleared is called. A boss wave goes from Waiting to Grinding, stays there until
 * TriggerBOMB summons the boss, and ends with its death. Initialize must come first, then SetWave,
 * then Tick, because each builds on CurrentLevel or CurrentWave.
 */
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/EnemyDef.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/WaveDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Online/Server/GameSessionStats.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Save/Records/SavedAbilitySlot.h"
#include "Save/Records/SavedData.h"
#include "UI/Canvas.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintListExtensions.h"

constexpr float SubwayDropperChance = 0.15f;
constexpr int EnemiesAheadForLeftSpawns = 2;
constexpr float RestartDistance = 32; // after a retry, the fighter walks this far before enemies come
constexpr float TutorialBossATKMul = 2;
constexpr float RoomAroundFocus = 56; // a boss fight may move this far away from the middle of the view before the camera follows
constexpr float RoomAroundExit = 104; // the same at a station, where the train's doors must stay in view
constexpr float RoomBehindFighter = 104; // with less, enemies who come from the left would be out of view

void GameBattle::Initialize(SavedLevel& levelSave)
{
    // The battle works on the caller's record itself, so changes to WaveIndex or SpawnKills land
    // directly in the save. CurrentWave stays as it was until SetWave is called.
    CurrentLevel = &levelSave;
    Enemies.clear();
    SpawnList.clear();
}

// Ticking the battle

// Lets the view move back if enemies drive the fighter to its left edge, except at a station: the street ends there.
static void LetViewStepBack()
{
    GameInst& game = *GameCode::Game;
    const float x = game.Player->Position().x;
    if (!game.IsSubway && x - game.Camera->Min.x < RoomBehindFighter && game.Battle->GetClosestEnemyInDirection(eFacing::Left, x))
        game.ResetClampPoint();
}

void GameBattle::Tick(float dtTime, float dtDistance)
{
    LetViewStepBack();
    switch (State) {
    case eBattleState::NormalFight:
        TickNormalFight(dtTime, dtDistance);
        return;
    case eBattleState::BossFight:
    case eBattleState::MinibossFight:
        TickBOMBFight(dtTime, dtDistance);
        return;
    case eBattleState::MasteryFight:
        // This fight has no groups and no countdown: once the walk is over, enemies keep coming,
        // and nothing in this branch ends the wave.
        if (SubState == eBattleSubstate::Waiting) {
            if (WalkOn(dtDistance))
                SubState = eBattleSubstate::Fighting;
        } else if (SubState == eBattleSubstate::Fighting)
            TickSpawn(dtTime, eEnemyFlags::HideHealthBar);
        return;
    }
}

// Counts how far the fighter walks. Returns true once he has walked far enough.
bool GameBattle::WalkOn(float dtDistance)
{
    // The rest below 0 is dropped, since a new distance is set before the next walk begins.
    SpawnDistance -= dtDistance;
    return SpawnDistance <= 0;
}

// In a boss fight, the camera rests until blows drive the fighter too far from the middle of the view. Then it follows him.
static void KeepFightInView()
{
    const GameInst& game = *GameCode::Game;
    if (std::optional<Vec2>& focus = game.Camera->FocusPoint) {
        const float x = game.Player->Position().x;
        // Moves the focus just as far as needed. With the focus at 500 and the fighter at 580, the
        // allowed range is 524 to 636, so the focus goes to 524.
        focus->x = std::clamp(focus->x, x - RoomAroundFocus, x + RoomAroundFocus);
    }
}

// At a station, the camera rests on the exit. During the countdown it follows the fight, but keeps the exit in view.
static void KeepStationInView()
{
    const GameInst& game = *GameCode::Game;
    std::optional<Vec2>& focus = game.Camera->FocusPoint;
    if (!focus || !game.Level->ExitPoint)
        return;
    // Each tick starts again from the exit, so the focus returns there when the countdown isn't
    // running.
    const float exit = focus->x = game.Level->ExitPoint->x;
    if (game.DepartState == eDepartState::Ticking)
        KeepFightInView();
    // Comes after the fight has moved the focus, so the exit has the last word: with the exit at
    // 1000 and the fighter at 1200, the focus is first pulled to 1144, then held at 1104.
    focus->x = std::clamp(focus->x, exit - RoomAroundExit, exit + RoomAroundExit);
    game.Camera->ClampPoint.x = exit - RoomAroundExit - game.Camera->Extents.x;
}

void GameBattle::TickNormalFight(float dtTime, float dtDistance)
{
    GameInst& game = *GameCode::Game;
    // The exchange sets the flag and hands back its old value, so the passers-by get one chance
    // until the flag is cleared again.
    if (!std::exchange(DoneCivilianSpawn, true))
        SpawnPassersBy();
    if (game.IsSubway) {
        // A station has its own small cycle: enemies come from the moment ExitFlag is set. The
        // return keeps TickFight out, so they don't use up SpawnTotalRemaining and can't clear the
        // wave.
        KeepStationInView();
        if (SubState == eBattleSubstate::Grinding)
            TickSpawn(dtTime, eEnemyFlags::None);
        else if (SubState == eBattleSubstate::Waiting && game.Level->ExitFlag)
            SubState = eBattleSubstate::Grinding;
        return;
    }
    // A frenzy wave first lets TickFight count the walk. The tick after that starts the opening
    // scene. While the state is StartedRoutine neither branch applies, so nothing spawns until the
    // scene's callback sets EndedRoutine and the wave runs like a normal one.
    if (!IsOnFrenzyWave() || FrenzyState == eFrenzyState::EndedRoutine) {
        TickWaveMetric(dtTime);
        TickFight(dtTime, dtDistance);
    } else if (FrenzyState == eFrenzyState::PendingRoutine) {
        if (SubState == eBattleSubstate::Waiting)
            TickFight(dtTime, dtDistance);
        else
            BeginFrenzy();
    }
}

void GameBattle::SpawnPassersBy()
{
    GameInst& game = *GameCode::Game;
    // If this roll fails at a station, the roll for civilians still follows.
    if (game.IsSubway && ZintRandom::RollChance(SubwayDropperChance))
        game.SpawnCoinDropperAndBum(0.5f, 200, 1.75f);
    else if (CanSpawnCivsInLevel(CurrentLevel->Current) && ZintRandom::RollChance(GameParams::CivilianSpawnChance))
        game.SpawnCivilians(
            {.CivCount = ZintRandom::Inclusive(4, 6), .SpawnOffset = 128, .MoveDelayMin = 0.25f, .MoveDelayMax = 1});
}

void GameBattle::BeginFrenzy()
{
    GameInst& game = *GameCode::Game;
    game.Player->HealUpPercent(1, {.Text = true, .FX = true});
    ResetAbilityCooldowns(false);
    // Must be set before the scene starts: if the state stayed PendingRoutine, the next tick would
    // begin the frenzy again, and setting it later could overwrite the callback's EndedRoutine.
    FrenzyState = eFrenzyState::StartedRoutine;
    game.RunCutscene(
        BeginFrenzyCR(std::exchange(FrenzyFullSequence, true)), [this](bool) { FrenzyState = eFrenzyState::EndedRoutine; });
    UIHud::SetDirty(eHudPortion::Abilities);
}

// While Grinding, the result of TickSpawn is ignored, so no counter runs out and ordinary enemies
// come until TriggerBOMB changes the phase.
void GameBattle::TickBOMBFight(float dtTime, float dtDistance)
{
    switch (SubState) {
    case eBattleSubstate::Waiting:
        if (WalkOn(dtDistance))
            SubState = eBattleSubstate::Grinding;
        return;
    case eBattleSubstate::Grinding:
        TickWaveMetric(dtTime);
        TickSpawn(dtTime, eEnemyFlags::None);
        return;
    case eBattleSubstate::Fighting:
        KeepFightInView();
        if (State == eBattleState::BossFight)
            CheckBossDeath();
        else
            CheckMinibossDeath();
        return;
    case eBattleSubstate::None:
    case eBattleSubstate::Summon:
        return;
    }
}

void GameBattle::CheckBossDeath()
{
    if (!ActiveBoss || !ActiveBoss->IsDead())
        return;
    // Cleared before the follow-up calls, so that one death is handled once.
    ActiveBoss = nullptr;
    OnBOMBDeath();
    OnWaveCleared({.SpawnHPItem = true});
}

void GameBattle::CheckMinibossDeath()
{
    if (!ActiveMiniboss || !ActiveMiniboss->IsDead())
        return;
    GameInst& game = *GameCode::Game;
    // The exchange empties the field and passes the enemy on to the scene, which still needs it.
    // The next tick finds no miniboss and doesn't count the death twice.
    game.RunCutscene(OnMinibossDeathCR(std::exchange(ActiveMiniboss, nullptr)));
    OnBOMBDeath();
    game.Player->HealUpPercent(1, {.Text = true, .FX = true});
    OnWaveCleared();
}

void GameBattle::TickWaveMetric(float dtTime)
{
    GameCode::Game->SessionStats->AddWaveTime(dtTime);
}

void GameBattle::TickFight(float dtTime, float dtDistance)
{
    const WaveDef& wave = *CurrentWave->Data();
    switch (SubState) {
    case eBattleSubstate::Waiting:
        if (!WalkOn(dtDistance))
            return;
        SubState = eBattleSubstate::Fighting;
        // Sizes the group when its walk ends. With 20 enemies in the wave and a ratio of 0.3 that
        // is 6, but if 4 are left to come, it is 4.
        SpawnGroupRemaining = std::min(SpawnTotalRemaining, Round(wave.GetSpawnRatio(SpawnGroup) * float(wave.SpawnCount)));
        return;
    case eBattleSubstate::Fighting:
        // Compares with 0 on purpose: a negative SpawnCount gives a negative rest, which counts
        // further down and never ends the wave. Otherwise the wave is over once Enemies is empty,
        // and that includes bodies that haven't disappeared yet.
        if (SpawnTotalRemaining != 0)
            TickGroup(dtTime);
        else if (Enemies.empty())
            OnWaveCleared({.SpawnHPItem = true});
        return;
    case eBattleSubstate::Grinding:
        if (Enemies.empty())
            SubState = eBattleSubstate::Waiting;
        return;
    case eBattleSubstate::None:
    case eBattleSubstate::Summon:
        return;
    }
}

// If a group's share of the enemies rounds to 0, the group gets all enemies that are left of the wave.
void GameBattle::TickGroup(float dtTime)
{
    if (!TickSpawn(dtTime, eEnemyFlags::None))
        return;
    --SpawnTotalRemaining;
    --SpawnGroupRemaining;
    // After the wave's last enemy the phase stays Fighting, because that is where TickFight checks
    // for the end of the wave. Grinding would lead to another walk first.
    if (SpawnGroupRemaining != 0 || SpawnTotalRemaining == 0)
        return;
    SubState = eBattleSubstate::Grinding;
    ++SpawnGroup;
    // Drawn now, but walked later: Grinding doesn't call WalkOn, so the distance counts from the
    // moment the street is empty.
    SpawnDistance = ZintRandom::RandomValue(CurrentWave->Data()->GroupRestDistance);
}

// Spawning enemies

bool GameBattle::TickSpawn(float dtTime, eEnemyFlags flags)
{
    // The timer runs on below 0 while the street is full, so the next enemy comes on the first
    // tick with a free place. Dead enemies still in the list take up places too.
    SpawnTimer -= dtTime;
    const WaveDef& wave = *CurrentWave->Data();
    if (SpawnTimer > 0 || Enemies.Count() >= wave.SpawnAtOnce)
        return false;
    SpawnTimer = wave.SpawnRate;
    const float playerX = GameCode::Game->Player->Position().x;
    // Two enemies must be to the right of the fighter before one may come from the left. Until
    // then the chance isn't even rolled.
    const bool mayComeFromLeft = GetEnemyCount(playerX, eFacing::Right) >= EnemiesAheadForLeftSpawns;
    const bool comesFromLeft = mayComeFromLeft && ZintRandom::RollChance(wave.GetSpawnLeftChance(SpawnGroup));
    // An empty SpawnList gives no enemy and so false, which keeps TickGroup from counting one that
    // didn't come.
    return bool(SpawnWaveEnemy(GetSpawnPos(comesFromLeft ? -1 : 1), flags));
}

Ref<EnemyInst> GameBattle::SpawnWaveEnemy(Vec2 spawnPos, eEnemyFlags flags)
{
    if (SpawnList.empty())
        return nullptr;
    // The level depends on the waves cleared, not on the index of the current wave. At a station
    // it is scaled, and the fraction is cut off.
    int level = ZintRandom::RandomValue(GetEnemyLevelRange(CurrentLevel->WavesCleared));
    if (GameCode::Game->IsSubway)
        level = Truncate(float(level) * GameParams::SubwaySpawnLevelMul);
    return SpawnEnemy(GetWeightedEnemy(SpawnList), level, spawnPos, {.Flags = int(flags)});
}

eEnemy GameBattle::GetWeightedEnemy(const List<WeightedValue>& enemies)
{
    // The choice is an index into the list, so the list must not be empty. SpawnWaveEnemy checks
    // that beforehand.
    return eEnemy(enemies[size_t(ZintRandom::GetWeightedChoice(enemies))].Value);
}

// Waves

void GameBattle::SetWave(int waveIndex, const WaveStart& start)
{
    // The index is corrected before anything uses it, so the saved WaveIndex matches the wave that
    // is really played: with 12 waves, 12 becomes 11.
    if (waveIndex >= CurrentLevel->Waves.Count()) {
        Log::Warning(fmt::format("The level has no wave {}: it stays with its last one", waveIndex));
        waveIndex = CurrentLevel->Waves.Count() - 1;
    }
    CurrentWave = CurrentLevel->Waves[size_t(waveIndex)];
    const WaveDef& wave = *CurrentWave->Data();
    if (wave.IsMasteryWave()) {
        State = eBattleState::MasteryFight;
        SetMasterySpawnList();
    } else {
        State = wave.IsBossWave()   ? eBattleState::BossFight
            : wave.IsMinibossWave() ? eBattleState::MinibossFight
                                    : eBattleState::NormalFight;
        const Ref<LevelDef> level = LevelDef::Get(CurrentLevel->Current);
        SetSpawnList(*level, level->GetProgress(waveIndex).EnemyIndices);
    }

    SubState = eBattleSubstate::Waiting;
    SpawnGroup = 0;
    // There may be more kills than the wave has enemies: the wave is then over as soon as it begins.
    SpawnTotalRemaining
        = wave.SpawnCount < 0 ? wave.SpawnCount - start.SpawnKills : std::max(wave.SpawnCount - start.SpawnKills, 0);
    SpawnGroupRemaining = 0;
    // Keeps the save in step with the counter above: with 20 enemies and 5 kills, 15 are still to
    // come.
    CurrentLevel->SpawnKills = start.SpawnKills;
    CurrentLevel->WaveIndex = waveIndex;
    // A given 0 differs from no value: 0 means there is no walk before the wave, while a missing
    // value draws a random distance.
    SpawnDistance = start.Distance ? *start.Distance : ZintRandom::RandomValue(wave.WaveRestDistance);
    FrenzyState = eFrenzyState::None;
    if (wave.IsFrenzyWave()) {
        FrenzyState = eFrenzyState::PendingRoutine;
        // The tries start over when the wave is set, but not in RestartWave, which leaves
        // FrenzyState alone as well.
        CurrentLevel->FrenzyTries = 0;
    }
    if (const Ref<UIHudRefs> hud = GetHudRefs(); hud && hud->FrenzyCanvas && hud->FrenzyCanvas->IsEnabled())
        SetFrenzyOverlay(false, 2);
    if (start.UpdateUI)
        UIHud::SetDirty(eHudPortion::Wave);
}

Ref<UIHudRefs> GameBattle::GetHudRefs()
{
    return GameCode::UI && GameCode::UI->Hud ? GameCode::UI->Hud->Refs : nullptr;
}

void GameBattle::SetMasterySpawnList()
{
    List<WeightedValue> enemies;
    // Ordinary enemies weigh four times as much as bosses and minibosses: with one boss and two
    // ordinary enemies seen, the boss has a chance of 1 in 9. If nothing has been seen yet, a
    // fixed list steps in.
    for (const eEnemy seen : GameCode::Game->SaveData->Beastiary)
        enemies.push_back({int(seen), EnemyDef::Get(seen)->IsBOMB() ? 1 : 4});
    if (enemies.empty())
        enemies = {{int(eEnemy::UncleBarry), 1}, {int(eEnemy::Rat), 2}, {int(eEnemy::Zombie), 2}, {int(eEnemy::DemonEye), 2},
            {int(eEnemy::Abobo), 2}};
    SetSpawnList(enemies, -1);
}

void GameBattle::SetSpawnList(const LevelDef& level, const List<int>& enemyIndices)
{
    // Without indices the level's types are drawn from at random. With them exactly those entries
    // are used, in their order, so each index must be valid for EnemyTypes.
    if (enemyIndices.empty()) {
        SetSpawnList(level.EnemyTypes, level.EnemyTypeCount);
        return;
    }
    SpawnList.clear();
    for (const int index : enemyIndices)
        if (const WeightedValue& enemy = level.EnemyTypes[size_t(index)]; !EnemyDef::Get(eEnemy(enemy.Value))->IsDisabled)
            SpawnList.push_back(enemy);
}

void GameBattle::SetSpawnList(const List<WeightedValue>& enemyTypes, int usedCount)
{
    SpawnList.clear();
    // Disabled enemies go before the draw, so that they don't take up one of the usedCount places.
    for (const WeightedValue& enemy : enemyTypes)
        if (!EnemyDef::Get(eEnemy(enemy.Value))->IsDisabled)
            SpawnList.push_back(enemy);
    if (usedCount <= 0)
        return;
    Shuffle(SpawnList);
    // Keeps the last usedCount entries of the shuffled list: of 6 with a count of 4, the first 2
    // go. The check matters, since with a shorter list the end of the range would lie before its
    // beginning.
    if (SpawnList.Count() > usedCount)
        SpawnList.erase(SpawnList.begin(), SpawnList.end() - usedCount);
}

void GameBattle::RestartWave()
{
    if (IsOnBOMBWave()) {
        SubState = eBattleSubstate::Grinding; // the player can summon the boss again
        ActiveBoss = nullptr;
        ActiveMiniboss = nullptr;
        return;
    }
    SubState = eBattleSubstate::Waiting;
    SpawnGroup = 0;
    // The whole wave comes again, so the remaining count and the kills are reset together.
    SpawnTotalRemaining = SpawnTotal();
    SpawnGroupRemaining = 0;
    CurrentLevel->SpawnKills = 0;
    SpawnDistance = RestartDistance;
}

void GameBattle::GoToNextWave(const WaveMatch& condition)
{
    const int current = CurrentLevel->WaveIndex;
    const int last = LevelDef::Get(CurrentLevel->Current)->WaveCount - 1;
    int target = current + 1;
    // The search begins with the current wave, so if that one matches, it starts anew and no wave
    // is added as cleared. The last wave is the fallback and isn't tested: from index 3 of 10
    // waves, 3 to 8 are tried, then 9 is taken.
    if (condition)
        for (target = current; target < last; ++target)
            if (const Ref<WaveDef> wave = GetWaveAtIndex(target); wave && condition(*wave))
                break;
    target = std::min(target, last);
    IncWavesCleared(target - current);
    // Must happen before the new wave begins, or the old enemies would count against its
    // SpawnAtOnce and delay its end.
    KillAllEnemies(false);
    SetWave(target, {.Distance = 0});
}

// Bosses and minibosses

void GameBattle::TriggerBOMB()
{
    if (!IsBOMBFight() || (SubState != eBattleSubstate::Waiting && SubState != eBattleSubstate::Grinding))
        return; // the boss or miniboss is here already
    GameInst& game = *GameCode::Game;
    // Counts the wave's ordinary enemies as beaten, which fills its share in GetKillProgress.
    CurrentLevel->SpawnKills = SpawnTotal();
    // Holds while the boss is being made: a second call in that time is turned away, and
    // IsSummoningBOMB is true.
    SubState = eBattleSubstate::Summon;
    game.Player->HealUpPercent(1, {.Text = true, .FX = true});
    ResetAbilityCooldowns(false);
    game.KillActivePickups();
    if (game.IsTutorial())
        game.PlayerATKMul = TutorialBossATKMul;

    if (State == eBattleState::BossFight) {
        ActiveBoss = SpawnBoss();
        SubState = eBattleSubstate::Fighting;
        // An entrance in the enemy's own data wins and leaves BossEntrance untouched. Otherwise
        // BossEntrance is used up and becomes JumpDown, so a boss summoned again after a retry
        // jumps down.
        if (const int own = ActiveBoss->Data->BossEntrance; own >= 0)
            PlayEntrance(ActiveBoss, BeginBossIntroCR(ActiveBoss, eBossEntrance(own)));
        else
            PlayEntrance(ActiveBoss, BeginBossIntroCR(ActiveBoss, std::exchange(BossEntrance, eBossEntrance::JumpDown)));
    } else {
        ActiveMiniboss = SpawnMiniboss();
        SubState = eBattleSubstate::Fighting;
        PlayEntrance(ActiveMiniboss, BeginMinibossIntroCR(ActiveMiniboss, MinibossEntrance));
    }
    UIHud::SetDirty();
}

void GameBattle::OnBOMBDeath()
{
    CurrentLevel->BOMBPallete = -1;
    CurrentLevel->BOMBNameVariant = -1;
    // Undoes the JumpDown that a summon may have left behind, so the next boss starts from the
    // default again.
    BossEntrance = eBossEntrance::Container;
    MinibossEntrance = eBossEntrance::Container;
    GameCode::Game->Camera->SetFocus({});
}

void GameBattle::KillAllEnemies(bool regularKill)
{
    if (!regularKill) {
        for (const Ref<EnemyInst>& enemy : Enemies) {
            enemy->DestroySelf();
            Objects::Retire(*enemy);
        }
        Enemies.clear();
        return;
    }
    DamageParams dp(666);
    dp.Flags = eDamageFlags::Forced | eDamageFlags::OneHitKill | eDamageFlags::IgnoreHitStreak | eDamageFlags::IgnoreDamageText
        | eDamageFlags::IgnoreGoldDrop | eDamageFlags::IgnoreXP;
    // A hit may take enemies off the list, so the loop runs backwards and checks the index again.
    // If 5 enemies shrink to 2 after the first hit, 3 and 2 are skipped and it goes on with 1.
    for (int i = Enemies.Count() - 1; i >= 0; --i)
        if (i < Enemies.Count())
            Enemies[size_t(i)]->TakeDamage(dp);
}

void GameBattle::ResetAbilityCooldowns(bool includeSupers)
{
    for (const Ref<SavedAbilitySlot>& slot : GameCode::Game->SaveData->GetAbilities()) {
        if (!slot || !slot->IsEquipped() || !slot->Timer->IsTicking())
            continue;
        const Ref<AbilityDef> ability = GameCode::Datas->Abilities->GetById(slot->Id);
        // A slot whose ability can't be found is treated like an ordinary one, so its cooldown
        // ends too. Supers keep theirs unless the caller includes them.
        if (includeSupers || !ability || ability->Tier != eAbilityTier::Super)
            slot->KillCooldown();
    }
}
