/*
 * Creates the effects and starts them. A factory asks JuiceTryAdd for an effect of its class on
 * the target, fills in the fields that only this class has, and leaves the common ones and the
 * call of Begin to Start. The shorter forms, such as JuiceFadeItOut or JuiceMoveItLocal, only
 * choose arguments for a fuller one. Where JuiceTryAdd gives no effect the result is null, so
 * callers who want to change the effect afterwards must check it.
 */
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
    // Only puts the effect on the list. It neither begins it nor looks whether it is there
    // already, so an effect added twice is listed twice.
    Game->JuiceList.push_back(juice);
}

// Being a template, it hands back the effect with its own class, which the factories return.
template <class T>
static Ref<T> Start(const Ref<T>& juice, float duration, eTime time, const AnimationCurve& curve, eCallback onFinished)
{
    juice->Duration = duration;
    juice->IgnoreTS = time == eTime::Real;
    juice->Curve = curve;
    juice->OnFinished = onFinished;
    // Begin must come last, because it works with the settings: ColorJuice derives Speed2 from
    // Duration2, and FadeJuice replaces a StartAlpha of -1. A field set after this could be
    // ignored for the whole run.
    juice->Begin();
    return juice;
}

Ref<PopJuice> JuicePopIt(
    const Ref<Object>& it, float amount, float duration, eTime time, const AnimationCurve& curve, eCallback onFinished)
{
    const Ref<PopJuice> juice = JuiceTryAdd<PopJuice>(it, eJuiceType::Pop);
    if (!juice)
        return nullptr;
    juice->PopAmount = amount;
    return Start(juice, duration, time, curve, onFinished);
}

Ref<ColorJuice> JuiceColorIt(
    const Ref<Object>& renderer, std::optional<Color> sourceColor, Color targetColor, float duration, const ColorRun& run)
{
    const Ref<ColorJuice> juice = JuiceTryAdd<ColorJuice>(renderer, eJuiceType::Color);
    if (!juice)
        return nullptr;
    // May be empty; ColorJuice::Begin then takes the target's colour at that moment.
    juice->StartColor = sourceColor;
    juice->TargetColor = targetColor;
    // The way back takes as long as the way there, so with PingPong a duration of 0.3 lasts 0.6
    // seconds. Without PingPong this value has no effect.
    juice->Duration2 = duration;
    juice->PingPong = run.PingPong;
    juice->IgnoreAlpha = run.IgnoreAlpha;
    return Start(juice, duration, run.Time, {}, run.OnFinished);
}

Ref<ScaleJuice> JuiceScaleIt(
    const Ref<Transform>& it, Vec3 from, Vec3 to, float duration, eTime time, const AnimationCurve& curve, eCallback onFinished)
{
    const Ref<ScaleJuice> juice = JuiceTryAdd<ScaleJuice>(it, eJuiceType::Scale);
    if (!juice)
        return nullptr;
    juice->StartScale = from;
    juice->TargetScale = to;
    return Start(juice, duration, time, curve, onFinished);
}

Ref<ScaleJuice> JuiceScaleIt(
    const Ref<Transform>& it, float from, float to, float duration, eTime time, const AnimationCurve& curve, eCallback onFinished)
{
    // Scales all three axes alike, z included.
    return JuiceScaleIt(it, Vec3{from, from, from}, Vec3{to, to, to}, duration, time, curve, onFinished);
}

Ref<MoveJuice> JuiceMoveIt(const Ref<Transform>& it, const Displacement& target, float duration, Space relativeTo, eTime time,
    const AnimationCurve& curveX, std::optional<AnimationCurve> curveY, float offsetY, eCallback onFinished)
{
    const Ref<MoveJuice> juice = JuiceTryAdd<MoveJuice>(it, eJuiceType::Move);
    if (!juice)
        return nullptr;
    juice->Offset = target;
    juice->RelativeTo = relativeTo;
    // curveX goes to Start as the common Curve; the curve for y is a separate, optional field of
    // the move.
    juice->CurveY = std::move(curveY);
    juice->OffsetY = offsetY;
    return Start(juice, duration, time, curveX, onFinished);
}

Ref<MoveJuice> JuiceMoveItLocal(const Ref<Transform>& it, const Displacement& offset, float duration, eTime time,
    const AnimationCurve& curve, eCallback onFinished)
{
    // Space::Self means relative to the parent. Despite the parameter's name, a fixed position
    // works as well as an offset, since Displacement holds either.
    return JuiceMoveIt(it, offset, duration, Space::Self, time, curve, {}, 0, onFinished);
}

Ref<MoveJuice> JuiceMoveItWorld(const Ref<Transform>& it, const Displacement& offset, float duration, eTime time,
    const AnimationCurve& curve, eCallback onFinished)
{
    return JuiceMoveIt(it, offset, duration, Space::World, time, curve, {}, 0, onFinished);
}

