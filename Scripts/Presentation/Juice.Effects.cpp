/*
 * Drops bouncing coins that head for the gold icon of the HUD, and offers coroutines that wait for
 * an effect, or turn or hover a transform while it is shown. The coins come from
 * Game->CoinBouncePool and run as effects in the juice list; their GoldHitHud callback hands them
 * back to the pool. The two movement coroutines work without an effect object: they write to the
 * transform each frame and restore its first value once it is hidden.
 */
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/GameLevel.h"
#include "Presentation/BounceJuicePool.h"
#include "Presentation/GameUI.h"
#include "Presentation/Juice.h"
#include "Presentation/UIZintImage.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintRandom.h"
#include "Util/ZintTransformExtensions.h"

constexpr int CoinDepth = 8; // coins land up to this far before and behind the fallen

namespace GameCode {

static Ref<Transform> GetGoldIcon()
{
    const Ref<UIRootRefs> root = UI->RootRefs;
    return root && root->Currency ? Ref<Transform>(&root->Currency->GoldIcon->GetTransform()) : nullptr;
}

void JuiceCoinDrop(int coinCount, Vec2 pos)
{
    // Drawn once for the whole drop; the other overload varies only the sideways part from coin to
    // coin.
    const Vec2 force{float(ZintRandom::Inclusive(40, 59)), float(ZintRandom::Inclusive(100, 119))};
    JuiceCoinDrop(Game->Level->T, pos, coinCount, force, 0.4f, Game->Level->GroundY);
}

void JuiceCoinDrop(const Ref<Transform>& parent, Vec2 pos, int coinCount, Vec2 force, float energyLoss, float groundY)
{
    if (!Game->CoinBouncePool)
        return;
    const Ref<Transform> target = GetGoldIcon();
    for (int i = 0; i < coinCount; ++i) {
        const Ref<BounceJuice> coin = Game->CoinBouncePool->GetItem();
        Transform& transform = *coin->TargetT();
        // The parent comes first, because the scale and position set next are relative to it.
        transform.SetParent(parent.Get());
        transform.SetLocalScale({1, 1, 1});
        transform.SetLocalPosition(Vec3(pos));
        const int depth = ZintRandom::Inclusive(-CoinDepth, CoinDepth);
        // The depth ties the landing height to the drawing order: a coin of depth 5 lands at
        // groundY + 5 and is sorted at -5.
        if (const Ref<SpriteRenderer> renderer = Cast<SpriteRenderer>(coin->Renderer))
            renderer->SetSorting(renderer->SortingLayer(), -depth);
        coin->Gravity = GameParams::Gravity;
        coin->GroundY = groundY + float(depth);
        coin->EnergyLoss = energyLoss;
        coin->FlyDurationRange = {0.666f, 0.7666f};
        coin->FlyUITarget = target;
        coin->Velocity = {force.x * ZintRandom::Neg1To1(), force.y};
        coin->CurrentEnergy = force.y;
        coin->OnFinished = eCallback::GoldHitHud;
        JuiceAddAndBegin(coin);
    }
}

// Waiting

Routine Wait(Ref<BaseJuice> juice)
{
    // Lasts until the effect has left the list, which may be a tick after its end.
    while (JuiceExists(juice))
        co_await NextFrame();
}

Routine Wait(Ref<BaseJuice> juice, float progress)
{
    // An effect that ends early also releases the wait, as Finished sets StateTimer to 1.
    while (juice && juice->StateTimer < progress)
        co_await NextFrame();
}

// While the target is shown

static bool IsShown(const Ref<Transform>& target)
{
    return target && target->Owner().IsActiveInScene();
}

Routine RotateItWhileActive(Ref<Transform> target, float speed, bool ignoreTS)
{
    if (!target)
        co_return;
    const float start = target->LocalEulerZ();
    for (float angle = start; IsShown(target); co_await NextFrame()) {
        angle += speed * Game->GetDt(ignoreTS);
        target->SetLocalEulerZ(angle);
    }
    if (target)
        target->SetLocalEulerZ(start);
}

// All with one speed move in step: they follow the game's clock.
Routine HoverItWhileActive(Ref<Transform> target, float from, float to, float speed)
{
    if (!target)
        co_return;
    const float y = target->LocalPosition().y;
    const float a = std::abs(from) / 2;
    const float b = std::abs(to) / 2;
    for (; IsShown(target); co_await NextFrame()) {
        // The test avoids fmod by 0, which gives NaN. With from 6 and to 2, a is 3 and b is 1, so
        // the phases 0, 3 and 5 put the target at y - 1, y + 2 and y.
        const float phase = a > 0 ? std::fmod(Game->FrameTime * speed, 2 * a) : 0;
        SetLocalY(target, y + a - std::abs(phase - a) - b);
    }
    if (target)
        SetLocalY(target, y);
}

}
