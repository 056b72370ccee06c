#include "Scene/Collider.h"
#include "Scripts/Frame/TestSession.h"
#include "Util/GameObjectPool.h"
#include "Util/ZintBoundsExtensions.h"
#include "Util/ZintColorExtensions.h"
#include "Util/ZintNumberExtensions.h"
#include "Util/ZintTransformExtensions.h"
#include "Util/ZintUtils.Scene.h"
#include "Util/ZintVectorExtensions.h"

struct SceneToolsTest : TestSession {
    static Ref<SceneObject> Make(const std::string& name, const Ref<SceneObject>& parent = nullptr)
    {
        return SceneObject::Create(name, parent ? &parent->GetTransform() : nullptr);
    }
    static std::string NameOf(const Ref<SceneObject>& object) { return object ? object->Name : "nothing"; }
};

TEST_F(SceneToolsTest, ShowingLooksAtTheObjectsOwnSwitch)
{
    const Ref<SceneObject> parent = Make("parent"), child = Make("child", parent);
    Hide(parent);
    EXPECT_TRUE(HideIfShown(child));
    EXPECT_FALSE(HideIfShown(child));
    EXPECT_TRUE(ShowIfHidden(&child->GetTransform()));
    EXPECT_FALSE(IsActiveInHierarchy(child));
    const Ref<Transform> transform = &child->GetTransform();
    Scene::DestroyNow(child.Get());
    EXPECT_FALSE(IsActive(transform));
    Toggle(transform);
    EXPECT_THROW(Show(transform), GameError);
}

TEST_F(SceneToolsTest, FindsChildrenDepthFirst)
{
    const Ref<SceneObject> root = Make("root"), a = Make("a", root), deep = Make("X", a), second = Make("X", root);
    Hide(a);
    EXPECT_EQ(GetChild(root, "X"), second);
    EXPECT_EQ(GetChild(root, "X", true), deep);
    EXPECT_EQ(GetParent(deep, "root"), root);
    EXPECT_EQ(GetLongName(deep), "root.a.X");
    EXPECT_EQ(GetNestLevel(deep, root), 1);
    EXPECT_EQ(FindChildRecursive(root, "ROOT", true), &root->GetTransform());

    List<Ref<Transform>> found;
    GrepFind(root, "x", found);
    EXPECT_EQ(found.Count(), 2);
}

TEST_F(SceneToolsTest, PathsLeadDownAndUp)
{
    const Ref<SceneObject> start = Make("start");
    Make("A", start);
    EXPECT_EQ(GetChildAtPath(start, "A/B", false), nullptr);
    EXPECT_EQ(GetChildAtPath(start, "A/", false), nullptr); // a step with an empty name
    try {
        GetChildAtPath(start, "A/B");
        ADD_FAILURE();
    } catch (const GameError& error) {
        EXPECT_STREQ(error.what(), "child wasn't found at path `A/B`");
    }
    const Ref<SceneObject> b = GetOrAddChildAtPath(start, "A/B");
    EXPECT_EQ(GetLongName(b), "start.A.B");
    EXPECT_EQ(GetChildAtPath(start, "A/B"), b);
    EXPECT_EQ(NameOf(GetOrAddParentAtPath(start, "P/Q")), "Q");
    EXPECT_EQ(GetLongName(start), "Q.P.start");
}

TEST_F(SceneToolsTest, DestroyedChildrenCountUntilTheFrameEnds)
{
    const Ref<SceneObject> parent = Make("parent"), one = Make("one", parent), hidden = Make("hidden", parent),
                           below = Make("below", hidden);
    Hide(hidden);
    ClearChildren(parent);
    EXPECT_EQ(parent->GetTransform().ChildCount(), 1); // "one" has left at once; inactive children and those below them stay
    DestroyAllChildren(parent);
    EXPECT_EQ(parent->GetTransform().ChildCount(), 1);
    Step();
    EXPECT_EQ(parent->GetTransform().ChildCount(), 0);
    EXPECT_FALSE(one || below);
}

