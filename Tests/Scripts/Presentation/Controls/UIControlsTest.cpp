/*
 * Tests the UI components without a running game, by building small objects in the scene and
 * calling them directly. The first part covers single controls: buttons, images, texts and
 * toggles. The second covers geometry, where a layout stacks its children and a pooled scroll view
 * moves a few rows along a long list. There, changing the position only takes effect with the next
 * scene tick, so the helpers tick before the rows are read. The last part copies rows from
 * templates and reads numbers out of object names.
 */
#include "Presentation/Controls/UIControls.h"
#include "Frame/EntryPoints.h"
#include "Presentation/Views/UIGearRefs.h"
#include "Presentation/Views/UINodeRefs.h"
#include "Presentation/Views/UIRefs.h"

namespace {

struct UIControlsTest : testing::Test {
    UIControlsTest() { UIZintLayout::GlobalCanvasScale = 1; } // a game that ran before has left its own
    ~UIControlsTest() { Scene::Clear(); }

    // Puts the component on a new object with a rectangle of the given size. Without a parent the
    // object is a root of the scene, which the fixture's destructor clears.
    template <class C> static Ref<C> Make(Vec2 size = {10, 10}, Transform* parent = nullptr, std::string name = "Thing")
    {
        const Ref<SceneObject> object = SceneObject::CreateRect(std::move(name), parent);
        static_cast<RectTransform&>(object->GetTransform()).SetSizeDelta(size);
        return object->Add<C>();
    }
    // The pivot is given in pixels of the sprite, not as a share of its size.
    static Ref<Sprite> MakeSprite(Vec2 pixels, Vec2 pivot)
    {
        const Ref<Sprite> sprite = New<Sprite>();
        sprite->Area = {0, 0, pixels.x, pixels.y};
        sprite->Pivot = pivot;
        return sprite;
    }
};

}

TEST_F(UIControlsTest, AButtonHasOneCallbackWithTheValuesOfItsBinding)
{
    const Ref<UIZintButton> button = Make<UIZintButton>();
    std::string seen;
    int value = 3;
    button->SetCallback([&] { seen += "a"; });
    // This replaces the first callback, so no "a" is ever logged. The value is copied when it is
    // bound: the click gives 3, although the variable is 4 by then.
    button->SetCallback(value, [&](int bound) { seen += std::to_string(bound); });
    value = 4;
    button->Interactable = false;
    // Click() itself does not ask whether the button is interactable.
    button->Click();
    EXPECT_EQ(seen, "3");
    button->SetCallback(value, std::string("x"), [&](int first, const std::string& second) {
        button->SetCallback(nullptr); // bound anew while it fires
        // The arguments are read after the button has dropped this callback, so the binding must
        // stay alive until the call returns. The second click then finds nothing to call.
        seen += std::to_string(first) + second;
    });
    button->Click();
    button->Click();
    EXPECT_EQ(seen, "34x");
}

TEST_F(UIControlsTest, TheDisabledLookCanBePutAsideAndBack)
{
    const Ref<UIZintButton> button = Make<UIZintButton>();
    const Ref<Image> image = button->Owner().Add<Image>();
    const Ref<Sprite> normal = MakeSprite({4, 4}, {}), disabled = MakeSprite({4, 4}, {});
    button->SetIcons(normal, nullptr, disabled);
    EXPECT_EQ(image->GetSprite(), normal);
    // Clearing must keep the sprite somewhere, since restoring takes no argument and has to bring
    // the same one back.
    button->ClearDisabledSprite();
    EXPECT_FALSE(button->DisabledLook);
    button->RestoreDisabledSprite();
    EXPECT_EQ(button->DisabledLook, disabled);
}

TEST_F(UIControlsTest, AnImageTakesItsSpritesPivot)
{
    const Ref<UIZintImage> image = Make<UIZintImage>();
    // Without a sprite the pivot is the middle of the rectangle.
    image->SetPivot();
    EXPECT_EQ(image->transform().Pivot(), Vec2(0.5f, 0.5f));
    image->SetSprite(MakeSprite({64, 32}, {16, 0}));
    image->SetPivot();
    EXPECT_EQ(image->transform().SizeDelta(), Vec2(64, 32));
    // The pivot becomes a share of the sprite's size: 16 / 64 = 0.25 across and 0 / 32 = 0 up.
    EXPECT_EQ(image->transform().Pivot(), Vec2(0.25f, 0));
    image->SetColor({1, 0.5f, 0.25f, 1});
    image->SetAlpha(0.5f);
    EXPECT_EQ(image->color(), Color(1, 0.5f, 0.25f, 0.5f));
}

