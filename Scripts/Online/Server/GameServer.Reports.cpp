#include "Online/Server/GameServer.h"
#include "Frame/Diagnostics.h"
#include "Frame/Scheduling.h"
#include "Online/Server/GameSessionStats.h"
#include "Online/Server/ServerRequests.h"
#include "Online/Services/ZintSOCIAL.h"
#include "Save/Records/SavedData.h"
#include "Util/ZintStringExtensions.h"

using namespace ServerRequests;

namespace {

struct Report {
    WebRequest::Form Fields;

    void Add(std::string name, const TextArg& value) { Fields.emplace_back(std::move(name), value.Text()); }
};

Report PlayerReport(SavedData& data, bool isNewPlayer)
{
    Report report;
    data.SetStat(eStat::PlayTime, data.PlayTime); // otherwise only the player's menu brings it up to date
    report.Add("Table", GameServer::GetTableName(GameServer::PLAYER_TABLE));
    report.Add("PlayerId", data.PlayerId);
    if (isNewPlayer)
        report.Add("IsNewPlayer", true);
    report.Add("Username", ZintSOCIAL::GetUsername());
    report.Add("PlayerLevel", data.ProgressXP->PlayerLevel);
    report.Add("BeltLevel", data.ProgressXP->BeltLevel);
    report.Add("CurrentGold", data.Gold());
    report.Add("CurrentGems", data.Gems());
    report.Add("CurrentJade", data.MP());
    report.Add("TotalGems", data.TotalGems);
    report.Add("CurrentWave", data.GetLevel().WaveIndex + 1);
    report.Add("HighestWave", Truncate<int64_t>(data.GetStat(eStat::HighestWave)));
    report.Add("TotalMasteryTimes", data.MasteryCount);
    report.Add("Revives", data.GemRevives);
    report.Add("Version", GameCode::BuildSettings().GameVersion);
    if (data.IsInsideEvent) {
        report.Add("EventPlaytime", Truncate(data.SpecialEvent->Playtime));
        report.Add("EventWave", data.SpecialEvent->Level->WavesCleared);
        report.Add("EventEntered", data.SpecialEvent->EnterCount);
    }
    for (int stat = 0; stat < int(eStat::Count); ++stat)
        report.Add(EnumName(eStat(stat)), Truncate<int64_t>(data.GetStat(eStat(stat))));
    report.Add("Tenure", data.DayAge);
    for (int number = 1; const Ref<SavedAbilitySlot>& slot : data.GetAbilities())
        report.Add(fmt::format("AbilitySlot{}", number++), slot->Id);
    report.Add("First24HoursSpend", data.First24HoursSpend);
    report.Add("First3DaysSpend", data.First3DaysSpend);
    report.Add("First7DaysSpend", data.First7DaysSpend);
    report.Add("First14DaysSpend", data.First14DaysSpend);
    report.Add("SpendTotal", data.SpendTotal);
    return report;
}

Report SessionReport(const SavedData& data, const GameSessionStats& stats)
{
    Report report;
    report.Add("Table", GameServer::GetTableName(GameServer::SESSION_TABLE));
    report.Add("PlayerId", data.PlayerId);
    report.Add("GameVersion", GameCode::BuildSettings().GameVersion);
    report.Add("BuildVersion", GameCode::BuildSettings().BuildVersion);
    report.Add("SessionLength", stats.SessionLength);
    report.Add("TotalUpgrades", stats.TotalUpgrades);
    report.Add("GoldEarned", stats.GoldEarned);
    report.Add("GoldConverted", stats.GoldConverted);
    report.Add("GemsEarned", stats.GemsEarned);
    report.Add("JadeEarned", stats.JadeEarned);
    report.Add("JadeConverted", stats.JadeConverted);
    report.Add("GoldSpent", stats.GoldSpent);
    report.Add("GemsSpent", stats.GemsSpent);
    report.Add("JadeSpent", stats.JadeSpent);
    report.Add("MasteryTimes", stats.MasteryTimes);
    report.Add("AbilitiesUsed", stats.AbilitiesUsed);
    report.Add("WavesCompleted", stats.WavesCompleted);
    report.Add("Deaths", stats.Deaths);
    report.Add("EnemiesKilled", stats.EnemiesKilled);
    report.Add("Revives", stats.Revives);
    report.Add("TotalMasteryUpgrades", stats.TotalMasteryUpgrades);
    report.Add("PlayerLevelsGained", stats.PlayerLevelsGained);
    report.Add("BeltLevelsGained", stats.BeltLevelsGained);
    for (int currency = 0; currency < int(eCurrency::Count); ++currency)
        for (int source = 0; source < int(eRewardSource::Count); ++source)
            if (const uint64_t earned = stats.TrackList.At(currency).At(source))
                report.Add(fmt::format("Currency_{}_{}", EnumName(eCurrency(currency)), EnumName(eRewardSource(source))), earned);
    for (size_t wave = 0; wave < stats.WaveList.size(); ++wave)
        if (stats.WaveList[wave] > 0)
            report.Add(fmt::format("Wave_{}", wave), stats.WaveList[wave]);
    return report;
}

}

// The report comes first, because its answer may bring the player's id, which the check for gifts needs.
Routine GameServer::OnPlayerLoginCR(Ref<SavedData> data, bool isNewPlayer)
{
    co_await ReportPlayerDataCR(data, isNewPlayer);
    co_await CheckDevGiftCR(data);
}

void GameServer::OnGameOverReport(SavedData& data, Ref<GameSessionStats>& stats)
{
    GameCode::Run(ReportPlayerSessionCR(&data, std::exchange(stats, New<GameSessionStats>())));
    GameCode::Run(ReportPlayerDataCR(&data, false));
}

Routine GameServer::ReportPlayerDataCR(Ref<SavedData> data, bool isNewPlayer)
{
    const WebRequest request = WebRequest::Post(PlayerServerURL(PlayerScript), PlayerReport(*data, isNewPlayer).Fields);
    co_await Answered(request);
    if (!request.Error().empty())
        GameCode::fatal("[Server] Report Player Error: " + request.Error());
    else if (int id = 0; TryParseInt(request.Body(), id) && id > 0)
        data->PlayerId = id;
}

Routine GameServer::ReportPlayerSessionCR(Ref<SavedData> data, Ref<GameSessionStats> stats)
{
    const WebRequest request = WebRequest::Post(PlayerServerURL(PlayerScript), SessionReport(*data, *stats).Fields);
    Objects::Retire(*stats);
    co_await Answered(request);
    if (!request.Error().empty())
        GameCode::fatal("[Server] Report Session Error: " + request.Error());
}