TEST_F(SceneToolsTest, SetsSingleCoordinates)
{
    const Ref<SceneObject> parent = Make("parent"), child = Make("child", parent);
    const Ref<Transform> t = &child->GetTransform();
    SetXY(parent, 10, 20);
    SetLocalXY(t, 1, 2);
    SetX(t, 5);
    IncLocalY(t, 3);
    EXPECT_EQ(t->LocalPosition(), Vec3(-5, 5));
    EXPECT_EQ(GetPosition(t, Space::World), Vec3(5, 25));
    SetScaleXY(t, 2, 2);
    SetFacing(t, -1);
    EXPECT_EQ(t->LocalScale(), Vec3(-1, 2, 1));
    LookAtOnY(t, t->Position() + Vec3(1, 0));
    EXPECT_NEAR(t->EulerZ(), -90, 1e-3);
    LookAtOnY(t, t->Position());
    EXPECT_NEAR(t->EulerZ(), -90, 1e-3);
    InvertFacing(parent);
    LookAtOnY(t, t->Position() + Vec3(1, 0));
    EXPECT_NEAR(t->TransformPoint({0, 1}).x - t->Position().x, 2, 1e-3); // also below a mirrored parent
}

TEST_F(SceneToolsTest, OneChildAtATime)
{
    const Ref<SceneObject> parent = Make("parent");
    for (const char* name : {"0", "1", "2"})
        Make(name, parent);
    const auto shown = [&] {
        std::string names;
        for (const Ref<Transform>& child : GetChildren(parent))
            names += IsActive(child) ? child->Name() : "-";
        return names;
    };
    EXPECT_EQ(SetActiveChild(parent, 1)->Name() + shown(), "1-1-");
    EXPECT_EQ(SetActiveChild(parent, 7), nullptr);
    EXPECT_EQ(shown(), "---");
    SetActiveChildren(parent, 2);
    EXPECT_EQ(shown(), "01-");
}

TEST_F(SceneToolsTest, APointOfTheBoxLandsOnTheTransform)
{
    const Ref<SceneObject> actor = Make("actor"), body = Make("body", actor), shadow = Make("shadow", actor);
    actor->Add<BoxCollider>();
    SetXY(actor, 100, 0);
    PivotToChild(actor, {{100, 10}, {5, 20}}, {0, -1}, {&shadow->GetTransform()});
    EXPECT_EQ(body->GetTransform().LocalPosition(), Vec3(0, 10));
    EXPECT_EQ(shadow->GetTransform().LocalPosition(), Vec3());
    EXPECT_EQ(actor->Find<BoxCollider>()->Offset, (Vec2{0, 10}));
}

TEST_F(SceneToolsTest, MovesEndExactlyAndSurviveTheirTransform)
{
    int finished = 0;
    const Ref<SceneObject> moved = Make("moved"), lost = Make("lost");
    GameEngine::Run(Move(&moved->GetTransform(), {0, 0}, {6, 0}, 0.1f, {}, true, 0, [&] { ++finished; }));
    GameEngine::Run(Move(&lost->GetTransform(), {0, 0}, {6, 0}, 9, {}, true, 0, [&] { ++finished; }));
    GameEngine::Run(Scale(&lost->GetTransform(), {1, 1, 1}, {2, 2, 2}, 0));
    EXPECT_NEAR(moved->GetTransform().LocalPosition().x, 1, 1e-4);
    EXPECT_EQ(lost->GetTransform().LocalScale(), Vec3(2, 2, 2));
    Scene::Destroy(lost.Get());
    Pass(0.2f);
    EXPECT_EQ(moved->GetTransform().LocalPosition(), Vec3(6, 0));
    EXPECT_FALSE(IsActive(moved));
    EXPECT_EQ(finished, 2);
}

TEST_F(SceneToolsTest, PoolsLendWhatIsFreeAndAlive)
{
    const Ref<GameObjectPool> pool = New<GameObjectPool>();
    pool->Prefab = SceneObject::CreateTemplate("text", false);
    pool->Fill(3);
    const Ref<SceneObject> first = pool->FreeList[0], second = pool->FreeList[1], third = pool->FreeList[2];
    EXPECT_FALSE(IsActive(first));
    Show(first); // as other code might do
    EXPECT_EQ(pool->GetItem(), second);
    EXPECT_TRUE(IsActive(second));
    Scene::DestroyNow(third.Get());
    EXPECT_EQ(pool->GetItem(), first);
    EXPECT_TRUE(pool->GetItem()); // a new one
    EXPECT_EQ(pool->ActiveList.Count(), 3);
    pool->RestoreItem(nullptr);
    pool->RestoreItem(first);
    pool->RestoreItem(second);
    EXPECT_EQ(pool->GetItem(), first);
    Scene::DestroyNow(pool->Prefab.Get());
}

