#include "Data/eCostume.h"
#include "Data/eRewardSource.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintBuildSettings.h"
#include "Online/OnlineTest.h"
#include "Online/Server/GameSessionStats.h"
#include "Online/Server/LBInfo.h"
#include "Online/WebServer.h"
#include "Util/ZintUtils.Text.h"

#include <regex>
#include <thread>

using Form = WebRequest::Form;

// The player has played with the stand-in server before, and now gets a real one.
struct HttpTest : OnlineTest {
    HttpTest()
    {
        Start({.Level = eLevel::Park, .Wave = 3, .WavesCleared = 20, .Gold = 7, .Gems = 8, .MP = 9});
        Play(0.2f);
        Web.emplace(StandInServer::OfThisGame());
        GameServer::AddressOverride = Web->Address() + "/";
    }
    ~HttpTest()
    {
        GameCode::BuildSettings().SettingsServerBaseURL.clear();
        GameServer::AddressOverride.reset();
        WebRequest::TimeLimit = usualTimeLimit;
    }

    // Waits in real time, because the game's clock would run ahead of the sockets.
    [[nodiscard]] static bool WaitUntil(const std::function<bool()>& isThere)
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        for (; !isThere(); Loop::Step()) {
            if (std::chrono::steady_clock::now() > end)
                return false;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return true;
    }
    void Restart(DateTime date = Situation::QuietDay())
    {
        StartAgain(date);
        Game().HoldBattle();
        Lines.clear();
    }
    void Connect()
    {
        Restart();
        ASSERT_TRUE(WaitUntil([&] { return Server().IsConnected && Web->Find("CheckingDevGift"); }));
    }
    Form Posted(const std::string& mark)
    {
        EXPECT_TRUE(WaitUntil([&] { return Web->Find(mark).has_value(); })) << mark;
        return Web->Find(mark).value_or(WebServer::Request()).Fields;
    }
    static std::string Names(const Form& form)
    {
        std::string names;
        for (const auto& field : form)
            names += (names.empty() ? "" : " ") + field.first;
        return names;
    }
    eLBErrorCode ResultOf(const std::function<void(GameServer::LBResult)>& request)
    {
        const auto results = std::make_shared<std::vector<eLBErrorCode>>();
        request([results](eLBErrorCode code) { results->push_back(code); });
        EXPECT_TRUE(WaitUntil([&] { return !results->empty(); }));
        Play(0.1f);
        EXPECT_EQ(results->size(), 1u);
        return results->at(0);
    }
    eLBErrorCode SetName(const std::string& name)
    {
        return ResultOf([&](auto result) { Server().LBTrySetName(Save(), name, result); });
    }
    eLBErrorCode Report(int score)
    {
        return ResultOf([&](auto result) { Server().LBReport(Save(), score, result); });
    }
    eLBErrorCode Fetch()
    {
        return ResultOf([&](auto result) {
            Server().LBFetch(
                Save(), [this](const LBInfo& info) { Rows = info; }, result);
        });
    }

    std::optional<WebServer> Web;
    LBInfo Rows;

private:
    const double usualTimeLimit = WebRequest::TimeLimit;
};

constexpr const char* PlayerFields = "Username PlayerLevel BeltLevel CurrentGold CurrentGems CurrentJade TotalGems CurrentWave "
                                     "HighestWave TotalMasteryTimes Revives Version";
constexpr const char* StatFields
    = "EnemiesKilled MinibossesKilled BossesKilled WavesCleared CombosDone AbilitiesUsed ScrollsUsed "
      "GoldEarned HighestStreak TotalUpgrades TotalDeaths HighestWave PlayTime SessionCount Tenure "
      "AbilitySlot1 AbilitySlot2 AbilitySlot3 AbilitySlot4 First24HoursSpend First3DaysSpend "
      "First7DaysSpend First14DaysSpend SpendTotal";

TEST_F(HttpTest, ANewPlayerGetsSettingsTimeAndAnId)
{
    StartNewPlayer(Situation::HalloweenDay());
    ASSERT_TRUE(WaitUntil([] { return Server().IsConnected; }));
    EXPECT_EQ(Server().CurrentEvent->Type, eSpecialEvent::Halloween);
    EXPECT_TRUE(
        std::regex_match(Web->Find("Settings_Live")->Target, std::regex(R"(/settings/Settings_Live\.txt\?c=[-0-9a-f]{36})")));
    EXPECT_EQ(Web->Find("Services")->Target, "/scripts/Services.php?action=GetServerTime");

    const Form report = Posted("PLAYER_DEV&PlayerId=0");
    EXPECT_EQ(Names(report), fmt::format("Table PlayerId IsNewPlayer {} {}", PlayerFields, StatFields));
    EXPECT_EQ(Form(report.begin() + 2, report.begin() + 4), (Form{{"IsNewPlayer", "True"}, {"Username", ""}}));
    EXPECT_EQ(Posted("CheckingDevGift"), (Form{{"Table", "PLAYER_DEV"}, {"PlayerId", "1"}, {"CheckingDevGift", "1"}}));
    EXPECT_EQ(Web->Find("CheckingDevGift")->Target, "/scripts/VQR_Player.php");
}

