/*
 * Combines the single effects into larger ones: icons that spring up, flashes, and coins that drop
 * and fly to the gold icon. Steps that must wait for others run as routines or delayed calls,
 * while the rest start together and run side by side. Coins come from Game->CoinBouncePool and get
 * their place, look and flight before they begin; the springing icons are either hidden for the
 * next use or, if they are copies, destroyed.
 */
#include "Presentation/Juice/Juice.h"
#include "Data/Colors.h"
#include "Data/CurvesAsset.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Juice/BounceJuicePool.h"
#include "Presentation/Juice/FadeJuice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintRandom.h"
#include "Util/ZintTransformExtensions.h"

constexpr const char* CoinSpins[] = {"GoldCoin", "GoldCoin_B", "GoldCoin_C"};
constexpr int CoinDepth = 8; // coins land up to this many units in front of and behind the dead enemy
// The coin's depth is subtracted from this later, so the orders run from Value1 - 17 to Value1 - 1
// and stay below the enemies' range.
constexpr int CoinOrder = GameParams::EnemySortRange.Value1 - CoinDepth - 1; // behind all who fight
// Shifts of the coins, which rise together and would hide each other.
constexpr Vec2 CoinFan[] = {{0, 0}, {-12, 7}, {10, -4}, {-18, -1}, {7, 10}, {19, 3}};
constexpr float SpringHeight = 20;

