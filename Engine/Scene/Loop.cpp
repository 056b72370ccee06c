#include "Scene/Loop.h"
#include "Audio/Audio.h"
#include "Phone/CrashReports.h"
#include "Phone/GamesService.h"
#include "Phone/RewardedAds.h"
#include "Phone/Store.h"
#include "Phone/System.h"
#include "Render/Graphics.h"
#include "Render/Renderer.h"
#include "Render/XServer.h"
#include "Scene/LoadingHeap.h"
#include "Scene/Scene.h"
#include "UI/GlyphAtlas.h"
#include "UI/Input.h"
#include "UI/Pointer.h"

#include <atomic>
#include <chrono>
#include <csignal>
#include <malloc.h>
#include <thread>

static constexpr double GlyphSecondsPerFrame = 0.0015;

static LoopSettings settings;
static std::optional<std::function<void()>> restartSteps;
static bool isPaused = false;
static bool isHeld = false;
static bool wasHidden = false;
static bool hasQuit = false;
static bool hasToldQuit = false;
static std::atomic<bool> hasSignal = false;
static double lastFrame = 0;
static double workSeconds = 0;
static std::optional<LoadingHeap> loading; // until the first picture is shown
static bool wasFirstFrame = false;
static bool isInFrame = false;

static double SteadySeconds()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Returns the processor time that this thread has used. It does not count the time of other programs on a busy machine.
static double WorkedSeconds()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

// Frees what is no longer needed, so that it does not add up over hours of play.
static void TidyUp()
{
    static constexpr int EveryFrames = 30;
    Objects::FreeRetired(Clock::RealTime());
    if (Clock::Frame() % EveryFrames == 0)
        GlyphAtlas::Apply(); // frees the pages that were given up, also when no label draws a glyph
}

static void LoadStartScene()
{
    Guarded(settings.LoadStartScene);
    loading->HandOver();
    // A phone reports one resume after each start; the game relies on it.
    Scene::SendPause(false);
    lastFrame = SteadySeconds();
}

// The first signal ends the game in good order. A second Ctrl+C kills it at once. The other signals may come twice by themselves:
// SIGHUP when a terminal closes, SIGTERM from the program `timeout`. What the starter has had ignored (`nohup`) stays ignored.
static void CatchEndSignals()
{
    for (int signal : {SIGTERM, SIGINT, SIGHUP}) {
        struct sigaction action { };
        sigaction(signal, nullptr, &action);
        if (action.sa_handler == SIG_IGN)
            continue;
        action.sa_handler = [](int) { hasSignal = true; };
        action.sa_flags = SA_RESTART | (signal == SIGINT ? int(SA_RESETHAND) : 0);
        sigaction(signal, &action, nullptr);
    }
}

// The program that reads the log may end, and a server may close the connection. Writing to them then raises SIGPIPE, which
// would end the game. The signal is caught, not ignored: programs that the game starts would ignore it, too.
static void OutliveReaders()
{
    struct sigaction action { };
    action.sa_handler = [](int) {};
    action.sa_flags = SA_RESTART;
    sigaction(SIGPIPE, &action, nullptr);
}

static void ForgetOpenOffers()
{
    RewardedAds::Reset();
    Store::Reset();
    isHeld = false;
}

// Tells the components once that the game ends.
static void AnnounceEnd()
{
    if (std::exchange(hasToldQuit, true))
        return;
    Scene::SendQuit();
    System::WaitForWrites();
    Log::DeliverWaiting(); // reports errors of these writes
}

// Ends the game in good order when the X server is gone. The window cannot be closed any more.
static void LeaveWithoutWindow()
{
    hasQuit = true;
    AnnounceEnd();
    AudioDevice::Close();
    std::exit(loading ? EXIT_FAILURE : EXIT_SUCCESS); // a game that has shown no picture has failed
}

void Loop::Start(LoopSettings start)
{
    mallopt(M_ARENA_MAX, 2); // otherwise each thread has a heap of its own, and keeps what it has freed
    settings = std::move(start);
    loading.emplace(settings.BytesOfFirstPicture);
    hasQuit = hasToldQuit = hasSignal = isPaused = wasHidden = false;
    OutliveReaders();
    XServer::SetLossHandler(LeaveWithoutWindow);
    if (settings.IsSimulated)
        Clock::Simulate();
    Window::Open(settings.Window);
    CatchEndSignals(); // until there is a window, nothing can be lost, and SDL may wait for it without end
    AudioDevice::Open(settings.IsSilent);
    ForgetOpenOffers();
    PointerEvents::Reset();
    LoadStartScene();
}

