#include "Game/GameInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Colors.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/Defs/WaveDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Data/LayerIDs.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/Scenes/GameTips.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Online/Server/GameServer.h"
#include "Online/Server/GameSessionStats.h"
#include "Online/Services/AdManager.h"
#include "Online/Services/GameAds.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/eUIElement.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIGameOver.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintRandom.h"

constexpr int GameOverWipe = 1;
constexpr Color GameOverColor{75 / 255.f, 0, 0, 1};
constexpr float OverlayFade = 0.666f;
constexpr float WipeOut = 0.75f;
constexpr float StillFlying = 20; // the fighter is in the air while his fall has this much energy
constexpr float BlastRadius = 40;

void GameInst::OnPlayerDeath(const Ref<EnemyInst>&)
{
    if (IsSubway) { // the fighter's fall ends the countdown to the train's departure
        DepartTimer = 0;
        DepartState = eDepartState::Seeking;
        DepartUpdateTimer = 0;
        Level->ExitFlag = false;
        GameCode::Stop(departureScene);
    }
    Player->RefsValue->BodyT->SetLocalEulerZ(0);
    HoldBattle();
    RunCutscene(GameOverCR(), [this](bool isWhole) { EndGameOver(isWhole); });
}

void GameInst::EndGameOver(bool isWhole)
{
    ReleaseBattle();
    SetActiveScrollsFX(true);
    Pet->Poof(true);
    if (isWhole && !Player->IsDead())
        return;
    if (Player->IsDead()) {
        StartOver(true);
        ReturnToStart();
    }
    Player->SetIdle(eAnimTag::Idle_1, -1);
    Audio->PlayLevelMusic(eLevel::None);
}

// A death of another kind than the last one starts the count of revives anew.
GameInst::GameOverType GameInst::CountDeath()
{
    GameOverType death = GameOverType::None;
    if (Battle->IsOnFrenzyWave())
        death = GameOverType::Frenzy;
    else if (Battle->IsFightingBoss())
        death = GameOverType::Boss;
    else if (Battle->IsFightingBOMB())
        death = GameOverType::MiniBoss;
    if (death != std::exchange(lastGameOver, death))
        reviveInfo.currentReviveIndex = 0;
    SaveData->ModStat(eStat::TotalDeaths, 1);
    ++SessionStats->Deaths;
    return death;
}

// Waits until the player has chosen, and has seen the advertisement that he may have chosen.
static Routine AwaitChoiceCR(Ref<UIGameOver> screen)
{
    co_await GameCode::WaitReal(0.85f);
    GameCode::Game->SmoothSetColor(Colors::White, 1);
    while (screen && !screen->IsClosed() && !screen->HasClickedPlayAgain && !screen->HasClickedRevive)
        co_await NextFrame();
    co_await GameCode::WaitForInterruptEnd();
    if (screen)
        screen->SetInteractable(false);
}

static Routine ReviveCR()
{
    GameInst& game = *GameCode::Game;
    game.Player->ResetHealth();
    game.Battle->ResetAbilityCooldowns(false);
    ++game.reviveInfo.currentReviveIndex;
    co_await game.SenseiStrikeCR();
}

// Behind the curtain, those stand up whom the fighter's fall has found in the air or on the street.
static void StandEnemiesUp(const GameInst& game)
{
    for (const Ref<EnemyInst>& enemy : game.Battle->Enemies) {
        if (!enemy->IsDown() || enemy->IsDead())
            continue;
        enemy->KO.CurrentEnergy = 0;
        enemy->SetIdle();
    }
}

// Opens the wipe, and closes the game over screen.
static Routine ShowStreetCR(Ref<UIGameOver> screen)
{
    GameCode::Game->Camera->EndTransition(WipeOut);
    GameCode::RunDelayed(WipeOut, [] { GameCode::Game->Player->SetLayer(LayerIDs::Default); });
    if (screen)
        screen->Close();
    while (screen && !screen->IsClosed())
        co_await NextFrame();
}