TEST_F(UIControlsTest, ATextDrivesTheLabelOnItsObject)
{
    const Ref<UIZintText> text = Make<UIZintText>();
    EXPECT_THROW(text->text(), GameError); // there is no label yet
    const Ref<Label> label = text->Owner().Add<Label>();
    label->SetFontSize(36.7f);
    // The size is cut off, not rounded, or 36.7 would give 37.
    EXPECT_EQ(text->size(), 36);
    text->SetStyle(eFontStyle::Bold, true);
    text->SetStyle(eFontStyle::Italic, true);
    // Styles are separate bits: taking Bold away must leave Italic set.
    text->SetStyle(eFontStyle::Bold, false);
    EXPECT_EQ(label->Style(), int(TextStyle::Italic));
    const Ref<Font> font = New<Font>();
    text->SetFont(font);
    EXPECT_EQ(label->GetFont(), font);
    // A sprite is no font, so the label ends up with none instead of keeping the old one.
    text->SetFont(MakeSprite({}, {}));
    EXPECT_FALSE(label->GetFont());
    text->SetEnabled(false);
    EXPECT_FALSE(label->IsEnabled());
    text->Owner().SetActive(false);
    // Show() also activates the object, so a hidden text needs no separate call.
    text->Show("hello");
    EXPECT_TRUE(text->Owner().IsActive());
    EXPECT_EQ(label->Text(), "hello");
}

TEST_F(UIControlsTest, AToggleShowsItsCheckAndTellsOnlyChanges)
{
    const Ref<UIZintToggle> toggle = Make<UIZintToggle>();
    toggle->Check = Make<Image>({}, &toggle->GetTransform());
    std::string seen;
    toggle->SetCallback([&](bool value) { seen += value ? "+" : "-"; });
    toggle->SetValue(true);
    // The check is hidden behind the toggle's back. Setting the same value again must repair the
    // picture without calling back, so the log has a single plus.
    toggle->Check->SetEnabled(false);
    toggle->SetValue(true);
    EXPECT_TRUE(toggle->Check->IsEnabled());
    toggle->SetValue(false);
    EXPECT_FALSE(toggle->Check->IsEnabled());
    EXPECT_EQ(seen, "+-");
}

TEST_F(UIControlsTest, RectanglesHaveNamedPoints)
{
    // Both describe the same area, from (10, 20) to (50, 80): once as corner and size, once as
    // centre and half size. Corner 1 is the top left one and corner 3 the bottom right one.
    for (const RectInfo& info : {RectInfo(Rect{10, 20, 40, 60}), RectInfo(Bounds{{30, 50}, {20, 30}})}) {
        EXPECT_EQ(info.Corners[1], Vec3(10, 80));
        EXPECT_EQ(info.Corners[3], Vec3(50, 20));
        EXPECT_EQ(info.MidCenter, Vec2(30, 50));
        EXPECT_EQ(info.TopCenter, Vec2(30, 80));
        EXPECT_EQ(info.MidRight, Vec2(50, 50));
        EXPECT_EQ(info.Extents, Vec2(20, 30));
    }
}

// Compares the two upper edges; the result grows as the child lies further down.
static float DistanceFromTop(const UIZintLayout& layout, const Transform& child)
{
    return RectInfo(static_cast<const RectTransform&>(layout.GetTransform())).Max.y
        - RectInfo(static_cast<const RectTransform&>(child)).Max.y;
}

