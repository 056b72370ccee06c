#include "Audio/AudioDevice.h"
#include "Audio/AudioClip.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace AudioDevice {

static ALCdevice* device = nullptr;
static ALCcontext* context = nullptr;

// When the device is gone, the game looks for another one: at first often, then more and more seldom, because the libraries write
// lines about each failure.
constexpr double ShortestPause = 1, LongestPause = 30; // seconds
static bool isGone = false;
static std::atomic<bool> isSearching = false;
static std::atomic<ALCcontext*> found = nullptr;
static double pauseAfterSearch = ShortestPause;
static double nextSearch = 0; // in real time

// The thread that decodes sounds, and opens and closes devices. When the device is closed, it ends after its current work.
class Worker {
public:
    ~Worker() { Stop(); }

    void Add(std::function<void()> work)
    {
        const std::lock_guard lock(mutex);
        waiting.push_back(std::move(work));
        Begin();
        wake.notify_one();
    }

    void Finish()
    {
        std::unique_lock lock(mutex);
        Begin(); // when a device was closed, some work may have been left
        done.wait(lock, [this] { return !isWorking && waiting.empty(); });
    }

    void Stop()
    {
        {
            const std::lock_guard lock(mutex);
            isEnding = true;
            wake.notify_one();
        }
        if (thread.joinable())
            thread.join();
        isEnding = false;
    }

private:
    void Begin()
    {
        if (!thread.joinable())
            thread = std::thread([this] { Run(); });
    }

    void Run()
    {
        std::unique_lock lock(mutex);
        while (true) {
            wake.wait(lock, [this] { return isEnding || !waiting.empty(); });
            if (isEnding)
                return;
            const auto work = std::move(waiting.front());
            waiting.pop_front();
            isWorking = true;
            lock.unlock();
            work();
            lock.lock();
            isWorking = false;
            done.notify_all();
        }
    }

    std::mutex mutex;
    std::condition_variable wake;
    std::condition_variable done;
    std::deque<std::function<void()>> waiting;
    std::thread thread;
    bool isWorking = false;
    bool isEnding = false;
};

static Worker& TheWorker()
{
    static Worker worker;
    return worker;
}

// Returns nothing when the device cannot be used.
static ALCcontext* Connect(ALCdevice* opened, const ALCint* format = nullptr)
{
    ALCcontext* made = opened ? alcCreateContext(opened, format) : nullptr;
    if (opened && !made)
        alcCloseDevice(opened);
    return made;
}

static void Disconnect(ALCcontext* old)
{
    if (!old)
        return;
    ALCdevice* itsDevice = alcGetContextsDevice(old);
    alcDestroyContext(old);
    alcCloseDevice(itsDevice);
}

// Changes to another device, or to none. Clips are decoded for one device, and not at all without one, so all are loaded anew.
static void Use(ALCcontext* next)
{
    context = next;
    device = next ? alcGetContextsDevice(next) : nullptr;
    alcMakeContextCurrent(next);
    Objects::ForEach([](Object& object) {
        if (AudioClip* clip = Cast<AudioClip>(&object))
            clip->Sound = nullptr;
    });
    Objects::ForEach([](Object& object) {
        if (AudioSource* source = Cast<AudioSource>(&object))
            source->TakeOtherDevice();
    });
}

static bool IsConnected()
{
    ALCint isConnected = ALC_TRUE;
    alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
    return isConnected;
}

// Closes the device in the background. Closing and opening can take long, above all when the sound server is starting.
static void GiveBack()
{
    if (!IsOpen())
        return;
    ALCcontext* old = context;
    Use(nullptr);
    RunInBackground([old] { Disconnect(old); });
}

static void Search()
{
    isSearching = true;
    RunInBackground([] {
        found = Connect(alcOpenDevice(nullptr));
        isSearching = false;
    });
}

void Open(bool isSilent)
{
    if (isSilent || device)
        return;
    if (ALCcontext* opened = Connect(alcOpenDevice(nullptr)))
        Use(opened);
    else
        Log::Error("No sound device can be used: the game goes on without sound");
}

void Update()
{
    if (IsOpen() && !IsConnected()) {
        Log::Info("The sound device is gone: another one is looked for");
        GiveBack();
        isGone = true;
    }
    if (!isGone || isSearching)
        return;
    if (ALCcontext* next = found.exchange(nullptr)) {
        isGone = false;
        pauseAfterSearch = ShortestPause;
        Use(next);
    } else if (Clock::RealTime() >= nextSearch) {
        nextSearch = Clock::RealTime() + pauseAfterSearch;
        pauseAfterSearch = std::min(2 * pauseAfterSearch, LongestPause);
        Search();
    }
}

void OpenForRecording()
{
    static constexpr ALCint Format[]{
        ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT, ALC_FREQUENCY, RecordingRate, 0};
    GiveBack();
    Use(Connect(alcLoopbackOpenDeviceSOFT(nullptr), Format));
}

void Record(std::span<int16_t> samples)
{
    TheWorker().Finish();
    if (IsOpen())
        alcRenderSamplesSOFT(device, samples.data(), ALCsizei(samples.size() / 2));
}

void Close()
{
    TheWorker().Stop();
    isGone = isSearching = false;
    alcMakeContextCurrent(nullptr);
    Disconnect(std::exchange(context, nullptr));
    Disconnect(found.exchange(nullptr));
    device = nullptr;
}

bool IsOpen()
{
    return device != nullptr;
}

void RunInBackground(std::function<void()> work)
{
    TheWorker().Add(std::move(work));
}

void Forget(AudioClip::Data& sound)
{
    if (sound.Buffer && IsOpen())
        alDeleteBuffers(1, &sound.Buffer); // fails while a voice plays it: the buffer then stays until the device is closed
    sound.Buffer = 0;
}

}
