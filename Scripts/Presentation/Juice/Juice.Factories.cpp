#include "Presentation/Juice/Juice.h"
#include "Data/CurvesAsset.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Juice/BezierJuice.h"
#include "Presentation/Juice/ColorJuice.h"
#include "Presentation/Juice/DashJuice.h"
#include "Presentation/Juice/FadeJuice.h"
#include "Presentation/Juice/FadePingPongJuice.h"
#include "Presentation/Juice/HoverJuice.h"
#include "Presentation/Juice/PopJuice.h"
#include "Presentation/Juice/ScaleJuice.h"
#include "Presentation/Juice/ShakeJuice.h"
#include "Scene/Transform.h"

namespace GameCode {

void JuiceAdd(const Ref<BaseJuice>& juice)
{
    Game->JuiceList.push_back(juice);
}

template <class T>
static Ref<T> Start(const Ref<T>& juice, float duration, bool ignoreTS, const AnimationCurve& curve, eCallback onFinished)
{
    juice->Duration = duration;
    juice->IgnoreTS = ignoreTS;
    juice->Curve = curve;
    juice->OnFinished = onFinished;
    juice->Begin();
    return juice;
}

Ref<PopJuice> JuicePopIt(
    const Ref<Object>& it, float amount, float duration, bool ignoreTS, const AnimationCurve& curve, eCallback onFinished)
{
    const Ref<PopJuice> juice = JuiceTryAdd<PopJuice>(it, eJuiceType::Pop);
    if (!juice)
        return nullptr;
    juice->PopAmount = amount;
    return Start(juice, duration, ignoreTS, curve, onFinished);
}

Ref<ColorJuice> JuiceColorIt(const Ref<Object>& renderer, std::optional<Color> sourceColor, Color targetColor, float duration,
    bool pingPong, bool ignoreAlpha, bool ignoreTS, eCallback onFinished)
{
    const Ref<ColorJuice> juice = JuiceTryAdd<ColorJuice>(renderer, eJuiceType::Color);
    if (!juice)
        return nullptr;
    juice->StartColor = sourceColor;
    juice->TargetColor = targetColor;
    juice->Duration2 = duration;
    juice->PingPong = pingPong;
    juice->IgnoreAlpha = ignoreAlpha;
    return Start(juice, duration, ignoreTS, {}, onFinished);
}

Ref<ScaleJuice> JuiceScaleIt(const Ref<Transform>& it, Vec3 from, Vec3 to, float duration, bool ignoreTS,
    const AnimationCurve& curve, eCallback onFinished)
{
    const Ref<ScaleJuice> juice = JuiceTryAdd<ScaleJuice>(it, eJuiceType::Scale);
    if (!juice)
        return nullptr;
    juice->StartScale = from;
    juice->TargetScale = to;
    return Start(juice, duration, ignoreTS, curve, onFinished);
}

Ref<ScaleJuice> JuiceScaleIt(const Ref<Transform>& it, float from, float to, float duration, bool ignoreTS,
    const AnimationCurve& curve, eCallback onFinished)
{
    return JuiceScaleIt(it, Vec3{from, from, from}, Vec3{to, to, to}, duration, ignoreTS, curve, onFinished);
}

Ref<MoveJuice> JuiceMoveIt(const Ref<Transform>& it, const Displacement& target, float duration, Space relativeTo, bool ignoreTS,
    const AnimationCurve& curveX, std::optional<AnimationCurve> curveY, float offsetY, eCallback onFinished)
{
    const Ref<MoveJuice> juice = JuiceTryAdd<MoveJuice>(it, eJuiceType::Move);
    if (!juice)
        return nullptr;
    juice->Offset = target;
    juice->RelativeTo = relativeTo;
    juice->CurveY = std::move(curveY);
    juice->OffsetY = offsetY;
    return Start(juice, duration, ignoreTS, curveX, onFinished);
}

Ref<MoveJuice> JuiceMoveItLocal(const Ref<Transform>& it, const Displacement& offset, float duration, bool ignoreTS,
    const AnimationCurve& curve, eCallback onFinished)
{
    return JuiceMoveIt(it, offset, duration, Space::Self, ignoreTS, curve, {}, 0, onFinished);
}

Ref<MoveJuice> JuiceMoveItWorld(const Ref<Transform>& it, const Displacement& offset, float duration, bool ignoreTS,
    const AnimationCurve& curve, eCallback onFinished)
{
    return JuiceMoveIt(it, offset, duration, Space::World, ignoreTS, curve, {}, 0, onFinished);
}

Ref<BezierJuice> JuiceBezierIt(const Ref<Transform>& it, const Displacement& offset, Vec3 controlPos, float duration,
    Space relativeTo, bool ignoreTS, const AnimationCurve& curve, eCallback onFinished)
{
    const Ref<BezierJuice> juice = JuiceTryAdd<BezierJuice>(it, eJuiceType::Move);
    if (!juice)
        return nullptr;
    juice->Offset = offset;
    juice->RelativeTo = relativeTo;
    juice->ControlPos = controlPos;
    return Start(juice, duration, ignoreTS, curve, onFinished);
}

Ref<ShakeJuice> JuiceShakeIt(const Ref<Transform>& it, Vec2 amount, float duration, bool ignoreTS, eCallback onFinished)
{
    const Ref<ShakeJuice> juice = JuiceTryAdd<ShakeJuice>(it, eJuiceType::Shake);
    if (!juice)
        return nullptr;
    juice->Amount = amount;
    return Start(juice, duration, ignoreTS, {}, onFinished);
}

Ref<FadeJuice> JuiceFadeIt(const Ref<Object>& renderer, float from, float to, float duration, bool ignoreTS,
    const AnimationCurve& curve, eCallback onFinished)
{
    const Ref<FadeJuice> juice = JuiceTryAdd<FadeJuice>(renderer, eJuiceType::Fade);
    if (!juice)
        return nullptr;
    juice->StartAlpha = from;
    juice->TargetAlpha = to;
    return Start(juice, duration, ignoreTS, curve, onFinished);
}

Ref<FadeJuice> JuiceFadeItOut(
    const Ref<Object>& renderer, float duration, bool ignoreTS, const AnimationCurve& curve, eCallback onFinished)
{
    return JuiceFadeIt(renderer, -1, 0, duration, ignoreTS, curve, onFinished);
}

Ref<FadeJuice> JuiceFadeItIn(
    const Ref<Object>& renderer, float duration, bool ignoreTS, const AnimationCurve& curve, eCallback onFinished)
{
    return JuiceFadeIt(renderer, 0, 1, duration, ignoreTS, curve, onFinished);
}

Ref<FadePingPongJuice> JuiceFadeItPingPong(const Ref<Object>& renderer, float from, float to, float duration, bool ignoreTS,
    const AnimationCurve& curve, eCallback onFinished)
{
    const Ref<FadePingPongJuice> juice = JuiceTryAdd<FadePingPongJuice>(renderer, eJuiceType::FadePingPong);
    if (!juice)
        return nullptr;
    juice->Alpha1 = from;
    juice->Alpha2 = to;
    return Start(juice, duration, ignoreTS, curve, onFinished);
}

Ref<FadePingPongJuice> JuiceFadeItRetro(
    const Ref<Object>& fadeTarget, float fadeFrom, float fadeTo, float duration, bool ignoreTS)
{
    return JuiceFadeItPingPong(fadeTarget, fadeFrom, fadeTo, duration, ignoreTS, Game->Curves->alphaFlickerCurve);
}

Ref<HoverJuice> JuiceHoverIt(const Ref<Transform>& target, float offset, float duration, bool ignoreTS,
    const AnimationCurve& curve, Predicate exitPredicate)
{
    const Ref<HoverJuice> juice = JuiceTryAdd<HoverJuice>(target, eJuiceType::Hover);
    if (!juice)
        return nullptr;
    juice->Offset = offset;
    juice->ExitPredicate = std::move(exitPredicate);
    return Start(juice, duration, ignoreTS, curve, eCallback::None);
}

void JuiceHoverItRetro(const Ref<Transform>& hoverTarget, float hoverAmount, float duration, bool ignoreTS)
{
    JuiceHoverIt(hoverTarget, hoverAmount, duration, ignoreTS, Game->Curves->alphaFlickerCurve);
}

Ref<DashJuice> JuiceDashIt(const Ref<Object>& it, eDashType dashType, float duration, int targetId, bool isPooled)
{
    const Ref<DashJuice> juice = JuiceTryAdd<DashJuice>(it, eJuiceType::DashFX);
    if (!juice)
        return nullptr;
    juice->DashType = dashType;
    juice->TargetId = targetId;
    juice->IsPooled = isPooled;
    return Start(juice, duration, false, {}, eCallback::None);
}

}
