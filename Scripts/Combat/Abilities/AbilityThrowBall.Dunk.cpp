#include "Combat/Abilities/AbilityThrowBall.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Colors.h"
#include "Data/GameParams.h"
#include "Data/LayerIDs.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/Views/PickupRefs.h"
#include "Game/Views/SexyLadyRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameLevel.h"
#include "Presentation/FloatingTexts/HitStreakText.h"
#include "Presentation/Juice/BounceJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/MoveJuice.h"
#include "Presentation/Screens/GameUI.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintTransformExtensions.h"

// Now and then a giant jumps up from behind the fence, takes the ball out of the air and hangs on the hoop. He is only for show.

constexpr float RunUp = 32;
constexpr Vec2 Jump{16, 56}, Slam{2, -2}, Grip{2, 24}, Swing{8, -16};
constexpr float JumpTime = 0.3f, SlamTime = 0.15f, HangTime = 0.3f;
constexpr float LyingTime = 4;
constexpr int CallSize = 22;

struct DunkFan {
    float Offset; // from the hoop
    Color Hair;
    Vec2 Delay;
};
constexpr DunkFan Fans[] = {
    {-80, {0.99215686f, 0.44705883f, 1, 1}, {0, 0}},
    {-50, {0.99215686f, 1, 0.44705883f, 1}, {0.2f, 0.4f}},
    {-30, {0.44705883f, 1, 0.44705883f, 1}, {0.3f, 0.6f}},
};

static void Pose(EnemyInst& giant, eAnimTag clip, int frame)
{
    giant.PlayAnimation(clip);
    giant.BodyAnim.SetFrame(frame);
    giant.BodyAnim.Pause();
}

static Routine JumpAtBallCR(Ref<EnemyInst> giant, Ref<SpriteRenderer> ball, Ref<BaseJuice> flight)
{
    GameInst& game = *GameCode::Game;
    const ActorRefs& refs = *giant->RefsValue;
    giant->SetRenderer(eActorRenderer::Shadow, false);
    refs.BodyR->SetSorting(SortLayerIDs::Background_2, giant->BodySortOrder());
    game.Audio->Play(eAudio::AbilitySuperFlash);
    Pose(*giant, eAnimTag::Attack_1, 0);
    giant->RefsValue->SetPivot({0, 0});
    giant->BodyAnim.OverrideIgnorePosition = true; // the giant turns about his middle from here on

    const Ref<BaseJuice> jump = GameCode::JuiceMoveItLocal(refs.T, GameCode::ToOffset(Jump), JumpTime);
    co_await GameCode::Wait(jump, 0.4f);
    GameCode::SlowMotion(0.35f, 0, 0.8f);
    co_await GameCode::Wait(jump, 0.85f);
    if (ball)
        refs.BodyR->SetSorting(ball->SortingLayer(), ball->SortingOrder() - 1);
    co_await GameCode::Wait(jump);

    game.Audio->Play(eAudio::AbilityEarthShatterImpact);
    const Ref<BaseJuice> slam = GameCode::JuiceMoveItLocal(refs.T, GameCode::ToOffset(Slam), SlamTime);
    co_await GameCode::Wait(slam, 0.25f);
    refs.BodyR->SetSorting(SortLayerIDs::Default, game.Player->BodySortOrder() - 1);
    if (flight && flight->IsRunning())
        flight->Finished();
    giant->BodyAnim.SetFrame(1);
    co_await GameCode::Wait(slam);
    co_await GameCode::Wait(0.05f);
}

static Routine SwingCR(Ref<Transform> giant)
{
    const auto turn = [giant](float angle) { giant->SetLocalEulerZ(angle); };
    co_await GameCode::LerpIt(turn, -90, 20, HangTime * 0.75f);
    co_await GameCode::LerpIt(turn, 20, 0, HangTime * 0.25f);
}

