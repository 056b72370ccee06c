#include "Online/Services/ZintSOCIAL.h"
#include "Phone/GamesService.h"
#include "Phone/System.h"

namespace ZintSOCIAL {

static std::string_view TrueOrFalse(bool value)
{
    return value ? "True" : "False";
}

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
    log(fmt::format("HandleAuthentication Success: {}", TrueOrFalse(isAccepted)));
    if (isAccepted)
        GamesService::LoadAchievements(
            [](std::vector<std::string> ids) { log(fmt::format("Loaded user achievements: {}", ids.size())); });
    else
        log("A build that is not published signs in only accounts that the games service lists as its testers.");
}

static bool IsValid(std::string name)
{
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    return !name.empty() && name != "uninitialized";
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
        achievementId, 100, [](bool isReported) { log(fmt::format("UnlockAchievement: Success: {}", TrueOrFalse(isReported))); });
}

void SubmitLeaderboardScore(int score, const std::string& leaderboardId)
{
    if (!leaderboardId.empty())
        GamesService::ReportScore(leaderboardId, score,
            [](bool isReported) { log(fmt::format("SubmitLeaderboardScore: Success: {}", TrueOrFalse(isReported))); });
}

void ShowLeaderboardUI(const std::string& leaderboardId)
{
    if (!IsAndroid())
        GamesService::ShowLeaderboards();
    else if (!leaderboardId.empty())
        GamesService::ShowLeaderboard(leaderboardId);
}

}
