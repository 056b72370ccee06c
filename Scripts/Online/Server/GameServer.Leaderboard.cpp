#include "Online/Server/GameServer.h"
#include "Frame/Diagnostics.h"
#include "Frame/GameEngine.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Online/Server/LBInfo.h"
#include "Online/Server/ServerRequests.h"
#include "Phone/System.h"
#include "Save/Records/SavedData.h"
#include "Util/ZintStringExtensions.h"

using namespace ServerRequests;
using std::to_string;

// All phones share one table, also in builds for developers.
std::string GameServer::LBGetTableName(std::string& platformString)
{
    const std::string device = System::PlatformName();
    platformString = device == "Android" ? "ANDROID" : device == "iOS" ? "IOS" : "DEV";
    return platformString == "DEV" ? "LB_DEV" : "LB_ALL";
}

void GameServer::LBTrySetName(SavedData& data, const std::string& nameToCheck, LBResult result)
{
    GameCode::Run(LBTrySetNameCR(&data, nameToCheck, std::move(result)));
}

void GameServer::LBReport(SavedData& data, int score, LBResult result)
{
    GameCode::Run(LBReportCR(&data, score, std::move(result)));
}

void GameServer::LBFetch(SavedData& data, LBRows rows, LBResult result)
{
    LBRefreshTimer = LBRefreshInterval;
    GameCode::Run(LBFetchCR(&data, std::move(rows), std::move(result)));
}

static void Fail(const GameServer::LBResult& result, eLBErrorCode code, const std::string& message)
{
    GameCode::fatal(message);
    result(code);
}

Routine GameServer::LBTrySetNameCR(Ref<SavedData> data, std::string nameToCheck, LBResult result)
{
    std::string platform;
    const std::string table = LBGetTableName(platform);
    const WebRequest request = WebRequest::Post(PlayerServerURL(LeaderboardScript),
        {{"CheckNameAvailability", table}, {"PlayerId", to_string(data->PlayerId)}, {"Platform", platform},
            {"NameToCheck", IfEmpty(nameToCheck, "NULL")}});
    co_await Answered(request);
    if (!request.Error().empty())
        Fail(result, eLBErrorCode::FailedToSetName_NoConnect, "[Server] LBTrySetNameCR Error: " + request.Error());
    else
        result(EqualsCI(Trimmed(request.Body()), "true") ? eLBErrorCode::Success : eLBErrorCode::FailedToSetName_NoSuccess);
}

Routine GameServer::LBReportCR(Ref<SavedData> data, int score, LBResult result)
{
    if (!data->HasValidName()) {
        result(eLBErrorCode::FailedToSendScore_1);
        co_return;
    }
    LBLastReportedScore = score;
    std::string platform;
    const std::string table = LBGetTableName(platform);
    const WebRequest request = WebRequest::Post(PlayerServerURL(LeaderboardScript),
        {{"LBEntryToTable", table}, {"PlayerId", to_string(data->PlayerId)}, {"Score", to_string(score)}, {"Platform", platform},
            {"PlayerName", data->PlayerName}, {"HeadGearId", to_string(GameInst::GetLBHeadId(*data))}});
    co_await Answered(request);
    if (!request.Error().empty())
        Fail(result, eLBErrorCode::FailedToSendScore_3, "[Server] LBReportCR Error: " + request.Error());
    else
        result(eLBErrorCode::Success);
}

Routine GameServer::LBFetchCR(Ref<SavedData> data, LBRows rows, LBResult result)
{
    std::string platform;
    const std::string table = LBGetTableName(platform);
    const WebRequest request = WebRequest::Post(
        PlayerServerURL(LeaderboardScript), {{"GetLB", table}, {"PlayerId", to_string(data->PlayerId)}, {"Platform", platform}});
    co_await Answered(request);
    if (!request.Error().empty()) {
        Fail(result, eLBErrorCode::FailedToFetchScores_1, "[Server] Fetch LB Error 1: " + request.Error());
    } else if (request.Body().empty()) {
        Fail(result, eLBErrorCode::FailedToFetchScores_2, "[Server] Fetch LB Error 2");
    } else if (const std::optional<LBInfo> info = GameEngine::DeserializeJson<LBInfo>(request.Body())) {
        Guarded([&] { rows(*info); }); // guarded, because the caller waits for the result even if this fails
        result(eLBErrorCode::Success);
    } else {
        Fail(result, eLBErrorCode::FailedToFetchScores_3, "[Server] Fetch LB Error 3");
    }
}