Routine GameInst::GameOverCR()
{
    const GameOverType death = CountDeath();
    const bool isOnFrenzy = death == GameOverType::Frenzy;
    const bool isBoss = death == GameOverType::Boss;
    SavedLevel& level = SaveData->GetLevel();

    Player->KillActiveAbility();
    SetActiveScrollsFX(false);
    if (isOnFrenzy)
        Battle->SetFrenzyOverlay(false, OverlayFade);
    SmoothSetColor(Colors::Red, 1);
    Player->PlayAnimation(eAnimTag::Death_3);
    co_await UI->WaitUntilHudIsActive();
    FallDown();
    co_await GameCode::Wait(1);
    // The player enters or leaves the event, and the fighter gets up in that street.
    if (EventTeleportFlag != eEventTeleport::None) {
        GiveBackEverything();
        co_return;
    }

    const Ref<UIGameOver> screen = Cast<UIGameOver>(UI->ShowElement(eUIElement::GameOver, GetReviveOffer(death)));
    co_await AwaitChoiceCR(screen);
    const bool isRevived = screen && screen->HasClickedRevive;
    if (isOnFrenzy && !isRevived)
        ++level.FrenzyTries;
    const bool hasFailedFrenzy = isOnFrenzy && level.FrenzyTries > GameParams::FrenzyTriesCount;
    if (screen)
        screen->FailedFrenzyThreeTimes = hasFailedFrenzy;

    if (isRevived) {
        co_await ReviveCR();
        StandEnemiesUp(*this);
        MakeEnemiesWait();
    } else {
        StartOver(IsTutorial() || (death != GameOverType::None && !hasFailedFrenzy));
        co_await NextFrame();
        Ads->TickInterstitial(eInterstitial::AfterKO);
        co_await GameCode::WaitForInterruptEnd();
        ReturnToStart();
    }

    SmoothCameraFollow(1);
    const bool isBlast = isRevived && (death == GameOverType::None || isOnFrenzy);
    RunCutscene(GetUpFromDeathCR(isBoss, isRevived, isBlast));
    co_await ShowStreetCR(screen);

    if (isOnFrenzy && (isRevived || SaveData->HasMoreFrenchyFries()))
        Battle->SetFrenzyOverlay(true, OverlayFade);
    // The fight against the boss or the frenzy is over, and so is its music.
    if (!isRevived && (isBoss || death == GameOverType::MiniBoss || hasFailedFrenzy))
        Audio->PlayLevelMusic(eLevel::None);
    else
        Audio->ResumeMusic();
    GameCode::Run(GameOverUpdateUICR(isOnFrenzy, false));
}

// Shows the blow that ends the fight. The wipe hides everything but the fighter.
void GameInst::FallDown()
{
    Audio->PauseMusic();
    Audio->Play(eAudio::UIGameOver);
    Camera->Shake(eCameraShake::SuperPowerful);
    const float length = Player->PlayAnimation(eAnimTag::Hit_1, {.Speed = 0.5f});
    UI->CollapseElements();
    Player->SetLayer(LayerIDs::IgnoreTransition);
    Pet->Poof(false);
    Player->SetRenderer(eActorRenderer::Shadow | eActorRenderer::HealthBar, false, {.Fade = true});
    Camera->BeginTransition(GameOverWipe, 1, 2, 0.85f, GameOverColor);
    ResetClampPoint();
    Camera->FocusPoint.reset();
    SmoothCameraFollow(2);
    Player->KillDash(); // or the new trail would be refused
    Player->DashFX(eDashType::PlayerDeath, length);
    Player->Knockdown({-100 * float(Player->Facing()), 175}, false, 0.75f);
}

// Returns the wave to which the fighter falls back: the one after the last boss, miniboss or frenzy.
static int FallbackWave()
{
    const GameInst& game = *GameCode::Game;
    int wave = game.SaveData->GetLevel().WaveIndex;
    for (; wave > 0; --wave)
        if (const Ref<WaveDef> before = game.Battle->GetWaveAtIndex(wave - 1);
            before && (before->IsBOMBWave() || before->IsFrenzyWave()))
            break;
    return wave;
}

// What a revive costs

static ReviveType EntryOf(const ReviveTypeOrder& order, int index)
{
    return index <= 0 ? order.firstRevive : index == 1 ? order.secondRevive : order.thirdRevivePlus;
}

