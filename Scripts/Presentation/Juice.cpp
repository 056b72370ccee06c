/*
 * Keeps the running effects in Game->JuiceList, ticks them, ends them and carries out what is due
 * at their end. The starters of single effects share one path: JuiceTryAdd makes and lists the
 * effect, the starter fills in the fields of its kind, and Start sets the common ones and calls
 * Begin. Effects made elsewhere, such as pooled coins, come in through JuiceAddAndBegin. JuiceTick
 * drops an effect once it finds it finished, and frees it unless it is kept. An end runs Execute
 * and may change the list, so the loops here allow for entries that vanish under them.
 */
#include "Presentation/Juice.h"
#include "Data/Colors.h"
#include "Data/CurvesAsset.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameAudio.h"
#include "Game/GameCamera.h"
#include "Game/GameInst.h"
#include "Presentation/BezierJuice.h"
#include "Presentation/BounceJuicePool.h"
#include "Presentation/ColorJuice.h"
#include "Presentation/DashJuice.h"
#include "Presentation/FadeJuice.h"
#include "Presentation/FadePingPongJuice.h"
#include "Presentation/GameUI.h"
#include "Presentation/HoverJuice.h"
#include "Presentation/PopJuice.h"
#include "Presentation/ScaleJuice.h"
#include "Presentation/ShakeJuice.h"
#include "Presentation/UIZintText.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "UI/UIHud.h"
#include "Util/ZintTransformExtensions.h"

