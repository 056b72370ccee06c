#include "Audio/AudioDevice.h"
#include "Audio/AudioClip.h"

#include <AL/al.h>
#include <AL/alc.h>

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
        if (!thread.joinable())
            thread = std::thread([this] { Run(); });
        waiting.push_back(std::move(work));
        wake.notify_one();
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
    void Run()
    {
        std::unique_lock lock(mutex);
        while (true) {
            wake.wait(lock, [this] { return isEnding || !waiting.empty(); });
            if (isEnding)
                return;
            const auto work = std::move(waiting.front());
            waiting.pop_front();
            lock.unlock();
            work();
            lock.lock();
        }
    }

    std::mutex mutex;
    std::condition_variable wake;
    std::deque<std::function<void()>> waiting;
    std::thread thread;
    bool isEnding = false;
};

static Worker& TheWorker()
{
    static Worker worker;
    return worker;
}

void Open(bool isSilent)
{
    if (isSilent || device)
        return;
    device = alcOpenDevice(nullptr);
    context = device ? alcCreateContext(device, nullptr) : nullptr;
    if (!context || !alcMakeContextCurrent(context)) {
        Log::Warning("No sound device can be used: the game goes on without sound");
        Close();
    }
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
