#include "Online/GameServer.h"
#include "Online/GameSessionStats.h"
#include "Online/ZintServerSettings.h"

void GameServer::Initialize(SavedData& data, bool isNewPlayer)
{
    Settings = New<ZintServerSettings>();
}

void GameServer::OnGameOverReport(SavedData& data, Ref<GameSessionStats>& stats)
{
    stats = New<GameSessionStats>();
}
