#pragma once
#include "Core/DateTime.h"
#include "Frame/ZintObject.h"

enum class eZintPlatform : int { Steam, MAS, Google, IOS, Xiaomi, Editor, Count };

// What the game needs of the machine around it, beyond the engine.
class IPlatform : public ZintObject {
public:
    using Bytes = std::vector<uint8_t>;

    virtual void Init() = 0; // starts the services, once for each session
    virtual eZintPlatform Type() const = 0;
    virtual std::string GetSaveFolder() = 0; // without a slash at its end

    // A copy of the saved game outside of the save folder. Failures are logged. Loading calls back in a later frame, with
    // nothing when there is no copy, and never while signed out or when the copy cannot be opened.
    virtual std::string Cloud_GetFileName() = 0;
    virtual bool Cloud_IsSupported() = 0;
    virtual void Cloud_Save(Bytes data) = 0;
    virtual void Cloud_Load(std::function<void(std::optional<Bytes>)> callback) = 0;

    virtual bool Notif_IsSupported() = 0;
    virtual void Notif_Clear() = 0;
    virtual void Notif_Cancel(int id) = 0;
    virtual void Notif_Schedule(int id, float delay, const std::string& title, const std::string& message) = 0; // seconds
    virtual void Notif_ClearReceived() = 0;
    virtual void Notif_CancelAll() = 0;

    // Times that do not follow changes of the machine's clock.
    virtual DateTime GetTimeNoCheat() = 0; // local
    virtual DateTime GetTimeNoCheatUTC() = 0;

    virtual void OnPauseChanged(bool isPaused) = 0;
    virtual void OnQuit() = 0;
    virtual void OnResumeSuccess() = 0;

protected:
    // Starts the trusted clock, then the account, then the advertisements. They may call back at any time, even during a restart.
    static void StartServices(const std::function<void()>& clockHasStarted);
};

namespace GameCode {

bool Platform_IsGoogle();
bool Platform_IsIOS();
bool Platform_IsMobile();
bool Platform_IsMobile(eZintPlatform type);

}
