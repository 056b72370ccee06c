#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Frame/Scheduling.h"
#include "Online/OnlineTest.h"
#include "Online/Services/Help.h"
#include "Online/Services/ZintSOCIAL.h"
#include "Presentation/Views/UIOptionsRefs.h"
#include "Presentation/Views/UIQuestionRefs.h"
#include "UI/Dialogs/UIQuestion.h"
#include "UI/Parts/Shown.h"
#include "UI/Player/UIOptions.h"
#include "UI/RichText.h"

using GameCode::TOKEN;

struct OptionsTest : OnlineTest {
    ~OptionsTest() { ZintSOCIAL::LoginState = eZintSocialLogin::LoggedIn; }

    static UIOptions& Options() { return Screen<UIOptions>(eUIElement::Options); }
    static UIOptionsRefs& Views() { return *Options().Refs(); }
    static void Open()
    {
        UI().CloseActiveElement(eUIElement::Options);
        Play(0.5f);
        UI().ShowElement(eUIElement::Options);
        Play(0.5f);
    }
    static void TapTimes(const Ref<UIZintButton>& button, int times)
    {
        for (int tap = 0; tap < times; ++tap)
            Tap(button);
    }
    // Returns the title of the open question, or nothing if none is open.
    static std::string Question()
    {
        Play(0.5f);
        return UI().IsLastElementActive(eUIElement::Question) ? Screen<UIQuestion>(eUIElement::Question).Content()->Title : "";
    }
    static std::string Message()
    {
        Play(0.5f);
        return UI().IsLastElementActive(eUIElement::Confirm)
            ? Cast<UIConfirmContent>(Screen(eUIElement::Confirm).RawContent)->Message
            : "";
    }
};

TEST_F(OptionsTest, WhatIsOffIsStruckThroughAndStaysOff)
{
    Start();
    Open();
    Tap(Views().MusicButton);
    PressBack();
    Play(0.5f);
    NextStart();
    Open();
    EXPECT_TRUE(Save().Options->HasFlag(eOptionFlags::MuteMusic));
    EXPECT_TRUE(IsShown(Views().MusicOff));
    EXPECT_FALSE(IsShown(Views().SoundOff) || IsShown(Views().SignButton));
}

TEST_F(OptionsTest, SyncFindsTheCopyOrSaysSo)
{
    Start();
    std::filesystem::remove_all(DataFolder().string() + "-saved-games");
    Open();
    Tap(Views().SyncButton);
    EXPECT_EQ(Message(), TOKEN("options_cloud_notfound_message"));
    PressBack();
    Play(0.5f);
    Game().SaveGame(true);
    Tap(Views().SyncButton);
    EXPECT_EQ(Question(), TOKEN("options_cloud_found_title"));
    EXPECT_TRUE(Views().SyncButton->Interactable);
}

TEST_F(OptionsTest, SignedOutSyncRestsUntilTheNextOpening)
{
    Start();
    Play(0.2f);
    ZintSOCIAL::HandleAuthentication(false);
    Open();
    EXPECT_FALSE(Views().LeaderboardButton->Interactable);
    ASSERT_TRUE(Views().SyncButton->Interactable);
    Tap(Views().SyncButton);
    EXPECT_EQ(Message(), "");
    EXPECT_FALSE(Views().SyncButton->Interactable);
    Open();
    EXPECT_TRUE(Views().SyncButton->Interactable);
}

TEST_F(OptionsTest, TheEighthTapAsksWhereTheSettingsAllowIt)
{
    Start({.Settings = R"({"Misc": {"CanUploadData": true}})"});
    Open();
    TapTimes(Views().IdButton, 8);
    TapTimes(Views().VersionButton, 4);
    Open();
    TapTimes(Views().VersionButton, 3);
    EXPECT_EQ(Question(), "");
    Tap(Views().VersionButton);
    ASSERT_EQ(Question(), TOKEN("options_devup_title"));
    Tap(Screen<UIQuestion>(eUIElement::Question).Refs()->YesButton);
    EXPECT_EQ(Message(), TOKEN("options_devup_thanks"));
    EXPECT_TRUE(TakeError("Custom data upload (UserData) SUCCESS") && TakeError("Custom data upload (LogFile) SUCCESS"));
    EXPECT_EQ(Options().UserIdTapCount + Options().VersionTapCount, 0);
}

TEST_F(OptionsTest, TheMailToSupportTellsWhatItNeeds)
{
    Start();
    const std::string link = UIOptions::SupportMailLink();
    EXPECT_TRUE(link.starts_with("mailto:support@velvetquarter.example?subject=VQR%20Support%20Request&body=Please%20enter"))
        << link;
    EXPECT_TRUE(link.ends_with("Game%20Version%3A%201.0.0%0A%0APlayer%20ID%3A%201%0A%0A______")) << link;
}

TEST_F(OptionsTest, WithoutASiteEachLinkHasItsSectionOfTheHelpInEveryLanguage)
{
    Start();
    Open();
    for (const Ref<UIZintButton>& button :
        {Views().LikeButton, Views().SupportButton, Views().PrivacyButton, Views().TermsButton}) {
        Tap(button);
        EXPECT_EQ(Question(), "");
    }
    EXPECT_TRUE(TakeError("[Echo] [Log] Is Interrupted"));
    const std::pair<const char*, const char*> cases[] = {{GameParams::StoreLink, "rate"}, {GameParams::SupportLink, "support"},
        {GameParams::PrivacyLink, "privacy"}, {GameParams::TermsLink, "terms"}, {GameParams::WebSite, "follow"},
        {"https://velvetquarter.example/../../terms", "follow"}};
    for (int language = 0; language < int(eLanguage::Count); ++language)
        for (const auto& [link, section] : cases) {
            Save().Language = eLanguage(language);
            std::string page;
            EXPECT_TRUE(System::ReadWhole(Help::PageFor(link), page)) << link;
            EXPECT_NE(page.find(fmt::format("<body class=\"{}\">", section)), page.npos) << link;
            EXPECT_NE(page.find(fmt::format("<section id=\"{}\">", section)), page.npos) << link;
        }
    EXPECT_EQ(Help::PageFor("https://games.example/privacy"), "");
}

TEST_F(OptionsTest, WhatCannotBeOpenedIsNamedInTheGamesOwnWindow)
{
    Start();
    GameCode::OpenLink("gopher://games.example/<b>");
    EXPECT_TRUE(TakeError("No link that may be opened"));
    EXPECT_NE(RichText::Parse(Message()).Plain.find("gopher://games.example/<b>"), std::string::npos);
}

TEST_F(OptionsTest, TheBestWaveStandsInTheGamesOwnWindow)
{
    Start();
    Save().SetStat(eStat::HighestWave, 77);
    Open();
    Tap(Views().LeaderboardButton);
    EXPECT_EQ(Message(), TOKEN("options_best_wave", 77));
    EXPECT_TRUE(TakeError("[Echo] [Log] Is Interrupted"));
}
