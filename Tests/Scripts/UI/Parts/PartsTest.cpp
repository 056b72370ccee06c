#include "Core/Text.h"
#include "Data/Defs/FontDef.h"
#include "Data/Defs/LanguageDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Data/Texts/GameLOC.h"
#include "Gallery/Gallery.h"
#include "Game/World/GameAudio.h"
#include "GameTest.h"
#include "Online/Services/AdManager.h"
#include "Phone/Store.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIQuestionRefs.h"
#include "UI/Font.h"
#include "UI/Parts/ArrowStrip.h"
#include "UI/Parts/Interlude.h"
#include "UI/Parts/Shown.h"
#include "UI/Parts/Till.h"
#include "UI/Parts/TimeLeft.h"

#include <regex>
#include <thread>

TEST(ArrowStrip, WrapsOrStopsAtItsEnds)
{
    const struct {
        int Items;
        bool Wraps;
        int Steps;
        std::vector<int> Shown;
    } cases[] = {{5, true, -1, {4, 0, 1}}, {5, true, 6, {1, 2, 3}}, {2, true, 0, {0, 1, 0}}, {5, false, -1, {0, 1, 2}},
        {5, false, 4, {2, 3, 4}}, {2, false, 1, {0, 1, -1}}, {0, true, 1, {-1, -1, -1}}};
    for (const auto& each : cases) {
        int offset = 0;
        const ArrowStrip strip{offset, 3, each.Items, each.Wraps};
        strip.Move(each.Steps);
        EXPECT_EQ((std::vector{strip.ItemAt(0), strip.ItemAt(1), strip.ItemAt(2)}), each.Shown);
        EXPECT_EQ(strip.HasOutOfSight([](int item) { return item == 3; }), each.Items > 3 && !std::ranges::count(each.Shown, 3));
    }
}

TEST_F(GameTest, CountdownsNameTheirUnitsInThePlayersLanguage)
{
    Start();
    for (const auto& [language, text] : {std::pair{"English", "5_d_ 0_H_ 18_m"}, {"French", "5_J_ 0_H_ 18_m"},
             {"German", "5_T_ 0_H_ 18_m"}, {"Russian", "5_Д_ 0_ЧАС 18_М"}, {"Japanese", "5_日_ 0_時間 18_分"}}) {
        Gallery::SetLanguage(language);
        EXPECT_EQ(TimeLeft::InOwnUnits("5d 0H 18m"), std::regex_replace(text, std::regex("_"), "\u2009")) << "_ is a thin space";
    }
    EXPECT_EQ(TimeLeft::InOwnUnits("05:18:02"), "05:18:02");
}

class InterludeTest : public GameTest {
protected:
    static Interlude& Front() { return *UI().RootT->Owner().FindBelow<Interlude>(); }
};

TEST_F(InterludeTest, AnAdHoldsTheGameAndPaysOnlyAtItsEnd)
{
    Start();
    int rewards = 0;
    const auto watch = [&] {
        ASSERT_TRUE(PlayUntil(RewardedAds::IsReady));
        AdManager::Instance->ShowRewardedVideoAd([&] { ++rewards; }, {});
        Play(0.1f);
        ASSERT_TRUE(IsShown(Front().AdPopup));
    };

    watch();
    const auto areSoundsPlayed = [] {
        std::this_thread::sleep_for(std::chrono::milliseconds(5)); // the sounds are still being loaded
        return Game().Audio->Requests.empty();
    };
    EXPECT_TRUE(PlayUntil(areSoundsPlayed, 1)) << "the click that opened it, and its jingle";
    const float heldAt = Game().FrameTimeUnscaled;
    Tap(UI().Hud->Refs->OptionsButton);
    Play(1.5f); // or the next tap would only go on with this one
    EXPECT_EQ(Game().FrameTimeUnscaled, heldAt);
    Tap(Front().AdCloseButton);
    Play(0.1f);
    EXPECT_GT(Game().FrameTimeUnscaled, heldAt);

    watch();
    PressBack();
    Play(float(RewardedAds::ShowSeconds));
    EXPECT_EQ(rewards, 0);
    EXPECT_TRUE(UI().IsHudActive()); // neither the tap nor the back key has reached the game

    watch();
    Play(float(RewardedAds::ShowSeconds));
    EXPECT_EQ(rewards, 1);
    EXPECT_FALSE(IsShown(Front().AdPopup));
    std::erase_if(Errors, [](const std::string& line) { return line.starts_with("[Echo]"); }); // each ad logs such lines
}

