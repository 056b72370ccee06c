#include "Combat/Player/GameInput.h"
#include "Combat/Abilities/AbilityBoomBox.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Actors/HitBoxes.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerAutoInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Colors.h"
#include "Data/Defs/AttackDef.h"
#include "Data/GameParams.h"
#include "Dev/Drawing/Gizmos.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Screens/GameUI.h"
#include "UI/Input.h"
#include "Util/GameExtensions.h"
#include "Util/ZintMath.h"

constexpr float TapEnd = 1; // heights in the view where the rows of taps end and begin
constexpr float TapTop = TapEnd - GameInput::TOP_RECT_HEIGHT;
constexpr float TapMid = TapTop - GameInput::MID_RECT_HEIGHT;
constexpr float TapLow = TapMid - GameInput::LOW_RECT_HEIGHT;
constexpr float BoomBoxPush = 1.15f;
constexpr float RunPause = 0.35f; // seconds that the autopilot waits after a tap that makes the fighter run
constexpr float DashTime = 0.35f;
constexpr float MaxSnap = 20;

bool GameInput::GetIsDown() const
{
    return Input::PointerPressed();
}

void GameInput::Tick(float dt)
{
    if (GetIsDown())
        ReadTap();
    TickQueue(dt);
}

void GameInput::ReadTap()
{
    const Vec2 point = Input::PointerPosition();
    if (GameCode::UI && GameCode::UI->IsInputBlocked(point))
        return;
    const GameInst& game = *GameCode::Game;
    const float fighterX = game.Camera->WorldToViewport(Vec3(game.Player->Position())).x;
    const eDirection tap = GetTapZone(game.Camera->ScreenToViewportPoint(point).XY(), fighterX);
    if (tap == eDirection::None)
        return;
    game.Player->Auto->TerminateSequence();
    ProcessTap(tap);
}

void GameInput::OnGizmos()
{
    const GameCamera& camera = *GameCode::Game->Camera;
    for (const float row : {TapMid, TapTop})
        ZintUtils::Gizmos::DrawLine(camera.ViewportToWorldPoint({0, row}), camera.ViewportToWorldPoint({1, row}), Colors::Yellow);
    const float x = GameCode::Game->Player->Position().x;
    ZintUtils::Gizmos::DrawLine({x, camera.Min.y}, {x, camera.Max.y}, Colors::Yellow);
}

eDirection GameInput::GetTapZone(Vec2 viewPoint, float fighterX)
{
    if (!(viewPoint.y >= TapLow && viewPoint.y < TapEnd))
        return eDirection::None;
    const eDirection row = viewPoint.y < TapMid ? eDirection::Low : viewPoint.y < TapTop ? eDirection::Mid : eDirection::Top;
    return row | (viewPoint.x >= fighterX ? eDirection::Right : eDirection::Left);
}

void GameInput::ProcessTap(eDirection tap)
{
    const GameInst& game = *GameCode::Game;
    PlayerInst& player = *game.Player;
    const eFacing side = IsLeft(tap) ? eFacing::Left : eFacing::Right;
    if (const Ref<AbilityBoomBox> boomBox = Cast<AbilityBoomBox>(player.GetActiveAbility(eAbility::BoomBox))) {
        boomBox->Move(float(side) * BoomBoxPush);
        player.Auto->SetIdle(GameParams::AutoIdleTime);
        return;
    }
    if (player.IsDoingAbility())
        return;
    // Moves on in the sequence, even if the tap then makes the fighter run or dash.
    const Ref<AttackDef> attack = player.GetInputAttack(tap);
    const Ref<EnemyInst> enemy = game.Battle->GetClosestEnemyInDirection(side, player.Position().x);
    float distance = 0;
    switch (CombatRangeTest(enemy, attack->Range, distance)) {
    case ePlayerAction::Run:
        if (player.IsMoving() && player.Facing() == side)
            player.MoveFaster();
        else
            player.SetMove(side, eAnimTag::Run);
        player.Auto->SetIdle(RunPause);
        player.CheckRunFX();
        return;
    case ePlayerAction::Dash:
        player.PerformDash(int(side), enemy ? enemy->InstanceId() : 0, 0, DashTime);
        player.Auto->SetIdle(GameParams::AutoIdleTime);
        return;
    case ePlayerAction::Attack:
        if (AttackQueueCount < int(AttackQueue.size()))
            At(AttackQueue, size_t(AttackQueueCount++)) = {attack->Type, tap, ZintMath::ClampAbs(distance, MaxSnap)};
        return;
    case ePlayerAction::None:
        return;
    }
}

ePlayerAction GameInput::CombatRangeTest(const Ref<EnemyInst>& enemy, Vec3 range, float& distanceX) const
{
    distanceX = 0;
    if (!enemy)
        return ePlayerAction::Run;
    const PlayerInst& player = *GameCode::Game->Player;
    distanceX = GameCode::GetClosestDistanceX(player, *enemy);
    if (distanceX > range.x)
        return distanceX > range.y && distanceX <= range.z ? ePlayerAction::Dash : ePlayerAction::Run;
    const Bounds& own = player.RefsValue->HitBox->Bounds;
    const Bounds& other = enemy->RefsValue->HitBox->Bounds;
    const float above = other.Center.y - other.Extents.y - (own.Center.y + own.Extents.y);
    return above > COMBAT_RANGE_Y ? ePlayerAction::Run : ePlayerAction::Attack;
}

void GameInput::TickQueue(float dt)
{
    if (AttackQueueCount == 0)
        return;
    PlayerInst& player = *GameCode::Game->Player;
    if (player.CanAttack) {
        const QueuedAttack& next = At(AttackQueue, size_t(--AttackQueueCount));
        player.Attack(next.Type, {.Direction = next.Tap, .Snap = next.Snap});
        player.Auto->SetIdle(GameParams::AutoIdleTime);
    }
    // The timer counts while any attack waits, and new taps do not reset it. When it ends, all waiting attacks are forgotten.
    QueueResetTimer += dt;
    if (QueueResetTimer > QUEUE_RESET_TIME) {
        AttackQueueCount = 0;
        QueueResetTimer = 0;
    }
}
