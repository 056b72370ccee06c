#pragma once
#include "Frame/Scheduling.h"
#include "Presentation/Juice/BaseJuice.h"
#include "Presentation/Juice/Displacement.h"
#include "Util/Space.h"

class BezierJuice;
class ColorJuice;
class DashJuice;
class FadeJuice;
class FadePingPongJuice;
class HoverJuice;
class MoveJuice;
class PopJuice;
class ScaleJuice;
class ShakeJuice;
class UIElement;
class UIZintImage;
enum class eDashType : int;

struct ColorRun {
    bool PingPong = false;    // there and back
    bool IgnoreAlpha = false; // the target keeps its alpha
    eTime Time = eTime::Game;
    eCallback OnFinished = eCallback::None;
};

// Functions that start the effects. They start none and return nothing if the target is gone, or already has one of that type.
namespace GameCode {

// ---- Running the effects

void JuiceTick(float dtScaled, float dtUnscaled);
void JuiceFinishAll();
void JuiceAddAndBegin(const Ref<BaseJuice>& juice); // for an effect that the caller has made; if it runs, it begins again
void JuiceByForce(std::function<Ref<BaseJuice>()> juiceFun); // calls the function each frame until it returns an effect
int JuiceFindIndex(const Ref<BaseJuice>& juice);             // returns -1 if it no longer runs
int JuiceFindIndex(const Ref<Object>& target, eJuiceType type);
inline bool JuiceExists(const Ref<BaseJuice>& juice)
{
    return JuiceFindIndex(juice) >= 0;
}
inline bool JuiceExists(const Ref<Object>& target, eJuiceType type)
{
    return JuiceFindIndex(target, type) >= 0;
}
void JuiceAdd(const Ref<BaseJuice>& juice);
template <class T> Ref<T> JuiceTryAdd(const Ref<Object>& target, eJuiceType type) // the caller sets the effect up and begins it
{
    if (!target || JuiceExists(target, type))
        return nullptr;
    const Ref<T> juice = New<T>();
    juice->Target = target;
    JuiceAdd(juice);
    return juice;
}
// Ends all effects on the target, which stays as it is. With callFinished, each effect first sets its end value and calls back.
void JuiceClearRecord(const Ref<Object>& target, bool callFinished = false);
void JuiceKillIt(const Ref<BaseJuice>& juice);
void Execute(eCallback callback, const Ref<Object>& param);

Vec3 GetUIPoint(Vec3 worldPoint); // on the screen
Vec2 GetWorldPoint(Vec3 uiPoint);

// ---- One effect, which begins at once. "Retro" ones stutter, as old screens did.

Ref<PopJuice> JuicePopIt(const Ref<Object>& it, float amount = 0.1f, float duration = 0.1f, eTime time = eTime::Game,
    const AnimationCurve& curve = {}, eCallback onFinished = eCallback::None);
Ref<ColorJuice> JuiceColorIt(
    const Ref<Object>& renderer, std::optional<Color> sourceColor, Color targetColor, float duration, const ColorRun& run = {});
Ref<ScaleJuice> JuiceScaleIt(const Ref<Transform>& it, Vec3 from, Vec3 to, float duration = 0.1f, eTime time = eTime::Game,
    const AnimationCurve& curve = {}, eCallback onFinished = eCallback::None);
Ref<ScaleJuice> JuiceScaleIt(const Ref<Transform>& it, float from, float to, float duration = 0.1f, eTime time = eTime::Game,
    const AnimationCurve& curve = {}, eCallback onFinished = eCallback::None);
Ref<MoveJuice> JuiceMoveIt(const Ref<Transform>& it, const Displacement& target, float duration, Space relativeTo = Space::Self,
    eTime time = eTime::Game, const AnimationCurve& curveX = {}, std::optional<AnimationCurve> curveY = {}, float offsetY = 0,
    eCallback onFinished = eCallback::None);
Ref<MoveJuice> JuiceMoveItLocal(const Ref<Transform>& it, const Displacement& offset, float duration, eTime time = eTime::Game,
    const AnimationCurve& curve = {}, eCallback onFinished = eCallback::None);
Ref<MoveJuice> JuiceMoveItWorld(const Ref<Transform>& it, const Displacement& offset, float duration, eTime time = eTime::Game,
    const AnimationCurve& curve = {}, eCallback onFinished = eCallback::None);
Ref<BezierJuice> JuiceBezierIt(const Ref<Transform>& it, const Displacement& offset, Vec3 controlPos, float duration,
    Space relativeTo = Space::Self, eTime time = eTime::Game, const AnimationCurve& curve = {},
    eCallback onFinished = eCallback::None);
Ref<ShakeJuice> JuiceShakeIt(
    const Ref<Transform>& it, Vec2 amount, float duration, eTime time = eTime::Game, eCallback onFinished = eCallback::None);
Ref<FadeJuice> JuiceFadeIt(const Ref<Object>& renderer, float from, float to, float duration = 0.1f, eTime time = eTime::Game,
    const AnimationCurve& curve = {}, eCallback onFinished = eCallback::None); // from -1: starts with the current alpha
Ref<FadeJuice> JuiceFadeItOut(const Ref<Object>& renderer, float duration = 0.1f, eTime time = eTime::Game,
    const AnimationCurve& curve = {}, eCallback onFinished = eCallback::None);
Ref<FadeJuice> JuiceFadeItIn(const Ref<Object>& renderer, float duration = 0.1f, eTime time = eTime::Game,
    const AnimationCurve& curve = {}, eCallback onFinished = eCallback::None);
Ref<FadePingPongJuice> JuiceFadeItPingPong(const Ref<Object>& renderer, float from, float to, float duration = 0.1f,
    eTime time = eTime::Game, const AnimationCurve& curve = {}, eCallback onFinished = eCallback::None);
Ref<FadePingPongJuice> JuiceFadeItRetro(
    const Ref<Object>& fadeTarget, float fadeFrom, float fadeTo, float duration, eTime time = eTime::Game);
Ref<HoverJuice> JuiceHoverIt(const Ref<Transform>& target, float offset, float duration, eTime time = eTime::Game,
    const AnimationCurve& curve = {}, Predicate exitPredicate = {});
void JuiceHoverItRetro(const Ref<Transform>& hoverTarget, float hoverAmount, float duration, eTime time = eTime::Game);
Ref<DashJuice> JuiceDashIt(const Ref<Object>& it, eDashType dashType, float duration, int targetId = -1, bool isPooled = false);

// ---- Several together

void JuiceFadeAndHover(const Ref<Object>& fadeTarget, const Ref<Transform>& hoverTarget, float duration, eTime time = eTime::Game,
    float hoverAmount = 0.75f, float fadeFrom = 0, float fadeTo = 0.5f);
// For good news: the target is bigger and green for a moment, in real time.
void JuicePopGreenIt(const Ref<Object>& target, float popAmount = 0.08666f, float popDuration = 0.075f);
// The icon springs up there, floats away and hides; in real time.
void JuiceSpawnUp(const Ref<UIZintImage>& icon, Vec2 anchoredPos);
// The same with a copy of the target, which may have another sprite and another parent.
void JuiceSpawnUp(const Ref<UIZintImage>& target, const std::string& iconName = {}, const Ref<Transform>& parent = {});
void JuiceFlashIt(
    const Ref<UIZintImage>& flashIcon, float timeIn = 0.05f, float timeOut = 0.1f, Action onFlashed = {}); // real time
// Ends when the flash begins to fade.
Routine JuiceFlashItCR(Ref<UIZintImage> flashIcon, float timeIn = 0.05f, float timeOut = 0.1f, Action onFlashed = {});
void JuiceCoinDrop(int coinCount, Vec2 pos); // the coins drop in the street, then fly to the gold counter
void JuiceCoinDrop(const Ref<Transform>& parent, Vec2 pos, int coinCount, Vec2 force, float energyLoss, float groundY);
// Adds a thousandth of the amount to the effect's speed each frame.
void JuiceAccelerate(const Ref<BaseJuice>& juice, float amount);
Routine JuiceAccelerateCR(Ref<BaseJuice> juice, float amount);

// ---- Routines that wait, or that run while the target is shown

Routine Wait(Ref<BaseJuice> juice);
Routine Wait(Ref<BaseJuice> juice, float progress);
Routine Wait(Ref<UIElement> element); // until it has opened and closed again
Routine AlphaTweenItWhileActive(
    Ref<IZintGraphic> target, float from, float to, float duration, eTime time = eTime::Game, Predicate otherCondition = {});
Routine ScaleTweenItWhileActive(Ref<Transform> target, float from, float to, float duration, eTime time = eTime::Game,
    Predicate otherCondition = {}, Action onFinished = {});
Routine RotateItWhileActive(Ref<Transform> target, float speed, eTime time = eTime::Game); // degrees per second
Routine HoverItWhileActive(Ref<Transform> target, float from, float to, float speed);
Routine PopAndShakeItWhileActive(Ref<Transform> target, Predicate otherCondition = {});

}
