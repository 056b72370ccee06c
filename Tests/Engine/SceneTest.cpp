/*
 * Checks how scene objects live, are copied, switched, nested and found again by number. The tests
 * hold them through Ref, which turns empty once its object is gone, so lifetimes can be watched
 * from outside. Destroy takes effect at EndFrame and DestroyNow at once. Transforms are tested by
 * setting local values and comparing the world values that follow from the parents.
 */
#include "Scene/Scene.h"
#include "Scene/RectTransform.h"
#include "UI/Controls.h"

namespace {

struct SceneTest : testing::Test {
    ~SceneTest() { Scene::Clear(); }
};

// Records its life in a text: + for enabled, - for disabled, x for destroyed, each with the
// object's name. The text is static so that it can be read after the component is gone, and a test
// has to empty it first.
class Witness : public Component {
public:
    static inline std::string Seen;

private:
    void OnEnable() override { Seen += "+" + Name(); }
    void OnDisable() override { Seen += "-" + Name(); }
    void OnDestroy() override { Seen += "x" + Name(); }
};

}

TEST_F(SceneTest, DestroyedThingsAnswerUntilTheFrameEndsAndAreNothingAfterwards)
{
    Ref<SceneObject> parent = SceneObject::Create("parent");
    Ref<SceneObject> child = SceneObject::Create("child", &parent->GetTransform());
    Ref<Transform> place = &child->GetTransform();
    Scene::Destroy(&parent->GetTransform()); // destroys the transform's object
    // Destroying an object twice within a frame is allowed, and until EndFrame it still answers,
    // child included.
    Scene::Destroy(parent.Get());
    EXPECT_TRUE(child);
    EXPECT_EQ(parent->GetTransform().ChildCount(), 1);
    Scene::EndFrame();
    EXPECT_FALSE(child);
    EXPECT_TRUE(place == nullptr);
    EXPECT_EQ(place, Ref<Transform>());
    // A reference that has lost its object throws when it is used, so a late call can be caught as
    // an error.
    EXPECT_THROW(place->Position(), GameError);
}

TEST_F(SceneTest, ACopyIsAThingOfItsOwnWithReferencesToItsOwnParts)
{
    Ref<SceneObject> source = SceneObject::CreateRect("source");
    Ref<SceneObject> part = SceneObject::CreateRect("part", &source->GetTransform());
    static_cast<RectTransform&>(source->GetTransform()).SetSizeDelta({7, 9});
    Ref<ScrollView> view = source->Add<ScrollView>();
    view->Content = static_cast<RectTransform*>(&part->GetTransform());

    Ref<ScrollView> copy = Scene::Copy(*view);
    EXPECT_NE(copy, view);
    EXPECT_EQ(FindObject<ScrollView>(copy.Id()), copy);
    // A reference into the copied tree is led over to the matching part of the copy. Otherwise the
    // new view would scroll the content of its source.
    EXPECT_EQ(copy->Content.Get(), &copy->GetTransform().Child(0));
    EXPECT_EQ(static_cast<RectTransform&>(copy->GetTransform()).Size(), Vec2(7, 9));
}

TEST_F(SceneTest, SwitchingAParentSwitchesComponentsBelowAtOnce)
{
    Witness::Seen.clear();
    Ref<SceneObject> parent = SceneObject::Create("p");
    Ref<SceneObject> child = SceneObject::Create("c", &parent->GetTransform());
    child->Add<Witness>();
    parent->SetActive(false);
    child->SetActive(false);
    parent->SetActive(true);
    child->SetActive(true);
    Scene::DestroyNow(parent.Get());
    // Adding gives +c and switching the parent off -c. Switching the child off as well changes
    // nothing, nor does the parent's return, as the child itself is still off. Its own return
    // gives +c, and destruction first disables (-c), then destroys (xc).
    EXPECT_EQ(Witness::Seen, "+c-c+c-cxc");
}