TEST_F(UIControlsTest, ALayoutStacksItsActiveChildren)
{
    const Ref<UIZintLayout> layout = Make<UIZintLayout>({100, 200});
    layout->Spacing = {7, 10};
    Transform* parent = &layout->GetTransform();
    for (float height : {40.f, 60.f, 20.f})
        Make<Image>({30, height}, parent);
    // Were this child counted, its height of 500 would show up in the bounds below.
    Make<Image>({30, 500}, parent)->Owner().Add<UIZintLayoutElement>()->IgnoreLayout = true;
    const Bounds all = layout->PerformLayout();
    EXPECT_EQ(DistanceFromTop(*layout, parent->Child(0)), 0);
    EXPECT_EQ(DistanceFromTop(*layout, parent->Child(1)), 50);
    EXPECT_EQ(DistanceFromTop(*layout, parent->Child(2)), 120);
    // The heights and gaps add up to 40 + 10 + 60 + 10 + 20 = 140, and extents are half of that.
    // The width of 30 gives 15.
    EXPECT_EQ(all.Extents, Vec3(15, 70));

    parent->Child(1).Owner().SetActive(false);
    // A hidden child leaves no gap either: 40 + 10 + 20 = 70, half of which is 35.
    EXPECT_EQ(layout->PerformLayout(eLayoutType::Grid, eAlignmentType::Top).Extents.y, 35);
    EXPECT_EQ(DistanceFromTop(*layout, parent->Child(2)), 50);

    // Centred children are stacked from the left, and then moved to the middle along that axis only.
    layout->PerformLayout(eLayoutType::Horizontal, eAlignmentType::Center);
    const auto at = [&](int child) { return RectInfo(static_cast<const RectTransform&>(parent->Child(child))); };
    // Two children of 30 and the gap of 7 are 67 wide, so they reach 33.5 to each side of the
    // middle. The tops stay at the upper edge, 100 above the centre.
    EXPECT_EQ(at(0).Min.x, -33.5f);
    EXPECT_EQ(at(2).Max.x, 33.5f);
    EXPECT_EQ(at(0).Max.y, 100);
}

namespace {

// A view 300 high over rows of 90 with gaps of 10, so a row takes up 100 and three fit. The
// content hangs from its top edge, and so grows downwards as the list gets longer.
struct PooledListTest : UIControlsTest {
    PooledListTest()
    {
        view = Make<UIZintScrollviewPooled>({100, 300});
        layout = Make<UIZintLayout>({100, 300}, &view->GetTransform());
        layout->Spacing = {0, 10};
        auto& content = static_cast<RectTransform&>(layout->GetTransform());
        content.SetAnchors({0.5f, 1}, {0.5f, 1});
        content.SetPivot({0.5f, 1});
        content.SetAnchoredPosition({});
        view->Content = &content;
        view->Spacer = static_cast<RectTransform*>(&SceneObject::CreateRect("Spacer", &view->GetTransform())->GetTransform());
    }

    // Hands the view a number of ready row objects and a list of the given length. The counter is
    // reset last, so tests count only the rows filled after this first display.
    void Fill(int views, int rows)
    {
        List<Ref<UIGearRefs>> items;
        for (int i = 0; i < views; ++i) {
            items.push_back(Make<UIGearRefs>({100, 90}, &layout->GetTransform()));
            items.back()->RT = static_cast<RectTransform*>(&items.back()->GetTransform());
        }
        view->Initialize(layout, items);
        view->Set(rows, [this](ISVItem& item, int index) {
            item.SetDataId(index);
            ++filled;
        });
        view->PopulateItems();
        Scene::Tick();
        filled = 0;
    }

    // Returns the visible rows from top to bottom.
    std::string Rows() const
    {
        std::string rows;
        // The spacer has no UIGearRefs, and surplus rows are inactive, so neither is listed.
        for (const Transform* child : layout->GetTransform().Children())
            if (const auto* item = child->Owner().Find<UIGearRefs>(); item && child->Owner().IsActive())
                rows += std::to_string(item->GetDataId()) + " ";
        return rows;
    }
    // Position 0 is the top of the list and 1 its end.
    void ScrollTo(float position)
    {
        view->SetPosition1D(position);
        Scene::Tick();
    }

    Ref<UIZintScrollviewPooled> view;
    Ref<UIZintLayout> layout;
    int filled = 0;
};

}

