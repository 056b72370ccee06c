/*
 * Moves a run forward when a wave is cleared or an enemy dies. OnWaveCleared raises the counters,
 * then moves to the next wave or plays the boss's death, shows tips and saves. OnEnemyDied counts
 * the kill and passes it on to XP, quests, statistics and chest drops. Both work on CurrentLevel,
 * which holds the progress of the run, while SaveData keeps the lasting records. The kills counted
 * in SpawnKills later decide whether a frenzy was a success.
 */
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/EnemyDef.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/Defs/WaveDef.h"
#include "Data/GameData.h"
#include "Frame/Globals.h"
#include "Frame/IPlatform.h"
#include "Frame/Scheduling.h"
#include "Game/Economy/GameAch.h"
#include "Game/Economy/GameQuests.h"
#include "Game/Economy/GameSecrets.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Game/Views/PickupRefs.h"
#include "Online/Server/GameSessionStats.h"
#include "Online/Services/AdManager.h"
#include "Online/Services/GameMetrics.h"
#include "Online/Services/eLeaderboard.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"

constexpr float HurtEnoughForPizza = 0.9666f;
constexpr float BundlePopupDelay = 4;
constexpr float CucumberOffset = 100;
constexpr float MasteryBlowPause = 2;

// Ends a wave. The order matters: the next wave must be set before the game is saved.
void GameBattle::OnWaveCleared(const WaveEnd& end)
{
    GameInst& game = *GameCode::Game;
    const bool isTutorial = game.IsTutorial();
    // Comes first, because the tips and the wave's title below are chosen by the new WavesCleared.
    IncWavesCleared(1);
    if (!isTutorial)
        game.SessionStats->IncWaveMetric(CurrentLevel->WaveIndex);
    ++CurrentLevel->SessionWaveKills;

    // In the subway the train's departure takes the place of the next wave, the tips and the save.
    if (CurrentLevel->Current == eLevel::Subway)
        game.TrainDepart();
    else {
        // These answers are stored before the next wave is set, since the same questions asked
        // afterwards would be about that wave.
        const bool wasBoss = IsOnBossWave();
        const bool wasFrenzy = IsOnFrenzyWave();
        const bool isSuccess = CurrentLevel->SpawnKills >= SpawnTotal();
        if (wasBoss) {
            GameCode::SlowMotion(0.25f, 0, 1);
            PlayBossDeath(); // also sets the next level
        } else
            GoOnAfterWave(end);
        ShowTipsAfterWave(wasBoss);
        // Runs on its own, so the save below doesn't wait for the reward screen to close.
        if (!isTutorial && wasFrenzy)
            GameCode::Run(EndFrenzyCR(isSuccess));
        Log::Info(fmt::format("Saving game to cloud: {}", isTutorial ? "False" : "True"));
        // The game is saved in both cases; the argument only tells whether the save also goes to
        // the cloud, which a tutorial's doesn't.
        game.SaveGame(!isTutorial);
    }
    game.Secrets->SetSeen(eSecret::HeroFace, eSecretState::NotSeen);
}

void GameBattle::GoOnAfterWave(const WaveEnd& end)
{
    GameInst& game = *GameCode::Game;
    if (IsOnMinibossWave()) {
        GameCode::UI->Hud->Cache.MinibossKillFlag = true;
        GameCode::RunDelayed(BundlePopupDelay, [] { REFRESH_AND_SHOW_BUNDLE_POPUP = true; });
    }
    // Nearly any wound is enough: at 0.95 of full health the pizza comes, at 0.97 it doesn't.
    if (end.SpawnHPItem && game.Player->GetHealthPercent() < HurtEnoughForPizza)
        game.SpawnPickup(ePickup::Pizza);
    if (CanSpawnPupSecret())
        SpawnCucumber();
    // Stays last, as the miniboss test above is about the wave that has just ended.
    SetWave(CurrentLevel->WaveIndex + 1, {.UpdateUI = end.UpdateUI});
}

void GameBattle::SpawnCucumber()
{
    // The spawn may yield nothing. The offset is added to the place the pickup was given, so it
    // lands 100 to the right of it.
    if (const Ref<PickupRefs> cucumber = GameCode::Game->SpawnPickup(ePickup::Cucumber))
        cucumber->T->SetLocalPosition(cucumber->T->LocalPosition() + Vec3(CucumberOffset, 0));
}