static Ref<BaseJuice> HangOnHoop(EnemyInst& giant)
{
    Pose(giant, eAnimTag::Death, 1);
    giant.RefsValue->SetPivot({0, 0});
    giant.ModXY(Grip.x, Grip.y);
    if (const Ref<HitStreakText> call = GameCode::UI->HitText)
        call->Begin(
            "Dunk City", GameCode::GetUIPoint(Vec3(giant.Position() + Vec2{0, 4})), true, Colors::White, Colors::White, CallSize);
    GameCode::Game->Audio->Play(eAudio::CalloutDunkCity);
    giant.RunLocal(SwingCR(giant.RefsValue->T));
    return GameCode::JuiceMoveItLocal(giant.RefsValue->T, GameCode::ToOffset(Swing), HangTime);
}

static Routine FallOffCR(Ref<EnemyInst> giant)
{
    const Ref<BounceJuice> fall = New<BounceJuice>();
    fall->Target = giant->RefsValue->T;
    fall->Flight = {.GroundY = GameCode::Game->Level->GroundY + 4,
        .EnergyLoss = 0.5f,
        .Velocity = {-float(ZintRandom::Inclusive(40, 50)), float(ZintRandom::Inclusive(50, 60))}};
    GameCode::JuiceAddAndBegin(fall);
    co_await GameCode::WaitReal(0.2f);
    Pose(*giant, eAnimTag::Hit_1, 1);
    giant->T().SetLocalEulerZ(90);
    co_await GameCode::WaitReal(0.3f);
    Pose(*giant, eAnimTag::Hit_2, 1);
    co_await GameCode::Wait(LyingTime - 0.5f);
}

static Routine DunkCR(Ref<EnemyInst> giant, Ref<SpriteRenderer> ball, Ref<BaseJuice> flight, float hoopX)
{
    co_await JumpAtBallCR(giant, ball, flight);
    const Ref<BaseJuice> hang = HangOnHoop(*giant);
    co_await GameCode::Wait(hang, 0.35f);
    for (const DunkFan& fan : Fans)
        GameCode::Run(AbilityThrowBall::AboboSexyLadyCR(
            hoopX + fan.Offset, giant->T().Parent(), fan.Hair, ZintRandom::RandomValue(fan.Delay)));
    co_await GameCode::Wait(hang);
    co_await FallOffCR(giant);
}

Routine AbilityThrowBall::AboboDunkCR(Ref<PickupRefs> ball, Ref<BaseJuice> flight, float hoopX)
{
    GameInst& game = *GameCode::Game;
    const Ref<EnemyInst> giant
        = game.Battle->SpawnEnemy(eEnemy::Abobo, 1, {hoopX - RunUp, game.Level->GroundY}, {.AddToList = false});
    if (!giant)
        co_return;
    game.DummyActors.push_back(giant->RefsValue);
    // This also ends if the fighter leaves the street: the giant is destroyed with it.
    co_await Ended(giant->RunLocal(DunkCR(giant, ball->BodyR, flight, hoopX)));
    giant->DestroySelf(); // destroys his health bar, too
    Objects::Retire(*giant);
}

Routine AbilityThrowBall::AboboSexyLadyCR(float x, Ref<Transform> parent, Color hairColor, float delay)
{
    if (delay > 0)
        co_await GameCode::Wait(delay);
    const Ref<SceneObject> view = GameCode::SpawnPrefab(AB::shared, "SexyLady", {x, GameCode::Game->Level->GroundY, 0}, parent);
    const Ref<SexyLadyRefs> fan = view ? view->Find<SexyLadyRefs>() : nullptr;
    if (!fan)
        co_return GameCode::fatal("There is no template for the fans");
    const Ref<Transform> place = fan->T;
    fan->BodyR->SetSorting(SortLayerIDs::Background_2, fan->BodyR->SortingOrder());
    fan->HairR->SetSorting(SortLayerIDs::Background_2, fan->BodyR->SortingOrder() + 1);
    fan->HairR->SetColor(hairColor);
    co_await GameCode::Wait(GameCode::JuiceMoveItLocal(place, GameCode::ToOffsetY(float(18 + ZintRandom::Inclusive(-6, 6))), 1));
    co_await GameCode::Wait(ZintRandom::Inclusive(0.35f, 0.55f));
    co_await GameCode::Wait(GameCode::JuiceMoveItLocal(place, GameCode::ToOffsetY(-32), 0.8f));
    GameCode::DestroyIt(view);
}
