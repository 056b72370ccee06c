#include "Audio/AudioDevice.h"
#include "Audio/AudioClip.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace AudioDevice {

static ALCdevice* device = nullptr;
static ALCcontext* context = nullptr;

// The thread that decodes. It ends with the device, after the work at hand.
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
        Begin(); // a device that was closed left some undone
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

static void Use(ALCdevice* opened, const ALCint* format)
{
    device = opened;
    context = device ? alcCreateContext(device, format) : nullptr;
    if (!context || !alcMakeContextCurrent(context)) {
        Log::Warning("No sound device can be used: the game goes on without sound");
        Close();
    }
}

void Open(bool isSilent)
{
    if (!isSilent && !device)
        Use(alcOpenDevice(nullptr), nullptr);
}

void OpenForRecording()
{
    static constexpr ALCint Format[]{
        ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT, ALC_FREQUENCY, RecordingRate, 0};
    Close();
    Use(alcLoopbackOpenDeviceSOFT(nullptr), Format);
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
    alcMakeContextCurrent(nullptr);
    if (context)
        alcDestroyContext(context);
    if (device)
        alcCloseDevice(device);
    context = nullptr;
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
        alDeleteBuffers(1, &sound.Buffer); // voices that still play it keep it until they end
    sound.Buffer = 0;
}

}
