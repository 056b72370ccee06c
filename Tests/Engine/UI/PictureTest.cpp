#include "Core/Text.h"
#include "Gallery.h"
#include "Render/Renderer.h"
#include "Render/Window.h"
#include "Scene/Scene.h"
#include "UI/GlyphAtlas.h"
#include "UI/Input.h"

namespace {

constexpr Color32 Red{255, 0, 0, 255}, Green{0, 255, 0, 255}, Black{0, 0, 0, 255};

struct UIPicture : testing::Test {
    // Draws the next picture, and returns its colours at places in layout units.
    std::vector<Color32> At(std::initializer_list<Vec2> places)
    {
        gallery.Frames();
        const Ref<Texture> picture = Renderer::CaptureScreen();
        std::vector<Color32> colors;
        for (const Vec2 place : places)
            colors.push_back(picture->Pixel(int(place.x * 4), int(place.y * 4)));
        Scene::DestroyNow(picture.Get());
        return colors;
    }
    Color32 At(float x, float y) { return At({{x, y}})[0]; }
    Ref<Image> Plain(Rect area, Color32 color, Transform* parent = nullptr)
    {
        const Ref<Image> image = gallery.AddImage(area, nullptr, parent);
        image->SetColor(Color::From(color));
        return image;
    }
    int CountLit(Rect area) // returns how many pixels are not black
    {
        gallery.Frames();
        const Ref<Texture> picture = Renderer::CaptureScreen();
        int count = 0;
        for (int y = int(area.y * 4); y < int(area.Max().y * 4); ++y)
            for (int x = int(area.x * 4); x < int(area.Max().x * 4); ++x)
                count += picture->Pixel(x, y) != Black;
        Scene::DestroyNow(picture.Get());
        return count;
    }

    Gallery gallery{true};
};

}

TEST_F(UIPicture, LaterSiblingsLieAboveAndGroupsFadeAllBelow)
{
    const Ref<Image> red = Plain({0, 0, 20, 20}, Red);
    Plain({10, 10, 20, 20}, Green);
    EXPECT_EQ(At(15, 15), Green);
    red->GetTransform().SetSiblingIndex(1);
    EXPECT_EQ(At(15, 15), Red);
    red->Owner().Add<CanvasGroup>()->Alpha = 0.5f;
    EXPECT_NEAR(At(5, 5).r, 128, 1);
    gallery.Root->Owner().Find<Canvas>()->SetEnabled(false);
    EXPECT_EQ(At(25, 25), Black);
}

TEST_F(UIPicture, AScrollViewCutsOffWhatLiesOutside)
{
    const Ref<ScrollView> view = gallery.Add<ScrollView>("View", {10, 10, 40, 40});
    Plain({-10, 20, 60, 40}, Red, &view->GetTransform()); // over the left, right and upper edge
    const Ref<Image> turned = Plain({15, -10, 10, 20}, Green, &view->GetTransform());
    turned->GetRect().SetLocalEulerZ(45);
    const auto colors = At({{11, 35}, {9, 35}, {51, 35}, {30, 51}, {30, 11}, {30, 9}});
    EXPECT_EQ(colors, (std::vector{Red, Black, Black, Black, Green, Black}));
}

TEST_F(UIPicture, FilledImagesShowTheirShare)
{
    struct Case {
        FillMethod Method;
        bool FromEnd;
        float Amount;
        const char* Shown; // lower left, upper left, upper right, lower right quarter
    };
    const Case cases[] = {{FillMethod::Horizontal, false, 0.5f, "xx--"}, {FillMethod::Horizontal, true, 0.5f, "--xx"},
        {FillMethod::Vertical, false, 0.5f, "x--x"}, {FillMethod::Vertical, true, 0.5f, "-xx-"},
        {FillMethod::Radial, false, 0.25f, "--x-"}, {FillMethod::Radial, true, 0.5f, "xx--"},
        {FillMethod::Radial, false, 0.75f, "x-xx"}, {FillMethod::Radial, false, 1, "xxxx"},
        {FillMethod::Horizontal, false, 7, "xxxx"}, {FillMethod::Horizontal, false, NAN, "----"},
        {FillMethod::Radial, false, -1, "----"}};
    const Ref<Image> image = Plain({0, 0, 40, 40}, Red);
    image->Mode = ImageMode::Filled;
    for (const Case& each : cases) {
        image->Fill = each.Method;
        image->FillsFromEnd = each.FromEnd;
        image->FillAmount = each.Amount;
        std::string shown;
        for (const Color32 color : At({{10, 10}, {10, 30}, {30, 30}, {30, 10}}))
            shown += color == Red ? 'x' : '-';
        EXPECT_EQ(shown, each.Shown) << int(each.Method) << " " << each.Amount;
    }
}

