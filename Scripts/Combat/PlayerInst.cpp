#include "Combat/PlayerInst.h"
#include "Combat/PlayerAutoInst.h"
#include "Data/LevelDef.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Presentation/ZintAnimClip.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintGameObjectExtensions.h"

void PlayerInst::Initialize()
{
    const Ref<SceneObject> view = GameCode::SpawnPrefab(AB::player, "Hero_1", {});
    RefsValue = view->Find<PlayerRefs>();
    const Ref<ZintAnimStorage> clips = GameCode::Game->Resources->GetAsset<ZintAnimStorage>(AB::player, "Hero_1_Animations", ".asset");
    BodyAnim = ZintAnimator(clips, RefsValue->BodyT, RefsValue->BodyR, RefsValue->AttackBox, RefsValue->BodyT->LocalPosition2());
    Refs()->AlertR->SetEnabled(false);
    for (const Ref<SpriteRenderer>& outline : Refs()->OutlineR)
        outline->SetEnabled(false);
    SetAttribValue(eAttrib::MaxHP, 100);
    SetAttribValue(eAttrib::MoveSpeed, 60);
    ResetHealth();
    Auto = New<PlayerAutoInst>();
}

void PlayerInst::HealUpAmount(float healthIncrease, bool healText, bool healSFX, bool healFX)
{
    SetHealth(std::min(Health + healthIncrease, GetMaxHealth()));
}

void PlayerInst::HealUpPercent(float healthPercent, bool healText, bool healSFX, bool healFX)
{
    HealUpAmount(GetMaxHealth() * healthPercent, healText, healSFX, healFX);
}

Routine PlayerInst::GetUpFromBossKOCR(Vec2 force, std::function<void()> onFinished)
{
    co_return;
}

void PlayerInst::Reset(const LevelSpawnInfo& spawnInfo)
{
    SetPosition(spawnInfo.EntryPoint);
    PreviousFrameX = spawnInfo.EntryPoint.x;
    SetFacing(eFacing::Right);
    SetShadowColor();
}

void PlayerInst::TickMain(float dt)
{
    BodyAnim.Tick(dt);
    if (CurrentState == ePlayerState::Moving) {
        SetPosition(Position() + Vec2{GetAttribValue(eAttrib::MoveSpeed) * MoveMultiplier * float(Facing()) * dt, 0});
        return;
    }
    StateTimer += dt;
    if (StateTimer > 1)
        SetMove();
}

void PlayerInst::TickCutscene(float dt)
{
    BodyAnim.Tick(dt);
}

bool PlayerInst::SetIdle(eAnimTag idleAnim, float idleTime)
{
    CurrentState = ePlayerState::Idle;
    StateTimer = 0;
    PlayAnimation(idleAnim);
    return true;
}

void PlayerInst::SetMove()
{
    CurrentState = ePlayerState::Moving;
    PlayAnimation(eAnimTag::Walk);
}