Ref<UIGameOverContent> GameInst::GetReviveOffer(GameOverType death)
{
    const Ref<ReviveConfig> settings = Server->Settings ? Server->Settings->Revive : nullptr;
    const Ref<ReviveConfig> config = settings ? settings : New<ReviveConfig>();
    const ReviveTypeOrder& order = death == GameOverType::None ? *config->normal : *config->bossMiniBossFrenzy;

    const Ref<UIGameOverContent> offer = New<UIGameOverContent>();
    offer->PlayerReviveScroll = SaveData->GetScroll(eScroll::Revive);
    offer->ReviveScrollData = Datas->Scrolls->GetByType(eScroll::Revive);
    offer->reviveType = EntryOf(order, reviveInfo.currentReviveIndex);
    const SavedLevel& level = SaveData->GetLevel();
    const bool isLastTry = death == GameOverType::Frenzy && level.FrenzyTries >= GameParams::FrenzyTriesCount;
    offer->FallsBack = !IsTutorial() && (death == GameOverType::None || isLastTry) && FallbackWave() < level.WaveIndex;
    const bool hasScroll = offer->PlayerReviveScroll && offer->PlayerReviveScroll->Count > 0;
    const bool isAd = offer->reviveType == ReviveType::AdWatch && AdManager::Instance->IsRewardedVideoAdAvailable();
    if (offer->reviveType != ReviveType::None && !isAd)
        offer->reviveType = hasScroll ? ReviveType::ReviveScroll : ReviveType::Gems;
    return offer;
}

// Trying again

void GameInst::StartOver(bool isSameWave)
{
    reviveInfo.currentReviveIndex = 0;
    Cleanup();
    KillActivePickupsAndAbs();
    Battle->ResetAbilityCooldowns(false);
    Battle->KillAllEnemies(false);
    if (isSameWave)
        Battle->RestartWave();
    else
        RollBackWaves();
}

// Goes back to the fallback wave. The level's waves are drawn anew, but its last frenzy stays where it was.
void GameInst::RollBackWaves()
{
    SavedLevel& level = SaveData->GetLevel();
    int frenzy = level.WaveIndex - 1;
    while (frenzy >= 0 && !(Battle->GetWaveAtIndex(frenzy) && Battle->GetWaveAtIndex(frenzy)->IsFrenzyWave()))
        --frenzy;
    const int wave = FallbackWave();
    Battle->SetWavesCleared(Battle->WavesCleared() - (level.WaveIndex - wave));
    UIHud::SetDirty();
    SetLevel(level.Current, level.Next, wave, frenzy); // also sets the battle to that wave
}

// The fighter keeps his distance from the left edge of the view.
void GameInst::ReturnToStart()
{
    const float fromLeft = Player->Position().x - Camera->Min.x;
    LevelSpawnInfo info = Level->GetSpawnInfo();
    Level->ResetChunkDepths();
    Camera->Reset(info);
    info.EntryPoint.x = Camera->Min.x + fromLeft;
    Player->Reset(info);
}

Routine GameInst::GameOverUpdateUICR(bool isOnFrenzy, bool skipFrenzy)
{
    co_await GameCode::Wait(1);
    if (isOnFrenzy && !skipFrenzy) {
        UI->ShowHud(eHudPortion::Wave);
        co_await GameCode::Wait(0.65f);
        UIHud::SetDirty(eHudPortion::Wave);
    } else {
        UI->ShowHud();
    }
}

// Getting up

Routine GameInst::SenseiStrikeCR()
{
    Audio->Play(eAudio::SenseiAppear, 0.75f);
    Audio->Play(eAudio::Sensei_2);
    Audio->Play(eAudio::UIGong);
    const float behind = Player->BodyBounds().Extents.x * 2 * -float(Player->Facing());
    const Vec2 place = Player->Position() + Vec2{behind, 0};
    const Ref<ActorRefs> sensei = SpawnSensei(place, Player->BodySortOrder(), Player->Facing(), Player->T().Owner().Layer, true);
    if (sensei) {
        sensei->BodyAnimScript->GetAnimator().PlayByTag(eAnimTag::Attack_1);
        sensei->BodyAnimScript->Animator->Pause(); // GetAnimator() would put it back on its first clip
    }
    co_await GameCode::Wait(0.35f);
    if (sensei)
        sensei->BodyAnimScript->Animator->Resume();
    Audio->Play(eAudio::PlayerSwingMiss);
    co_await GameCode::Wait(0.35f);
    Audio->Play(eAudio::AbilityLightning2);
    Audio->Play(eAudio::UIScrollActivate, 0.75f);
    SpawnItem(eSpawnable::Lightning_Revive, Player->Position(),
        {.SortOrder = Player->BodySortOrder() + 6, .Layer = Player->T().Owner().Layer, .IsFlipped = Player->IsFlipped()});
    co_await GameCode::Wait(0.135f);
    GameCode::RunDelayed(0.75f, [sensei] {
        GameCode::Game->SenseiPoofOut(sensei);
        GameCode::Game->Audio->Play(eAudio::SenseiAppear, 0.35f);
    });
}

