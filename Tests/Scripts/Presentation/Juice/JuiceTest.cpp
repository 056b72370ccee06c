/*
 * Tests the timed effects that move, scale, tint, shake or fade a target, and the one list in
 * which they run. A test starts effects through the functions of GameCode or builds them by hand,
 * then passes time with Frames, which steps the session and walks the list once per frame. An
 * effect that has ended stays in the list until the next walk, and until then it still counts as
 * running. Most times are multiples of an eighth of a second, which floats hold exactly, so ends
 * can be compared without tolerance.
 */
#include "Presentation/Juice/Juice.h"
#include "Data/Colors.h"
#include "Data/Defs/DashDef.h"
#include "Data/GameData.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Juice/BezierJuice.h"
#include "Presentation/Juice/BounceJuicePool.h"
#include "Presentation/Juice/ColorJuice.h"
#include "Presentation/Juice/DashJuice.h"
#include "Presentation/Juice/FadeJuice.h"
#include "Presentation/Juice/FadePingPongJuice.h"
#include "Presentation/Juice/HoverJuice.h"
#include "Presentation/Juice/NumericModifierJuice.h"
#include "Presentation/Juice/PopJuice.h"
#include "Presentation/Juice/ScaleJuice.h"
#include "Presentation/Juice/ShakeJuice.h"
#include "Render/SpriteRenderer.h"
#include "Scripts/Frame/TestSession.h"
#include "UI/Canvas.h"

namespace {

// An effect that runs until it is told to end, and counts its ticks.
class CountingJuice : public BaseJuice {
public:
    int Ticks = 0;
    // Runs inside the walk, which lets a test change the list or throw from there. The tick is
    // counted before it.
    std::function<void()> OnTick;

    eJuiceType Type() const override { return eJuiceType::None; }
    void Tick(float) override
    {
        ++Ticks;
        if (OnTick)
            OnTick();
    }
};

struct JuiceTest : TestSession {
    JuiceTest()
        : Parent(SceneObject::Create("Parent"))
        , Body(SceneObject::Create("Body", &Parent->GetTransform()))
        , T(&Body->GetTransform())
        , R(Body->Add<SpriteRenderer>())
    {
    }

    // Both the scaled and the unscaled time of the frame go to the walk, so that effects on game
    // time and on real time can be told apart.
    void Frames(int count, float seconds = 0.125f)
    {
        for (int i = 0; i < count; ++i) {
            Step(seconds);
            GameCode::JuiceTick(GameCode::Game->FrameDt, GameCode::Game->FrameDtUnscaled);
        }
    }
    // Every effect gets a target of its own, because a second one of the same kind on one target
    // could be refused.
    Ref<CountingJuice> Add(const char* name = "Other")
    {
        const Ref<CountingJuice> juice = New<CountingJuice>();
        juice->Target = &SceneObject::Create(name)->GetTransform();
        GameCode::JuiceAddAndBegin(juice);
        return juice;
    }
    // Includes effects that have finished but that no walk has removed yet.
    static int Running() { return GameCode::Game->JuiceList.Count(); }

    // The order of these fields matters: Body is created below Parent, and T and R are taken from
    // Body.
    const Ref<SceneObject> Parent;
    const Ref<SceneObject> Body;
    const Ref<Transform> T;
    const Ref<SpriteRenderer> R;
};

}

TEST_F(JuiceTest, ATargetHasOneOfAKind)
{
    using namespace GameCode;
    const Ref<MoveJuice> move = JuiceMoveItLocal(T, ToOffsetX(8), 0.25f);
    ASSERT_TRUE(move);
    EXPECT_FALSE(JuiceBezierIt(T, ToZero(), {}, 1)) << "a move, too";
    EXPECT_TRUE(JuicePopIt(T));
    EXPECT_TRUE(JuiceMoveItLocal(&Parent->GetTransform(), ToZero(), 1)) << "another target";
    EXPECT_FALSE(JuicePopIt(Ref<Transform>()));

    // Two frames of 0.125 seconds use up the 0.25 of the move. It is finished then but still holds
    // its place, and only the third frame frees the target for another move.
    Frames(2);
    ASSERT_TRUE(move->IsFinished());
    EXPECT_FALSE(JuiceMoveItLocal(T, ToZero(), 1)) << "it is listed until the next walk";
    Frames(1);
    EXPECT_TRUE(JuiceMoveItLocal(T, ToZero(), 1));
}