TEST_F(UIPicture, SlicedImagesKeepTheirCornersAndTiledOnesRepeat)
{
    const Ref<Sprite> frame = gallery.Frame(Red, Green);
    const Ref<Image> image = gallery.AddImage({0, 0, 60, 12}, frame);
    EXPECT_NE(At(3.5f, 5), Green); // a plain image stretches its edge
    image->Mode = ImageMode::Sliced;
    EXPECT_EQ(At(1.5f, 5), Red);
    EXPECT_EQ(At(2.5f, 5), Green);
    image->Mode = ImageMode::Tiled;
    EXPECT_EQ(At(25.5f, 5), Green); // only the middle repeats
    frame->Border = {};
    EXPECT_EQ(At(25.5f, 5), Red); // the edge of the third copy
}

TEST_F(UIPicture, ButtonsShowTheirState)
{
    const Ref<Button> button = gallery.AddButton({10, 10, 40, 20}, "");
    const Vec2 inside{120, 80};
    const Color32 normal = At(15, 13);
    Input::MovePointer(inside);
    const Color32 hovered = At(15, 13);
    Input::PressPointer(inside);
    const Color32 pressed = At(15, 13);
    button->Interactable = false;
    const Color32 disabled = At(15, 13);
    EXPECT_EQ(normal, (Color32{80, 190, 90, 255}));
    EXPECT_EQ(hovered, (Color32{130, 230, 130, 255}));
    EXPECT_EQ(pressed, (Color32{50, 130, 70, 255}));
    EXPECT_EQ(disabled, (Color32{120, 112, 130, 255}));
}

TEST_F(UIPicture, LabelsAreDrawnInTheirFrameAndAnewWhenTheyChange)
{
    const Ref<Label> label = gallery.AddLabel({20, 20, 60, 12}, "Wave 12", 8);
    const int lit = CountLit({20, 20, 60, 12});
    EXPECT_GT(lit, 500);
    EXPECT_EQ(CountLit({0, 0, 320, 180}), lit);
    label->SetText("");
    EXPECT_EQ(CountLit({0, 0, 320, 180}), 0);
    label->SetText("战");
    EXPECT_GT(CountLit({20, 20, 60, 12}), 200);
    label->SetText("Wave 12");
    for (float scale : {1.f, 1.3f, 1.7f, 1.2f, 1.f, 1.f})
        label->GetTransform().SetLocalScale({scale, scale, 1}), gallery.Frames();
    EXPECT_EQ(CountLit({0, 0, 320, 180}), lit); // as crisp as before, once the label has its old size
}

TEST_F(UIPicture, ALabelThatHasNoTimeForItsGlyphsWaitsAndComesWhole)
{
    const Rect area{0, 0, 200, 40};
    const auto litWithTimeForOneGlyph = [&] {
        GlyphAtlas::AllowSeconds(1e-12);
        const int lit = CountLit(area);
        GlyphAtlas::AllowSeconds(GlyphAtlas::AnyTime);
        return lit;
    };
    const Ref<Label> label = gallery.AddLabel(area, "QWXZJ", 23.5f);
    for (int missing = 4; missing > 0; --missing)
        EXPECT_EQ(litWithTimeForOneGlyph(), 0) << missing;
    const int whole = litWithTimeForOneGlyph();
    EXPECT_GT(whole, 0);
    EXPECT_EQ(CountLit(area), whole);

    label->GetRect().SetLocalScale({0.9f, 0.9f, 1}); // the label uses the glyphs that it has, and never disappears
    for (int frame = 0; frame < 8; ++frame)
        EXPECT_GT(litWithTimeForOneGlyph(), whole / 2) << frame;
}

