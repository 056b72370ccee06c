#pragma once
#include "Core/Color.h"
#include "Frame/IPlatform.h"

namespace GamesService {
struct Client;
}

enum class eGoogleCloudState : int { Idle, Saving, Loading };

// Data that is sent along with each notification.
struct LocalNotifCallback {
    int notifType = 0;
    int creationUnix = 0;
};

// The services that the game runs with: saved games, notifications and the clock of the machine that it is played on.
class GamePlatform_Google : public IPlatform {
public:
    DateTime LoginTime; // when the services started: played time of a saved copy counts from here
    eGoogleCloudState CloudState = eGoogleCloudState::Idle; // set by the last request; Idle once all requests have their answers

    static const GamesService::Client* Social();
    static int ColotToInt(Color color); // 0xRRGGBB
    static std::string GetNotifCallbackJson(int type);

    void Init() override;
    eZintPlatform Type() const override { return eZintPlatform::Google; } // also picks the settings and the leaderboards
    std::string GetSaveFolder() override;

    std::string Cloud_GetFileName() override { return "VQR_SaveData"; }
    bool Cloud_IsSupported() override { return true; }
    void Cloud_Save(Bytes data) override;
    void Cloud_Load(std::function<void(std::optional<Bytes>)> callback) override;

    bool Notif_IsSupported() override;
    void Notif_Clear() override;
    void Notif_Cancel(int id) override;
    void Notif_Schedule(int id, float delay, const std::string& title, const std::string& message) override;
    void Notif_ClearReceived() override;
    void Notif_CancelAll() override { Notif_Clear(); }

    DateTime GetTimeNoCheat() override;
    DateTime GetTimeNoCheatUTC() override;

    // Nothing to do here: the trusted clock runs on by itself.
    void OnPauseChanged(bool) override { }
    void OnQuit() override { }
    void OnResumeSuccess() override { }

private:
    void OpenSavedGame(const std::function<void(const std::string& metadata)>& opened); // a failure is only logged
    void Commit(Bytes data);
    void ReadBinaryData(std::function<void(std::optional<Bytes>)> callback);
    std::function<void()> BeginRequest(); // Returns a function that ends the request; call it when the answer comes.

    int unansweredRequests = 0;
};