namespace GameCode {

// The engine

static void Forget(const Ref<BaseJuice>& juice)
{
    // Retiring a kept effect would take it from under the owner that means to begin it again.
    if (juice && !juice->IsKept)
        Objects::Retire(*juice);
}

// From the end: what an effect starts is first ticked in the next frame. An end may take others out of the list.
void JuiceTick(float dtScaled, float dtUnscaled)
{
    // These functions run before the effects, so an effect started by one of them is already
    // ticked in this call. A function is dropped when it returns an effect, or if it is empty; one
    // that returns nothing stays and is tried again in the next tick.
    auto& forced = Game->JuiceForcedFunList;
    for (int i = forced.Count() - 1; i >= 0; --i)
        if (i < forced.Count() && (!forced[size_t(i)] || forced[size_t(i)]()))
            forced.RemoveAt(size_t(i));

    List<Ref<BaseJuice>>& juices = Game->JuiceList;
    for (int i = juices.Count() - 1; i >= 0; --i) {
        // If there are ten effects and the end of number 9 takes out three, seven are left, and
        // the indexes 8 and 7 are skipped.
        if (i >= juices.Count())
            continue;
        // A copy, so that the effect can still be passed to Forget after RemoveAt has dropped the
        // list's own reference.
        const Ref<BaseJuice> juice = juices[size_t(i)];
        // An effect that ends inside BaseTick normally stays listed until the next tick finds it
        // finished here.
        if (juice && !juice->IsFinished()) {
            juice->BaseTick(juice->IgnoreTS ? dtUnscaled : dtScaled);
            continue;
        }
        juices.RemoveAt(size_t(i));
        Forget(juice);
    }
}

void JuiceFinishAll()
{
    // Effects are only ended here; the next JuiceTick removes and frees them. Count is read again
    // at each step, because an end may shorten or lengthen the list.
    const List<Ref<BaseJuice>>& juices = Game->JuiceList;
    for (int i = 0; i < juices.Count(); ++i)
        if (const Ref<BaseJuice> juice = juices[size_t(i)]; juice && !juice->IsFinished())
            juice->Finished();
}

void JuiceAddAndBegin(const Ref<BaseJuice>& juice)
{
    if (!juice)
        return;
    // An effect that is already listed is just begun again; a second entry would tick it twice a
    // frame.
    if (!JuiceExists(juice))
        Game->JuiceList.push_back(juice);
    juice->Begin();
}

void JuiceByForce(std::function<Ref<BaseJuice>()> juiceFun)
{
    // Nothing starts yet: JuiceTick calls the function once a tick until it returns an effect. As
    // the starters return nothing while the target still has an effect of the kind, this amounts
    // to waiting for a free place.
    Game->JuiceForcedFunList.push_back(std::move(juiceFun));
}

int JuiceFindIndex(const Ref<BaseJuice>& juice)
{
    // Without the test, a null argument could match an empty entry of the list.
    return juice ? Game->JuiceList.IndexOf(juice) : -1;
}

int JuiceFindIndex(const Ref<Object>& target, eJuiceType type)
{
    // Targets are compared by id. An effect that has ended still counts until it is removed, so
    // its kind stays taken for that target until then.
    const List<Ref<BaseJuice>>& juices = Game->JuiceList;
    for (int i = 0; i < juices.Count(); ++i)
        if (const BaseJuice* juice = juices[size_t(i)].Get(); juice && juice->Target.Id() == target.Id() && juice->Kind() == type)
            return i;
    return -1;
}

void JuiceClearRecord(const Ref<Object>& target, bool callFinished)
{
    List<Ref<BaseJuice>>& juices = Game->JuiceList;
    // Going from the end, an erased entry shifts only entries that were already visited. If an end
    // removes several, the index can lie past the list for a while; those steps yield null and are
    // skipped.
    for (int i = juices.Count() - 1; i >= 0; --i) {
        const Ref<BaseJuice> juice = i < juices.Count() ? juices[size_t(i)] : nullptr;
        if (!juice || juice->Target.Id() != target.Id())
            continue;
        // Without this call, the target stays as the last tick left it, and no callback runs.
        if (callFinished)
            juice->Finished();
        std::erase(juices, juice); // its end may have changed the list
        Forget(juice);
    }
}

void JuiceKillIt(const Ref<BaseJuice>& juice)
{
    if (!juice)
        return;
    // The effect goes through its normal end, callback included, before it leaves the list. It is
    // then erased by value and not by index, since the callback may have moved or removed it.
    juice->Finished();
    std::erase(Game->JuiceList, juice);
    Forget(juice);
}

static void HitGoldIcon(const Ref<BounceJuice>& coin)
{
    // Without a currency display only the pop and the tint are left out; the coin still goes back
    // to its pool and the sound plays. While the pop and tint of an earlier coin run, new ones are
    // refused, so a shower of coins does not pile up effects on the label.
    if (const Ref<UIRootRefs> root = UI->RootRefs; root && root->Currency) {
        const Ref<UIZintText> label = root->Currency->GoldValue;
        JuicePopIt(Ref<Transform>(&label->GetTransform()));
        JuiceColorIt(label, {}, Colors::Yellow, 0.1f, true);
    }
    UIHud::SetDirty(eHudPortion::Gold);
    Game->CoinBouncePool->RestoreItem(coin);
    Game->Audio->Play(eAudio::UISpendGold_2, 1, 1, 0.2f);
}

void Execute(eCallback callback, const Ref<Object>& param)
{
    // Every callback acts on an effect or its target, so any other object is ignored.
    const Ref<BaseJuice> juice = Cast<BaseJuice>(param);
    if (!juice)
        return;
    switch (callback) {
    case eCallback::None:
        return;
    case eCallback::GoldHitHud:
        // The cast makes this callback do nothing for an effect that is not a bounce.
        if (const Ref<BounceJuice> coin = Cast<BounceJuice>(juice))
            HitGoldIcon(coin);
        return;
    case eCallback::DestroyTarget:
        DestroyIt(juice->TargetT());
        return;
    case eCallback::HideTarget:
        if (Transform* transform = juice->TargetT())
            Hide(transform);
        return;
    case eCallback::PoolBounce:
        if (const Ref<BounceJuice> coin = Cast<BounceJuice>(juice))
            Game->CoinBouncePool->RestoreItem(coin);
        return;
    }
}

Vec3 GetUIPoint(Vec3 worldPoint)
{
    // Only x and y are kept, so the depth of the point is lost and GetWorldPoint cannot bring it
    // back.
    return Vec3(Game->Camera->WorldToScreenPoint(worldPoint).XY());
}

Vec2 GetWorldPoint(Vec3 uiPoint)
{
    return Game->Camera->ScreenToWorldPoint(uiPoint.XY()).XY();
}

// One effect

template <class T> static Ref<T> JuiceTryAdd(const Ref<Object>& target, eJuiceType type)
{
    // The starters pass the null on to their caller, and the effect that is already running keeps
    // its settings. The type given here has to be the one that Kind() of T returns, or the search
    // would miss earlier effects and let a second one in.
    if (!target || JuiceExists(target, type))
        return nullptr;
    const Ref<T> juice = New<T>();
    juice->Target = target;
    // The effect is listed before it has begun. Its State is still -1, which does not count as
    // finished, so it would not be dropped as ended.
    Game->JuiceList.push_back(juice);
    return juice;
}

template <class T> static Ref<T> Start(const Ref<T>& juice, float duration, bool ignoreTS, const AnimationCurve& curve, eCallback onFinished)
{
    juice->Duration = duration;
    juice->IgnoreTS = ignoreTS;
    juice->Curve = curve;
    juice->OnFinished = onFinished;
    // Begin comes last because it works from the fields: a Duration of 0.25 gives a speed of 4
    // legs a second. For the same reason a starter sets the fields of its kind before it calls
    // Start.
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

Ref<ColorJuice> JuiceColorIt(const Ref<Object>& renderer, std::optional<Color> sourceColor, Color targetColor, float duration, bool pingPong,
    bool ignoreAlpha, bool ignoreTS, eCallback onFinished)
{
    const Ref<ColorJuice> juice = JuiceTryAdd<ColorJuice>(renderer, eJuiceType::Color);
    if (!juice)
        return nullptr;
    // An empty sourceColor is handed on as it is, so the choice of the first colour is left to
    // ColorJuice.
    juice->StartColor = sourceColor;
    juice->TargetColor = targetColor;
    juice->Duration2 = duration;
    juice->PingPong = pingPong;
    juice->IgnoreAlpha = ignoreAlpha;
    // The empty curve has no keys, which makes the progress linear.
    return Start(juice, duration, ignoreTS, {}, onFinished);
}

Ref<ScaleJuice> JuiceScaleIt(
    const Ref<Transform>& it, Vec3 from, Vec3 to, float duration, bool ignoreTS, const AnimationCurve& curve, eCallback onFinished)
{
    const Ref<ScaleJuice> juice = JuiceTryAdd<ScaleJuice>(it, eJuiceType::Scale);
    if (!juice)
        return nullptr;
    juice->StartScale = from;
    juice->TargetScale = to;
    return Start(juice, duration, ignoreTS, curve, onFinished);
}

Ref<ScaleJuice> JuiceScaleIt(
    const Ref<Transform>& it, float from, float to, float duration, bool ignoreTS, const AnimationCurve& curve, eCallback onFinished)
{
    // One number serves all three axes: 1.5 becomes (1.5, 1.5, 1.5).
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
    // curveX becomes the common Curve in Start. Only y can have a curve of its own, and an empty
    // curveY says that it has none.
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

Ref<BezierJuice> JuiceBezierIt(const Ref<Transform>& it, const Displacement& offset, Vec3 controlPos, float duration, Space relativeTo,
    bool ignoreTS, const AnimationCurve& curve, eCallback onFinished)
{
    // Listed as a Move, so a straight and a curved movement cannot pull at the same target
    // together; the one that started first goes on.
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

Ref<FadeJuice> JuiceFadeIt(
    const Ref<Object>& renderer, float from, float to, float duration, bool ignoreTS, const AnimationCurve& curve, eCallback onFinished)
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

Ref<FadeJuice> JuiceFadeItIn(const Ref<Object>& renderer, float duration, bool ignoreTS, const AnimationCurve& curve, eCallback onFinished)
{
    return JuiceFadeIt(renderer, 0, 1, duration, ignoreTS, curve, onFinished);
}

Ref<FadePingPongJuice> JuiceFadeItPingPong(
    const Ref<Object>& renderer, float from, float to, float duration, bool ignoreTS, const AnimationCurve& curve, eCallback onFinished)
{
    // This type is not Fade, so a plain fade on the same renderer does not keep it from starting,
    // nor the other way round.
    const Ref<FadePingPongJuice> juice = JuiceTryAdd<FadePingPongJuice>(renderer, eJuiceType::FadePingPong);
    if (!juice)
        return nullptr;
    juice->Alpha1 = from;
    juice->Alpha2 = to;
    return Start(juice, duration, ignoreTS, curve, onFinished);
}

Ref<FadePingPongJuice> JuiceFadeItRetro(const Ref<Object>& fadeTarget, float fadeFrom, float fadeTo, float duration, bool ignoreTS)
{
    // The curve is read from Game->Curves at the call, so the curves have to be loaded by then.
    return JuiceFadeItPingPong(fadeTarget, fadeFrom, fadeTo, duration, ignoreTS, Game->Curves->alphaFlickerCurve);
}

Ref<HoverJuice> JuiceHoverIt(
    const Ref<Transform>& target, float offset, float duration, bool ignoreTS, const AnimationCurve& curve, Predicate exitPredicate)
{
    const Ref<HoverJuice> juice = JuiceTryAdd<HoverJuice>(target, eJuiceType::Hover);
    if (!juice)
        return nullptr;
    juice->Offset = offset;
    // A hover repeats without an end of its own. It stops when the predicate returns true or the
    // target is hidden or gone; with an empty predicate, only the target or an outside call such
    // as JuiceKillIt can stop it.
    juice->ExitPredicate = std::move(exitPredicate);
    return Start(juice, duration, ignoreTS, curve, eCallback::None);
}

void JuiceHoverItRetro(const Ref<Transform>& hoverTarget, float hoverAmount, float duration, bool ignoreTS)
{
    // The effect is not returned. To stop it early, use JuiceClearRecord with the target; with
    // callFinished set, the target also goes back to its original height.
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
    // With ignoreTS false, the dash follows scaled time and slows down with the game.
    return Start(juice, duration, false, {}, eCallback::None);
}

}
