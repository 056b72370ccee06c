#include "Combat/Actors/ActorInst.h"
#include "Data/LayerIDs.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Juice/Juice.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintGameObjectExtensions.h"

constexpr float RendererFadeTime = 0.25f;

Bounds ActorInst::BodyBounds() const
{
    return RefsValue->BodyR->GetBounds();
}

Vec2 ActorInst::Shift() const
{
    return RefsValue->BodyR->Shift();
}

bool ActorInst::IsOffScreen() const
{
    if (!RefsValue || !RefsValue->BodyR)
        return true;
    const float x = Position().x;
    const float halfWidth = BodyBounds().Extents.x;
    const GameCamera& camera = *GameCode::Game->Camera;
    return x + halfWidth < camera.Min.x || x - halfWidth > camera.Max.x;
}

float ActorInst::GetHealthPercent() const
{
    return GetMaxHealth() > 0 ? Health / GetMaxHealth() : 0;
}

// The actor's looks

void ActorInst::SetShadowColor()
{
    if (RefsValue->ShadowR)
        RefsValue->ShadowR->SetColor(GameCode::Game->GlobalTint * GameCode::Game->GlobalShadowColor);
}

void ActorInst::SetRenderer(const Ref<SpriteRenderer>& renderer, bool value, const RendererFade& how)
{
    if (!renderer)
        return;
    if (!how.Fade) {
        if (renderer->Owner().IsActive() != value)
            renderer->Owner().SetActive(value);
        return;
    }
    // A fade that still runs would block the new one, and could hide the picture again at its end.
    if (const int running = GameCode::JuiceFindIndex(renderer, eJuiceType::Fade); running >= 0)
        GameCode::JuiceKillIt(GameCode::Game->JuiceList[size_t(running)]);
    if (value) {
        Activate(renderer);
        GameCode::JuiceFadeIt(renderer, 0, how.FadeInValue, RendererFadeTime);
    } else
        GameCode::JuiceFadeItOut(renderer, RendererFadeTime, eTime::Game, {}, eCallback::HideTarget);
}

void ActorInst::SetRenderer(eActorRenderer rendererType, bool value, const RendererFade& how)
{
    if (HasAnyFlag(rendererType, eActorRenderer::Body))
        SetRenderer(RefsValue->BodyR, value, {.Fade = how.Fade});
    if (HasAnyFlag(rendererType, eActorRenderer::Shadow))
        SetRenderer(RefsValue->ShadowR, value, {.Fade = how.Fade, .FadeInValue = GameCode::Game->GlobalShadowColor.a});
}

void ActorInst::SetLayer(int layerId)
{
    SetLayerRecursive(&T(), layerId);
}

void ActorInst::ResetLayer()
{
    SetLayer(LayerIDs::Default);
}

int ActorInst::BodySortOrder() const
{
    return RefsValue->BodyR->SortingOrder();
}

bool ActorInst::BodyIsVisible() const
{
    return RefsValue->BodyR->IsEnabled();
}

void ActorInst::SetBodyIsVisible(bool value)
{
    RefsValue->BodyR->SetEnabled(value);
}

Color ActorInst::BodyColor() const
{
    return RefsValue->BodyR->GetColor();
}

void ActorInst::SetBodyColor(Color value)
{
    RefsValue->BodyR->SetColor(value);
}

bool ActorInst::IsFlipped() const
{
    return RefsValue->BodyR->FlipX();
}

void ActorInst::SetFlipped(bool value)
{
    RefsValue->BodyR->SetFlip(value, RefsValue->BodyR->FlipY());
}

// The actor's actions

float ActorInst::PlayAnimation(eAnimTag tag, const AnimPlay& play)
{
    GeneralFrameCallback = play.OnFrameEnter;
    if (play.ResetPosition)
        BodyAnim.ResetPosition();
    BodyAnim.Speed = play.Speed;
    BodyAnim.PositionOffsetMul = play.PositionMul; // must be set before the first frame is shown
    BodyAnim.ColliderSizeMul = play.ColliderMul;
    const int startIndex = play.Reverse ? -1 : 0;
    if (tag != eAnimTag::Nothing)
        BodyAnim.PlayByTag(tag, startIndex, play.Reverse);
    else
        BodyAnim.PlayByName(play.ClipName, startIndex, play.Reverse);
    return BodyAnim.GetClipLength();
}

void ActorInst::DashFX(eDashType dashType, float duration)
{
    GameCode::JuiceDashIt(RefsValue->BodyR, dashType, duration, InstanceId());
}

void ActorInst::KillDash()
{
    GameCode::JuiceClearRecord(RefsValue->BodyR, true);
}

RoutineHandle ActorInst::RunLocal(Routine routine)
{
    return RefsValue->Run(std::move(routine));
}

void ActorInst::StopLocal(RoutineHandle handle)
{
    RefsValue->Stop(handle);
}

void ActorInst::DestroySelf()
{
    if (RefsValue)
        GameCode::DestroyIt(RefsValue->T);
}
