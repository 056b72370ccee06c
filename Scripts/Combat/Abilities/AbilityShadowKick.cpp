/*
 * Sends the fighter out of one side of the view and brings him back from the other to the place
 * where he started. A single move does both halves: TickFlight starts it, and WrapAroundView gives
 * it a new start, target and time once he has passed the edge. EdgeFlag tells the halves apart.
 * After the arrival a short landing runs on EndTimer, and then Finished puts him exactly on his
 * old place.
 */
#include "Combat/Abilities/AbilityShadowKick.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/CurvesAsset.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/MoveJuice.h"

enum { Starting = 1, Flying, Landing };

constexpr float FlightTime = 1, FlightRise = 32;
constexpr float ReentryDistance = 4; // in half widths of the fighter's body
constexpr float ReentryDrop = 8;
constexpr float ReentryAt = 0.1f, ArrivedAt = 0.5f; // shares of the move's time
constexpr float LandingTime = 0.15f;

void AbilityShadowKick::Initialize(eAbility type)
{
    AbilityRush::Initialize(type);
    // Must be read before the flight starts, since both the way back and Finished rely on it.
    OriginalLocal = P->T().LocalPosition();
}

void AbilityShadowKick::Tick(float dt)
{
    if (State == Starting) {
        State = Flying;
        // A follow of 0 keeps the camera from going along, so that he can reach the edge.
        TakeOff(eAnimTag::ShadowKick, eAudio::AbilityShadowKickVoice, 0);
    } else if (State == Flying)
        TickFlight();
    else if ((EndTimer -= dt) <= 0)
        Finished();
}

void AbilityShadowKick::TickFlight()
{
    GameInst& game = *GameCode::Game;
    if (!Juice)
        Juice = GameCode::JuiceMoveItLocal(P->RefsValue->T, GameCode::ToOffset(game.Camera->Size.x * Facing_f, FlightRise),
            FlightTime / P->GetModifiedSpeed(1), eTime::Game, game.Curves->shadowKickCurve);
    if (!Juice)
        return;
    // If something else moves the camera, the fighter may never reach the edge of the view.
    const bool isOver = Juice->IsFinished() || !GameCode::JuiceExists(Juice);
    if (!isOver && !EdgeFlag)
        return WrapAroundView();
    // On the way back the move is cut off at half its time, and counts as arrived.
    if (!isOver && Juice->StateTimer < ArrivedAt)
        return;
    if (Juice->IsRunning())
        Juice->Finished();
    State = Landing;
    EndTimer = LandingTime;
    P->BodyAnim.Resume();
    // The camera is freed for the landing already; the second call from AbilityRush::Finished then
    // does nothing.
    PopFollow();
}

void AbilityShadowKick::WrapAroundView()
{
    const GameCamera& camera = *GameCode::Game->Camera;
    const float x = P->T().Position().x;
    if (Facing_f > 0 ? x < camera.Max.x : x > camera.Min.x)
        return;
    // With a half width of 10 he comes in 40 units outside the view: at Min.x - 40 if he faces
    // right.
    const float beyond = ReentryDistance * P->BodyBounds().Extents.x;
    P->SetX(Facing_f > 0 ? camera.Min.x - beyond : camera.Max.x + beyond);
    EdgeFlag = true;
    Juice->StateTimer = ReentryAt;
    // Read after SetX, so the way back starts from the new side, 8 units lower.
    Juice->StartPos = P->T().LocalPosition() - Vec3{0, ReentryDrop, 0};
    Juice->TargetPos = OriginalLocal;
}

void AbilityShadowKick::Finished()
{
    AbilityRush::Finished();
    // The base class leaves him where the move stopped, so he is put back last, even if the kick
    // was cut short.
    P->SetPosition(OriginalLocal.XY());
}
