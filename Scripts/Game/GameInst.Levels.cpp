/*
 * Decides where the player starts, plans the waves of a level and moves him between levels.
 * StartPlaying first repairs the saved position, then settles the time away, sets the wave and
 * enters the level. SetLevel and the repair both plan through BuildWaves, which replaces the saved
 * list of waves, so references to old waves must not be kept across them. Further down, levels are
 * unlocked by the number of waves cleared, and LeaveTutorial prepares the save for a restart in
 * the first real level.
 */
#include "Game/GameInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/EnemyDef.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/WaveDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Data/eRewardSource.h"
#include "Frame/Diagnostics.h"
#include "Frame/GameEngine.h"
#include "Frame/Globals.h"
#include "Game/Economy/OfflineSimResult.h"
#include "Game/Economy/TimeAway.h"
#include "Game/Scenes/GameTips.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Online/Server/GameSessionStats.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Screens/GameUI.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintRandom.h"

// These are indexes from 0, so they mean the fifth and the tenth wave.
constexpr std::array MinibossWaves{4, 9};
constexpr int FirstFrenzyWave = 6; // every level has its frenzy in this wave until the player has met one

eLevel GameInst::CurrentLevel() const
{
    return SaveData->GetLevel().Current;
}

Ref<LevelDef> GameInst::CurrentLevelData() const
{
    return LevelDef::Get(CurrentLevel());
}

// Starting to play

void GameInst::StartPlaying(bool simulate)
{
    SavedLevel& level = SaveData->GetLevel();
    // This comes before anything that uses the saved level or wave, as either may be unplayable.
    RestoreStartPosition(level);

    Ref<OfflineSimResult> away;
    if (simulate && !IsTutorial()) {
        // The time since the last save is noted before the simulation runs, and only if it is
        // longer than the threshold.
        TimeAway::NoteStart();
        away = SimulateOffline(GameParams::OfflineSimulateWaitThreshold);
    }
    const bool hasMovedOn = away && away->Success && away->WaveAdvance > 0; // the battle has already been set to the new wave
    if (!hasMovedOn)
        Battle->SetWave(level.WaveIndex, {.SpawnKills = level.SpawnKills});
    EnterLevel(level.Current);
    // This asks the battle about its wave, so the wave must have been set by now.
    if (Battle->IsOnFrenzyWave()) {
        Battle->FrenzyState = eFrenzyState::PendingRoutine;
        Battle->FrenzyFullSequence = !Tips->IsSeen(eTip::DrZFrenzy); // the villain has not explained a frenzy yet
    }
    UI->ShowHud();
    SetState(eGameState::Playing);
    Pet->Poof(true);
    Tips->MakeUp();
}

// Replaces a saved level, next level or wave that cannot be played.
void GameInst::RestoreStartPosition(SavedLevel& level)
{
    const eSpecialEvent event = GetEventOrNone();
    const List<eLevel>& levels = Datas->GetLevelList(event);
    // All levels of an event are open; at home, CheckLevelUnlock decides.
    if (IsInsideEvent())
        for (const eLevel each : levels)
            level.SetNodeState(each, eNodeState::Unlocked, false);
    // An event begins without a level, so this is no error.
    const bool isFirstEntry = IsInsideEvent() && level.Current == eLevel::None;
    const auto report = [&](const std::string& line) { isFirstEntry ? Log::Info(line) : GameCode::fatal(line); };
    if (IsInvalidLevelForStart(level.Current)) {
        report("Invalid Level.Current value. Adjusting");
        // The list must not be empty. Next is worked out again as well, because it follows from
        // Current.
        level.Current = levels.front();
        level.Next = GetNextLevel(level.Current, event);
    }
    if (level.Next == eLevel::None) { // not chosen yet, as after each ride on the train, so this is no error
        Log::Info("Invalid Level.Next value. Adjusting");
        level.Next = GetNextLevel(level.Current, event);
    } else if (IsInvalidLevelForStart(level.Next)) {
        GameCode::fatal("Invalid Level.Next value. Adjusting");
        level.Next = GetNextLevel(level.Current, event);
    }
    const bool hasWave = level.WaveIndex >= 0 && level.WaveIndex < level.Waves.Count();
    // The waves are kept only if the index is in range, the entry there carries the same index and
    // all ids can be played. With 10 waves, a WaveIndex of 10 fails, and the level is planned anew
    // from wave 0.
    if (hasWave && level.Waves[size_t(level.WaveIndex)]->Index == level.WaveIndex && !IsInvalidWavesForStart(level.Waves))
        return;
    report(fmt::format("Invalid wave. Index: {}", level.WaveIndex));
    // The first -1 leaves the frenzy to chance, and the second allows it in any free wave but the
    // first.
    BuildWaves(level, *LevelDef::Get(level.Current), -1, -1);
    level.WaveIndex = 0;
}

