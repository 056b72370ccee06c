#include "Online/Server/GameServer.h"
#include "Core/Base64.h"
#include "Data/Texts/Texts.h"
#include "Frame/FileLog.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Online/Server/ServerRequests.h"
#include "Presentation/Screens/GameUI.h"
#include "Util/ZintStringExtensions.h"

using namespace ServerRequests;
using GameCode::TOKEN;

static std::string SaveName(int playerId)
{
    return fmt::format("UserData_{}.txt", playerId);
}

void GameServer::UploadCustomData(int playerId, bool showConfirmation)
{
    try {
        UploadCustomData(eDataSubmission::UserData, SaveName(playerId), showConfirmation ? TOKEN("options_devup_thanks") : "");
        UploadCustomData(eDataSubmission::LogFile, fmt::format("UserLog_{}.txt", playerId), "");
    } catch (const std::exception& error) {
        Log::Error(fmt::format("[Error] Failed to submit log: {}", error.what()));
    }
}

void GameServer::UploadCustomData(eDataSubmission submissionType, const std::string& filename, const std::string& confirmation)
{
    GameCode::Run(UploadCustomDataCR(submissionType, filename, confirmation));
}

void GameServer::DownloadCustomData(int playerId)
{
    GameCode::Run(DownloadCustomDataCR(SaveName(playerId)));
}

// Returns the content escaped, as the server stores it; the request escapes it once more. The log file is already escaped.
static std::string ContentOf(eDataSubmission submissionType)
{
    switch (submissionType) {
    case eDataSubmission::UserData:
        return WebRequest::Escape(GameInst::LoadSaveDataFromDiskAsString());
    case eDataSubmission::LogFile:
        return FileLog::GetLogFileContent();
    }
    return "";
}

Routine GameServer::UploadCustomDataCR(eDataSubmission submissionType, std::string filename, std::string confirmation)
{
    const WebRequest request
        = WebRequest::Post(PlayerServerURL(SupportScript), {{"CustomData", ContentOf(submissionType)}, {"File", filename}});
    co_await Answered(request);
    if (!request.Error().empty()) {
        Log::Error(fmt::format("Custom data upload ({0}) FAILED: {1}", EnumName(submissionType), request.Error()));
        co_return;
    }
    if (!confirmation.empty())
        GameCode::UI->ShowConfirm(TOKEN("g_thanks"), confirmation);
    Log::Error(fmt::format("Custom data upload ({0}) SUCCESS", EnumName(submissionType)));
}

Routine GameServer::DownloadCustomDataCR(std::string filename)
{
    const WebRequest request = WebRequest::Get(PlayerServerURL(SupportFolder + filename));
    co_await Answered(request);
    if (!request.Error().empty()) {
        Log::Error("Custom data download failed: " + request.Error());
        GameCode::UI->ShowConfirm(TOKEN("g_error"), TOKEN("options_devdown_failed"));
        co_return;
    }
    GameInst::Bytes bytes;
    try {
        bytes = Base64::Decode(Trimmed(WebRequest::Unescape(request.Body())));
    } catch (const GameError& error) {
        Log::Error(fmt::format("Custom data download failed: {}", error.what()));
        co_return;
    }
    GameCode::Game->LoadDataFromCloud(std::move(bytes));
}
