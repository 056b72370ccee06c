#pragma once
#include "Frame/ZintObject.h"

class GameData;
class GamePushNotifs;
class GameServer;
class GameUI;
class ZintResources;

// The one session: from start-up until the game ends or restarts. It makes and owns everything that lives that long.
class GameInst : public ZintObject {
public:
    // Builds the session, and stores the three globals as soon as each exists. True for a new player.
    bool Initialize(Ref<GameUI>& ui, Ref<GameData>& datas, Ref<GameServer>& server);
    void TickGame();
    void OnPauseChanged(bool isPaused);
    void OnQuit();
    void StartPlaying(bool simulate); // with the progress of the time away, if asked for

    // The first-run sequence, and the question whether an older saved game shall be taken over.
    Routine IntroCR();
    void PerformCloudCheck();
    bool IsPendingCloudCheck = false; // until the sign-in has answered

    // Cutscenes nest: the session plays on when the last one has ended.
    void PushCutscene();
    void PopCutscene();
    void RunCutscene(Routine cutsceneCR);
    int CutscenePushCount = 0;

    Ref<ZintResources> Resources;
    Ref<GamePushNotifs> Notifs;

    // Time. Read once at the start of each frame.
    float FrameTime = 0;
    float FrameTimeUnscaled = 0;
    float FrameDt = 0;
    float FrameDtUnscaled = 0;
    bool GlobalScaleLock = false; // while up, the global time scale stays as it is

    float GetDt(bool ignoreTS) const { return ignoreTS ? FrameDtUnscaled : FrameDt; }
    float GetGlobalTimeScale() const;
    void SetGlobalTimeScale(float value);

private:
    void PullTimeContext();
};
