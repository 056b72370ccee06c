#include "Data/Texts/Texts.h"
#include "Online/OnlineTest.h"
#include "Online/Services/ZintSOCIAL.h"
#include "Phone/Preferences.h"
#include "Presentation/Views/UILBRefs.h"
#include "Presentation/Views/UIPlayerMenuRefs.h"
#include "UI/Controls.h"
#include "UI/Parts/Shown.h"
#include "UI/Player/UIPlayerMenu.h"
#include "UI/RichText.h"
#include "Util/ZintUtils.Text.h"

using GameCode::TOKEN;
using Texts = std::vector<std::string>;

struct LeaderboardTabTest : OnlineTest {
    LeaderboardTabTest()
    {
        Start({.WavesCleared = 20});
        Play(0.2f);
        Game().HoldBattle();
        WebRequest::SetLocalServer([this, standIn = StandInServer(StandInServer::OfThisGame())](auto& path, auto& form) {
            Asked.push_back(form->front().first);
            return Replies.contains(Asked.back()) ? Replies[Asked.back()] : standIn.Answer(path, form);
        });
        UI().ShowElement(eUIElement::PlayerMenu);
        Play(0.5f);
    }
    ~LeaderboardTabTest()
    {
        StandInServer::PlugIn();
        Preferences::SetText("user name", "");
        ZintSOCIAL::Username.clear();
    }

    static UIPlayerMenu& Menu() { return Screen<UIPlayerMenu>(eUIElement::PlayerMenu); }
    static UIPlayerMenuRefs& Views() { return *Menu().Refs(); }
    static void Select()
    {
        Tap(Views().TabButtons[0]);
        Tap(Views().TabButtons[3]);
        Play(0.2f);
    }
    static void Submit()
    {
        Tap(Views().LBSubmitButton);
        Play(0.2f);
    }
    static std::string Error() { return IsShown(Views().LBError) ? Views().LBError->text() : ""; }
    static UILBRefs& Row(size_t place) { return *Cast<UILBRefs>(Cast<UIZintScrollviewPooled>(Views().TabSVs[3])->Items[place]); }

    Texts Asked;                                      // the first field of each request
    std::map<std::string, WebRequest::Reply> Replies; // by the request's first field; the stand-in server gives all others
};

TEST_F(LeaderboardTabTest, FromTheTypedNameToTheOwnRow)
{
    Select();
    EXPECT_TRUE(Game().SeenLBTab);
    Input::Type("ä__b <c>李-+!");
    Play(0.1f);
    EXPECT_EQ(Views().LBInputField->Text(), "ä_bc李-");
    EXPECT_EQ(Error(), TOKEN("lb_error_symbol")); // the tab says why letters were refused
    Submit();
    EXPECT_EQ(Asked, (Texts{"CheckNameAvailability", "LBEntryToTable", "GetLB"}));
    EXPECT_EQ(Game().LoadDataFromDisk()->PlayerName, "ä_bc李");
    EXPECT_TRUE(IsShown(Views().LBHeader) && !IsShown(Views().LBInput) && !IsShown(Views().LBSubmit));
    EXPECT_EQ(std::pair(Row(0).Name->text(), Row(0).Score->text()), std::pair("ä_bc李 " + TOKEN("g_you"), std::string("21")));

    Asked.clear();
    Select();
    EXPECT_TRUE(Views().LBRefresh->Owner().IsActiveInScene());
    Server().Tick(15);
    Play(0.2f);
    EXPECT_FALSE(Views().LBRefresh->Owner().IsActiveInScene());
    EXPECT_EQ(Asked, Texts{});
    Select();
    EXPECT_EQ(Asked, Texts{"GetLB"});
    Server().Tick(15);
    Save().SetStat(eStat::HighestWave, 30);
    Select();
    EXPECT_EQ(Asked, (Texts{"GetLB", "LBEntryToTable", "GetLB"}));
    EXPECT_EQ(Row(0).Score->text(), "30");
}