// Shows the wave's title once no tip is open: a tip's dialogs stop the game's time, and the title would stay over them.
static void AnnounceWave(int wave)
{
    const auto isQuiet = [] { return !GameCode::Game->Tips->IsActive() && GameCode::UI->IsHudActive(); };
    const auto announce = [wave] {
        GameInst& game = *GameCode::Game;
        // Wave 8 is announced while 7 waves are cleared, as 7 + 1 = 8. If the count has reached 9
        // in the meantime, 10 differs from 8 and the stale title is dropped.
        if (game.Battle->WavesCleared() + 1 != wave) // the wave has changed while the title waited, for example by a mastery
            return;
        game.SpawnArrow();
        game.SpawnWaveText(wave);
    };
    // ShowTipsAfterWave calls this before it opens its own tip. Waiting a frame lets that tip open
    // first, so isQuiet sees it and holds the title back.
    GameCode::RunNextFrame([=] { GameCode::RunWhen(isQuiet, announce); });
}

// Opens at most one tip per wave. A tutorial shows its lessons at exact wave counts and nothing
// else; after a boss or in the subway there is neither a title nor a tip.
void GameBattle::ShowTipsAfterWave(bool wasBoss)
{
    GameInst& game = *GameCode::Game;
    const int cleared = CurrentLevel->WavesCleared;
    if (game.IsTutorial()) {
        if (cleared == GameTips::GearLessonWaves)
            game.Tips->Check(eTip::GearUpgrades, true);
        else if (cleared == GameTips::BossLessonWaves)
            game.Tips->Check(eTip::BossBegin, true);
        return;
    }
    if (wasBoss || game.IsSubway)
        return;
    AnnounceWave(cleared + 1);

    const SavedData& save = *game.SaveData;
    // Holds back only the tips; the title is already queued and waits for its own moment.
    if (game.IsCutscene() || !IsWaiting() || IsOnFrenzyWave() || !GameCode::UI->IsHudActive())
        return;
    const bool hasStarterOffer = !save.SeenStarterBundle && save.Bundle->IsStarter();
    // The branches are in order of priority: mastery, then the intro, then the wave rewards. A tip
    // that loses here gets another chance after a later wave if its conditions still hold.
    if (game.NeverMasteredBefore() && game.CanMaster() && !game.Tips->IsSeen(eTip::Mastery_1))
        game.Tips->Check(eTip::Mastery_1, false, New<TipText>("tut_mastery_1_a"));
    else if (cleared > 2 && !game.IsInsideEvent() && (hasStarterOffer || !game.Tips->IsSeen(eTip::DrZIntro))) {
        // A waiting starter offer brings this branch up again even when the intro has been seen,
        // and the cucumber with it.
        game.Tips->Check(eTip::DrZIntro);
        if (hasStarterOffer)
            SpawnCucumber();
    } else if (cleared > 10 && !save.HasCollectedWR() && !game.Tips->IsSeen(eTip::WaveRewards))
        game.Tips->Check(eTip::WaveRewards);
}

// Adds the waves to the run, then to the lasting records, which a tutorial doesn't touch. Inside
// an event a wave may unlock an ability; elsewhere it counts towards the highest wave and the
// leaderboards. Quests and level unlocks are checked in each case.
void GameBattle::IncWavesCleared(int value)
{
    GameInst& game = *GameCode::Game;
    SavedData& save = *game.SaveData;
    CurrentLevel->WavesCleared += value;
    if (!game.IsTutorial()) {
        if (game.IsInsideEvent()) {
            save.ModStat(eStat::WavesCleared, float(value));
            if (const Ref<AbilityDef> ability = GameCode::Datas->Abilities->GetAtEventWave(CurrentLevel->WavesCleared))
                game.OnAbilityUnlocked(ability);
        } else
            CountStreetWaves(value);
    }
    game.Quests->Tick(eQuest::ClearWaves, value, QuestContext::Default());
    game.CheckLevelUnlock(save);
}