// Returns whether a blow lands in the next frame.
static bool IsBeforeHit(const ZintAnimClip& clip, int index)
{
    const ZintAnimFrame* next = clip.GetFrame(index + 1);
    return next && next->IsHitFrame();
}

static void OnKickUpFrame(const ZintAnimClip& clip, int index, bool isBlast)
{
    if (!IsBeforeHit(clip, index))
        return;
    GameInst& game = *GameCode::Game;
    game.SpawnFightText();
    game.Camera->Shake(eCameraShake::Powerful);
    if (isBlast)
        game.BlastAroundPlayer();
}

// Throws away the enemies that stand near the fallen fighter.
void GameInst::BlastAroundPlayer()
{
    DamageParams blast(Player->GetDamage());
    blast.Shake = eCameraShake::Powerful;
    blast.KOChance = 1;
    blast.KOForce = {float(-ZintRandom::Inclusive(60, 80)), float(ZintRandom::Inclusive(280, 300))};
    blast.PushBackAmount = float(ZintRandom::Inclusive(20, 30));
    blast.AttackerId = Player->InstanceId();
    blast.Flags
        |= eDamageFlags::Forced | eDamageFlags::OneHitKill | eDamageFlags::IgnoreHitStreak | eDamageFlags::PushAwayFromAttacker;
    ExplosiveDamageV2(Player->Position(), BlastRadius, blast);
}

Routine GameInst::GetUpFromDeathCR(bool isBoss, bool clickedRevive, bool doExplosiveDamage)
{
    Player->SetKOForce({110 * float(Player->Facing()), clickedRevive ? 170.f : 125.f});
    Player->PlayAnimation(eAnimTag::Death_1, {.Speed = 0.75f, .Reverse = true});
    while (Player->KO.CurrentEnergy >= StillFlying)
        co_await NextFrame();
    co_await GameCode::Wait(Player->PlayAnimation(eAnimTag::Idle_2, {.Speed = 2.5f}));

    const float kick = Player->PlayAnimation(
        eAnimTag::JumpKick, {.OnFrameEnter = [doExplosiveDamage](ZintAnimClip& clip, const ZintAnimFrame&, int index) {
            OnKickUpFrame(clip, index, doExplosiveDamage);
        }});
    Player->DashFX(eDashType::PlayerDash, kick);
    co_await GameCode::Wait(kick);

    Player->PlayAnimation(eAnimTag::Idle);
    Player->SetRenderer(eActorRenderer::Shadow | eActorRenderer::HealthBar, true, {.Fade = true});
    const bool needsMastery = isBoss && NeverMasteredBefore() && !Tips->IsSeen(eTip::Mastery_1);
    if (clickedRevive)
        Player->InvincibleTimer = GameParams::ReviveInvincibility;
    if (!clickedRevive && needsMastery) {
        co_await Tips->CheckCR(eTip::Mastery_1, false, New<TipText>("tut_mastery_1_b"));
    } else {
        Battle->SpawnDistance = 0;
        CheckForUpgradeReminder();
    }
}

void GameInst::CheckForUpgradeReminder()
{
    const float deaths = SaveData->GetStat(eStat::TotalDeaths), upgrades = SaveData->GetStat(eStat::TotalUpgrades);
    if ((deaths >= 1 && upgrades < 3) || (deaths >= 5 && upgrades <= 5))
        Tips->Check(eTip::GearUpgradesReminder);
}