TEST_F(SceneTest, WorldPlaceFollowsTheParentsAndSurvivesReparenting)
{
    Ref<SceneObject> a = SceneObject::Create("a");
    Ref<SceneObject> b = SceneObject::Create("b", &a->GetTransform());
    Transform& ta = a->GetTransform();
    Transform& tb = b->GetTransform();
    ta.SetLocalPosition(Vec3{10, 0});
    ta.SetLocalScale({2, 2, 1});
    ta.SetLocalEulerZ(90);
    tb.SetLocalPosition(Vec3{5, 0});
    // Scale comes first, then rotation, then position: (5, 0) doubled is (10, 0), turned by 90
    // degrees (0, 10), and moved by the parent's (10, 0) it is (10, 10).
    EXPECT_NEAR(tb.Position().x, 10, 1e-4);
    EXPECT_NEAR(tb.Position().y, 10, 1e-4);
    // Leaving the parent keeps the world place, so the local values take over the parent's scale
    // of 2 and its 90 degrees.
    tb.SetParent(nullptr);
    EXPECT_NEAR(tb.Position().y, 10, 1e-4);
    EXPECT_NEAR(tb.LocalScale().x, 2, 1e-4);
    EXPECT_NEAR(tb.LocalEulerZ(), 90, 1e-4);
}

TEST_F(SceneTest, SiblingEndsExactlyAtTheGivenIndex)
{
    Ref<SceneObject> parent = SceneObject::Create("parent");
    Transform& top = parent->GetTransform();
    for (const char* name : {"a", "b", "c", "d"})
        SceneObject::Create(name, &top);
    const auto order = [&] {
        std::string names;
        for (Transform* child : top.Children())
            names += child->Name();
        return names;
    };
    // The index counts in the finished order: without a the row is bcd, and a at 2 gives bcad.
    // Indices outside the row mean its nearest end, so -1 is the front and 99 the back.
    top.Find("a")->SetSiblingIndex(2);
    EXPECT_EQ(order(), "bcad");
    top.Find("d")->SetSiblingIndex(-1);
    EXPECT_EQ(order(), "dbca");
    top.Find("b")->SetSiblingIndex(99);
    EXPECT_EQ(order(), "dcab");
}

TEST_F(SceneTest, RectanglesFollowTheirAnchorsWithinTheSameFrame)
{
    Ref<SceneObject> parent = SceneObject::CreateRect("parent");
    Ref<SceneObject> child = SceneObject::CreateRect("child", &parent->GetTransform());
    auto& outer = static_cast<RectTransform&>(parent->GetTransform());
    auto& inner = static_cast<RectTransform&>(child->GetTransform());
    outer.SetPivot({0, 0});
    outer.SetSizeDelta({200, 100});
    inner.SetInsetFromEdge(RectEdge::Top, 10, 20);
    inner.SetInsetFromEdge(RectEdge::Left, 5, 30);

    Vec3 corners[4];
    inner.WorldCorners(corners);
    // Corner 0 is the lower left and corner 2 the upper right. With the parent 100 high, an inset
    // of 10 from the top puts the upper edge at 90, and a height of 20 the lower one at 70.
    EXPECT_EQ(corners[0], Vec3(5, 70));
    EXPECT_EQ(corners[2], Vec3(35, 90));

    outer.SetSizeDelta({200, 300});
    inner.WorldCorners(corners);
    EXPECT_EQ(corners[2], Vec3(35, 290));

    inner.SetAnchors({0, 0}, {1, 1});
    // With anchors at the parent's opposite corners, the size delta is added to the parent's size:
    // 200 - 20 = 180 and 300 - 20 = 280.
    inner.SetSizeDelta({-20, -20});
    inner.SetAnchoredPosition({0, 0});
    EXPECT_EQ(inner.Size(), Vec2(180, 280));
}

TEST_F(SceneTest, ObjectsAreNumberedOnwardsAndFoundByNumberAndKind)
{
    Ref<SceneObject> first = SceneObject::Create("first");
    EXPECT_EQ(FindObject<SceneObject>(first.Id()), first);
    // A number is found only under a fitting kind; this one belongs to an object and not to a
    // component.
    EXPECT_FALSE(FindObject<Component>(first.Id()));
    EXPECT_FALSE(FindObject<SceneObject>(0));
    EXPECT_FALSE(FindObject<SceneObject>(-5));
    const int last = Objects::LastId();
    EXPECT_GT(SceneObject::Create("second").Id(), last);
}

TEST_F(SceneTest, ACopyAnswersToItsOwnNumber)
{
    const Ref<SceneObject> source = SceneObject::Create("source");
    const Ref<SceneObject> copy = Scene::Copy(*source);
    const Ref<Transform> transform = &copy->GetTransform();
    EXPECT_EQ(transform.Get(), &copy->GetTransform());
    // Destroying through the transform reaches the copy's object and leaves the source alone,
    // which shows that the two share no identity.
    Scene::DestroyNow(transform.Get());
    EXPECT_FALSE(copy);
    EXPECT_TRUE(source);
}