TEST_F(JuiceTest, LeavesItsEndValueInPlaceBeforeItCallsBack)
{
    using namespace GameCode;
    const auto alpha = [this] { return R->GetColor().a; };
    const auto x = [this] { return T->LocalPosition().x; };
    const auto scale = [this] { return T->LocalScale().y; };
    const auto green = [this] { return R->GetColor().g; };
    // The -1 of the fade stands for the alpha that the renderer has. That is 1 here, which is why
    // half the way is 0.5.
    struct {
        const char* Name;
        std::function<Ref<BaseJuice>()> Start;
        std::function<float()> Value;
        float AtHalf, AtEnd;
        int Frames; // until it has ended
    } const cases[] = {
        {"fade", [&] { return JuiceFadeIt(R, -1, 0, 0.5f); }, alpha, 0.5f, 0, 4},
        {"scale", [&] { return JuiceScaleIt(T, 3, 5, 0.5f); }, scale, 4, 5, 4},
        {"move", [&] { return JuiceMoveItWorld(T, ToPositionX(8), 0.5f); }, x, 4, 8, 4},
        {"bend",
            [&] {
                return JuiceBezierIt(T, ToPositionX(8), {4, 9}, 1);
            },
            x, 5, 8, 4},
        {"pop", [&] { return JuicePopIt(T, 1, 0.5f); }, scale, 2, 1, 4},
        {"flash", [&] { return JuiceColorIt(R, {}, Colors::Red, 0.25f, {.PingPong = true}); }, green, 1, 1, 6},
        {"shake",
            [&] {
                return JuiceShakeIt(T, {0, 0}, 0.5f);
            },
            x, 0, 0, 4},
    };
    // The cases share one target, so its place, scale and colour are set back before each.
    for (const auto& it : cases) {
        SCOPED_TRACE(it.Name);
        T->SetLocalPosition(Vec3());
        T->SetLocalScale({1, 1, 1});
        R->SetColor(Color::White());
        // None of the end values in the table is -1, so this shows that the callback has not run.
        float seen = -1;
        const Ref<BaseJuice> juice = it.Start();
        juice->OnFinishedCallback = [&](const Ref<BaseJuice>&) { seen = it.Value(); };
        // A tick shows the time before it and then adds its own. With 0.5 seconds, three frames
        // show 0, 0.25 and 0.5 of the way, and the fourth fills the time and sets the end value.
        // The flash has no usable middle in the table and is skipped.
        Frames(3);
        if (std::string_view(it.Name) != "flash")
            EXPECT_NEAR(it.Value(), it.AtHalf, 0.01f);
        Frames(it.Frames - 4);
        EXPECT_EQ(seen, -1);
        Frames(1);
        // The callback must already see the end value, as it may start the next effect from there.
        EXPECT_EQ(seen, it.AtEnd);
        EXPECT_EQ(it.Value(), it.AtEnd);
        Frames(1);
        EXPECT_EQ(Running(), 0);
    }
}

TEST_F(JuiceTest, EndsWithItsTarget)
{
    GameCode::JuiceFadeIt(R, 1, 0.25f, 10);
    const Ref<HoverJuice> hover = GameCode::JuiceHoverIt(T, 5, 1);
    Frames(3);
    EXPECT_NE(T->LocalPosition().y, 0);
    // Only the parent is switched off, so the effects must notice that their target is inactive
    // through it. Long before their time is up, the fade jumps to its end value and the hover
    // returns to rest.
    Parent->SetActive(false);
    Frames(1);
    EXPECT_EQ(R->GetColor().a, 0.25f);
    EXPECT_EQ(T->LocalPosition().y, 0);
    EXPECT_TRUE(hover->IsFinished());

    Parent->SetActive(true);
    Frames(1);
    // The effect would destroy its target in the end, but the target goes first. The walk has to
    // drop the effect without reaching for the lost object.
    GameCode::JuiceMoveItLocal(T, GameCode::ToZero(), 10, eTime::Game, {}, eCallback::DestroyTarget);
    Scene::DestroyNow(Body.Get());
    Frames(2);
    EXPECT_EQ(Running(), 0);
}