namespace GameCode {

void JuiceFadeAndHover(const Ref<Object>& fadeTarget, const Ref<Transform>& hoverTarget, float duration, eTime time,
    float hoverAmount, float fadeFrom, float fadeTo)
{
    // Both effects get the same duration and flicker curve, so the two targets swing alike.
    JuiceHoverItRetro(hoverTarget, hoverAmount, duration, time);
    JuiceFadeItRetro(fadeTarget, fadeFrom, fadeTo, duration, time);
}

void JuicePopGreenIt(const Ref<Object>& target, float popAmount, float popDuration)
{
    JuicePopIt(target, popAmount, popDuration, eTime::Real);
    // The empty source colour means the target's present one. The colour takes popDuration each
    // way, so 0.2 seconds make a change of 0.4 in all.
    JuiceColorIt(target, {}, Colors::Green, popDuration, {.PingPong = true, .Time = eTime::Real});
}

// The icon has its full size after 0.15 seconds, is transparent after 0.5, and is gone after 0.65.
static void SpringUp(const Ref<UIZintImage>& icon, eCallback onFinished)
{
    const CurvesAsset& curves = *Game->Curves;
    const Ref<Transform> place = &icon->GetTransform();
    JuiceScaleIt(place, 0.5f, 1, 0.15f, eTime::Real, curves.bulgeIn);
    // The icon is captured by value, because this runs after SpringUp has returned and its
    // reference parameter may be gone.
    RunDelayed(0.3f, [icon] { JuiceFadeItOut(icon, 0.2f, eTime::Real); });
    // The move lasts longest, so it carries onFinished: hiding or destroying the icon earlier
    // would cut off the fade.
    JuiceMoveItLocal(place, ToOffsetY(SpringHeight), 0.65f, eTime::Real, curves.fastToSlow, onFinished);
}

void JuiceSpawnUp(const Ref<UIZintImage>& icon, Vec2 anchoredPos)
{
    JuiceClearRecord(icon);
    icon->GetRect().SetAnchoredPosition(anchoredPos);
    // The last run faded the icon to 0, so its alpha must be restored before it springs up again.
    icon->SetAlpha(1);
    SpringUp(icon, eCallback::HideTarget);
}

void JuiceSpawnUp(const Ref<UIZintImage>& target, const std::string& iconName, const Ref<Transform>& parent)
{
    const Ref<UIZintImage> copy = Instantiate(target, parent ? parent : target->GetTransform().Parent());
    // An empty name keeps the sprite, material and size that came with the copy.
    if (!iconName.empty()) {
        copy->SetSprite(UI->GetSprite(iconName));
        copy->SetMaterial(nullptr);
        copy->SetNativeSize();
    }
    copy->SetPosition(target->position());
    SpringUp(copy, eCallback::DestroyTarget);
}

void JuiceFlashIt(const Ref<UIZintImage>& flashIcon, float timeIn, float timeOut, Action onFlashed)
{
    Run(JuiceFlashItCR(flashIcon, timeIn, timeOut, std::move(onFlashed)));
}

// The parameters are taken by value because the routine goes on after its caller has returned;
// references could dangle by then.
Routine JuiceFlashItCR(Ref<UIZintImage> flashIcon, float timeIn, float timeOut, Action onFlashed)
{
    JuiceClearRecord(flashIcon);
    if (flashIcon)
        SetActiveIfNot(flashIcon, true);
    // Waits until the flash is at its brightest, so that onFlashed can change things behind it.
    // The fade out is not awaited, and the icon hides itself at its end.
    co_await Wait(JuiceFadeIt(flashIcon, 0, 0.9f, timeIn, eTime::Real));
    if (onFlashed)
        onFlashed();
    JuiceFadeItOut(flashIcon, timeOut, eTime::Real, {}, eCallback::HideTarget);
}

void JuiceCoinDrop(int coinCount, Vec2 pos)
{
    // Chosen once for the whole drop: all coins get the same upward speed, and only the sideways
    // part differs from coin to coin.
    const Vec2 force{float(ZintRandom::Inclusive(40, 59)), float(ZintRandom::Inclusive(100, 119))};
    JuiceCoinDrop(Game->Level->T, pos, coinCount, force, 0.4f, Game->Level->GroundY);
}

void JuiceCoinDrop(const Ref<Transform>& parent, Vec2 pos, int coinCount, Vec2 force, float energyLoss, float groundY)
{
    // Without the root there is no gold icon for the coins to fly to, so none are dropped.
    if (!UI->RootRefs)
        return;
    const Ref<Transform> target = &UI->RootRefs->Currency->GoldIcon->GetTransform();
    for (int i = 0; i < coinCount; ++i) {
        const Ref<BounceJuice> coin = Game->CoinBouncePool->GetItem();
        const Ref<Transform> transform = coin->TargetT();
        // The parent comes first, since the local scale and position set below are relative to it.
        transform->SetParent(parent.Get());
        transform->SetLocalScale({1, 1, 1});
        transform->SetLocalPosition(pos);
        const int depth = ZintRandom::Inclusive(-CoinDepth, CoinDepth);
        if (SpriteRenderer* renderer = coin->TargetR()) {
            // A coin with more depth has higher ground and a lower order, so it lies behind those
            // that land lower.
            renderer->SetSorting(renderer->SortingLayer(), CoinOrder - depth);
            // The shifts repeat after the sixth coin.
            renderer->SetShift(CoinFan[size_t(i) % std::size(CoinFan)]);
        }
        // Replaces the whole Flight, so nothing stays from the coin's last use. With force.x 50, a
        // random factor of -0.5 gives a sideways speed of -25.
        coin->Flight = {
            .GroundY = groundY + float(depth), .EnergyLoss = energyLoss, .Velocity = {force.x * ZintRandom::Neg1To1(), force.y}};
        coin->FlyDurationRange = {0.666f, 0.7666f};
        coin->FlyUITarget = target;
        coin->OnFinished = eCallback::GoldHitHud;
        JuiceAddAndBegin(coin);
        if (ZintAnimScript* spin = transform->Owner().Find<ZintAnimScript>()) {
            // Adding CoinDepth keeps the index from being negative before the cast. Coin 2 at
            // depth -3 gives 7, and 7 % 3 picks GoldCoin_B.
            spin->ClipName = CoinSpins[size_t(i + depth + CoinDepth) % std::size(CoinSpins)];
            spin->PlayClip();
        }
    }
}

Routine JuiceAccelerateCR(Ref<BaseJuice> juice, float amount)
{
    // Checks again after each frame, as the effect may have ended meanwhile. The step is per
    // frame: an amount of 50 adds 0.05 to Speed each time.
    for (; JuiceExists(juice); co_await NextFrame())
        juice->Speed += amount * 0.001f;
}

void JuiceAccelerate(const Ref<BaseJuice>& juice, float amount)
{
    Run(JuiceAccelerateCR(juice, amount));
}

}
