/*
 * Opens the gallery's samples in every language and reports what FindFrameFaults and
 * FindFaintLabels find, then checks those finders by spoiling a question window on purpose. A
 * typical test starts a session, opens a sample, lets it play until it has settled, collects the
 * faults and closes the screens again, so that one sample's leftovers do not count against the
 * next. The Graphics flags are shared by the whole process, so the fixture that changes them also
 * sets them back.
 */
#include "Data/Colors.h"
#include "Data/Defs/FontDef.h"
#include "Data/GameData.h"
#include "Gallery/ContrastCheck.h"
#include "Gallery/FrameCheck.h"
#include "Gallery/Gallery.h"
#include "Game/World/GameCamera.h"
#include "GameTest.h"
#include "Presentation/Views/UIQuestionRefs.h"
#include "Render/Graphics.h"
#include "Render/Renderer.h"
#include "UI/Dialogs/UIQuestion.h"
#include "UI/Font.h"
#include "UI/TextLayout.h"

constexpr float SecondsToSettle = 1.25f;

// Closes all screens but the HUD. Returns whether they are gone.
static bool CloseScreens()
{
    // Made to be polled by PlayUntil: a call that still has to close something returns false, so
    // true comes at the earliest from the next call, which finds nothing open. A held loop also
    // counts as not done.
    GameUI& ui = *GameCode::UI;
    ui.ShowRequests.clear();
    Store::Answer(false);
    RewardedAds::Close();
    bool areGone = !Loop::IsHeld();
    for (const Ref<UIElement>& screen : ui.AllElements)
        if (screen != ui.Hud && !screen->IsClosed()) {
            // The qualified name runs the base version of Close, even where a screen has its own.
            screen->UIElement::Close();
            areGone = false;
        }
    return areGone;
}

// A test whose window draws a picture only when the test asks for one.
class PictureOnDemandTest : public GameTest {
protected:
    PictureOnDemandTest()
    {
        HasPicture = true;
        Graphics::IsWatched = false;
        Graphics::IsSkipped = true;
    }
    ~PictureOnDemandTest()
    {
        // The session ends before the window does, and the flags are set back last, when nothing
        // of this test is left to draw.
        Quit();
        Window::Close(); // ends the threads that draw, or the leak check at the end of the process could fail
        Graphics::IsWatched = true;
        Graphics::IsSkipped = false;
    }
};

// Opens a sample in all ten languages, in one session. To test a single screen: game_tests --gtest_filter='*Frame/Shop*'
class GalleryTest : public PictureOnDemandTest, public testing::WithParamInterface<std::string> { };

TEST_P(GalleryTest, AllIsReadableAndNothingLeavesItsFrame)
{
    Start();
    for (int language = 0; language < int(eLanguage::Count); ++language) {
        const std::string name(EnumName(eLanguage(language)));
        Gallery::SetLanguage(name);
        Gallery::Open(GetParam());
        Play(SecondsToSettle);
        // Faults are added without stopping, so one run lists them for all languages. Only a
        // screen that will not close ends the test, because it would spoil the findings of the
        // languages after it.
        for (const std::string& fault : FindFrameFaults())
            ADD_FAILURE() << name << ": " << fault;
        for (const std::string& fault : FindFaintLabels())
            ADD_FAILURE() << name << ": " << fault;
        ASSERT_TRUE(PlayUntil(CloseScreens, 5));
    }
    std::erase_if(Errors, [](const std::string& line) { return line.starts_with("[Echo]"); }); // each ad logs such lines
}

// The sample's name becomes part of the test's name, so it must be unique and hold only letters,
// digits and underscores.
INSTANTIATE_TEST_SUITE_P(, GalleryTest, testing::ValuesIn(Gallery::SampleNames()), [](const auto& info) { return info.param; });