TEST_F(InterludeTest, TheTillWaitsForAnAnswerAndTheBackKeySaysNo)
{
    Start();
    std::vector<bool> answers;
    const auto ask = [&] {
        Till::Ask(
            *Game().Datas->GetStoreItem(eStoreItemSubtype::GemBundle_5), [&](bool isBought) { answers.push_back(isBought); });
        Play(0.8f);
    };
    ask();
    ask(); // ignored, because the first question is still open
    EXPECT_TRUE(answers.empty());
    PressBack();
    ask();
    Tap(Front().TillBox->NoButton);
    Play(0.1f);
    ask();
    Tap(Front().TillBox->YesButton);
    Play(0.1f);
    EXPECT_EQ(answers, (std::vector{false, false, true}));
    EXPECT_TRUE(UI().IsHudActive());

    Till::Ask(*Game().Datas->GetStoreItem(eStoreItemSubtype::GemBundle_5), {});
    Play(0.1f);
    Tap(Front().TillBox->YesButton);
    EXPECT_TRUE(Store::OpenQuestion()) << "so soon, it is the second half of a double tap";
}

TEST_F(GameTest, ThePixelFaceSetsEveryTextInLatinAndCyrillicLettersInEveryCut)
{
    Start();
    Label& label = UI().Hud->Refs->TextLevel->GetLabel();
    label.GetRect().SetSize({}); // without limits
    label.HasTags = false;
    label.SetMaterial(Game().GetMaterial("TextPlain")); // with a band behind the text, TextArea() would depend on the accents
    const Ref<Font> titles = UI().Hud->Refs->TextLevel->font();
    const Ref<Font> sentences
        = GameCode::Datas->GetFont(GameCode::Datas->GetLanguage(eLanguage::English)->Font)->GetNormalAsset();
    for (const char* language : {"English", "German", "French", "Italian", "Spanish", "Portuguese", "Russian"}) {
        std::set<char32_t> letters;
        for (const auto& [token, text] : GameLOC::LoadLanguage(language))
            for (size_t at = 0; at < text.size();)
                letters.insert(Text::Next(text, at));
        std::erase_if(letters, [](char32_t letter) { return letter == '{' || letter == '}' || letter >= 0x2E80; });
        ASSERT_GT(letters.size(), 50u) << language;
        std::string all;
        for (const char32_t letter : letters)
            Text::Append(all, letter);
        label.SetText(all);
        for (const auto& [size, height] : {std::pair{8.f, 5}, {8.5f, 7}, {12, 7}, {14, 10}, {22, 14}, {30, 20}}) {
            label.SetFontSize(size);
            EXPECT_TRUE(label.IsInPixels()) << all;
            EXPECT_EQ(label.TextSize().y, height);
        }
        label.SetFont(sentences);
        for (const auto& [size, height] : {std::pair{7.f, 4.5f}, {9, 6.5f}}) {
            label.SetFontSize(size);
            EXPECT_TRUE(label.IsInPixels()) << all;
            EXPECT_FLOAT_EQ(label.TextArea().h, height);
        }
        label.SetFont(titles);
    }
}

TEST_F(GameTest, ALongTextTakesSmallerCutsAndAtLastTheSmoothFace)
{
    Start();
    Label& label = UI().Hud->Refs->TextLevel->GetLabel();
    label.SetFontSize(14);
    label.SetText("HHHH");
    for (const auto& [room, width] : {std::pair{36.f, 36}, {35, 28}, {27, 24}, {23, 20}}) {
        label.GetRect().SetSize({room, 20});
        EXPECT_FLOAT_EQ(label.TextSize().x, float(width));
    }
    label.GetRect().SetSize({19, 20});
    EXPECT_FALSE(label.IsInPixels());
    EXPECT_FALSE(label.IsCut());

    label.GetRect().SetSize({100, 20});
    label.SetText("12 連打");
    EXPECT_FALSE(label.IsInPixels());
    EXPECT_FALSE(label.LacksGlyph());
}
