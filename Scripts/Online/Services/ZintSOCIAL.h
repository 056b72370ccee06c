#pragma once
#include <cstdint>
#include <string>
#include <string_view>

enum class eZintSocialLogin : int { LoggedIn, LoggedOut, LoggingIn };

// The player's account at the games service: achievements, scores, and the right to keep a copy of the saved game there.
namespace ZintSOCIAL {

inline eZintSocialLogin LoginState = eZintSocialLogin::LoggedIn; // the player counts as logged in until the sign-in has answered
inline bool HasAnswered = false;                                 // whether the sign-in of this start has answered
inline std::string Username;

inline bool IsLoggedIn()
{
    return LoginState == eZintSocialLogin::LoggedIn;
}
inline bool IsLoggedOut()
{
    return LoginState == eZintSocialLogin::LoggedOut;
}
inline bool IsLoggingIn()
{
    return LoginState == eZintSocialLogin::LoggingIn;
}

bool IsAndroid();
void Initialize();
void HandleAuthentication(bool isAccepted);
std::string GetUsername(); // empty if the player has no valid name
void UnlockAchievement(const std::string& achievementId);
void SubmitLeaderboardScore(int score, const std::string& leaderboardId);
void ShowLeaderboardUI(const std::string& leaderboardId);
void log(std::string_view message);

}