bool GameInst::IsInvalidLevelForStart(eLevel level)
{
    // Mastery is a level of its own, but the game never starts in it, so it is refused along with
    // values out of range.
    return level <= eLevel::None || level >= eLevel::Count || level == eLevel::Mastery;
}

bool GameInst::IsInvalidWavesForStart(const List<Ref<SavedWave>>& waves)
{
    // One bad wave is enough to have the whole list planned anew.
    return waves.empty() || std::ranges::any_of(waves, [](const Ref<SavedWave>& wave) {
        return !wave || wave->Id == GameBattleData::MasteryWaveId || !GameCode::Datas->Battle->WaveExists(wave->Id);
    });
}

// Planning a level's waves

void GameInst::SetLevel(eLevel current, eLevel next, int waveIndex, int overrideFrenzyIndex)
{
    if (current <= eLevel::None)
        return;
    SavedLevel& level = SaveData->GetLevel();
    const LevelDef& data = *LevelDef::Get(current);
    const bool hasPatterns = !data.ChunkPatterns.empty();
    // Planning the same level again keeps its chunk pattern. Another level, or one without
    // patterns, sets it back to -1, and the code below then draws one if there are any.
    if (current != level.Current || !hasPatterns)
        level.ChunkPatternIndex = level.ChunkNextIndex = -1;
    level.Current = current;
    level.Next = next;
    if (hasPatterns && level.ChunkPatternIndex == -1) {
        level.ChunkPatternIndex = ZintRandom::Exclusive(0, data.ChunkPatterns.Count());
        level.ChunkNextIndex = 0;
    }
    if (overrideFrenzyIndex == -1 && !Tips->IsSeen(eTip::DrZFrenzy))
        overrideFrenzyIndex = FirstFrenzyWave;
    // The battle gets its wave only after the new list is in place, since BuildWaves retires the
    // old records.
    BuildWaves(level, data, overrideFrenzyIndex, waveIndex);
    Battle->SetWave(waveIndex);
}

