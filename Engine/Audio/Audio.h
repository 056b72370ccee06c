#pragma once
#include "Assets/Asset.h"
#include "Scene/Component.h"

enum class ClipState { Unloaded, Loading, Loaded, Failed };

// An open ogg/vorbis file, for one thread at a time.
struct SoundFile {
    size_t Size = 0;
    std::function<size_t(size_t from, std::span<char> to)> Read; // returns how many bytes were read
};

// A sound. Short ones are decoded whole, in the background when first asked for; music is read and decoded while it plays.
class AudioClip : public Asset {
public:
    AudioClip();
    ~AudioClip() override;
    ClipState State() const;
    void LoadData();
    void UnloadData();       // closes the file and frees what was decoded; it can be loaded again
    bool IsSounding() const; // a source plays it, or has paused it
    float Length() const;    // seconds; 0 until loaded

    NOT_INSPECTED std::function<SoundFile()> OpenFile; // called on the thread that decodes

    struct Data;
    std::shared_ptr<Data> Sound;
};

// Plays sounds at their own speed, whatever the time scale of the game is.
class AudioSource : public Component {
public:
    AudioSource();
    ~AudioSource() override;

    Ref<AudioClip> Clip;
    float Volume = 1; // also changes sounds that already play
    float Pitch = 1;
    bool Loops = false;

    void Play();                                             // from the start
    void PlayOneShot(Ref<AudioClip> clip, float volume = 1); // any number at the same time
    void FadeOutShots(const AudioClip& clip);                // ends them within a tenth of a second
    void Pause();
    void Resume(); // from the same place
    void Stop();
    bool IsPlaying() const; // a paused source does not play
    void TakeOtherDevice(); // when the device has changed: begins the clip again, and ends all one-shots

    class Voice;

protected:
    void Tick() override;
    void OnDisable() override;

private:
    NOT_COPIED std::unique_ptr<Voice> voice;
    NOT_COPIED std::vector<std::unique_ptr<Voice>> shots;
};

// Named volumes in decibels.
class AudioMixer : public Asset {
public:
    List<std::string> Parameters; // exposed names

    bool SetFloat(std::string_view name, float decibels);
    bool GetFloat(std::string_view name, float& decibels) const; // false and 0 for an unknown name

private:
    std::map<std::string, float, std::less<>> values;
};

namespace AudioDevice {

void Open(bool isSilent); // looks for a device in the background; the game has no sound until one is there
void Update();            // once a frame: takes the device that was found, and looks for another when it is gone
void Close();             // waits half a second at most, even if the sound server hangs

// For programs that record or measure the sound of a game without a window. OpenForRecording replaces the sound device; it is
// best called before the game starts. Record then gives the next samples of the mix, left and right by turns. It waits for sounds
// that are being loaded, so that the same game always sounds the same.
constexpr int RecordingRate = 48000;
void OpenForRecording();
void Record(std::span<int16_t> samples);

}