// Images whose edges lie on whole layout units are drawn small and then enlarged, all others at full size. No seam may show
// between them. Each must be drawn once, and in its order.
TEST_F(UIPicture, WhatLiesBetweenUnitsKeepsItsEdgesAndItsPlaceInTheOrder)
{
    Plain({0, 0, 100, 100}, Red);
    Plain({20.5f, 20.25f, 9, 9}, Green);
    Plain({0, 0, 60, 60}, {0, 0, 0, 128});
    Plain({25, 25, 20, 20}, Red);
    constexpr Color32 DarkRed{127, 0, 0, 255}, DarkGreen{0, 127, 0, 255};
    const std::vector<Color32> seen
        = At({{20.25f, 22}, {20.5f, 22}, {22, 20}, {22, 20.25f}, {19.75f, 22}, {2, 2}, {26, 26}, {40, 40}, {70, 70}});
    EXPECT_EQ(seen, (std::vector{DarkRed, DarkGreen, DarkRed, DarkGreen, DarkRed, DarkRed, Red, Red, Red}));
}

TEST_F(UIPicture, ThousandsOfGlyphsInAllSizesOutgrowTheAtlasUnharmed)
{
    gallery.AddLabel({0, 160, 60, 12}, "Wave 12", 8);
    const Ref<Label> many = gallery.AddLabel({0, 0, 300, 150}, "", 30);
    const int lit = CountLit({0, 160, 60, 12});
    for (int page = 0; page < 12; ++page) {
        std::string text;
        for (int i = 0; i < 40; ++i)
            text += Text::FromUnits(std::u16string(1, char16_t(0x4E00 + page * 40 + i)));
        many->SetText(text);
        gallery.Frames();
    }
    EXPECT_EQ(CountLit({0, 160, 60, 12}), lit);
}

