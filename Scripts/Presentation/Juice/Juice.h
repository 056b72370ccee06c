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
    bool IgnoreAlpha = false; // the target keeps its own
    eTime Time = eTime::Game;
    eCallback OnFinished = eCallback::None;
};

// Starts the small effects in time. Each is refused, with nothing, while its target is gone or already has one of the kind.
namespace GameCode {

// ---- The engine of all of them

void JuiceTick(float dtScaled, float dtUnscaled);
void JuiceFinishAll();
void JuiceAddAndBegin(const Ref<BaseJuice>& juice);          // one that was built by hand; begun anew when it runs
void JuiceByForce(std::function<Ref<BaseJuice>()> juiceFun); // asked every frame until it gives one
int JuiceFindIndex(const Ref<BaseJuice>& juice);             // -1: no longer running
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
template <class T> Ref<T> JuiceTryAdd(const Ref<Object>& target, eJuiceType type) // to be filled in and begun
{
    if (!target || JuiceExists(target, type))
        return nullptr;
    const Ref<T> juice = New<T>();
    juice->Target = target;
    JuiceAdd(juice);
    return juice;
}
// Ends all that run on it. They leave it as it is; if they are to call that they have finished, at their end values.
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
    const AnimationCurve& curve = {}, eCallback onFinished = eCallback::None); // from -1: as it is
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
void JuicePopGreenIt(const Ref<Object>& target, float popAmount = 0.08666f, float popDuration = 0.075f); // good news; real time
void JuiceSpawnUp(const Ref<UIZintImage>& icon, Vec2 anchoredPos); // springs up there, floats away and hides; real time
void JuiceSpawnUp(const Ref<UIZintImage>& target, const std::string& iconName = {}); // the same with a copy, in another sprite
void JuiceFlashIt(
    const Ref<UIZintImage>& flashIcon, float timeIn = 0.05f, float timeOut = 0.1f, Action onFlashed = {}); // real time
Routine JuiceFlashItCR(
    Ref<UIZintImage> flashIcon, float timeIn = 0.05f, float timeOut = 0.1f, Action onFlashed = {}); // until it fades
void JuiceCoinDrop(int coinCount, Vec2 pos); // in the street; they fly to the gold on the screen
void JuiceCoinDrop(const Ref<Transform>& parent, Vec2 pos, int coinCount, Vec2 force, float energyLoss, float groundY);
void JuiceAccelerate(const Ref<BaseJuice>& juice, float amount); // each frame, by thousandths of a leg a second
Routine JuiceAccelerateCR(Ref<BaseJuice> juice, float amount);

// ---- To wait for, or to run while the target is shown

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