// Expects WavesCleared to include the new waves already, as IncWavesCleared sees to.
void GameBattle::CountStreetWaves(int value)
{
    GameInst& game = *GameCode::Game;
    SavedData& save = *game.SaveData;
    const int before = save.GetHighestWaveCleared();
    // The record is the wave reached, one past those cleared: 41 cleared waves give 42. Only a
    // better value is submitted.
    if (save.SetStatIfHigher(eStat::HighestWave, float(CurrentLevel->WavesCleared + 1)))
        game.SubmitLBValue(eLeaderboard::BestWave, CurrentLevel->WavesCleared + 1);
    // Read again because the line above may have raised it. Comparing it with the earlier value
    // reports a round hundred, such as 200, only when it is newly reached and not on a later run
    // below the record.
    const int highest = save.GetHighestWaveCleared();
    if (highest > before && highest % 100 == 0)
        game.Metrics->SubmitWaveProgress(highest);
    save.ModStat(eStat::WavesCleared, float(value));
    game.SubmitLBValue(eLeaderboard::TotalWaves, CurrentLevel->WavesCleared);
    game.Metrics->Submit(eMetricType::WaveCleared);
    game.SessionStats->WavesCompleted += uint64_t(value);
    game.Ach->Tick(eAchType::ReachWave, uint64_t(highest));
    game.CheckWR(highest);
}

// An enemy has died

void GameBattle::OnEnemyDied(const Ref<EnemyInst>& enemy, const DamageParams& dp)
{
    GameInst& game = *GameCode::Game;
    // Counted before any return, since OnWaveCleared compares this number with SpawnTotal().
    ++CurrentLevel->SpawnKills;
    // A kill in a mastery fight gives no XP, quest progress, statistics or chest. Bombs still blow
    // up, but CheckLastTime keeps their blasts MasteryBlowPause apart, so a group dying together
    // doesn't explode all at once.
    if (State == eBattleState::MasteryFight) {
        if (enemy->IsBOMB() && game.CheckLastTime(MasteryBlowPause, LastMasteryBlowTime, eTime::Game))
            enemy->Blowup();
        return;
    }
    if (!dp.HasFlag(eDamageFlags::IgnoreXP)) {
        const float factor = game.IsInsideEvent() ? SpecialEventDef::XPGainMul : 1;
        // The event's factor is applied before rounding, so the fraction it adds still counts.
        game.ModPlayerXP(Round(enemy->GetAttribValue(eAttrib::XPGain) * factor));
    }
    const QuestContext context = QuestContext::Default().SetEnemy(enemy->Type);
    game.Quests->Tick(eQuest::KillEnemy, 1, context);
    // The boss of the first street is a miniboss.
    if (enemy->IsBoss() || (enemy->IsMiniboss() && State == eBattleState::BossFight)) {
        game.SaveData->ModStat(eStat::BossesKilled, 1);
        game.Ach->Tick(eAchType::KillBoss, 1);
        game.Quests->Tick(eQuest::KillBoss, 1, context);
    } else if (enemy->IsMiniboss()) {
        game.SaveData->ModStat(eStat::MinibossesKilled, 1);
        game.Quests->Tick(eQuest::KillMiniboss, 1, context);
    }
    if (enemy->IsBOMB())
        enemy->Blowup();
    game.SaveData->ModStat(eStat::EnemiesKilled, 1);
    ++game.SessionStats->EnemiesKilled;
    ++CurrentLevel->SessionEnemyKills;
    UIHud::SetDirty(eHudPortion::Wave);
    CheckChestDrop(*enemy);
}

// Drops at most one chest per death, and only while a rewarded video is available. Bombs never
// drop one.
void GameBattle::CheckChestDrop(const EnemyInst& enemy)
{
    GameInst& game = *GameCode::Game;
    if (enemy.IsBOMB() || game.IsTutorial() || !AdManager::Instance->IsRewardedVideoAdAvailable())
        return;
    const auto tryDrop = [&](SavedChestTimer& timer, eActionItem action, int slot, const char* icon) {
        const GameUI& ui = *GameCode::UI;
        // A slot that has no UI counts as free.
        const bool isSlotFree = !ui.GetSlotUI(slot) || ui.GetSlotUI(slot)->Items.empty();
        // Needs a pending timer, no such action already waiting and a free slot. A refusal leaves
        // the timer untouched, so a later death can try again.
        if (!timer.IsPendingDrop() || ui.IsPendingAction(action) || !isSlotFree)
            return false;
        timer.StartTicking();
        game.SpawnChest(enemy.Position(), action, icon);
        return true;
    };
    // The normal chest goes first; the super one is tried only when the normal one was refused.
    if (!tryDrop(*game.SaveData->AdChestTimerNormal, eActionItem::ChestAdNormal, 2, "Ad_Chest_Mini"))
        tryDrop(*game.SaveData->AdChestTimerSuper, eActionItem::ChestAdSuper, 1, "Ad_Chest_Mega");
}
