#include "Presentation/Juice/Juice.h"
#include "Data/Colors.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Controls/UIZintText.h"
#include "Presentation/Juice/BounceJuicePool.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintGameObjectExtensions.h"

constexpr int MostInOneGo = 10000; // if more effects than this end at once, they start each other without end

namespace GameCode {

// The list of effects

// Walks the list of effects. An effect that ends can start and remove others. So while the list is walked, a removed effect
// leaves a gap, and the others keep their places.
class JuiceWalk {
public:
    JuiceWalk()
        : juices(Game->JuiceList)
    {
        ++walks;
    }
    JuiceWalk(const JuiceWalk&) = delete;
    ~JuiceWalk()
    {
        if (--walks == 0)
            std::erase_if(juices, [](const Ref<BaseJuice>& juice) { return juice.Id() == 0; });
    }

    int Count() const { return juices.Count(); }
    BaseJuice* At(int index) const { return juices[size_t(index)].Get(); }
    void Remove(int index)
    {
        BaseJuice* juice = At(index);
        if (juice && !juice->IsKept)
            Objects::Retire(*juice);
        juices[size_t(index)] = nullptr;
    }

private:
    List<Ref<BaseJuice>>& juices;
    inline static int walks = 0;
};

static void StartForced()
{
    auto& waiting = Game->JuiceForcedFunList;
    for (int i = waiting.Count() - 1; i >= 0; --i) {
        auto start = std::move(waiting[size_t(i)]); // moved out first, because start() may add to the list
        Ref<BaseJuice> started;
        if (start && Guarded([&] { started = start(); }) && !started)
            waiting[size_t(i)] = std::move(start);
        else
            waiting.RemoveAt(size_t(i));
    }
}

// Ticks from the end of the list, so that an effect that is started by another is first ticked in the next frame. An effect that
// has ended stays in the list until then, and no other of its type can start on its target.
void JuiceTick(float dtScaled, float dtUnscaled)
{
    StartForced();
    JuiceWalk walk;
    for (int i = walk.Count() - 1; i >= 0; --i) {
        BaseJuice* juice = walk.At(i);
        if (!juice || juice->IsFinished())
            walk.Remove(i);
        else if (!Guarded([&] { juice->BaseTick(juice->IgnoreTS ? dtUnscaled : dtScaled); }))
            juice->State = 0;
    }
}

// Guarded, so that an error at the end of one effect does not stop the others.
static void Finish(BaseJuice& juice)
{
    Guarded([&] { juice.Finished(); });
}

void JuiceFinishAll()
{
    const JuiceWalk walk;
    for (int i = 0; i < walk.Count(); ++i) {
        if (i == MostInOneGo) {
            fatal("Effects start each other without end");
            return;
        }
        BaseJuice* juice = walk.At(i);
        if (juice && !juice->IsFinished())
            Finish(*juice);
    }
}

void JuiceAddAndBegin(const Ref<BaseJuice>& juice)
{
    if (!juice)
        return;
    if (!JuiceExists(juice))
        Game->JuiceList.push_back(juice);
    juice->Begin();
}

void JuiceByForce(std::function<Ref<BaseJuice>()> juiceFun)
{
    Game->JuiceForcedFunList.push_back(std::move(juiceFun));
}

int JuiceFindIndex(const Ref<BaseJuice>& juice)
{
    return juice ? Game->JuiceList.IndexOf(juice) : -1;
}

int JuiceFindIndex(const Ref<Object>& target, eJuiceType type)
{
    const List<Ref<BaseJuice>>& juices = Game->JuiceList;
    for (int i = 0; i < juices.Count(); ++i)
        if (const BaseJuice* juice = juices[size_t(i)].Get(); juice && juice->Target.Id() == target.Id() && juice->Type() == type)
            return i;
    return -1;
}

void JuiceClearRecord(const Ref<Object>& target, bool callFinished)
{
    JuiceWalk walk;
    for (int i = walk.Count() - 1; i >= 0; --i) {
        BaseJuice* juice = walk.At(i);
        if (!juice || juice->Target.Id() != target.Id())
            continue;
        if (callFinished)
            Finish(*juice);
        walk.Remove(i);
    }
}

void JuiceKillIt(const Ref<BaseJuice>& juice)
{
    if (!juice)
        return;
    Finish(*juice);
    JuiceWalk walk;
    if (const int index = JuiceFindIndex(juice); index >= 0)
        walk.Remove(index);
}

// What happens when an effect ends

// A coin that ends twice returns to its pool only once.
static void ReturnCoin(const Ref<BounceJuice>& coin)
{
    if (Game->CoinBouncePool->ActiveList.Has(coin))
        Game->CoinBouncePool->RestoreItem(coin);
}

// The balance flashes in real time: the player may open the bag meanwhile, and that pauses the game, but shows the balance.
static void HitGoldIcon(const Ref<BounceJuice>& coin)
{
    if (const Ref<UIZintText> label = UI->RootRefs->Currency->GoldValue) {
        JuicePopIt(Ref<Transform>(&label->GetTransform()), 0.1f, 0.1f, eTime::Real);
        JuiceColorIt(label, {}, Colors::Yellow, 0.1f, {.PingPong = true, .Time = eTime::Real});
    }
    UIHud::SetDirty(eHudPortion::Gold);
    ReturnCoin(coin);
    Game->Audio->PlayAtMostEvery(0.2f, eAudio::UISpendGold_2);
    if (Game->IsGoldMaxed())
        UI->PopMaxGold();
}

void Execute(eCallback callback, const Ref<Object>& param)
{
    const Ref<BaseJuice> juice = Cast<BaseJuice>(param);
    const Ref<BounceJuice> bounce = Cast<BounceJuice>(param);
    const Ref<Transform> target = juice ? juice->TargetT() : nullptr;
    if (callback == eCallback::GoldHitHud && bounce)
        HitGoldIcon(bounce);
    else if (callback == eCallback::DestroyTarget)
        DestroyIt(target);
    else if (callback == eCallback::HideTarget && target)
        Hide(target);
    else if (callback == eCallback::PoolBounce && bounce)
        ReturnCoin(bounce);
}

// Between the street and the screen

Vec3 GetUIPoint(Vec3 worldPoint)
{
    return Game->Camera->WorldToScreenPoint(worldPoint).XY();
}

Vec2 GetWorldPoint(Vec3 uiPoint)
{
    return Game->Camera->ScreenToWorldPoint(uiPoint.XY()).XY();
}

}
