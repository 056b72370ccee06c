/*
 * Drives the controls as a user would and checks what they report. Each test builds a Gallery,
 * places controls in it, feeds pointer, wheel or keys into Input and plays frames, in which the
 * controls take notice. Places for Tap and for the gallery's rectangles are in layout units, but
 * Input and RayCast take screen pixels, four to a unit here. Listeners count or write down the
 * events, so that missing and doubled ones both show.
 */
#include "Gallery.h"
#include "Scene/Scene.h"
#include "UI/Input.h"

TEST(UIRectangles, TheRootFillsTheScreenInPixelsFromItsLowerLeftCorner)
{
    Gallery gallery;
    Vec3 corners[4];
    static_cast<RectTransform*>(gallery.Root)->WorldCorners(corners);
    EXPECT_EQ(corners[0], Vec3(0, 0));
    EXPECT_EQ(corners[2], Vec3(1280, 720));
    // At 4 pixels to a unit, the screen of 1280 x 720 pixels is 320 x 180 layout units.
    EXPECT_EQ(gallery.Root->Owner().Find<Canvas>()->ScaleFactor(), 4);

    const Ref<Image> image = gallery.AddImage({10, 20, 5, 5}, nullptr);
    image->GetRect().SetPosition(Vec2{640, 360});         // a screen point
    EXPECT_EQ(image->GetRect().LocalPosition2(), Vec2()); // the root's pivot is in the middle of the screen
}

// Joins the names of the objects under a point in pixels, front-most first. The list is kept
// between calls, so the result relies on RayCast replacing what it held.
static std::string NamesAt(Vec2 screen)
{
    static List<Ref<SceneObject>> hits;
    PointerEvents::RayCast(screen, hits);
    std::string names;
    for (const Ref<SceneObject>& hit : hits)
        names += hit->Name;
    return names;
}

TEST(UIPointer, HitsFrontMostFirstWhatIsShownAndNotLetPass)
{
    Gallery gallery;
    const Rect all{0, 0, 50, 50};
    const Ref<Image> a = gallery.Add<Image>("a", all), b = gallery.Add<Image>("b", all),
                     c = gallery.Add<Image>("c", {0, 0, 10, 10});
    // In pixels a and b reach to 200 and c to 40, so (100, 100) misses c while (10, 10) hits all
    // three. Siblings added later lie in front.
    EXPECT_EQ(NamesAt({100, 100}), "ba");
    EXPECT_EQ(NamesAt({10, 10}), "cba");
    EXPECT_EQ(NamesAt({900, 100}), "");
    b->TakesPointer = false;
    c->SetEnabled(false);
    EXPECT_EQ(NamesAt({10, 10}), "a");
    b->TakesPointer = true;
    const Ref<CanvasGroup> group = b->Owner().Add<CanvasGroup>();
    group->BlocksPointer = false;
    EXPECT_EQ(NamesAt({10, 10}), "a");
    group->BlocksPointer = true;

    // A canvas inside another hides all below it while it is off, lets the pointer through without a RayCaster, and may have a
    // sorting order of its own.
    const Ref<Canvas> canvas = a->Owner().Add<Canvas>();
    // The new canvas has no RayCaster yet, so a drops out although it is still shown.
    EXPECT_EQ(NamesAt({100, 100}), "b");
    a->Owner().Add<RayCaster>();
    EXPECT_EQ(NamesAt({100, 100}), "ba");
    canvas->OverridesSorting = true;
    canvas->SortingOrder = 1;
    // The sorting order of 1 lifts a over b, which is the later sibling.
    EXPECT_EQ(NamesAt({100, 100}), "ab");
    canvas->SetEnabled(false);
    EXPECT_EQ(NamesAt({100, 100}), "b");
    gallery.Root->Owner().Find<Canvas>()->SetEnabled(false);
    EXPECT_EQ(NamesAt({100, 100}), "");
}

TEST(UIButton, ClicksOnReleaseOverItselfWhileItIsInteractable)
{
    Gallery gallery;
    int clicks = 0;
    const Ref<Button> button = gallery.AddButton({10, 10, 40, 20}, "OK");
    button->OnClick.Add([&] { ++clicks; });
    gallery.Tap({20, 20}); // on the label, which lets the pointer through
    EXPECT_EQ(clicks, 1);

    // In pixels: (80, 80) is (20, 20) in layout units, on the button. The release at 800, or 200
    // units, is off it, and so the press doesn't become a click.
    Input::PressPointer({80, 80});
    gallery.Frames();
    Input::MovePointer({800, 80});
    gallery.Frames();
    Input::ReleasePointer();
    gallery.Frames();
    EXPECT_EQ(clicks, 1);

    const Ref<CanvasGroup> group = gallery.Root->Owner().Add<CanvasGroup>();
    // The group sits on the root, so it governs the button below it too.
    group->Interactable = false;
    gallery.Tap({20, 20});
    EXPECT_EQ(clicks, 1);
    button->OnClick.Fire(); // code can still fire it
    EXPECT_EQ(clicks, 2);
}

