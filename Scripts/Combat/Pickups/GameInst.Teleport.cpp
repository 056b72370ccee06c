#include "Game/GameInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Colors.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/WaveDef.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/ScaleJuice.h"
#include "Presentation/Screens/GameUI.h"
#include "UI/Player/UIPlayerBag2.h"
#include "UI/Run/UIHud.h"

using GameCode::Wait;

constexpr Vec3 WholeScale{1, 1, 1}, BeamScale{0, 10, 1};
constexpr float UpTime = 0.2666f, DownTime = 0.2f;
constexpr int TeleportWipe = 12;
constexpr float WipeInTime = 0.25f, WipeOutTime = 0.666f;

static void SkipWaves(bool toBoss)
{
    GameCode::Game->Battle->GoToNextWave(toBoss ? &WaveDef::IsBossWave : &WaveDef::IsBOMBWave);
}

void GameInst::UseTeleportScroll(bool toBoss)
{
    IsSaveHeld = true; // the file keeps the scroll until the player has arrived
    BeforeQuit = [this, toBoss] {
        IsSaveHeld = false;
        SkipWaves(toBoss);
        if (Battle->IsOnBOMBWave())
            Battle->SetSpawnKills(Battle->SpawnTotal()); // the player can call the boss as soon as he is back
    };
    RunCutscene(UseTeleportScrollCR(toBoss), [this](bool isWhole) {
        BeforeQuit = nullptr;
        IsSaveHeld = false;
        GameCode::JuiceClearRecord(Player->RefsValue->T);
        Player->T().SetLocalScale(WholeScale);
        Player->SetBodyColor(Colors::White);
        if (!isWhole)
            return;
        if (Battle->IsOnBOMBWave())
            Battle->TriggerBOMB();
        Battle->Tick(0, 0);
        UIHud::SetDirty(eHudPortion::Wave);
        SaveGame(false);
    });
}

static Routine CloseBagCR()
{
    const Ref<UIPlayerBag2> bag = Cast<UIPlayerBag2>(GameCode::UI->GetActiveElement());
    if (!bag)
        co_return;
    while (bag->IsOpeningScroll() || bag->IsInTransition())
        co_await NextFrame();
    bag->Close();
    while (!bag->IsClosed())
        co_await NextFrame();
}

// The fighter shoots up as a thin beam.
static Routine BeamUpCR()
{
    GameInst& game = *GameCode::Game;
    PlayerInst& player = *game.Player;
    game.Audio->Play(eAudio::ScrollsTeleportUp);
    player.KillActiveAbility(eAbility::DashForward);
    player.KillActiveAbility(eAbility::BoomBox);
    game.Camera->SetFollow(0);
    player.PlayAnimation(eAnimTag::Uppercut_2, {.PositionMul = {float(player.Facing()), 1}});
    player.BodyAnim.SetFrame(eFrameFlags::HitFrame);
    player.BodyAnim.Pause();
    co_await Wait(0.15f);

    game.Camera->Shake(eCameraShake::Powerful, eTime::Real);
    game.SpawnItem(eSpawnable::Smoke_1, player.Position());
    GameCode::JuiceScaleIt(player.RefsValue->T, WholeScale, BeamScale, UpTime, eTime::Game, game.Curves->fastToSlow);
    player.SetBodyColor(Colors::Purple);
    co_await Wait(0.1666f);
    game.UI->CollapseElements();
    co_await Wait(0.4666f);
}

static Routine BeamDownCR()
{
    GameInst& game = *GameCode::Game;
    PlayerInst& player = *game.Player;
    game.Audio->Play(eAudio::ScrollsTeleportDown);
    co_await Wait(
        GameCode::JuiceScaleIt(player.RefsValue->T, BeamScale, WholeScale, DownTime, eTime::Game, game.Curves->fastToSlow));
    player.PlayAnimation(eAnimTag::Idle, {.ResetPosition = true});
    player.SetBodyColor(Colors::White);
    co_await NextFrame();
}

Routine GameInst::UseTeleportScrollCR(bool toBoss)
{
    co_await CloseBagCR();
    co_await BeamUpCR();
    Pet->Poof(false);
    Camera->BeginTransition(TeleportWipe, 1, 1, WipeInTime, Colors::Black, Curves->transIn);
    co_await Wait(0.5f);

    const LevelSpawnInfo start = Level->GetSpawnInfo();
    Camera->ResetFollow();
    Camera->Reset(start);
    Level->ResetChunkDepths();
    Player->SetPosition(start.EntryPoint);
    Player->SetFacing(eFacing::Right);
    Battle->KillAllEnemies(false);
    Camera->EndTransition(WipeOutTime, Curves->bulgeIn);
    co_await Wait(WipeOutTime * 0.8f);
    UI->ShowHud();
    co_await Wait(WipeOutTime * 0.2f);
    co_await BeamDownCR();

    Pet->Poof(true);
    Camera->ResetFollow();
    ResetClampPoint();
    SkipWaves(toBoss);
}
