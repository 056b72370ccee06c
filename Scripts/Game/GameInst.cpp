#include "Game/GameInst.h"
#include "Core/Clock.h"
#include "Frame/Globals.h"
#include "Frame/IPlatform.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Online/GamePushNotifs.h"
#include "Online/ZintSOCIAL.h"

bool GameInst::Initialize(Ref<GameUI>& ui, Ref<GameData>& datas, Ref<GameServer>& server)
{
    Resources = New<ZintResources>();
    Resources->Initialize();
    for (const AB bundle : {AB::materials, AB::shared, AB::fonts, AB::ui})
        Resources->GetBundle(bundle);
    GameCode::Platform->Init();
    Notifs = New<GamePushNotifs>();
    return false;
}

void GameInst::TickGame()
{
    PullTimeContext();
    Resources->Tick(FrameDtUnscaled);
    TickLogin();
}

// A new player is asked about an older saved game as soon as the sign-in has answered with success. It may never do so.
void GameInst::TickLogin()
{
    if (!IsPendingCloudCheck || !ZintSOCIAL::HasAnswered || !ZintSOCIAL::IsLoggedIn())
        return;
    IsPendingCloudCheck = false;
    PerformCloudCheck();
}

void GameInst::OnPauseChanged(bool isPaused)
{
}

void GameInst::OnQuit()
{
    Notifs->Init();
    Notifs->ScheduleAll();
}

void GameInst::StartPlaying(bool simulate)
{
}

Routine GameInst::IntroCR()
{
    PopCutscene();
    co_return;
}

void GameInst::PushCutscene()
{
    ++CutscenePushCount;
}

void GameInst::PopCutscene()
{
    CutscenePushCount = std::max(CutscenePushCount - 1, 0);
}

void GameInst::RunCutscene(Routine cutsceneCR)
{
    PushCutscene();
    GameCode::Run(std::move(cutsceneCR));
}

void GameInst::PullTimeContext()
{
    FrameTime = float(Clock::Time());
    FrameTimeUnscaled = float(Clock::UnscaledTime());
    FrameDt = Clock::Dt();
    FrameDtUnscaled = Clock::UnscaledDt();
}

float GameInst::GetGlobalTimeScale() const
{
    return Clock::TimeScale();
}

void GameInst::SetGlobalTimeScale(float value)
{
    if (!GlobalScaleLock)
        Clock::SetTimeScale(value);
}

DateTime GameInst::GetTimeNoCheat() const
{
    return GameCode::Platform->GetTimeNoCheat();
}

DateTime GameInst::GetTimeNoCheatUTC() const
{
    return GameCode::Platform->GetTimeNoCheatUTC();
}

int64_t GameInst::GetTimeNoCheatUnix() const
{
    return GetTimeNoCheatUTC().UnixSeconds();
}