TEST(UIButton, MayBeBoundAnewOrDestroyedByItsOwnClick)
{
    Gallery gallery;
    std::string seen;
    const Ref<Button> button = gallery.AddButton({10, 10, 40, 20}, "OK");
    // The listener destroys its own button and empties the list that is being fired, then reads
    // its captured text. That works only if the running closures are kept alive until Fire is
    // done; the second listener must still be called too. The text is too long for the string's
    // inner buffer, so that a closure freed too early is more likely to show.
    button->OnClick.Add([&, text = std::string("a text that lives on the heap")] {
        button->OnClick.Clear();
        Scene::DestroyNow(&button->Owner());
        seen += text.substr(0, 1);
    });
    button->OnClick.Add([&] { seen += "b"; });
    gallery.Tap({20, 20});
    EXPECT_EQ(seen, "ab");
    EXPECT_FALSE(button);
    gallery.Tap({20, 20});
    EXPECT_EQ(seen, "ab");
}

TEST(UIToggle, TellsOnlyChanges)
{
    Gallery gallery;
    const Ref<Image> image = gallery.AddImage({0, 0, 20, 20}, nullptr);
    const Ref<Toggle> toggle = image->Owner().Add<Toggle>();
    std::string seen;
    toggle->OnChange.Add([&](bool on) { seen += on ? "+" : "-"; });
    // The toggle starts off, so this call changes nothing. The next one gives +, its repetition
    // nothing, and the tap switches off again and gives -.
    toggle->SetOn(false);
    toggle->SetOn(true);
    toggle->SetOn(true);
    gallery.Tap({5, 5});
    EXPECT_EQ(seen, "+-");
}

TEST(UISlider, FollowsThePointerBetweenItsEnds)
{
    Gallery gallery;
    const Ref<Image> image = gallery.AddImage({10, 10, 100, 10}, nullptr);
    const Ref<Slider> slider = image->Owner().Add<Slider>();
    slider->Max = 10;
    slider->FillArea = &gallery.AddImage({0, 0, 0, 0}, nullptr, &image->GetTransform())->GetRect();
    Input::PressPointer({240, 60});
    gallery.Frames();
    // Pixel 240 is 60 units. The slider runs from 10 to 110, so that is halfway: 5 of 10, with the
    // fill 50 of 100 wide.
    EXPECT_FLOAT_EQ(slider->Value(), 5);
    EXPECT_FLOAT_EQ(slider->FillArea->Size().x, 50);
    // The pointer is still pressed, so the slider follows it far beyond its right end and stops at
    // Max.
    Input::MovePointer({2000, 60});
    gallery.Frames();
    EXPECT_EQ(slider->Value(), 10);
    // NaN compares false with everything, so plain clamping with comparisons could let it through;
    // it has to end as 0.
    slider->SetValue(NAN);
    EXPECT_EQ(slider->Value(), 0);
}

namespace {

// A view 100 units high over content of 300, which leaves 200 units to scroll. Position 1 is the
// top and 0 the bottom. The row is the top 20 units of the content, so it is visible at the start
// and serves to tell a click from a drag. The gallery is declared first because the constructor's
// body and the other members depend on its scene.
struct ScrollTest : testing::Test {
    ScrollTest()
    {
        view = gallery.Add<ScrollView>("View", {10, 10, 100, 100});
        gallery.Place("Content", {0, 0, 100, 300}, &view->GetTransform());
        view->Content = static_cast<RectTransform*>(view->GetTransform().Find("Content"));
        row = gallery.AddButton({0, 280, 100, 20}, "Row", view->Content.Get());
        row->OnClick.Add([this] { ++clicks; });
        view->SetPosition({0, 1});
        view->OnScroll.Add([this](Vec2) { ++events; });
        gallery.Frames();
        // Forgets the event that setting the start position may have raised in the frame before.
        events = 0;
    }

    Gallery gallery;
    Ref<ScrollView> view;
    Ref<Button> row;
    int clicks = 0;
    int events = 0;
};

}