TEST_F(GameTest, ChineseIsNotWrittenInJapaneseShapes)
{
    Start();
    // Both languages share one code point for this character but draw it differently, so only the
    // glyph's number can tell them apart. The font is fetched after the language is set, since the
    // choice may depend on it.
    const auto glyphIn = [](const std::string& language) {
        Gallery::SetLanguage(language);
        const Ref<Font> font = GameCode::Datas->GetFont(eFontType::Default)->GetNormalAsset();
        return TextLayout::Of("直", *font, {.Size = {100, 100}}).Glyphs.at(0).Number;
    };
    EXPECT_NE(glyphIn("Chinese"), glyphIn("Japanese"));
}

TEST_F(PictureOnDemandTest, AWipeHidesTheStreet)
{
    Start();
    UI().RootT->Owner().SetActive(false);
    constexpr int spin = 12;
    Game().Camera->BeginTransition(spin, 1, 2, 0, Colors::Blue); // the strength of a colour may pass 1
    // Drawing is switched on just before the one frame that is captured; the interface is off by
    // then, so only the world and the wipe are in it.
    Graphics::IsWatched = true;
    Loop::Step();
    const Ref<Texture> picture = Renderer::CaptureScreen();
    const std::span<const Color32> pixels = picture->AllPixels();
    const auto covered = std::ranges::count(pixels, Color32(Colors::Blue));
    EXPECT_GT(covered, std::ssize(pixels) * 9 / 10) << "only the fighter stands in front";
    // The span points into the picture, so the picture may go only after the last count.
    delete picture.Get();
}

TEST_F(GameTest, TheFrameCheckFindsEachKindOfFault)
{
    using Spoil = void (*)(const UIQuestionRefs&);
    // Pairs words expected in the fault with the change that provokes it. Only the first fault
    // found is compared, so a change must not cause another kind that is listed earlier.
    const std::pair<const char*, Spoil> cases[] = {
        {"overflows", [](const UIQuestionRefs& box) { box.YesText->SetText(std::string(200, 'W')); }},
        {"shows a token", [](const UIQuestionRefs& box) { box.BodyText->SetText("Buy shop_title_9!"); }},
        {"shows a placeholder", [](const UIQuestionRefs& box) { box.BodyText->SetText("Wave {0}"); }},
        {"falls from the pixel letters", [](const UIQuestionRefs& box) { box.YesText->SetText("Nordnordwestwindsegel"); }},
        {"lacks a glyph", [](const UIQuestionRefs& box) { box.TitleText->SetText("\U0001F9DF"); }},
        {"runs into", [](const UIQuestionRefs& box) { box.TitleText->SetPosition(box.BodyText->position()); }},
        {"lies under", [](const UIQuestionRefs& box) { box.YesButton->SetPosition(box.NoButton->position()); }},
        {"leaves the picture", [](const UIQuestionRefs& box) { box.YesButton->SetPosition({}); }},
    };
    Start();
    for (const auto& [fault, spoil] : cases) {
        Gallery::Open("Question");
        Play(0.3f);
        spoil(*Screen<UIQuestion>(eUIElement::Question).Refs());
        const std::vector<std::string> found = FindFrameFaults();
        ASSERT_FALSE(found.empty()) << fault;
        EXPECT_NE(found[0].find(fault), std::string::npos) << found[0];
        ASSERT_TRUE(PlayUntil(CloseScreens));
        // The next case opens the same kind of window and must not inherit the spoiled texts and
        // positions.
        Screen(eUIElement::Question).Forget();
    }
}

TEST_F(PictureOnDemandTest, LettersThatHardlyStandOutAreFound)
{
    Start();
    Gallery::Open("Question");
    Play(SecondsToSettle);
    // The untouched window must give no findings, so that the single one below can only come from
    // the changed colour.
    EXPECT_EQ(FindFaintLabels(), std::vector<std::string>());
    Screen<UIQuestion>(eUIElement::Question).Refs()->BodyText->SetColor(Color::From({12, 8, 16, 255}));
    const std::vector<std::string> found = FindFaintLabels();
    ASSERT_EQ(found.size(), 1u);
    EXPECT_TRUE(found[0].starts_with("BodyText")) << found[0];
}