TEST_F(PooledListTest, ShowsAnyPartOfALongListWithFourRows)
{
    // The view gets a single row object and has to make the others itself. It shows one more than
    // the three that fit, as a row may be cut off at both edges.
    Fill(1, 20);
    EXPECT_EQ(view->ElementSize, 100);
    EXPECT_EQ(view->VisibleCount, 3);
    EXPECT_EQ(view->Content->Size().y, 2000);
    EXPECT_EQ(Rows(), "0 1 2 3 ");

    // The content can move by 2000 - 300 = 1700. At 0.5 that is 850, so row 8 comes first; at 0.3
    // it is 510, so row 5. At 1 it would be row 17, but the first row is held at 16 so that four
    // rows still end with 19.
    const std::pair<float, const char*> cases[]
        = {{0.5f, "8 9 10 11 "}, {0.6f, "10 11 12 13 "}, {1, "16 17 18 19 "}, {0.3f, "5 6 7 8 "}, {0, "0 1 2 3 "}};
    for (const auto& [position, rows] : cases) {
        ScrollTo(position);
        EXPECT_EQ(Rows(), rows) << position;
        // Each row lies where it would in the whole list: behind the spacer and its gap.
        EXPECT_FLOAT_EQ(DistanceFromTop(*layout, *view->Items[0]->RTValue()), view->GetActiveRange().Value1 * 100 + 10);
    }
    EXPECT_EQ(view->GetItem<UIGearRefs>(2)->GetDataId(), 2);
    // The list has an entry 9, but no row object shows it here.
    EXPECT_FALSE(view->GetItem<UIGearRefs>(9));

    filled = 0;
    // This moves the content by 17 of the 100 that a row takes up, so no row may be filled again.
    ScrollTo(0.01f); // not a whole row further
    EXPECT_EQ(filled, 0);
}

TEST_F(PooledListTest, ShortListsAndSurplusRowsLeaveNoGaps)
{
    Fill(7, 20); // more rows than the view can show
    ScrollTo(1);
    EXPECT_EQ(Rows(), "16 17 18 19 ");

    // The shorter list reuses the populate callback. The view stood at the end of the old list and
    // must return to the top.
    view->Set(2, view->OnPopulate);
    view->PopulateItems();
    EXPECT_EQ(Rows(), "0 1 ");
    EXPECT_EQ(view->GetPosition1D(), 0);
    view->RemoveItem();
    EXPECT_EQ(Rows(), "0 ");
    view->RemoveItem();
    // One removal more than there are rows; the list just stays empty.
    view->RemoveItem();
    EXPECT_EQ(Rows(), "");
    EXPECT_EQ(view->Content->Size().y, 0);
}

TEST_F(PooledListTest, SlowDriftStopsAtOnce)
{
    Fill(1, 20);
    // A speed of 5 counts as standing still and is dropped within one tick, while 50 is only
    // slowed down a little.
    view->Velocity = {0, 5};
    Scene::Tick();
    EXPECT_EQ(view->Velocity.y, 0);
    view->Velocity = {0, 50};
    Clock::Advance(Clock::FrameSeconds);
    Scene::Tick();
    EXPECT_GT(view->Velocity.y, 40);
}

TEST_F(UIControlsTest, RowListsGrowFromTheirTemplatesAndNeverShrink)
{
    const Ref<SceneObject> parent = SceneObject::CreateRect("Rows");
    List<Ref<UIGearRefs>> templates, rows;
    for (int i = 0; i < 3; ++i) {
        const Ref<UIGearRefs> row = Make<UIGearRefs>({10, 10}, &parent->GetTransform());
        row->GearName = Make<UIZintText>({}, &row->GetTransform());
        templates.push_back(row);
    }
    GameCode::AllocateUIRefs(rows, templates, 2);
    // All three templates become rows, though only two were asked for.
    EXPECT_EQ(rows.Count(), 3);
    GameCode::AllocateUIRefs(rows, templates, 5);
    EXPECT_EQ(rows.Count(), 5);
    // The two missing rows are copies under the same parent; the templates themselves are used and
    // not copied.
    EXPECT_EQ(parent->GetTransform().ChildCount(), 5);
    EXPECT_EQ(rows[4]->GearName->GetTransform().Parent(), &rows[4]->GetTransform()); // a copied row refers to its own parts
    GameCode::ShowUIRefs(rows, 2);
    EXPECT_TRUE(rows[1]->Owner().IsActive());
    EXPECT_FALSE(rows[2]->Owner().IsActive());

    // With no template there is nothing to copy, so the list stays empty rather than getting null
    // rows.
    List<Ref<UIGearRefs>> none;
    GameCode::AllocateUIRefs(none, {}, 2);
    EXPECT_TRUE(none.empty());
}

TEST_F(UIControlsTest, ADistrictKnowsItsNumberByItsName)
{
    // The number is what follows the last underscore, or the whole name if it has none. Anything
    // that is not a number counts as 0.
    const std::pair<const char*, int> cases[] = {{"Node_12", 12}, {"Old_Town_3", 3}, {"7", 7}, {"Node_x", 0}, {"Node_", 0}};
    for (const auto& [name, number] : cases)
        EXPECT_EQ(Make<UINodeRefs>({}, nullptr, name)->GetTypeId(), number) << name;
}