// Writes a picture to look at: TEST_PICTURES=/tmp build/dev/bin/engine_tests --gtest_filter=UIPicture.*
TEST_F(UIPicture, ShowsEveryControlInEveryState)
{
    gallery.AddImage({0, 0, 320, 180}, nullptr)->SetColor(Color::From({52, 35, 78, 255}));
    gallery.AddLabel({4, 152, 190, 26}, "Velvet Quarter", 22, gallery.Title)->Align = TextAlign::Left;
    gallery.AddLabel({200, 160, 116, 16}, "WAVE 12 / 40", 12, gallery.Title)->SetColor(Color::From({255, 210, 74, 255}));

    gallery.AddButton({4, 130, 48, 16}, "Normal");
    gallery.AddButton({56, 130, 48, 16}, "Hover");
    gallery.AddButton({108, 130, 48, 16}, "Pressed");
    gallery.AddButton({160, 130, 48, 16}, "Locked")->Interactable = false;

    const Ref<Sprite> sunk = gallery.Frame({30, 20, 48, 255}, {38, 26, 58, 255}, true),
                      knob = gallery.Frame({150, 90, 30, 255}, {255, 210, 74, 255});
    const auto sliced = [&](Rect area, Ref<Sprite> sprite, Transform* parent = nullptr) {
        const Ref<Image> image = gallery.AddImage(area, sprite, parent);
        image->Mode = ImageMode::Sliced;
        return image;
    };
    for (int i = 0; i < 2; ++i) {
        const Ref<Image> box = sliced({214.f + i * 18, 132, 12, 12}, sunk);
        const Ref<Toggle> toggle = box->Owner().Add<Toggle>();
        toggle->Check = sliced({3, 3, 6, 6}, knob, &box->GetTransform());
        toggle->SetOn(true);
        toggle->SetOn(i == 0);
    }
    const Ref<Image> track = sliced({254, 134, 60, 8}, sunk);
    const Ref<Slider> slider = track->Owner().Add<Slider>();
    slider->Handle = &sliced({-4, -2, 8, 12}, knob, &track->GetTransform())->GetRect();
    slider->SetValue(0.7f);

    const char* lines[]
        = {"Tap left or right to strike. Hits: 48", "Zurück zum Kampf, Übermut tut gut", "Нажми, чтобы ударить. Волна 7",
            "点击屏幕攻击敌人，收集金币。", "画面をタップして敵を攻撃しよう。", "화면을 눌러 적을 공격하세요."};
    for (int i = 0; i < 6; ++i)
        gallery.AddLabel({4, 114.f - i * 9, 130, 9}, lines[i], 6.5f)->Align = TextAlign::Left;
    gallery.AddLabel(
        {140, 84, 74, 40}, "This text is far too long for its frame, so it wraps, and then it shrinks until all of it fits.", 8);
    gallery.AddLabel(
        {218, 100, 98, 24}, "<color=red><s></color>1200</s> <b>990</b><br>half <color=#6ef08c>price</color> <not a tag>", 8);
    gallery.AddLabel({218, 84, 98, 12}, "Übermacht 連撃 战斗 콤보", 9, gallery.Title);

    const Ref<Sprite> bar = gallery.Frame({100, 20, 30, 255}, {230, 60, 50, 255});
    float x = 4;
    for (FillMethod method : {FillMethod::Horizontal, FillMethod::Vertical, FillMethod::Radial})
        for (float amount : {0.3f, 0.8f}) {
            const Ref<Image> image = gallery.AddImage({x, 40, 18, 18}, bar);
            image->Mode = ImageMode::Filled;
            image->Fill = method;
            image->FillAmount = amount;
            x += 21;
        }
    gallery.AddImage({4, 24, 42, 12}, bar)->Mode = ImageMode::Tiled;

    const Ref<Image> box = sliced({4, 6, 90, 14}, sunk);
    const Ref<InputField> field = box->Owner().Add<InputField>();
    field->TextLabel = gallery.AddLabel({4, 0, 82, 14}, "", 7, nullptr, &box->GetTransform());
    field->TextLabel->Align = TextAlign::Left;
    field->SetText("Ron <b>");
    field->Select();

    const Ref<Image> window = sliced({140, 6, 80, 72}, sunk);
    const Ref<ScrollView> view = gallery.Add<ScrollView>("View", {2, 2, 70, 68}, &window->GetTransform());
    view->Content
        = static_cast<RectTransform*>(&gallery.Place("Content", {0, 0, 70, 200}, &view->GetTransform())->GetTransform());
    for (int i = 0; i < 10; ++i)
        gallery.AddButton({1, 181.f - i * 20, 68, 18}, "Row " + std::to_string(i + 1), view->Content.Get());
    const Ref<Image> rail = sliced({73, 3, 5, 66}, sunk, &window->GetTransform());
    view->Bar = rail->Owner().Add<ScrollBar>();
    view->Bar->Handle = &sliced({0, 0, 5, 0}, knob, &rail->GetTransform())->GetRect();
    view->SetPosition({0, 0.7f});

    Input::MovePointer({500, 540});
    gallery.Frames();
    Input::PressPointer({500, 540});
    gallery.Frames(2);
    EXPECT_LE(Renderer::DrawCalls(), 4); // pictures and text in one go
    field->Select();                     // the press beside the field has ended the writing
    gallery.Frames();
    gallery.Save("controls");
}

TEST_F(UIPicture, AButtonLightsUpWhenItComesToLieUnderARestingPointer)
{
    Input::MovePointer(Vec2{5, 5} * float(Window::PixelScale()));
    gallery.Frames();
    gallery.AddButton({0, 0, 60, 20}, "");
    gallery.Frames(2);
    EXPECT_EQ(At(10, 10), (Color32{130, 230, 130, 255}));
    Plain({0, 0, 8, 8}, Red);
    gallery.Frames(2);
    EXPECT_EQ(At(10, 10), (Color32{80, 190, 90, 255}));
}