TEST_F(SceneToolsTest, PrimitivesHaveABoxAndACollider)
{
    const Ref<Transform> group = ZintUtils::NewTransform("Group");
    const Ref<Transform> disc = ZintUtils::NewTransform("Disc", PrimitiveType::Disc, group);
    ZintUtils::NewTransform("Quad", PrimitiveType::Quad, group)->SetLocalPosition(Vec3(4, 0));
    EXPECT_EQ(GetCombinedMeshRendererBounds(group).Size().XY(), (Vec2{5, 1}));
    EXPECT_TRUE(GetCollider(disc)->Holds({0.3f, 0.3f}));
    EXPECT_FALSE(GetCollider(disc)->Holds({0.4f, 0.4f}));
    EXPECT_EQ(ZintUtils::CreateQuad(2, 1)->Normals[3], Vec3(0, 0, -1));
}

TEST_F(SceneToolsTest, Curves)
{
    using namespace ZintUtils;
    EXPECT_EQ(BezierSample({0, 0}, {10, 0}, {{5, 8}}, 1.7f), Vec3(10, 0));
    EXPECT_EQ(BezierPoints({0, 0}, {10, 0}, {}, 20).Count(), 2);
    EXPECT_EQ(BezierPoints({0, 0}, {10, 0}, {{5, 8}}, 3), (List<Vec3>{{0, 0}, {5, 4}, {10, 0}}));
    EXPECT_EQ(BezierQuadratic({0, 0}, {10, 0}, {5, 8}, 0.5f), Vec3(5, 4));
    EXPECT_FALSE(IsWithinRadiusXY({0, 0}, {1, 0}, 1));
    EXPECT_TRUE(IsWithinRadiusXY({0, 0}, {0.9f, 0.9f}, 1));

    std::vector<float> shown;
    GameEngine::Run(IncrementNumber(
        100, 40, [&](float value) { shown.push_back(value); }, 0.05f));
    Pass(0.1f);
    EXPECT_GT(shown[0], shown[1]);
    EXPECT_EQ(shown.back(), 40);
}

TEST(VectorTest, AnglesAndDirections)
{
    const auto isNear = [](Vec2 a, Vec2 b) { return Distance(a, b) < 1e-5f; };
    EXPECT_TRUE(isNear(Rotate({1, 0}, 90), {0, 1}));
    EXPECT_TRUE(isNear(RotatePointAroundPivot({2, 1}, {1, 1}, 90), {1, 2}));
    EXPECT_TRUE(isNear(MidPointRandOffset({0, 0}, {10, 0}, 0.2f, 90), {5, 2}));
    EXPECT_TRUE(isNear(MidPointRandOffset({3, 3}, {3, 3}, 0.2f, 90), {3, 3}));
    for (const auto& [direction, angle] : {std::pair(Vec2{0, -1}, 270.f), {{-1, 0}, 180.f}, {{0, 0}, 0.f}})
        EXPECT_NEAR(DirectionToAngle(direction), angle, 1e-4);
    EXPECT_TRUE(IsInFieldOfViewVec2({1, 1}, {1, 1}, {1, 0}, 10));
    EXPECT_FALSE(IsInFieldOfViewVec2({0, 0}, {0, 1}, {1, 0}, 180));
    for (const auto& [angle, wrapped] : {std::pair(-30.f, 330.f), {720.f, 0.f}, {359.5f, 359.5f}, {-INFINITY, 0.f},
             {-1e30f, std::fmod(-1e30f, 360.f) + 360}, {-1e-9f, 0.f}})
        EXPECT_EQ(WrapAngle(angle), wrapped) << angle;
}

