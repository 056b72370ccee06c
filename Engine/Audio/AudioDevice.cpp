#include "Audio/AudioDevice.h"
#include "Audio/AudioClip.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <alsa/asoundlib.h>

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace AudioDevice {

static ALCdevice* device = nullptr;
static ALCcontext* context = nullptr;

// Until there is a device, the game looks for one.
constexpr double SecondsBetweenSearches = 5;
constexpr int LongestClosing = 500; // milliseconds that the end of the game waits for the sound server
static bool isWanted = false;
static bool isLackReported = false;
static std::atomic<bool> isSearching = false;
static std::atomic<ALCcontext*> found = nullptr;
static double nextSearch = 0; // in real time

// The thread that decodes sounds. When the device is closed, it ends after its current work.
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
        Begin(); // when the device was closed, some work may have been left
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

// Opens or closes a device on a thread of its own: while the sound server hangs, that takes up to a minute.
static std::atomic<int> threads = 0;

static void RunApart(std::function<void()> work)
{
    ++threads;
    std::thread([work = std::move(work)] {
        work();
        --threads;
    }).detach();
}

// OpenAL and ALSA would write nine lines about each search that finds nothing. The variable is set before there are threads.
[[maybe_unused]] static const int quietOpenAL = setenv("ALSOFT_LOGLEVEL", "0", false);
static void IgnoreALSA(const char*, int, const char*, int, const char*, ...) { }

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

static void GiveBack()
{
    if (!IsOpen())
        return;
    ALCcontext* old = context;
    Use(nullptr);
    RunApart([old] { Disconnect(old); });
}

static void Search()
{
    nextSearch = Clock::RealTime() + SecondsBetweenSearches;
    isSearching = true;
    RunApart([] {
        snd_lib_error_set_handler(IgnoreALSA);
        snd_config_update_free_global(); // otherwise a sound server that was started since would not be found
        found = Connect(alcOpenDevice(nullptr));
        if (!found && !std::exchange(isLackReported, true))
            Log::Error("No sound device can be used yet: the game goes on without sound");
        isSearching = false;
    });
}

// The end of the process. When the sound server hangs, a thread is still inside the libraries, and they must not be cleared away.
static void SpareLibraries(int code, void*)
{
    if (threads == 0)
        return;
    std::fflush(nullptr);
    std::_Exit(code);
}

void Open(bool isSilent)
{
    if (isSilent || device)
        return;
    on_exit(SpareLibraries, nullptr);
    isWanted = true;
    Search();
}

void Update()
{
    if (IsOpen() && !IsConnected()) {
        Log::Info("The sound device is gone: another one is looked for");
        GiveBack();
        isWanted = true;
    }
    if (!isWanted || isSearching)
        return;
    if (ALCcontext* next = found.exchange(nullptr)) {
        isWanted = false;
        Use(next);
    } else if (Clock::RealTime() >= nextSearch) {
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
    isWanted = false;
    alcMakeContextCurrent(nullptr);
    device = nullptr;
    RunApart([used = std::exchange(context, nullptr), unused = found.exchange(nullptr)] {
        Disconnect(used);
        Disconnect(unused);
    });
    for (int i = 0; i < LongestClosing && threads > 0; ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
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