void GameInst::BuildWaves(SavedLevel& levelSave, const LevelDef& levelData, int overrideFrenzyIndex, int startWaveIndex)
{
    List<Ref<SavedWave>>& waves = levelSave.Waves;
    for (const Ref<SavedWave>& old : waves)
        if (old)
            Objects::Retire(*old);
    waves.clear();
    for (int i = 0; i < levelData.WaveCount; ++i) {
        waves.push_back(New<SavedWave>());
        waves.back()->Index = i;
    }
    if (!levelData.RandomWaves) {
        const List<int>& ids = levelData.ProgressData[0].WaveIds;
        // Waves beyond the list repeat its last id: 3 ids and 5 waves give entries 0, 1, 2, 2, 2.
        // The list must hold at least one id. Such a level gets no boss, miniboss or frenzy from
        // the steps below.
        for (const Ref<SavedWave>& wave : waves)
            wave->Id = ids[size_t(std::min(wave->Index, ids.Count() - 1))];
        return;
    }
    // From here on an Id of 0 means that the wave is still free. The order of the steps is
    // therefore their precedence: boss, miniboss, frenzy, and random waves for the rest.
    if (levelData.HasBoss() && !waves.empty())
        waves.back()->Id = GameBattleData::BossWaveId;
    // In a level of 10 waves with a boss, index 9 is already taken, so only index 4 becomes a
    // miniboss.
    if (levelData.HasMiniboss())
        for (const int index : MinibossWaves)
            if (index < waves.Count() && waves[size_t(index)]->Id == 0)
                waves[size_t(index)]->Id = GameBattleData::MinibossWaveId;
    PlaceFrenzy(waves, levelData, overrideFrenzyIndex, startWaveIndex);
    for (const Ref<SavedWave>& wave : waves)
        if (wave->Id == 0)
            wave->Id = ZintRandom::RandomValue(levelData.GetProgress(wave->Index).WaveIds);
}

void GameInst::PlaceFrenzy(List<Ref<SavedWave>>& waves, const LevelDef& levelData, int overrideFrenzyIndex, int startWaveIndex)
{
    // A fixed index needs neither luck nor a free wave, so it can even replace a boss. One past
    // the end, such as 6 in a level of 5 waves, is ignored and chance decides.
    if (overrideFrenzyIndex >= 0 && overrideFrenzyIndex < waves.Count()) {
        waves[size_t(overrideFrenzyIndex)]->Id = levelData.FrenzyWaveId;
        return;
    }
    if (!ZintRandom::RollChance(levelData.FrenzyChance))
        return;
    List<Ref<SavedWave>> free;
    // The first wave and those before the starting wave are left out: a start at 3 allows index 3
    // and later. If no wave is free, there is no frenzy.
    for (const Ref<SavedWave>& wave : waves)
        if (wave->Id == 0 && wave->Index >= std::max(startWaveIndex, 1))
            free.push_back(wave);
    if (!free.empty())
        ZintRandom::RandomValue(free)->Id = levelData.FrenzyWaveId;
}

void GameInst::GotoLevel(eLevel level)
{
    // CurrentLevel is read before SetLevel changes it, so the level that the player leaves becomes
    // the next one.
    SetLevel(level, CurrentLevel(), 0, -1);
    EnterLevel(level);
    Battle->KillAllEnemies(false);
    KillActivePickupsAndAbs();
    SpawnStageText(level);
    Pet->Poof(true);
    UIHud::SetDirty();
    SaveGame(false);
}

// The next unlocked level of the list; after the last comes the first.
eLevel GameInst::GetNextLevel(eLevel currentLvl, eSpecialEvent event)
{
    const List<eLevel>& levels = Datas->GetLevelList(event);
    const int current = levels.IndexOf(currentLvl);
    if (current < 0)
        return eLevel::Midtown;
    SavedLevel& saved = SaveData->GetLevel();
    // The last step comes back to the current level, so it follows itself if all others are
    // locked. From index 2 of 4 levels the order is 3, 0, 1, 2.
    for (int step = 1; step <= levels.Count(); ++step) {
        const eLevel level = levels[size_t((current + step) % levels.Count())];
        if (!saved.IsLocked(level))
            return level == eLevel::None ? eLevel::Midtown : level;
    }
    return eLevel::Midtown;
}

void GameInst::CheckLevelUnlock(SavedData& data)
{
    if (data.IsInsideEvent)
        return;
    const int cleared = data.GetHighestWaveCleared();
    // This works both ways: with 30 waves required, 30 cleared unlock the level and 29 lock it
    // again. A node whose level has no definition keeps its state.
    for (const Ref<SavedNode>& node : data.Level->Nodes)
        if (const Ref<LevelDef> level = LevelDef::Get(node->Level))
            data.Level->SetNodeState(*node, cleared >= level->ReqWavesCleared ? eNodeState::Unlocked : eNodeState::Locked, true);
}

