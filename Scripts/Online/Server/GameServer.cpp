#include "Online/Server/GameServer.h"
#include "Online/Server/GameSessionStats.h"
#include "Online/Settings/ZintServerSettings.h"

void GameServer::Initialize(SavedData& data, bool isNewPlayer)
{
    Settings = New<ZintServerSettings>();
}

void GameServer::OnGameOverReport(SavedData& data, Ref<GameSessionStats>& stats)
{
    stats = New<GameSessionStats>();
}
