#include "Online/Services/ZintSOCIAL.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Phone/GamesService.h"
#include "Phone/System.h"
#include "Presentation/Screens/GameUI.h"
#include "Save/Records/SavedData.h"
#include "Util/ZintStringExtensions.h"

namespace ZintSOCIAL {

void log(std::string_view message)
{
    Log::Info(fmt::format("[ZintSOCIAL] {}", message));
}

bool IsAndroid()
{
    return System::PlatformName() == "Android";
}

void Initialize()
{
    HasAnswered = false;
    GamesService::SignIn(HandleAuthentication);
    LoginState = eZintSocialLogin::LoggedIn;
}

void HandleAuthentication(bool isAccepted)
{
    HasAnswered = true;
    LoginState = isAccepted ? eZintSocialLogin::LoggedIn : eZintSocialLogin::LoggedOut;
    log(CFormat("HandleAuthentication Success: {0}", isAccepted));
    if (isAccepted)
        GamesService::LoadAchievements(
            [](std::vector<std::string> ids) { log(fmt::format("Loaded user achievements: {}", ids.size())); });
    else
        log("A build that is not published signs in only accounts that the games service lists as its testers.");
}

static bool IsValid(std::string_view name)
{
    return !name.empty() && !EqualsCI(name, "Uninitialized");
}

std::string GetUsername()
{
    if (!IsValid(Username))
        Username = GamesService::UserName();
    if (!IsValid(Username)) {
        log("Player has no valid username.");
        Username.clear();
    }
    return Username;
}

void UnlockAchievement(const std::string& achievementId)
{
    if (!IsLoggedIn())
        return log("UnlockAchievement: Not Authenticated");
    if (achievementId.empty())
        return log("UnlockAchievement: Invalid achievement id");
    GamesService::ReportAchievement(
        achievementId, 100, [](bool isReported) { log(CFormat("UnlockAchievement: Success: {0}", isReported)); });
}

void SubmitLeaderboardScore(int score, const std::string& leaderboardId)
{
    if (!leaderboardId.empty())
        GamesService::ReportScore(
            leaderboardId, score, [](bool isReported) { log(CFormat("SubmitLeaderboardScore: Success: {0}", isReported)); });
}

// A phone's games service shows a screen of its own. Here only the player has a score, so a box shows it.
void ShowLeaderboardUI(const std::string& leaderboardId)
{
    if (!leaderboardId.empty())
        GameCode::UI->ShowConfirm(GameCode::TOKEN("options_leaderboard"),
            GameCode::TOKEN("options_best_wave", GameCode::Game->SaveData->GetHighestWave()));
}

}