TEST_F(JuiceTest, StandsStillWithTheGameUnlessItRunsOnRealTime)
{
    Clock::SetTimeScale(0);
    GameCode::JuiceFadeIt(R, 1, 0, 0.5f);
    GameCode::JuiceScaleIt(T, 1, 2, 0.5f, eTime::Real);
    const Ref<PopJuice> none = GameCode::JuicePopIt(T, 1, 0);
    // Four frames of 0.125 seconds make up the 0.5 of both effects. With the time scale at 0 only
    // the one on real time gets anywhere.
    Frames(4);
    EXPECT_EQ(R->GetColor().a, 1);
    EXPECT_EQ(T->LocalScale().x, 2);
    EXPECT_TRUE(!none || none->IsFinished()) << "without duration it needs no time";
}

// A tick may start and remove other effects. Each of the remaining ones still has one tick a frame, and new ones begin in the
// next frame.
TEST_F(JuiceTest, TheWalkBearsChangesOfTheList)
{
    // first is killed during the tick of third and has had no tick by then, although it was added
    // earlier: the walk reaches newer effects before older ones.
    const Ref<CountingJuice> first = Add(), second = Add(), third = Add(), last = Add();
    Ref<CountingJuice> added;
    third->OnTick = [&] {
        GameCode::JuiceKillIt(first);
        GameCode::JuiceClearRecord(last->Target);
        added = Add();
        // Has to come last, as it destroys the very function that is running, together with its
        // captures.
        third->OnTick = nullptr;
    };
    Frames(1);
    EXPECT_EQ(first->Ticks, 0);
    EXPECT_EQ(second->Ticks, 1);
    EXPECT_EQ(third->Ticks, 1);
    EXPECT_EQ(added->Ticks, 0);
    EXPECT_EQ(Running(), 3);

    // Of second, third and added, the one that throws is removed, and the other two go on.
    second->OnTick = [] { throw GameError("on purpose"); };
    Frames(2);
    EXPECT_EQ(added->Ticks, 2) << "one that fails takes none with it";
    EXPECT_EQ(Running(), 2) << "and is not asked again";
}

TEST_F(JuiceTest, ForcedOnesWaitForTheirTurn)
{
    GameCode::JuiceShakeIt(T, {1, 1}, 0.25f);
    Ref<BaseJuice> forced;
    int calls = 0;
    // The function is asked again and again until it returns an effect. It gets nothing while the
    // first shake is listed, and after its success on the fourth call the last three frames must
    // not ask again.
    GameCode::JuiceByForce([&]() -> Ref<BaseJuice> {
        ++calls;
        return forced = GameCode::JuiceShakeIt(T, {9, 9}, 5);
    });
    Frames(2);
    EXPECT_FALSE(forced);
    Frames(2);
    EXPECT_TRUE(forced);
    Frames(3);
    EXPECT_EQ(calls, 4);
}

TEST_F(JuiceTest, FinishingAllIncludesWhatTheEndsStart)
{
    // Each end starts the next effect as long as left is above 0, so 3 makes four effects in all.
    // They are finished at once but listed until the next walk.
    const auto chain = [this](auto& self, int left) -> void {
        const Ref<CountingJuice> juice = Add();
        juice->OnFinishedCallback = [&self, left](const Ref<BaseJuice>&) {
            if (left > 0)
                self(self, left - 1);
        };
    };
    chain(chain, 3);
    GameCode::JuiceFinishAll();
    EXPECT_EQ(Running(), 4);
    Frames(1);
    EXPECT_EQ(Running(), 0);

    chain(chain, std::numeric_limits<int>::max());
    GameCode::JuiceFinishAll(); // returns, although each end starts another effect
    // The callbacks refer to chain, a local of this test, so the effects left over must go before
    // it does.
    GameCode::Game->JuiceList.clear();
}

TEST_F(JuiceTest, TheFlashOfAHitBegunAgainRunsOnlyBack)
{
    const Ref<ColorJuice> flash = New<ColorJuice>();
    flash->Target = R;
    flash->StartColor = Color::White();
    flash->TargetColor = Colors::Red;
    flash->Duration = flash->Duration2 = 0.25f;
    flash->PingPong = flash->IsKept = true;
    GameCode::JuiceAddAndBegin(flash);
    Frames(1);
    EXPECT_EQ(R->GetColor().g, 1);
    Frames(8);
    ASSERT_TRUE(flash->IsFinished());
    // The same object is begun again after its end. The first run started at white; this one
    // starts at red at once and only runs back.
    GameCode::JuiceAddAndBegin(flash);
    Frames(1);
    EXPECT_EQ(R->GetColor().g, Colors::Red.g);
    // Beginning it while it runs adds no second entry. It starts over from red, and four frames
    // later the colour is white again.
    GameCode::JuiceAddAndBegin(flash);
    EXPECT_EQ(Running(), 1);
    Frames(1);
    EXPECT_EQ(R->GetColor().g, Colors::Red.g);
    Frames(3);
    EXPECT_EQ(R->GetColor(), Color::White());
}

