/*
 * Links the game with the platform's games service: it sends scores under the right leaderboard id
 * and completes a login once the service has answered.
 */
#include "Game/GameInst.h"
#include "Frame/IPlatform.h"
#include "Online/Services/ZintSOCIAL.h"
#include "Online/Services/eLeaderboard.h"
#include "Presentation/Screens/GameUI.h"
#include "Save/Records/SavedData.h"
#include "UI/Player/UIOptions.h"

constexpr const char* BestWaveLeaderboardId = "vqr_best_wave"; // as the games service knows it

std::string GameInst::GetLBId(eLeaderboard leaderboard)
{
    // Here only BestWave has an id; another leaderboard gives an empty one.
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

// The player counts as signed in from the start. This waits for the answer that tells whether he is.
void GameInst::TickLogin()
{
    const bool isLoggingIn = !ZintSOCIAL::HasAnswered || ZintSOCIAL::IsLoggingIn();
    // Goes on only in the frame in which the login has just ended: WasLoggingIn was true and
    // isLoggingIn is false. exchange stores the new value on each call.
    if (!std::exchange(WasLoggingIn, isLoggingIn) || isLoggingIn)
        return;
    if (const Ref<UIOptions> options = UI ? Cast<UIOptions>(UI->GetActiveElement()) : nullptr)
        options->SetLoginState(ZintSOCIAL::LoginState);
    if (!ZintSOCIAL::IsLoggedIn())
        return;
    SaveData->AutoLogIn = true;
    // Stays pending if the login failed.
    if (std::exchange(IsPendingCloudCheck, false))
        PerformCloudCheck();
}
