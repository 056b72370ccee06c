#include "Game/World/GameCamera.h"
#include "Data/DamageParams.h"
#include "Data/Defs/LevelDef.h"
#include "Data/GameParams.h"
#include "Data/ShaderProps.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/Views/CameraRefs.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/ZintTransition.h"
#include "Render/Camera.h"
#include "Render/Window.h"
#include "Util/ZintGameObjectExtensions.h"

void GameCamera::Initialize(Ref<CameraRefs> refs)
{
    Refs = refs;
    EnableTransition(false);
    Refs->T->SetLocalPosition(Vec3{});
    Refs->T->SetLocalEulerZ(0);
    Refs->T->SetLocalScale({1, 1, 1});
    Refs->MainCameraT->SetLocalPosition({0, 0, GameParams::CameraLocalZ});
    Refs->MainCamera->Clears = true;
    Refs->MainCamera->Background = {0, 0, 0, 1};
    UpdateBounds();
}

// The window may change its size at any time.
void GameCamera::MeasureView()
{
    Size = Refs->MainCamera->ViewSize();
    Extents = Size / 2;
    Refs->TransitionCamera->Size = Refs->MainCamera->Size;
    Refs->TransitionCamera->ScreenPart = Refs->MainCamera->ScreenPart;
}

void GameCamera::UpdateBounds()
{
    MeasureView();
    const Vec3 position = Refs->T->LocalPosition();
    Center = position.XY();
    Min = Center - Extents;
    Max = Center + Extents;
    WorldBounds = {position, Extents};
}

void GameCamera::Reset(const LevelSpawnInfo& info)
{
    SetPosition(info.EntryPoint);
    Refs->MainCameraT->SetLocalPosition({0, 0, GameParams::CameraLocalZ});
    FocusPoint.reset();
    ClampPoint = info.CameraMinPoint;
    Clamp(ClampPoint);
    Delta = {};
    PreviousPos = Position(); // the street's far layers must not move with this jump
}

Vec2 GameCamera::Position() const
{
    return Refs->T->LocalPosition2();
}

void GameCamera::SetPosition(Vec2 value)
{
    Refs->T->SetLocalPosition(value);
    UpdateBounds();
}

// FollowPercent is a share per frame, not per second: the game runs at 60 frames a second.
void GameCamera::FollowTarget(Vec2 target)
{
    const Vec2 position = Position();
    Delta = position - PreviousPos;
    PreviousPos = position;

    const GameInst& game = *GameCode::Game;
    const Vec2 step = (target - position) * (FollowPercent * game.GetGlobalTimeScale() * game.GameTimeScale);
    SetPosition(position + step);
    if (ClampPoint == Vec2{})
        return;
    ClampPoint.x += std::max(step.x, 0.f);
    Clamp(ClampPoint);
}

void GameCamera::Clamp(Vec2 targetMin)
{
    const Vec2 offset{std::max(targetMin.x - Min.x, 0.f), std::max(targetMin.y - Min.y, 0.f)};
    if (offset.x > 0 || offset.y > 0)
        ModPosition(offset);
}

// Shakes

Ref<ShakeJuice> GameCamera::Shake(eCameraShake type, eTime time)
{
    switch (type) {
    case eCameraShake::Slight:
        return Shake({1, 1}, 0.15f, time);
    case eCameraShake::Standard:
        return Shake({2, 2}, 0.175f, time);
    case eCameraShake::Powerful:
        return Shake({4, 1}, 0.25f, time);
    case eCameraShake::SuperPowerful:
        return Shake({8, 3}, 0.275f, time);
    default:
        return nullptr;
    }
}

Ref<ShakeJuice> GameCamera::Shake(Vec2 amount, float duration, eTime time)
{
    return GameCode::JuiceShakeIt(Refs->MainCameraT, amount, duration, time);
}

// Transitions

void GameCamera::Begin(
    const char* material, int transitionId, float duration, Color color, AnimationCurve curve, std::function<void()> onFinished)
{
    Refs->Transition->TransitionMat = GameCode::Game->GetMaterial(material);
    TransitionTimer = TransitionDuration = duration;
    TransitionState = eFadeState::FadingIn;
    TransitionCurve = std::move(curve);
    TransitionCallback = std::move(onFinished);
    SetTransitionTexture(transitionId);
    SetTransitionColor(color);
    EnableTransition(true);
    SetRenderTexture();
}

void GameCamera::BeginTransition(int transitionId, float targetCutoff, float targetAlpha, float duration, Color targetColor,
    AnimationCurve curve, std::function<void()> onFinished)
{
    Begin("MatTransition_Normal", transitionId, duration, targetColor, std::move(curve), std::move(onFinished));
    SetTransitionCutoff(targetCutoff > 0 ? 0 : 1);
    SetTransitionAlpha(targetAlpha > 0 ? 0 : 1);
    TransitionAlpha = targetAlpha;
    TransitionCutoff = targetCutoff;
    if (duration <= 0)
        OnTransitionVisible();
}

void GameCamera::BeginLightmap(int transitionId, float targetAlpha, float duration, Color targetColor, AnimationCurve curve,
    std::function<void()> onFinished)
{
    Begin("MatTransition_Lightmap", transitionId, duration, targetColor, std::move(curve), std::move(onFinished));
    SetTransitionAlpha(targetAlpha > 0 ? 0 : 1);
    TransitionAlpha = targetAlpha;
    TransitionCutoff = 1;
    if (duration <= 0)
        OnTransitionVisible();
}

