/*
 * Plays a made-up tone, records the mix and compares the energy of two recordings, which needs no
 * exact match of samples. The tests that listen open the device for recording first, clear the
 * scene after each tone so that sounds don't add up, and close the device last. Another test opens
 * the real output against a server that stays silent.
 */
#include "Audio/AudioClip.h"
#include "Scene/Scene.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

// Returns the energy that a tone has in the mix when its file has this many channels.
static double EnergyOf(int channels)
{
    constexpr int Rate = AudioDevice::RecordingRate;
    const Ref<AudioClip> clip = new AudioClip;
    clip->Sound = std::make_shared<AudioClip::Data>();
    clip->Sound->Channels = channels;
    clip->Sound->Rate = Rate;
    clip->Sound->Seconds = 1;
    // Samples are interleaved: each moment of the tone is stored once per channel with the same
    // value.
    for (int i = 0; i < Rate; ++i)
        clip->Sound->Samples.insert(clip->Sound->Samples.end(), size_t(channels), int16_t(8000 * std::sin(float(i) * 0.05f)));
    clip->Sound->State = ClipState::Loaded;
    SceneObject::Create("Loudspeaker")->Add<AudioSource>()->PlayOneShot(clip);
    Scene::Tick();

    std::vector<int16_t> heard(Rate);
    AudioDevice::Record(heard);
    // A double is needed, as some 34 squares of 8000 would already overflow an int.
    double energy = 0;
    for (const int16_t sample : heard)
        energy += double(sample) * sample;
    return energy;
}

TEST(Audio, ASoundWithOneChannelIsAsLoudAsItsCopyWithTwo)
{
    AudioDevice::OpenForRecording();
    const double two = EnergyOf(2);
    EXPECT_GT(two, 0);
    Scene::Clear(); // ends the first sound
    EXPECT_NEAR(EnergyOf(1) / two, 1, 0.01);
    Scene::Clear();
    AudioDevice::Close();
}

TEST(Audio, ASoundThatBeginsInALongFrameIsHeard)
{
    AudioDevice::OpenForRecording();
    const double usual = EnergyOf(1);
    Scene::Clear();
    // The clock jumps right before the tone of one second starts. If those 0.2 seconds were cut
    // from it, the ratio would be about 0.8.
    Clock::Advance(0.2);
    EXPECT_NEAR(EnergyOf(1) / usual, 1, 0.01);
    Scene::Clear();
    AudioDevice::Close();
}

TEST(Audio, ASoundServerThatNeverAnswersHoldsNobodyUp)
{
    // The system picks a free port for port 0. It also completes connections to a listening socket
    // by itself, so a client gets through and then waits for a reply in vain.
    const int server = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof address;
    bind(server, reinterpret_cast<sockaddr*>(&address), size);
    listen(server, 9);
    getsockname(server, reinterpret_cast<sockaddr*>(&address), &size);
    setenv("PULSE_SERVER", fmt::format("tcp:127.0.0.1:{}", ntohs(address.sin_port)).c_str(), true);

    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const double start = Clock::RealTime();
    // The exit code 7 proves that the child came through both Open and Close.
    EXPECT_EXIT((AudioDevice::Open(false), AudioDevice::Close(), std::exit(7)), testing::ExitedWithCode(7), "");
    EXPECT_LT(Clock::RealTime() - start, 10);
    unsetenv("PULSE_SERVER");
    close(server);
}