TEST_F(JuiceTest, ABarStaysWhileItIsHitAgain)
{
    const Ref<CanvasGroup> group = Body->Add<CanvasGroup>();
    const Ref<NumericModifierJuice> bar = NumericModifierJuice::CanvasAlpha(group, 0.25f, 0.25f, 0.5f);
    // Begins the same effect again and tells the alpha some frames later. The calls below are one
    // continued history, so changing the frames of one shifts the phase in which the next hit
    // falls.
    const auto hit = [&](int frames) {
        GameCode::JuiceAddAndBegin(bar);
        Frames(frames);
        return group->Alpha;
    };
    EXPECT_EQ(hit(1), 0);
    EXPECT_EQ(hit(1), 1) << "while it rises: it is there at once";
    EXPECT_EQ(hit(3), 1) << "while it stays: for no longer";
    EXPECT_EQ(hit(2), 1);
    EXPECT_EQ(hit(1), 0) << "while it falls: from the beginning";
}

TEST_F(JuiceTest, ACoinBouncesRestsAndFliesToItsTarget)
{
    const Ref<BounceJuice> coin = New<BounceJuice>();
    const Ref<SceneObject> icon = SceneObject::Create("Icon");
    icon->GetTransform().SetPosition(Vec2{100, 80});
    coin->Target = T;
    coin->Renderer = R;
    coin->Flight = {.EnergyLoss = 0.4f, .Velocity = {10, 100}, .Gravity = -600};
    coin->IsBouncingInUI = true;
    coin->FlyUITarget = &icon->GetTransform();
    // Both ends of each range are equal, which takes chance out of the times: a rest of 0.25
    // seconds is two frames and a flight of 0.5 is four.
    coin->FlyDurationRange = {0.5f, 0.5f};
    coin->WaitTimeRange = {0.25f, 0.25f};
    R->SetShift({9, 4});
    int bounces = 0;
    coin->OnBounceCallback = [&] { ++bounces; };
    GameCode::JuiceAddAndBegin(coin);
    // State is 1 as long as the coin bounces and 3 once it flies. The bounces are played in frames
    // of the game's own length, as their count depends on the steps.
    while (coin->State == 1)
        Frames(1, Clock::FrameSeconds);
    EXPECT_EQ(bounces, 15);
    EXPECT_EQ(T->Position().y, 0);
    Frames(2);
    ASSERT_EQ(coin->State, 3);
    // The icon moves after the flight has begun. An x above 100 proves that the coin did not keep
    // to the place that the icon had at the start.
    icon->GetTransform().SetPosition(Vec2{200, 80});
    Frames(4);
    EXPECT_TRUE(coin->IsFinished());
    EXPECT_GT(T->Position().x, 100) << "it follows an icon that moves";
    EXPECT_EQ(R->Shift(), Vec2{}) << "it would be seen beside the icon";
}

TEST_F(JuiceTest, APoolLendsEachCoinOnceAndWithoutOldWishes)
{
    const Ref<BounceJuicePool> pool = GameCode::Game->CoinBouncePool = New<BounceJuicePool>();
    pool->Prefab = Body;
    const Ref<BounceJuice> coin = pool->GetItem();
    int calls = 0;
    coin->OnFinished = eCallback::PoolBounce;
    coin->OnFinishedCallback = [&](const Ref<BaseJuice>&) { ++calls; };
    coin->TargetR()->SetShift({9, 4});
    GameCode::JuiceAddAndBegin(coin);
    coin->Finished();
    EXPECT_EQ(calls, 1);
    // PoolBounce is also the coin's own OnFinished, so the coin may come back twice. The two items
    // taken next must still be different ones.
    GameCode::Execute(eCallback::PoolBounce, coin);

    const Ref<BounceJuice> again = pool->GetItem(), other = pool->GetItem();
    EXPECT_EQ(again, coin);
    EXPECT_EQ(again->TargetR()->Shift(), Vec2{});
    EXPECT_NE(other, coin);
    // The callback of the first loan must be gone, so the count stays at 1.
    again->Finished();
    EXPECT_EQ(calls, 1);
}

