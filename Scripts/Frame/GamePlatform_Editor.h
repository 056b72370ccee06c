#pragma once
#include "Frame/IPlatform.h"

// Stands in for the services while developers try things out: the copy of the saved game is a preference, and notifications
// are lines in the log.
class GamePlatform_Editor : public IPlatform {
public:
    DateTime LoginTime;

    void Init() override;
    eZintPlatform Type() const override { return eZintPlatform::Editor; }
    std::string GetSaveFolder() override;

    std::string Cloud_GetFileName() override { return ""; }
    bool Cloud_IsSupported() override { return true; }
    void Cloud_Save(Bytes data) override;
    void Cloud_Load(std::function<void(std::optional<Bytes>)> callback) override; // calls back before it returns

    bool Notif_IsSupported() override { return true; }
    void Notif_Clear() override { }
    void Notif_Cancel(int) override { }
    void Notif_Schedule(int id, float delay, const std::string& title, const std::string& message) override;
    void Notif_ClearReceived() override { }
    void Notif_CancelAll() override { }

    DateTime GetTimeNoCheat() override { return DateTime::Now(); }
    DateTime GetTimeNoCheatUTC() override;

    void OnPauseChanged(bool) override { }
    void OnQuit() override { }
    void OnResumeSuccess() override { }

    // An account that can be signed in and out at will.
    static bool IsLoggedIn();
    static void SetLoggedIn(bool isLoggedIn);
    static bool Social_IsAuthenticated() { return IsLoggedIn(); }
    static void Social_SignIn(); // after two seconds
    static void Social_SignOut() { SetLoggedIn(false); }
    static std::string Social_GetUserName() { return ""; }
    static void Social_ShowLeaderboard(const std::string&) { }
    static void Social_ShowAch() { }
    static void Social_SubmitScore(int, const std::string&) { }
    static void Social_UnlockAch(const std::string&) { }
};