TEST(VectorTest, WhichCoordinatesChange)
{
    EXPECT_EQ(Mul(Vec3(2, 3, 4), Vec3(5, 6, 7)), Vec3(10, 18, 0));
    EXPECT_EQ(Add(Vec3(1, 1, 1), 2), Vec3(3, 3, 1));
    EXPECT_EQ(Subtract(Vec3(1, 1, 1), 2), Vec3(-1, -1, -1));
    EXPECT_EQ(Round(Vec3(0.5f, 1.5f, -2.5f)), Vec3(0, 2, -2));
    EXPECT_TRUE(InRadius(Vec2{1.0005f, 0}, Vec2{0, 0}, 1));
    EXPECT_FALSE(InRadius(Vec3(1.0005f, 0), Vec3(0, 0), 1));
    EXPECT_FALSE(ApproxEqual(Vec3(), Vec3()));
    EXPECT_TRUE(ApproxEqual(Vec3(1, 0, 0), Vec3(1, 0, 0)));
    EXPECT_FALSE(ApproxEqual(Vec3(1, 0, 0), Vec3(1, 0.01f, 0)));
    const Vec3 random = RandXY({5, 5, 5}, 1, 2, 0, 0);
    EXPECT_TRUE(random.x >= 4 && random.x <= 7 && random.y == 5);
}

TEST(VectorTest, NumbersWrapAndSnap)
{
    for (const auto& [value, wrapped] : {std::pair(-1, 3), {4, 0}, {7, 3}, {-7, 1}, {2, 2}})
        EXPECT_EQ(WrapInt(value, 0, 3), wrapped) << value;
    EXPECT_EQ(ClampAngle(44, 90), 0);
    EXPECT_EQ(ClampAngle(46, 90), 90);
    for (const auto& [value, rounded] : {std::pair(2.5f, 2.f), {3.5f, 3.f}, {3.6f, 4.f}, {-2.5f, -2.f}})
        EXPECT_EQ(RoundToInterval(value, 1), rounded) << value;
    EXPECT_EQ(RoundToNearestPixel(0.046875f, 32), 0.0625f);
    EXPECT_EQ(LinearToDBVolume(0), -80);
    EXPECT_NEAR(DBToLinearVolume(-80), 0.0001, 1e-8);
    EXPECT_EQ(ToInt64(1e20f), std::numeric_limits<int64_t>::max());
    EXPECT_EQ(ToInt64(-1e20f), std::numeric_limits<int64_t>::min());

    EXPECT_EQ(ToUnixTime(UnixTimeSecondsToDateTime(-12345)), -12345);
    EXPECT_EQ(ToUnixTime({DateTime::UnixEpoch - 15'000'000}), -1);
    // A date that is too late must not end up in the past.
    EXPECT_EQ(ToUnixTime(DateTime::From(2050, 1, 1)), std::numeric_limits<int>::max());
}

TEST(VectorTest, ColoursInHexadecimal)
{
    EXPECT_EQ(RGBHex({1, 0.5f, 0, 1}), "FF8000");
    EXPECT_EQ(RGBAHex({}), "00000000");
    EXPECT_EQ(RHex({1.2f, 0, 0, 0}), "132");
    EXPECT_EQ(RHex({-0.01f, 0, 0, 0}), "FFFFFFFD");
    EXPECT_EQ(SetRGB(Color{0, 0, 0, 0.25f}, Color::White()), (Color{1, 1, 1, 0.25f}));
}

TEST(VectorTest, BoxesAndRectangles)
{
    const Bounds box{{10, 20, 3}, {2, 4, 9}};
    EXPECT_EQ(TopLeft(box), Vec3(8, 24, 3));
    EXPECT_EQ(BottomCenter(box), Vec3(10, 16, 3));
    EXPECT_EQ(ClampedPositionInBounds(box, {0, 30}), (Vec2{8, 24}));
    EXPECT_EQ(LetterboxFor(4, 3), (Rect{0, 0.125f, 1, 0.75f}));
    EXPECT_NEAR(LetterboxFor(2, 1).x, 0.0556, 1e-4);
    EXPECT_TRUE(IsInLayerMask(-1, 0));
    EXPECT_FALSE(IsInLayerMask(-1, 31));

    const Ref<SceneObject> object = SceneObject::CreateRect("rect");
    const Ref<RectTransform> rect = Ref<RectTransform>(static_cast<RectTransform*>(&object->GetTransform()));
    SetSize(rect, int2d{100, 20});
    SetInsetFromParentEdge(rect, RectEdge::Right, 10);
    EXPECT_EQ(rect->AnchorMin(), (Vec2{1, 0.5f}));
    EXPECT_EQ(rect->AnchoredPosition(), (Vec2{-60, 0}));
    EXPECT_EQ(GetWidth(rect), 100);
    Scene::Clear();
}