TEST_F(LeaderboardTabTest, NamesThatWillNotDo)
{
    Preferences::SetText("user name", "  ab  c_ ");
    Select();
    const std::string proposed = Views().LBInputField->Text(), word = std::string(ZintUtils::BadWords()[0]);
    for (const std::string& name : Texts{"", "a-", "12345", "xx" + word.substr(0, 1) + "_" + word.substr(1) + "xx"}) {
        Views().LBInputField->SetText(name);
        Submit();
        EXPECT_EQ(Error(), TOKEN("lb_error_badname")) << name;
    }
    EXPECT_EQ(Asked, Texts{});
    Input::Type("a");
    Play(0.1f);
    EXPECT_EQ(Error(), "") << "another name is on its way";

    Views().LBInputField->SetText(proposed);
    Replies["CheckNameAvailability"] = {.Body = "false"};
    Submit();
    EXPECT_EQ(Error(), TOKEN("lb_error_dupname"));
    EXPECT_FALSE(Save().HasValidName());
    Replies = {{"LBEntryToTable", {500}}};
    Submit();
    EXPECT_EQ(Error(), TOKEN("lb_error_server", 103));
    EXPECT_EQ(Save().PlayerName, "ab c");
    EXPECT_TRUE(TakeError("[Fatal] [Server] LBReportCR Error"));
}

TEST_F(LeaderboardTabTest, AFailedFetchCanBeTriedAgainAtOnce)
{
    Save().PlayerName = "Me";
    Replies["GetLB"] = {503};
    Select();
    EXPECT_EQ(Error(), TOKEN("lb_error_server", 1001));
    EXPECT_TRUE(TakeError("[Fatal] [Server] Fetch LB Error 1"));
    Select();
    EXPECT_EQ(Error(), TOKEN("lb_error_nodata"));
    Replies.clear();
    Submit();
    EXPECT_TRUE(IsShown(Views().LBHeader));
}

TEST_F(LeaderboardTabTest, EnterSendsTheName)
{
    Select();
    Input::PressKey(Input::EditKey::Enter);
    Play(0.1f);
    EXPECT_EQ(Error(), TOKEN("lb_error_badname"));
    Input::Type("Ada"); // the field is still open
    Input::PressKey(Input::EditKey::Enter);
    Play(0.2f);
    EXPECT_EQ(Save().PlayerName, "Ada");
    EXPECT_TRUE(IsShown(Views().LBHeader));
}

TEST_F(LeaderboardTabTest, RowsOfOthers)
{
    Save().PlayerName = "Me";
    Replies["GetLB"] = {.Body = R"({"PlayerRow": {"PlayerId": 1, "Rank": 42, "PlayerName": "Me", "HeadGearId": 1}, "TopRows": [
        {"PlayerId": 5, "Rank": 1, "Score": 1239, "PlayerName": "DrZ"}, {"Rank": 2, "PlayerName": "<size=99>Big", "HeadGearId": 8}]})"};
    Select();
    EXPECT_TRUE(IsShown(Row(0).Rank) && !IsShown(Row(0).Trophy) && Row(0).Rank->text() == "42");
    EXPECT_EQ(Row(0).BG->GetSprite(), UI().GetSprite("Backing_Entry4"));
    EXPECT_EQ(Row(1).Icon->GetSprite(), UI().GetSprite("DrZ_Face"));
    EXPECT_EQ(Row(1).Score->text(), "1.23K");
    EXPECT_EQ(Row(2).Trophy->GetSprite(), UI().GetSprite("Trophy_02"));
    EXPECT_EQ(Row(2).BG->GetSprite(), UI().GetSprite("Backing_Entry10"));

    Save().PlayerId = 0; // others' rows without an id must not become the player's own
    Select();
    EXPECT_EQ(RichText::Parse(Row(2).Name->text()).Plain, "<size=99>Big");
}