void GameCamera::EndTransition(float duration, AnimationCurve curve, std::function<void()> onFinished)
{
    TransitionTimer = TransitionDuration = duration;
    TransitionState = eFadeState::FadingOut;
    TransitionCurve = std::move(curve);
    TransitionCallback = std::move(onFinished);
}

void GameCamera::TickTransition(float dt)
{
    if (TempRT && TempRT->Width() != Window::UnitsWide())
        SetRenderTexture(); // the window has changed
    if (TransitionState != eFadeState::FadingIn && TransitionState != eFadeState::FadingOut)
        return;
    const bool isFadingIn = TransitionState == eFadeState::FadingIn;
    if (TransitionDuration > 0) {
        const float left = TransitionTimer / TransitionDuration;
        const float t = isFadingIn ? 1 - left : left;
        const float progress = TransitionCurve.Keys.empty() ? t : TransitionCurve.Evaluate(t);
        if (TransitionCutoff > 0)
            SetTransitionCutoff(progress * TransitionCutoff);
        if (isFadingIn && TransitionAlpha > 0)
            SetTransitionAlpha(progress * TransitionAlpha);
    }
    TransitionTimer -= dt;
    if (TransitionTimer > 0)
        return;
    if (isFadingIn)
        OnTransitionVisible();
    else
        OnTransitionHidden();
}

void GameCamera::OnTransitionVisible()
{
    TransitionTimer = 0;
    TransitionState = eFadeState::Visible;
    if (TransitionCutoff > 0)
        SetTransitionCutoff(TransitionCutoff);
    if (TransitionAlpha > 0)
        SetTransitionAlpha(TransitionAlpha);
    CallBack();
}

void GameCamera::OnTransitionHidden()
{
    TransitionTimer = 0;
    TransitionState = eFadeState::Invisible;
    SetTransitionCutoff(0);
    EnableTransition(false);
    ClearRenderTexture();
    CallBack();
}

// Calls a copy, because the callback may start the next transition, which sets a callback of its own.
void GameCamera::CallBack()
{
    if (const std::function<void()> callback = TransitionCallback)
        callback();
}

void GameCamera::EnableTransition(bool isEnabled)
{
    SetActiveIfNot(Refs->TransitionCamera, isEnabled);
}

void GameCamera::SetTransitionTexture(int transitionId)
{
    Refs->Transition->SetTexture(fmt::format("Transition_{}", transitionId));
}

void GameCamera::SetTransitionAlpha(float value)
{
    SetTransitionFloat(ShaderProps::Alpha, value);
}

void GameCamera::SetTransitionCutoff(float value)
{
    SetTransitionFloat(ShaderProps::Cutoff, value);
}

void GameCamera::SetTransitionColor(Color value)
{
    if (const Ref<Material>& material = Refs->Transition->TransitionMat)
        material->Properties.Set(ShaderProps::Color, value);
}

void GameCamera::SetTransitionFloat(int propId, float propValue)
{
    if (const Ref<Material>& material = Refs->Transition->TransitionMat)
        material->Properties.Set(propId, propValue);
}

void GameCamera::SetRenderTexture()
{
    ClearRenderTexture();
    TempRT = new RenderTexture(Window::UnitsWide(), Window::UnitsHigh);
    if (const Ref<Material>& material = Refs->Transition->TransitionMat)
        material->Properties.Set(ShaderProps::PrerendTex, Ref<Texture>(TempRT));
    Refs->MainCamera->Target = TempRT;
}

void GameCamera::ClearRenderTexture()
{
    Refs->MainCamera->Target = nullptr;
    delete TempRT.Get();
    TempRT = nullptr;
}

// Converting points of the world, the view and the screen

Vec3 GameCamera::ViewportToWorldPoint(Vec2 p) const
{
    return Refs->MainCamera->ViewToWorld(p).XY();
}

Vec3 GameCamera::ViewportToScreenPoint(Vec2 p) const
{
    return WorldToScreenPoint(ViewportToWorldPoint(p));
}

Vec3 GameCamera::WorldToScreenPoint(Vec3 p) const
{
    return Refs->MainCamera->WorldToScreen(p);
}

Vec3 GameCamera::WorldToViewport(Vec3 p) const
{
    return Refs->MainCamera->WorldToView(p);
}

Vec3 GameCamera::ScreenToWorldPoint(Vec2 p) const
{
    return Refs->MainCamera->ScreenToWorld(p).XY();
}

Vec3 GameCamera::ScreenToViewportPoint(Vec2 p) const
{
    return WorldToViewport(ScreenToWorldPoint(p));
}

bool GameCamera::IsOverlapping(const Bounds& b) const
{
    const Vec3 min = b.Min(), max = b.Max();
    return min.x <= Max.x && max.x >= Min.x && min.y <= Max.y && max.y >= Min.y;
}

bool GameCamera::IsOverlapping(Vec2 p) const
{
    return p.x >= Min.x && p.x <= Max.x && p.y >= Min.y && p.y <= Max.y;
}