Ref<BezierJuice> JuiceBezierIt(const Ref<Transform>& it, const Displacement& offset, Vec3 controlPos, float duration,
    Space relativeTo, eTime time, const AnimationCurve& curve, eCallback onFinished)
{
    // Uses the type Move like JuiceMoveIt, as a curved flight is also a move of the target's
    // position.
    const Ref<BezierJuice> juice = JuiceTryAdd<BezierJuice>(it, eJuiceType::Move);
    if (!juice)
        return nullptr;
    juice->Offset = offset;
    juice->RelativeTo = relativeTo;
    // Must be given in the same space as relativeTo, because the effect does not keep a separate
    // space for it.
    juice->ControlPos = controlPos;
    return Start(juice, duration, time, curve, onFinished);
}

Ref<ShakeJuice> JuiceShakeIt(const Ref<Transform>& it, Vec2 amount, float duration, eTime time, eCallback onFinished)
{
    const Ref<ShakeJuice> juice = JuiceTryAdd<ShakeJuice>(it, eJuiceType::Shake);
    if (!juice)
        return nullptr;
    juice->Amount = amount;
    // A shake takes no curve from the caller, so the default one is passed.
    return Start(juice, duration, time, {}, onFinished);
}

Ref<FadeJuice> JuiceFadeIt(const Ref<Object>& renderer, float from, float to, float duration, eTime time,
    const AnimationCurve& curve, eCallback onFinished)
{
    const Ref<FadeJuice> juice = JuiceTryAdd<FadeJuice>(renderer, eJuiceType::Fade);
    if (!juice)
        return nullptr;
    // The value -1 is not an alpha but asks FadeJuice::Begin for the target's present one.
    juice->StartAlpha = from;
    juice->TargetAlpha = to;
    return Start(juice, duration, time, curve, onFinished);
}

Ref<FadeJuice> JuiceFadeItOut(
    const Ref<Object>& renderer, float duration, eTime time, const AnimationCurve& curve, eCallback onFinished)
{
    // Starts from the present alpha, so a target that is already down to 0.4 fades from 0.4 to 0
    // without first jumping to 1.
    return JuiceFadeIt(renderer, -1, 0, duration, time, curve, onFinished);
}

Ref<FadeJuice> JuiceFadeItIn(
    const Ref<Object>& renderer, float duration, eTime time, const AnimationCurve& curve, eCallback onFinished)
{
    // Starts from 0 whatever the present alpha is, so a visible target disappears first.
    return JuiceFadeIt(renderer, 0, 1, duration, time, curve, onFinished);
}

Ref<FadePingPongJuice> JuiceFadeItPingPong(const Ref<Object>& renderer, float from, float to, float duration, eTime time,
    const AnimationCurve& curve, eCallback onFinished)
{
    const Ref<FadePingPongJuice> juice = JuiceTryAdd<FadePingPongJuice>(renderer, eJuiceType::FadePingPong);
    if (!juice)
        return nullptr;
    // These are only the ends of the swing. When the effect finishes, the target gets back the
    // alpha it had at Begin, which may be neither of them.
    juice->Alpha1 = from;
    juice->Alpha2 = to;
    return Start(juice, duration, time, curve, onFinished);
}

Ref<FadePingPongJuice> JuiceFadeItRetro(const Ref<Object>& fadeTarget, float fadeFrom, float fadeTo, float duration, eTime time)
{
    // JuiceHoverItRetro uses the same curve, which lets JuiceFadeAndHover pair the two.
    return JuiceFadeItPingPong(fadeTarget, fadeFrom, fadeTo, duration, time, Game->Curves->alphaFlickerCurve);
}

Ref<HoverJuice> JuiceHoverIt(
    const Ref<Transform>& target, float offset, float duration, eTime time, const AnimationCurve& curve, Predicate exitPredicate)
{
    const Ref<HoverJuice> juice = JuiceTryAdd<HoverJuice>(target, eJuiceType::Hover);
    if (!juice)
        return nullptr;
    // Counts in both directions: an offset of 3 at height 10 swings between 7 and 13.
    juice->Offset = offset;
    // May be empty, and then HoverJuice::Tick does not ask it. Otherwise it is asked in each Tick
    // before the target moves, and true ends the effect.
    juice->ExitPredicate = std::move(exitPredicate);
    return Start(juice, duration, time, curve, eCallback::None);
}

void JuiceHoverItRetro(const Ref<Transform>& hoverTarget, float hoverAmount, float duration, eTime time)
{
    JuiceHoverIt(hoverTarget, hoverAmount, duration, time, Game->Curves->alphaFlickerCurve);
}

Ref<DashJuice> JuiceDashIt(const Ref<Object>& it, eDashType dashType, float duration, int targetId, bool isPooled)
{
    const Ref<DashJuice> juice = JuiceTryAdd<DashJuice>(it, eJuiceType::DashFX);
    if (!juice)
        return nullptr;
    // Must be set before Start, because DashJuice::Begin uses it to look up Params and to choose
    // the sorting of the trail.
    juice->DashType = dashType;
    juice->TargetId = targetId;
    juice->IsPooled = isPooled;
    return Start(juice, duration, eTime::Game, {}, eCallback::None);
}

}