// Sleeps until the next sixtieth of a second is due. Returns the seconds since the last frame. A frame that is late by no more
// than Trifle does not delay the next ones. One that is later delays them all, and missed frames are not made up for.
static double WaitForNextFrame()
{
    static constexpr double Trifle = 0.002;
    static constexpr float PausedWait = 0.1f;
    if (settings.IsSimulated)
        return 1.0 / 60;
    if (isPaused) {
        Window::WaitForEvents(PausedWait);
        return 0;
    }
    const double due = lastFrame + 1.0 / 60;
    const double early = due - SteadySeconds();
    if (early > 0)
        std::this_thread::sleep_for(std::chrono::duration<double>(early));
    const double next = std::max(due, SteadySeconds() - Trifle);
    return next - std::exchange(lastFrame, next);
}

static void TickGame()
{
    Guarded(PointerEvents::Update);
    Scene::Tick();
    if (!isHeld)
        Routines::Resume();
}

static void CarryOutRestart()
{
    const auto steps = std::exchange(restartSteps, std::nullopt);
    Scene::Clear();
    Scene::IsHalted = Routines::AreHalted = false;
    Guarded(*steps);
    System::WaitForWrites();
    Clock::SetTimeScale(1);
    ForgetOpenOffers();
    loading.emplace();
    LoadStartScene();
}

// Returns whether there is a next frame.
static bool GoesOn()
{
    if (hasQuit)
        AnnounceEnd();
    return !hasQuit;
}

static void TakeEvents()
{
    Window::PollEvents();
    if (Window::IsClosing() || hasSignal)
        Loop::Quit();
    if (const bool isHidden = Window::IsHidden(); isHidden != std::exchange(wasHidden, isHidden))
        Loop::SetPaused(isHidden);
}

static void RunFrame(double seconds)
{
    const double start = WorkedSeconds();
    Input::NextFrame();
    Log::DeliverWaiting();
    Guarded(AudioDevice::Update);
    Guarded(CrashReports::Update);
    Guarded(GamesService::Update);
    Guarded(RewardedAds::Update);
    Guarded(Store::Update);
    isHeld = RewardedAds::SecondsLeft() || Store::OpenQuestion();

    Clock::Advance(seconds);
    TickGame();
    Scene::EndFrame();
    TidyUp();

    const bool isInAHurry = (!settings.IsSimulated || settings.IsTimed) && !loading;
    GlyphAtlas::AllowSeconds(isInAHurry ? GlyphSecondsPerFrame : GlyphAtlas::AnyTime);
    Guarded(Renderer::DrawFrame);
    Routines::ResumeAfterDrawing();
    workSeconds = WorkedSeconds() - start;
    Window::Present();
    wasFirstFrame = loading.has_value();
    if (!wasFirstFrame)
        return;
    if (Graphics::IsReady())
        loading->KeepSpare();
    loading.reset();
    lastFrame = SteadySeconds(); // the time that loading and the first picture took does not count as game time
}

bool Loop::Step()
{
    const double seconds = WaitForNextFrame();
    TakeEvents();
    if (isPaused || hasQuit)
        return GoesOn();
    isInFrame = true;
    RunFrame(seconds);
    if (restartSteps && !hasQuit)
        CarryOutRestart();
    isInFrame = false;
    return GoesOn();
}

void Loop::Run()
{
    while (Step()) { }
    Window::Close();
    AudioDevice::Close();
}

void Loop::Quit()
{
    hasQuit = true;
    if (!isInFrame)
        AnnounceEnd();
}

void Loop::Restart(std::function<void()> steps)
{
    if (restartSteps)
        return;
    restartSteps = std::move(steps);
    Scene::IsHalted = Routines::AreHalted = true;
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

bool Loop::IsHeld()
{
    return isHeld;
}

bool Loop::IsPaused()
{
    return isPaused;
}

double Loop::WorkSeconds()
{
    return workSeconds;
}

bool Loop::WasFirstFrame()
{
    return wasFirstFrame;
}
