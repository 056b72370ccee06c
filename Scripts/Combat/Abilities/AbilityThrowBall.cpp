#include "Combat/Abilities/AbilityThrowBall.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/GameParams.h"
#include "Data/LayerIDs.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/Views/PickupRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Juice/BezierJuice.h"
#include "Presentation/Juice/BounceJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/MoveJuice.h"
#include "Presentation/Juice/ShakeJuice.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintRandom.h"

enum { InHands = 1, Thrown };

constexpr const char* ThrowClip = "BallThrow";
constexpr int ThrowFrame = 3; // of the clip: the ball leaves the hands
constexpr float HandX = 4;
constexpr float LiftShare = 0.75f; // of the fighter's height
constexpr float LiftTime = 0.15f;
constexpr float FlightTime = 1.666f;
constexpr float ArcHeight = 1.75f; // in heights of the hoop above the hands
constexpr float NetDrop = 48;
constexpr float DunkChance = 0.2f;
constexpr int DunkCoins = 20;

AbilityThrowBall::AbilityThrowBall(Ref<PickupRefs> ball, Ref<Transform> target)
    : Ball(ball)
    , Target(target)
{
}

void AbilityThrowBall::Initialize(eAbility type)
{
    AbilityInst::Initialize(type);
    State = InHands;
    P->PlayAnimation(eAnimTag::Nothing, {.ResetPosition = true, .ClipName = ThrowClip});
    if (!Ball)
        return;
    Ball->BodyR->SetSorting(Ball->BodyR->SortingLayer(), P->BodySortOrder() + 10);
    Ball->T->SetPosition(Vec3(P->Position() + Vec2{HandX * Facing_f, 0}, 0));
    GameCode::JuiceMoveItLocal(Ball->T, GameCode::ToOffset(0, P->BodyBounds().Size().y * LiftShare), LiftTime);
}

static void Drop(const Ref<PickupRefs>& ball, float groundY)
{
    if (!ball)
        return;
    const Ref<BounceJuice> fall = New<BounceJuice>();
    fall->Target = ball->BodyT;
    fall->Flight = {.GroundY = groundY,
        .EnergyLoss = 0.025f,
        .Velocity = {-float(ZintRandom::Inclusive(2, 4)), float(ZintRandom::Inclusive(10, 20))}};
    GameCode::JuiceAddAndBegin(fall);
    GameCode::DestroyIt(&ball->Owner(), 4);
}

void AbilityThrowBall::Finished()
{
    if (State == InHands)
        Drop(Ball, P->Position().y);
    AbilityInst::Finished();
    P->DoneAbility();
}

void AbilityThrowBall::Tick(float)
{
    const bool isOver = !P->BodyAnim.IsPlaying || !P->BodyAnim.IsPlayingName(ThrowClip); // a scene may change the clip
    if (State == InHands && (isOver || P->BodyAnim.FrameIndex >= ThrowFrame)) {
        State = Thrown;
        GameCode::Run(ThrowBallCR(Ball, Target, ZintRandom::RollChance(DunkChance)));
    } else if (State == Thrown && isOver)
        Finished();
}

static void DropOutOfNet(const Ref<PickupRefs>& ball, float netY)
{
    Drop(ball, netY - NetDrop);
    GameCode::RunDelayed(0.25f, [picture = ball->BodyR] {
        if (picture)
            picture->SetSorting(SortLayerIDs::Background_1, picture->SortingOrder()); // behind the hoop
    });
}

Routine AbilityThrowBall::ThrowBallCR(Ref<PickupRefs> ball, Ref<Transform> target, bool abobo)
{
    GameInst& game = *GameCode::Game;
    game.Audio->Play(eAudio::PlayerSwingMiss);
    if (!ball || !target)
        co_return;
    const Vec3 from = ball->BodyT->Position(), hoop = target->Position();
    const Vec3 top = (from + hoop) * 0.5f + Vec3{0, (hoop.y - from.y) * ArcHeight, 0};
    const Ref<BaseJuice> flight
        = GameCode::JuiceBezierIt(ball->BodyT, GameCode::ToPosition(hoop.XY()), top, FlightTime, Space::World);
    co_await GameCode::Wait(flight, 0.3f);
    if (ball) {
        const SpriteRenderer* net = target ? target->Owner().Find<SpriteRenderer>() : nullptr;
        ball->BodyR->SetSorting(SortLayerIDs::Midground, net ? net->SortingOrder() + 1 : ball->BodyR->SortingOrder());
        if (abobo)
            GameCode::Run(AboboDunkCR(ball, flight, hoop.x));
    }
    co_await GameCode::Wait(flight);
    if (!ball)
        co_return;

    GameCode::JuiceCoinDrop(abobo ? DunkCoins : ZintRandom::Inclusive(8, 10), hoop.XY());
    game.Audio->Play(eAudio::EnemyAboboSwat);
    game.Camera->Shake(abobo ? eCameraShake::SuperPowerful : eCameraShake::Standard, eTime::Real);
    co_await GameCode::Wait(GameCode::JuiceShakeIt(ball->BodyT, {1.5f, 0.5f}, ZintRandom::Inclusive(0.25f, 0.5f)));
    if (ball)
        DropOutOfNet(ball, hoop.y);
}
