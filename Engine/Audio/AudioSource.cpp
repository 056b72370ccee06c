#include "Audio/AudioClip.h"
#include "Audio/AudioDevice.h"

#include <AL/al.h>

constexpr float LoudestGain = 4;
constexpr int StreamBuffers = 4;
constexpr size_t BuffersPerSecond = 4; // of a streamed sound
constexpr float FadeSeconds = 0.1f;
constexpr int LongestDelay = 15; // frames, not seconds: a single long one may pass before the device begins

// One sound that plays. Without a device it only counts the time, so that code which waits for its end goes on.
class AudioSource::Voice : public Recycled {
public:
    Voice(std::shared_ptr<AudioClip::Data> sound, bool loops, float volume)
        : sound(std::move(sound))
        , loops(loops)
        , volume(volume)
    {
    }

    ~Voice()
    {
        if (!source || !AudioDevice::IsOpen())
            return;
        alSourceStop(source);
        alSourcei(source, AL_BUFFER, 0);
        alDeleteSources(1, &source);
        if (stream)
            alDeleteBuffers(StreamBuffers, buffers);
    }

    // Called once a frame. Returns false when the sound has ended.
    bool Update(float sourceVolume, float pitch)
    {
        const ClipState state = sound->State;
        if (state == ClipState::Failed || fade == 0)
            return false;
        if (isFading)
            fade = std::max(fade - Clock::UnscaledDt() / FadeSeconds, 0.f);
        if (state != ClipState::Loaded || isPaused)
            return true;
        elapsed += Clock::UnscaledDt() * pitch;
        if (!AudioDevice::IsOpen())
            return loops || elapsed < sound->Seconds;
        if (!source && !Start())
            return false;
        alSourcef(source, AL_GAIN, std::max(volume * sourceVolume * fade, 0.f));
        alSourcef(source, AL_PITCH, std::clamp(pitch, 0.01f, 4.f));
        if (framesPlayed++ == 0) {
            alSourcePlay(source);
            return true;
        }
        return stream ? Refill() : IsSounding() && !IsHeldUp();
    }

    void SetPaused(bool paused)
    {
        isPaused = paused;
        if (source && AudioDevice::IsOpen())
            paused ? alSourcePause(source) : alSourcePlay(source);
    }
    bool IsPaused() const { return isPaused; }
    bool Plays(const AudioClip& clip) const { return sound == clip.Sound; }
    void FadeOut() { isFading = true; }

private:
    bool IsSounding() const
    {
        ALint state = 0;
        alGetSourcei(source, AL_SOURCE_STATE, &state);
        return state == AL_PLAYING || state == AL_PAUSED;
    }

    // While the sound server hangs, nothing that is started begins. All of it would burst out together when the server goes on.
    bool IsHeldUp() const
    {
        if (loops || framesPlayed < LongestDelay)
            return false;
        ALint samplesPlayed = 0;
        alGetSourcei(source, AL_SAMPLE_OFFSET, &samplesPlayed);
        return samplesPlayed == 0;
    }

    // Fills the buffer with two channels, also from a sound with one: the device would play that 4.5 decibels more quietly.
    void Fill(ALuint buffer, std::span<const int16_t> from) const
    {
        std::vector<int16_t> both;
        if (sound->Channels == 1) {
            both.reserve(from.size() * 2);
            for (const int16_t sample : from)
                both.insert(both.end(), 2, sample);
            from = both;
        }
        alBufferData(buffer, AL_FORMAT_STEREO16, from.data(), ALsizei(from.size_bytes()), sound->Rate);
    }

    bool Start()
    {
        alGetError();
        alGenSources(1, &source);
        if (alGetError() != AL_NO_ERROR) {
            source = 0; // more sounds at once than the device can mix: this one is left out
            return false;
        }
        alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
        alSourcef(source, AL_MAX_GAIN, LoudestGain); // the device's own limit is 1
        if (sound->IsStreamed) {
            stream = std::make_unique<VorbisStream>(sound->File);
            alGenBuffers(StreamBuffers, buffers);
            for (ALuint buffer : buffers)
                Queue(buffer);
            return true;
        }
        if (!sound->Buffer) {
            alGenBuffers(1, &sound->Buffer);
            Fill(sound->Buffer, sound->Samples);
            std::vector<int16_t>().swap(sound->Samples); // the device has its own copy
        }
        alSourcei(source, AL_BUFFER, ALint(sound->Buffer));
        alSourcei(source, AL_LOOPING, loops);
        return true;
    }

