#include "Game/GameInst.h"
#include "Frame/IPlatform.h"
#include "Online/Services/ZintSOCIAL.h"
#include "Online/Services/eLeaderboard.h"
#include "Save/Records/SavedData.h"

constexpr const char* BestWaveLeaderboardId = "vqr_best_wave"; // as the games service knows it

std::string GameInst::GetLBId(eLeaderboard leaderboard)
{
    if (GameCode::Platform_IsGoogle())
        return leaderboard == eLeaderboard::BestWave ? BestWaveLeaderboardId : "";
    return leaderboard == eLeaderboard::TotalWaves ? "vqr_leaderboard_0" : "vqr_leaderboard_1";
}

void GameInst::SubmitLBValue(eLeaderboard leaderboard, int value)
{
    ZintSOCIAL::SubmitLeaderboardScore(value, GetLBId(leaderboard));
}

int GameInst::GetLBHeadId(SavedData& data)
{
    const Ref<SavedGear> costume = data.GetCostumeGear(eGearType::Head);
    return costume && costume->IsEquipped ? costume->Id : data.HeadGear()->Id;
}