TEST_F(HttpTest, APauseReportsWhatHappenedSinceTheLastOne)
{
    Connect();
    Web->Forget();
    GameSessionStats& stats = *Game().SessionStats;
    Save().PlayTime = 90;
    stats.Deaths = 3;
    stats.TimeSpentInWave = 11;
    stats.IncWaveMetric(15);
    stats.IncWaveMetric(3);
    Game().IncreaseCurrency(eCurrency::Gems, 5, eRewardSource::Quest);
    Game().IncreaseCurrency(eCurrency::Gold, 4, eRewardSource::None);
    Game().IncreaseCurrency(eCurrency::Gold, 2, eRewardSource::GoldDrop);
    Loop::SetPaused(true);
    Loop::SetPaused(false);

    const std::string counters
        = "Table PlayerId GameVersion BuildVersion SessionLength TotalUpgrades GoldEarned GoldConverted "
          "GemsEarned JadeEarned JadeConverted GoldSpent GemsSpent JadeSpent MasteryTimes AbilitiesUsed "
          "WavesCompleted Deaths EnemiesKilled Revives TotalMasteryUpgrades PlayerLevelsGained BeltLevelsGained";
    const Form session = Posted("SESSION_DEV");
    EXPECT_EQ(Names(session), counters + " Currency_Gold_GoldDrop Currency_Gems_Quest Wave_3");
    for (const char* part :
        {"&GoldEarned=6&GoldConverted=0&GemsEarned=5&", "&Deaths=3&", "_GoldDrop=2&Currency_Gems_Quest=5&Wave_3=11"})
        EXPECT_TRUE(Web->Find(part)) << part;
    EXPECT_EQ(Names(Posted("PLAYER_DEV")), fmt::format("Table PlayerId {} {}", PlayerFields, StatFields));
    for (const char* part : {"&PlayerLevel=2&BeltLevel=1&CurrentGold=13&CurrentGems=13&CurrentJade=9&",
             "&CurrentWave=4&HighestWave=21&", "&PlayTime=90&"})
        EXPECT_TRUE(Web->Find(part)) << part;

    Web->Forget();
    Save().IsInsideEvent = true;
    Server().OnGameOverReport(Save(), Game().SessionStats);
    Save().IsInsideEvent = false;
    EXPECT_EQ(Names(Posted("SESSION_DEV")), counters);
    EXPECT_EQ(Names(Posted("PLAYER_DEV")),
        fmt::format("Table PlayerId {} EventPlaytime EventWave EventEntered {}", PlayerFields, StatFields));
}

TEST_F(HttpTest, OnlyANumberAboveZeroIsAnId)
{
    Connect();
    for (const auto& [reply, id] : {std::pair("0", 1), {"-1", 1}, {"", 1}, {"<html>", 1}, {"99999999999", 1}, {"42\n", 42}}) {
        Web->AnswerWith("PLAYER_DEV", WebServer::Text(reply));
        const RoutineHandle report = GameCode::Run(GameServer::ReportPlayerDataCR(&Save(), false));
        ASSERT_TRUE(WaitUntil([&] { return !Routines::IsRunning(report); }));
        EXPECT_EQ(Save().PlayerId, id) << reply;
    }
}