    bool Queue(ALuint buffer)
    {
        samples.resize(size_t(sound->Rate * sound->Channels) / BuffersPerSecond);
        size_t count = stream->Read(samples.data(), samples.size());
        while (loops && count < samples.size()) {
            stream->Rewind();
            const size_t more = stream->Read(samples.data() + count, samples.size() - count);
            if (more == 0)
                break;
            count += more;
        }
        if (count == 0)
            return false;
        Fill(buffer, std::span(samples).first(count));
        alSourceQueueBuffers(source, 1, &buffer);
        return true;
    }

    bool Refill()
    {
        ALint done = 0;
        alGetSourcei(source, AL_BUFFERS_PROCESSED, &done);
        for (; done > 0; --done) {
            ALuint buffer = 0;
            alSourceUnqueueBuffers(source, 1, &buffer);
            Queue(buffer);
        }
        if (IsSounding())
            return true;
        ALint queued = 0;
        alGetSourcei(source, AL_BUFFERS_QUEUED, &queued);
        if (queued == 0)
            return false;
        alSourcePlay(source); // all buffers were played during a long frame
        return true;
    }

    std::shared_ptr<AudioClip::Data> sound;
    bool loops;
    float volume;
    float fade = 1;
    bool isFading = false;
    bool isPaused = false;
    int framesPlayed = 0;
    double elapsed = 0;
    ALuint source = 0;
    std::unique_ptr<VorbisStream> stream;
    ALuint buffers[StreamBuffers] = {};
    std::vector<int16_t> samples;
};

AudioSource::AudioSource() = default;
AudioSource::~AudioSource() = default;

void AudioSource::Play()
{
    voice = nullptr;
    if (!Clip)
        return;
    Clip->LoadData();
    voice = std::make_unique<Voice>(Clip->Sound, Loops, 1.f);
    voice->Update(Volume, Pitch); // heard at once, not a frame later
}

void AudioSource::PlayOneShot(Ref<AudioClip> clip, float volume)
{
    if (!clip)
        return;
    clip->LoadData();
    shots.push_back(std::make_unique<Voice>(clip->Sound, false, volume));
    shots.back()->Update(Volume, Pitch);
}

void AudioSource::FadeOutShots(const AudioClip& clip)
{
    for (const auto& shot : shots)
        if (shot->Plays(clip))
            shot->FadeOut();
}

void AudioSource::Pause()
{
    if (voice)
        voice->SetPaused(true);
}

void AudioSource::Resume()
{
    if (voice)
        voice->SetPaused(false);
}

void AudioSource::Stop()
{
    voice = nullptr;
    shots.clear();
}

bool AudioSource::IsPlaying() const
{
    return (voice && !voice->IsPaused()) || !shots.empty();
}

void AudioSource::TakeOtherDevice()
{
    shots.clear();
    if (!voice)
        return;
    const bool wasPaused = voice->IsPaused();
    Play();
    if (wasPaused)
        Pause();
}

void AudioSource::Tick()
{
    if (voice && !voice->Update(Volume, Pitch))
        voice = nullptr;
    std::erase_if(shots, [this](const auto& shot) { return !shot->Update(Volume, Pitch); });
}

void AudioSource::OnDisable()
{
    Stop();
}

bool AudioMixer::SetFloat(std::string_view name, float decibels)
{
    if (std::find(Parameters.begin(), Parameters.end(), name) == Parameters.end())
        return false;
    values.insert_or_assign(std::string(name), decibels);
    return true;
}

bool AudioMixer::GetFloat(std::string_view name, float& decibels) const
{
    const auto found = values.find(name);
    decibels = found == values.end() ? 0 : found->second;
    return std::find(Parameters.begin(), Parameters.end(), name) != Parameters.end();
}
