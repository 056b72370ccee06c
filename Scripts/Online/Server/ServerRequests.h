#pragma once
#include "Core/Routine.h"
#include "Frame/ZintBuildSettings.h"
#include "Net/WebRequest.h"

// What the client's requests and the StandInServer have in common.
namespace ServerRequests {

inline constexpr const char* PlayerScript = "/scripts/VQR_Player.php";
inline constexpr const char* LeaderboardScript = "/scripts/VQR_LB.php";
inline constexpr const char* SupportScript = "/settings/VQR_CustomData.php";
inline constexpr const char* SupportFolder = "/settings/VQR_CustomData/";

// The player server lies at the same address as the settings.
inline std::string PlayerServerURL(std::string_view path)
{
    return GameCode::BuildSettings().SettingsServerBaseURL + std::string(path);
}

inline Until Answered(const WebRequest& request)
{
    return Until([&request] { return request.IsDone(); });
}

// Returns as much of a server's text as a line of the log can take.
inline std::string_view ForTheLog(std::string_view text)
{
    return text.substr(0, 64 << 10);
}

}