TEST_F(ScrollTest, StaysWithinItsEndsAndReadsAsTheStartWhenAllFits)
{
    EXPECT_EQ(view->Position(), Vec2(0, 1));
    view->SetPosition({0, 0.25f});
    EXPECT_FLOAT_EQ(view->Position().y, 0.25f);
    EXPECT_EQ(events, 0); // the event comes once, at the end of the frame
    gallery.Frames(2);
    EXPECT_EQ(events, 1);
    view->SetPosition({0, -7});
    EXPECT_EQ(view->Position().y, 0);
    // Already at the end, the content can't follow this speed, and the speed is dropped rather
    // than kept pushing.
    view->Velocity = {0, 50}; // further than the end
    gallery.Frames();
    EXPECT_EQ(view->Position().y, 0);
    EXPECT_EQ(view->Velocity.y, 0);

    view->Content->SetSize({100, 60});
    gallery.Frames();
    // Content of 60 in a view of 100 leaves nothing to scroll. The position then reads as the
    // start, and the content hangs from the top of the view.
    EXPECT_EQ(view->Position(), Vec2(0, 1));
    Vec3 content[4];
    view->Content->WorldCorners(content);
    EXPECT_FLOAT_EQ(content[1].y, 110 * 4); // at the top of the view
}

TEST_F(ScrollTest, ADragMovesTheContentAndClicksNothing)
{
    // This is (50, 100) in units, on the row, so that the drag begins on something that could be
    // clicked.
    Input::PressPointer({200, 400});
    gallery.Frames();
    Input::MovePointer({200, 404}); // a trembling finger
    gallery.Frames();
    EXPECT_EQ(events, 0);
    Input::MovePointer({200, 440});
    gallery.Frames();
    // The 40 pixels since the press are 10 units, the first trembling included. Content pushed
    // upwards brings the position down from 1 by 10 / 200.
    EXPECT_FLOAT_EQ(view->Position().y, 0.95f); // 10 of 200 units
    Input::ReleasePointer();
    gallery.Frames();
    EXPECT_EQ(clicks, 0);
    EXPECT_GT(view->Velocity.y, 0); // the content rolls on
    gallery.Frames(300);
    EXPECT_LT(view->Position().y, 0.95f);

    view->SetPosition({0, 1});
    gallery.Tap({50, 100});
    EXPECT_EQ(clicks, 1);
    gallery.Tap({50, 5}); // below the view, where a row that is cut off would lie
    view->SetPosition({0, 0});
    EXPECT_EQ(NamesAt({200, 900}), "");
}

TEST_F(ScrollTest, TheWheelScrollsWhatLiesUnderThePointer)
{
    Input::MovePointer({200, 400});
    Input::AddScroll(-1);
    gallery.Frames(60);
    // One notch moves the content by 24 units, so the position falls by 24 / 200 = 0.12 to 0.88.
    EXPECT_NEAR(view->Position().y, 1 - 24.f / 200, 0.01f);
    // Pixel 1000 is 250 units, right of the view, so this notch changes nothing.
    Input::MovePointer({1000, 400});
    Input::AddScroll(-1);
    gallery.Frames(60);
    EXPECT_NEAR(view->Position().y, 1 - 24.f / 200, 0.01f);
}

TEST(UIInputField, WritesWhatItsRuleLetsThrough)
{
    Gallery gallery;
    const Ref<Image> image = gallery.AddImage({10, 10, 80, 12}, nullptr);
    const Ref<InputField> field = image->Owner().Add<InputField>();
    field->TextLabel = gallery.AddLabel({0, 0, 80, 12}, "", 8, nullptr, &image->GetTransform());
    field->Limit = 6;
    // The rule sees one typed character at a time: 0 drops it, and another value is written in its
    // place, here y for x.
    field->Validate = [](const std::string&, int, char32_t character) {
        return character == '!' ? 0 : character == 'x' ? 'y' : character;
    };
    // Text set by code doesn't pass through the rule, so the exclamation mark stays.
    field->SetText("ab!");
    Input::Type("nobody listens");
    gallery.Frames();
    EXPECT_EQ(field->Text(), "ab!");

    gallery.Tap({20, 15});
    Input::Type("x!ü<");
    Input::PressKey(Input::EditKey::Left);
    Input::PressKey(Input::EditKey::Backspace);
    Input::Type("漢字");
    gallery.Frames();
    // Typing gives ab!yü<, as x became y and the second ! was dropped. Left steps before the <,
    // Backspace takes the ü, and 漢 fills the sixth place, so 字 no longer fits. The limit counts
    // characters and not bytes, of which 漢 alone has three in UTF-8.
    EXPECT_EQ(field->Text(), "ab!y漢<"); // six characters
    EXPECT_EQ(field->TextLabel->Text(), field->Text());
    gallery.Tap({200, 150});
    EXPECT_FALSE(field->IsSelected());

    std::string sent;
    field->OnEnter.Add([&] { sent += field->Text(); });
    Input::PressKey(Input::EditKey::Enter);
    gallery.Frames();
    EXPECT_EQ(sent, "") << "nobody was writing";
    field->Select();
    Input::PressKey(Input::EditKey::Enter);
    Input::PressKey(Input::EditKey::Enter);
    gallery.Frames();
    // The first Enter sends the text and ends the writing, so the second one in the same frame
    // finds nobody and the text is sent once.
    EXPECT_EQ(sent, field->Text());
    EXPECT_FALSE(field->IsSelected());
}