int GameInst::GetRequiredWave(eLevel levelType)
{
    const Ref<LevelDef> level = LevelDef::Get(levelType);
    return level ? level->ReqWavesCleared : 0;
}

Ref<SavedWave> GameInst::GetWaveOfType(eWaveType waveType)
{
    // The first match in playing order wins, and waves without a definition are passed over.
    for (const Ref<SavedWave>& wave : SaveData->GetLevel().Waves)
        if (const Ref<WaveDef> data = wave->Data(); data && data->Type == waveType)
            return wave;
    return nullptr;
}

void GameInst::GetWavesOfType(eWaveType waveType, List<Ref<SavedWave>>& waves)
{
    // Matches are added to the caller's list, which is not cleared first.
    for (const Ref<SavedWave>& wave : SaveData->GetLevel().Waves)
        if (const Ref<WaveDef> data = wave->Data(); data && data->Type == waveType)
            waves.push_back(wave);
}

int GameInst::GetBossNameVariant(eEnemy enemyType)
{
    // The reference writes into the save, so the variant is drawn once and then stays. While it is
    // set, enemyType has no influence.
    int& variant = SaveData->GetLevel().BOMBNameVariant;
    if (variant == -1)
        variant = ZintRandom::Inclusive(1, EnemyDef::Get(enemyType)->NameVariants);
    return variant;
}

// The tutorial

void GameInst::SkipTutorial()
{
    GameCode::SkippedTutorial = true;
    ScreenFlashWhite([] { GameCode::Game->LeaveTutorial(); });
}

// Ends the tutorial, and gives the player what he would have got in it.
void GameInst::LeaveTutorial()
{
    constexpr int gearId = GameParams::TutorialBossGearId, perkId = GameParams::TutorialBossGearPerkId;

    Metrics->Submit(eMetricType::FTUESkip);
    SavedLevel& level = SaveData->GetLevel();
    for (const eLevel district : Datas->GetLevelList(eSpecialEvent::None))
        level.GetNode(district); // makes the district's node if there is none yet: only existing nodes get unlocked
    level.WavesCleared = 0;
    // Next is read before SetLevel overwrites it with None. RestoreStartPosition chooses a new
    // Next when play starts.
    SetLevel(level.Next, eLevel::None, 0, -1);
    if (SaveData->GetProgressXP().PlayerLevel == 1)
        ForceLevelUp();
    EquipAbility(eAbility::Shurikens);
    // The player may have come part of the way, so only what is lacking is given: pants at level 1
    // go to 2, and better ones stay as they are.
    if (SavedGear& pants = *SaveData->PantsGear(); pants.Level == 1)
        pants.Level = 2;
    if (const Ref<SavedGear> owned = SaveData->GetGear(gearId); !owned) {
        const Ref<SavedGear> gear = GenerateGear(gearId, 1);
        ForceGearPerk(*gear, perkId);
        SaveData->AddGear(gear, eRewardSource::None);
    } else if (!owned->HasPerk(perkId)) {
        ForceGearPerk(*owned, perkId);
    }
    SaveData->SetStat(eStat::BossesKilled, 1);
    // DrZFrenzy is not among these, so until that tip is seen SetLevel keeps putting the frenzy at
    // FirstFrenzyWave.
    for (const eTip tip : {eTip::Abilities, eTip::GearUpgrades, eTip::GearPerks, eTip::BossBegin})
        Tips->SetSeen(tip);
    // The save comes before the restart, so that it already holds the changes made above.
    SaveGame(false);
    GameEngine::Restart();
}

void GameInst::OnTutorialFinished()
{
    // These three values start afresh, so that the tutorial does not count towards the real game.
    Battle->SetWavesCleared(0);
    PlayerATKMul = 1;
    SessionStats->TimeSpentInWave = 0;
}