TEST_F(HttpTest, TheLeaderboardsRequests)
{
    using enum eLBErrorCode;
    Connect();
    EXPECT_EQ(Report(5), FailedToSendScore_1);
    EXPECT_EQ(Server().LBLastReportedScore, 0);
    EXPECT_FALSE(Web->Find("VQR_LB"));

    EXPECT_EQ(SetName(""), Success);
    EXPECT_EQ(Posted("CheckName"),
        (Form{{"CheckNameAvailability", "LB_DEV"}, {"PlayerId", "1"}, {"Platform", "DEV"}, {"NameToCheck", "NULL"}}));
    Save().PlayerName = "Zoë &=+%";
    Game().GiveCostume(eCostume::Santa);
    Save().EquipCostume(eCostume::Santa);
    const int head = Save().GetCostumeGear(eGearType::Head)->Id;
    EXPECT_EQ(Report(21), Success);
    EXPECT_EQ(Posted("LBEntry"),
        (Form{{"LBEntryToTable", "LB_DEV"}, {"PlayerId", "1"}, {"Score", "21"}, {"Platform", "DEV"}, {"PlayerName", "Zoë &=+%"},
            {"HeadGearId", std::to_string(head)}}));

    EXPECT_TRUE(Server().LBShouldRefresh());
    EXPECT_EQ(Fetch(), Success);
    EXPECT_EQ(Posted("GetLB"), (Form{{"GetLB", "LB_DEV"}, {"PlayerId", "1"}, {"Platform", "DEV"}}));
    EXPECT_EQ(Web->Find("GetLB")->Target, "/scripts/VQR_LB.php");
    ASSERT_EQ(Rows.TopRows.Count(), 1);
    EXPECT_EQ(std::tie(Rows.PlayerRow.Rank, Rows.TopRows[0].Score, Rows.TopRows[0].PlayerName, Rows.TopRows[0].HeadGearId),
        std::tuple(1, 21, "Zoë &=+%", head));
    Server().LBRefreshTimer = 15;
    Server().Tick(6);
    EXPECT_FLOAT_EQ(Server().LBRefreshProgress(), 0.4f);
    Server().Tick(10);
    EXPECT_TRUE(Server().LBShouldRefresh() && Server().LBRefreshProgress() == 1);
}

TEST_F(HttpTest, TheLeaderboardOnBadDays)
{
    using enum eLBErrorCode;
    Connect();
    Save().PlayerName = "Me";
    for (const auto& [reply, code] : {std::pair(" True\n", Success), {"false", FailedToSetName_NoSuccess},
             {"1", FailedToSetName_NoSuccess}, {"", FailedToSetName_NoSuccess}}) {
        Web->AnswerWith("VQR_LB", WebServer::Text(reply));
        EXPECT_EQ(SetName("Me"), code) << reply;
    }
    for (const auto& [reply, code] : {std::pair("{}", Success), {R"({"TopRows": null})", Success}, {"", FailedToFetchScores_2},
             {"<html>", FailedToFetchScores_3}, {"[1]", FailedToFetchScores_3}}) {
        Web->AnswerWith("VQR_LB", WebServer::Text(reply));
        EXPECT_EQ(Fetch(), code) << reply;
    }
    WebRequest::TimeLimit = 0.3;
    Web->AnswerWith("VQR_LB", Web->Silence());
    EXPECT_EQ(SetName("Me"), FailedToSetName_NoConnect);
    EXPECT_EQ(Report(3), FailedToSendScore_3);
    EXPECT_EQ(Server().LBLastReportedScore, 3);
    EXPECT_EQ(Fetch(), FailedToFetchScores_1);
    for (const char* line :
        {"LBTrySetNameCR Error: Timeout", "LBReportCR Error: ", "Fetch LB Error 1: ", "Fetch LB Error 2", "Fetch LB Error 3"})
        EXPECT_TRUE(TakeError(std::string("[Fatal] [Server] ") + line)) << line;
    EXPECT_TRUE(TakeError("[Error] [DeserializeJson] "));
}

TEST_F(HttpTest, SupportGetsTheSaveAndGivesItBack)
{
    Connect();
    Server().DownloadCustomData(1);
    ASSERT_TRUE(WaitUntil([] { return UI().IsLastElementActive(eUIElement::Confirm); }));
    EXPECT_TRUE(TakeError("Custom data download failed: HTTP status 404"));
    EXPECT_EQ(Web->Find("UserData")->Target, "/settings/VQR_CustomData/UserData_1.txt");

    Web->Forget();
    Server().UploadCustomData(1, false);
    ASSERT_TRUE(WaitUntil([&] { return Errors.size() == 2; }));
    EXPECT_TRUE(TakeError("Custom data upload (UserData) SUCCESS") && TakeError("Custom data upload (LogFile) SUCCESS"));
    EXPECT_EQ(Posted("UserData"),
        (Form{{"CustomData", WebRequest::Escape(GameInst::LoadSaveDataFromDiskAsString())}, {"File", "UserData_1.txt"}}));
    EXPECT_EQ(Names(Posted("UserLog_1.txt")), "CustomData File");
    EXPECT_EQ(Web->Find("UserLog")->Target, "/settings/VQR_CustomData.php");
    Server().DownloadCustomData(1);
    EXPECT_TRUE(WaitUntil([] { return UI().IsLastElementActive(eUIElement::Question); }));

    Web->AnswerWith("UserData", WebServer::Text("no base 64!"));
    Server().DownloadCustomData(1);
    EXPECT_TRUE(WaitUntil([&] { return TakeError("Custom data download failed: "); }));
    Server().UploadCustomData(eDataSubmission::LogFile, "../vqr_v2.dat", "");
    EXPECT_TRUE(WaitUntil([&] { return TakeError("Custom data upload (LogFile) FAILED: HTTP status 400"); }));
}