TEST_F(JuiceTest, ATrailHasSoManyPicturesAndNoneInTheEnd)
{
    GameCode::Datas = New<GameData>();
    GameCode::Datas->Dashes.assign(size_t(eDashType::Count), New<DashDef>());
    GameCode::Datas->Dashes[0]->ColorValues = {Colors::Red};
    R->SetFlip(true, false);
    // The hat hangs below the body and has a picture of its own, so each clone must copy it as
    // well, at the right place.
    const Ref<SpriteRenderer> hat = SceneObject::Create("Hat", T.Get())->Add<SpriteRenderer>();
    hat->GetTransform().SetLocalPosition(Vec2{0, 40});

    const Ref<DashJuice> trail = GameCode::JuiceDashIt(R, eDashType(0), 1);
    const size_t before = Scene::Roots().size();
    // Six frames put the body at x 0, 20 and so on up to 100, but only four pictures remain. The
    // newest is at 100; the oldest is the faintest and is drawn behind the others.
    for (int i = 0; i < 6; ++i) {
        T->SetPosition(Vec2{20.f * float(i), 0});
        Frames(1, 0.05f);
    }
    EXPECT_EQ(Scene::Roots().size(), before + 4);
    const DashInst& newest = trail->Clones.back();
    EXPECT_EQ(newest.T->Position().x, 100);
    EXPECT_EQ(newest.AllR[1]->GetTransform().Position(), hat->GetTransform().Position());
    EXPECT_TRUE(newest.AllR[0]->FlipX());
    EXPECT_EQ(newest.AllR[0]->GetColor().a, 1);
    EXPECT_GT(newest.AllR[0]->GetColor().r, newest.AllR[0]->GetColor().g);
    EXPECT_LT(newest.AllR[0]->SortingOrder(), R->SortingOrder());
    EXPECT_LT(trail->Clones.front().AllR[0]->GetColor().a, 0.4f);
    EXPECT_LT(trail->Clones.front().AllR[0]->SortingOrder(), newest.AllR[0]->SortingOrder());

    // Only 3 units from the last picture, so the new one is there but clear.
    T->SetPosition(Vec2{103, 0});
    Frames(1, 0.05f);
    EXPECT_EQ(trail->Clones.back().AllR[0]->GetColor().a, 0) << "it would smear the one before";

    Frames(5, 0.02f);
    EXPECT_TRUE(std::ranges::any_of(trail->Clones, [](const DashInst& clone) {
        return clone.T->Position().x == 100 && clone.R->GetColor().a > 0;
    })) << "pictures that nobody sees must not use up those that are seen";

    // Another second passes, more than the whole duration of the trail, so its pictures must have
    // left the scene.
    Frames(20, 0.05f);
    Step();
    EXPECT_EQ(Scene::Roots().size(), before);
}

TEST_F(JuiceTest, LoopsPassFramesAlsoWhenTheirEffectsAreRefused)
{
    R->Owner().SetActive(false);
    const Ref<UIZintImage> image = SceneObject::CreateRect("Image")->Add<UIZintImage>();
    image->SetAlpha(0.75f);
    // This long fade occupies the image, so the fades that the loop wants to start are refused.
    // The loop must still let a frame pass on each round, or it would never return.
    GameCode::JuiceFadeIt(image, 0.75f, 0.5f, 100);
    const RoutineHandle loop = GameCode::Run(GameCode::AlphaTweenItWhileActive(image, 1, 0, 0.5f));
    Frames(5);
    EXPECT_TRUE(Routines::IsRunning(loop));
    GameCode::JuiceClearRecord(image);
    Frames(3);
    // Switching the image off ends the loop, which leaves the alpha at the 0.75 it had when the
    // loop began.
    image->Owner().SetActive(false);
    Frames(3);
    EXPECT_FALSE(Routines::IsRunning(loop));
    EXPECT_EQ(image->alpha(), 0.75f);
}

TEST_F(JuiceTest, NobodyWaitsForAnEffectThatWasTakenAway)
{
    const RoutineHandle wait = GameCode::Run(GameCode::Wait(GameCode::JuiceFadeIt(R, 1, 0, 10), 0.5f));
    Frames(2);
    EXPECT_TRUE(Routines::IsRunning(wait));
    // The fade had almost 10 seconds to go, and the wait would add 0.5 after it. Once the effect
    // is taken away, one frame of 0.125 is enough to end the wait.
    GameCode::JuiceClearRecord(R);
    Frames(1);
    EXPECT_FALSE(Routines::IsRunning(wait));
}
