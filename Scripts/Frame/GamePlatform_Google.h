#pragma once
#include "Frame/IPlatform.h"

// The services that the game runs with: saved games, notifications and the clock of the machine that it is played on.
class GamePlatform_Google : public IPlatform {
public:
    DateTime LoginTime; // when the services started: played time of a saved copy counts from here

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

    // The trusted clock runs on by itself.
    void OnPauseChanged(bool isPaused) override { }
    void OnQuit() override { }
    void OnResumeSuccess() override { }
};