TEST_F(HttpTest, WhenNothingWorksTheGamePlaysOnWithWhatItHad)
{
    const std::pair<WebServer::Handler, const char*> days[] = {
        {[](auto&, httplib::Response& reply) { reply.status = 500; }, "HTTP status 500"},
        {[&](auto&, httplib::Response& reply) { reply.set_redirect(Web->Address() + "/elsewhere"); }, "Only https is allowed"},
        {WebServer::HalfOf("title=A|message=B|gems+50|gems+50|gems+50|gems+50|gems+50"), "Transferred a partial file"},
        {Web->Silence(), "Timeout was reached"},
    };
    for (const auto& [handler, reason] : days) {
        SCOPED_TRACE(reason);
        if (std::string_view(reason).starts_with("Timeout"))
            WebRequest::TimeLimit = 0.3;
        Web->AnswerWith("/", handler);
        Restart();
        const double start = Clock::Time();
        ASSERT_TRUE(WaitUntil([&] { return CountLines("[Server] ERROR Failed to download game settings: ") == 1; }));
        EXPECT_GE(Clock::Time() - start, 6);
        EXPECT_EQ(CountLines("[Server] ERROR: failed to download from "), 6);
        EXPECT_TRUE(TakeError("Exceeded maximum number of tries"));
        EXPECT_TRUE(TakeError(std::string("[Fatal] [Server] Report Player Error: ") + reason));
        EXPECT_TRUE(TakeError(std::string("[Fatal] [Server] Gifting Error: ") + reason));
        EXPECT_FALSE(Web->Find("elsewhere") || Server().IsConnected);
        EXPECT_EQ(std::tuple(Save().PlayerId, Save().Gems(), Server().Settings->StoreItems.Count()), std::tuple(1, 8u, 12));
    }
}

TEST_F(HttpTest, TenMegabytesOfAnything)
{
    std::string entries = R"({"SpecialEvents":[{})";
    while (entries.size() < 10 << 20)
        entries
            += R"(,{"TimeStamp":"|gems+1|......................................................................................"})";
    Web->AnswerWith("/", WebServer::Text(ZintUtils::XORString(entries + "]}", ZintUtils::SharedXORKey)));
    Restart();
    ASSERT_TRUE(WaitUntil([&] { return Errors.size() == 2; }));
    EXPECT_LT(Errors[0].size() + Errors[1].size(), 100'000u);
    EXPECT_TRUE(TakeError("[Server] Exiting download routine. JSON Validation failed ERROR (the text is too long)."));
    EXPECT_TRUE(TakeError("[Fatal] [Server] Error gifting: "));
    EXPECT_EQ(std::tuple(Save().PlayerId, Save().Gems(), Server().IsConnected), std::tuple(1, 8u, false));
}

TEST_F(HttpTest, WithoutTheTimeTheSettingsHoldAndARunningEventStays)
{
    Save().SpecialEvent->Type = eSpecialEvent::Christmas;
    Save().SpecialEvent->TimeLeft = 1e6;
    Save().SpecialEvent->HasSeenWelcome = true;
    for (const auto& [reply, line] : {std::pair("", "[Server] ERROR Failed to grab time from server"),
             {"soon", "[Server] ERROR failed to parse time value from server: soon"}}) {
        Web->AnswerWith("GetServerTime", WebServer::Text(reply));
        Restart();
        ASSERT_TRUE(WaitUntil([&] { return CountLines("[DEBUG] HandleServerSettings") == 1; }));
        EXPECT_EQ(CountLines(line), 1);
        EXPECT_FALSE(Server().IsConnected || Server().Settings->StoreBundles->BundleList.empty());
        EXPECT_GT(Save().SpecialEvent->TimeLeft, 9e5);
    }
}

TEST_F(HttpTest, AnAnswerAfterARestartReachesNobody)
{
    Connect();
    Web->Forget();
    Web->AnswerWith("PLAYER_DEV", Web->Silence("77"));
    Server().OnGameOverReport(Save(), Game().SessionStats);
    Posted("PLAYER_DEV");
    Web->AnswerWith("nothing", {});
    GameEngine::Restart();
    Loop::Step();
    Web->EndSilence();
    Posted("CheckingDevGift");
    ASSERT_TRUE(WaitUntil([] { return Server().IsConnected; }));
    EXPECT_EQ(Save().PlayerId, 1);
}

TEST_F(HttpTest, TheReportsOfAQuitArrive)
{
    Connect();
    Web->Forget();
    Quit(); // ends the routines that wait for the answers
    for (int wait = 0; wait < 1000 && !(Web->Find("SESSION_DEV") && Web->Find("PLAYER_DEV")); ++wait)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_TRUE(Web->Find("SESSION_DEV") && Web->Find("PLAYER_DEV"));
    Restart();
}
