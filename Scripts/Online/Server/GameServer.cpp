#include "Online/Server/GameServer.h"
#include "Online/Server/GameSessionStats.h"
#include "Online/Settings/ZintServerSettings.h"

void GameServer::Initialize(SavedData& data, bool isNewPlayer)
{
    CurrentEvent = New<TimedEvent>();
    CurrentSale = New<TimedSale>();
    Settings = New<ZintServerSettings>();
}

void GameServer::OnGameOverReport(SavedData& data, Ref<GameSessionStats>& stats)
{
    stats = New<GameSessionStats>();
}
