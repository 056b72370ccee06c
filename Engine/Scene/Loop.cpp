#include "Scene/Loop.h"
#include "Audio/Audio.h"
#include "Phone/GamesService.h"
#include "Phone/RewardedAds.h"
#include "Phone/Store.h"
#include "Render/Renderer.h"
#include "Scene/Scene.h"
#include "UI/Input.h"
#include "UI/Pointer.h"

#include <chrono>
#include <thread>

static LoopSettings settings;
static std::optional<std::function<void()>> restartSteps;
static bool isPaused = false;
static bool hasQuit = false;
static double lastFrame = 0;
static double workSeconds = 0;

static double SteadySeconds()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

static void LoadStartScene()
{
    Guarded(settings.LoadStartScene);
    // A phone reports one resume after each start; the game counts on it.
    Scene::SendPause(false);
}

void Loop::Start(LoopSettings start)
{
    settings = std::move(start);
    hasQuit = false;
    if (settings.IsSimulated)
        Clock::Simulate();
    Window::Open(settings.Window);
    AudioDevice::Open(settings.IsSilent);
    LoadStartScene();
    lastFrame = SteadySeconds();
}

// Sleeps until the next sixtieth of a second is due, and answers the seconds since the last frame. After a stall the
// rhythm starts anew: the missed frames are not made up for.
static double WaitForNextFrame()
{
    const double due = lastFrame + Clock::FrameSeconds;
    const double now = SteadySeconds();
    if (now < due)
        std::this_thread::sleep_for(std::chrono::duration<double>(due - now));
    const double next = now < due + Clock::FrameSeconds ? due : now;
    return next - std::exchange(lastFrame, next);
}

static void TickGame()
{
    Guarded(PointerEvents::Update);
    Scene::Tick();
    Routines::Resume();
}

static void CarryOutRestart()
{
    const auto steps = std::exchange(restartSteps, std::nullopt);
    Scene::Clear();
    Guarded(*steps);
    Clock::SetTimeScale(1);
    LoadStartScene();
}

bool Loop::Step()
{
    const double seconds = settings.IsSimulated ? Clock::FrameSeconds : WaitForNextFrame();
    const double start = SteadySeconds();

    Input::NextFrame();
    Window::PollEvents();
    Log::DeliverWaiting();
    Guarded(GamesService::Update);
    Guarded(RewardedAds::Update);
    Guarded(Store::Update);
    if (isPaused)
        return !hasQuit;

    Clock::Advance(seconds);
    TickGame();
    Scene::EndFrame();
    Objects::FreeRetired(Clock::RealTime());
    AudioDevice::Update();

    Guarded(Renderer::DrawFrame);
    Routines::ResumeAfterDrawing();
    workSeconds = SteadySeconds() - start;
    Window::Present();

    if (restartSteps)
        CarryOutRestart();
    return !hasQuit;
}

void Loop::Run()
{
    while (Step()) { }
    Window::Close();
    AudioDevice::Close();
}

void Loop::Quit()
{
    if (std::exchange(hasQuit, true))
        return;
    Scene::SendQuit();
}

void Loop::Restart(std::function<void()> steps)
{
    if (!restartSteps)
        restartSteps = std::move(steps);
}

bool Loop::IsRestarting()
{
    return restartSteps.has_value();
}

void Loop::SetPaused(bool paused)
{
    if (paused == std::exchange(isPaused, paused))
        return;
    Scene::SendPause(paused);
    lastFrame = SteadySeconds();
}

bool Loop::IsPaused()
{
    return isPaused;
}

double Loop::WorkSeconds()
{
    return workSeconds;
}
