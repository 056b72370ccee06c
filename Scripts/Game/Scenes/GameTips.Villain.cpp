#include "Game/Scenes/GameTips.h"
#include "Combat/Actors/ActorInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Juice/BezierJuice.h"
#include "Presentation/Juice/Displacement.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/MoveJuice.h"
#include "Presentation/Screens/GameUI.h"

constexpr float Above = 64; // distance of the drone from the view when it comes and when it has left
constexpr float Down = -150;
constexpr float Up = 80;
constexpr float RiseTime = 1.2f, ExitTime = 3.2f;
constexpr float OverHeads = 55; // height to which the villain's picture rises on his way out

// Returns null if the template is missing. The villain then speaks without his drone.
static Ref<Transform> SpawnDrone()
{
    const GameInst& game = *GameCode::Game;
    const Ref<SceneObject> drone
        = GameCode::SpawnPrefab(AB::shared, "DrZDrone", {game.Camera->Center.x, game.Camera->Max.y + Above, 0}, game.Level->T);
    return drone ? &drone->GetTransform() : nullptr;
}

static Routine FlyInCR(Ref<Transform> drone, float seconds)
{
    GameCode::Game->Audio->Play(eAudio::DrZCopter);
    co_await GameCode::Wait(GameCode::JuiceMoveItLocal(drone, GameCode::ToOffsetY(Down), seconds, eTime::Real), 0.8f);
}

// The villain's picture hangs beside the drone's own place, and would still be partly in view when the drone has left: it is
// moved out with the drone.
static void MovePicture(const Ref<Transform>& drone, Displacement way, float seconds)
{
    if (drone && !drone->Children().empty())
        GameCode::JuiceMoveItLocal(drone->Children().front(), way, seconds, eTime::Real);
}

// The villain visits the fight, and announces the boss.
Routine GameTips::VisitBeforeBossCR()
{
    const Ref<GameAudio> audio = GameCode::Game->Audio;
    const Ref<Transform> drone = SpawnDrone();
    co_await FlyInCR(drone, 1.2f);
    const RoutineHandle hover = GameCode::Run(GameCode::HoverItWhileActive(drone, -2, 2, 2));
    co_await GameCode::Wait(0.75f);
    co_await SayCR({"dialog_drz_boss_1", "dialog_drz_boss_2", "dialog_drz_boss_3"}, eCharacter::DrZ, 1);
    audio->StopMusic();
    GameCode::Stop(hover);
    audio->Play(eAudio::DrZCopter, 0.75f);
    audio->Play(eAudio::DrZVoice_3);
    MovePicture(drone, GameCode::ToOffsetY(Up / 2), RiseTime);
    co_await GameCode::Wait(
        GameCode::JuiceMoveItLocal(drone, GameCode::ToOffsetY(Up), RiseTime, eTime::Real, {}, eCallback::DestroyTarget));
}

Routine GameTips::MeetVillainCR()
{
    GameInst& game = *GameCode::Game;
    co_await GameCode::UI->WaitUntilHudIsActive();
    LockHudWhileActive();
    co_await PanCameraToPlayerCR();
    game.Camera->SetFollow(0);
    const Vec2 place = game.Player->Position() - Vec2{64, 0};
    co_await GameCode::WaitReal(0.45f);
    game.Audio->Play(eAudio::SenseiAppear, 0.75f);
    const Ref<ActorRefs> sensei
        = game.SpawnSensei(place, game.Player->BodySortOrder(), eFacing::Right, game.Player->T().Owner().Layer, true);
    game.SenseiStomp(sensei);
    co_await GameCode::WaitReal(0.8f);
    co_await SayCR({"dialog_drz_intro_1"}, eCharacter::Sensei, 1);
    co_await GameCode::WaitReal(0.35f);

    const Ref<Transform> drone = SpawnDrone();
    co_await FlyInCR(drone, 2.4f);
    const RoutineHandle hover = GameCode::Run(GameCode::HoverItWhileActive(drone, -2, 2, 2));
    co_await GameCode::WaitReal(0.35f);
    co_await SayCR({"dialog_drz_intro_2", "dialog_drz_intro_3", "dialog_drz_intro_4", "dialog_drz_intro_5", "dialog_drz_intro_6"},
        eCharacter::DrZ);
    co_await GameCode::WaitReal(0.35f);
    game.SenseiStomp(sensei);
    co_await GameCode::WaitReal(0.35f);
    co_await SayCR({"dialog_drz_intro_7"});
    co_await GameCode::WaitReal(0.35f);
    co_await SayCR({"dialog_drz_intro_8", "dialog_drz_intro_9", "dialog_drz_intro_10"}, eCharacter::DrZ);
    co_await GameCode::WaitReal(0.25f);
    GameCode::Stop(hover);
    const Vec2 away{game.Camera->Min.x - Above, game.Camera->Center.y};
    MovePicture(drone, GameCode::ToPosition(0, OverHeads), ExitTime);
    game.Audio->Play(eAudio::DrZCopter);
    co_await GameCode::Wait(GameCode::JuiceBezierIt(drone, GameCode::ToPosition(away), Vec3(game.Camera->Center), ExitTime,
                                Space::World, eTime::Real, {}, eCallback::DestroyTarget),
        0.5f);
    game.Audio->Play(eAudio::DrZVoice_3);
    co_await GameCode::WaitReal(1.7f);
    game.SenseiPoofOut(sensei);
    game.Audio->Play(eAudio::SenseiAppear, 0.75f);
}
