/*
 * Checks how GameAudio fades music, applies volumes and muting, joins equal requests, cuts off a
 * speaker and drops early repeats. The fixture fills the table and the map of loaded clips by
 * hand, so nothing has to be read from disk. Effects that are played wait in Requests until Hear
 * steps the frame and ticks the audio. Where loudness matters, Load puts in a clip of constant
 * height, and the peak is taken from what the recording device gives out.
 */
#include "Game/World/GameAudio.h"
#include "Audio/AudioClip.h"
#include "Save/Records/SavedOptions.h"
#include "Scripts/Frame/TestSession.h"

// Two pieces of music and a blow, whose clips are loaded but have no sound.
struct GameAudioTest : TestSession {
    GameAudioTest()
    {
        const Ref<SceneObject> object = SceneObject::Create("Sources");
        for (Ref<AudioSource>& source : Audio->SFXSources)
            source = object->Add<AudioSource>();
        Audio->MusicSource = object->Add<AudioSource>();
        Audio->DataAsset = new AudioDataAsset;
        Audio->DataIsLoaded = true;
        const auto add = [&](eAudio type, eAudioFlags flags) {
            Audio->DataAsset->Items.push_back({type, 0, flags});
            Audio->LoadedClips[type] = new AudioClip;
        };
        add(eAudio::Music_1, eAudioFlags::PlayAsMusic | eAudioFlags::Loop);
        add(eAudio::Music_4, eAudioFlags::PlayAsMusic);
        add(eAudio::PlayerPunch_1, eAudioFlags::Punch);
    }
    void Hear(float seconds)
    {
        // Goes by whole frames, so even half a frame's worth of seconds makes one full step.
        for (float passed = 0; passed < seconds; passed += Clock::FrameSeconds) {
            Step();
            Audio->Tick(Clock::FrameSeconds);
        }
    }
    float MusicVolume() const { return Audio->MusicSource->Volume; }
    void Load(eAudio type, int16_t height, double seconds)
    {
        const Ref<AudioClip> clip = new AudioClip;
        clip->Sound = std::make_shared<AudioClip::Data>();
        clip->Sound->State = ClipState::Loaded;
        clip->Sound->Channels = 2;
        clip->Sound->Rate = AudioDevice::RecordingRate;
        clip->Sound->Seconds = seconds;
        // The two channels need two values for each moment. All of them have the same height, so
        // the peak of the mix is that height times the volume, wherever in the clip it is
        // measured.
        clip->Sound->Samples.assign(size_t(2 * seconds * AudioDevice::RecordingRate), height);
        Audio->LoadedClips[type] = clip;
    }
    static float PeakOfNext(double seconds)
    {
        // Recording takes the mix forward, so every call also uses up the stretch it measures.
        std::vector<int16_t> heard(size_t(2 * seconds * AudioDevice::RecordingRate));
        AudioDevice::Record(heard);
        return float(std::ranges::max(heard));
    }
    // Returns the peak of the mix when blows of these volumes are played in the same frame.
    float PeakOfBlows(std::initializer_list<float> volumes)
    {
        AudioDevice::OpenForRecording();
        Load(eAudio::PlayerPunch_1, 10000, 0.1);
        for (const float volume : volumes)
            Audio->Play(eAudio::PlayerPunch_1, volume);
        Hear(Clock::FrameSeconds);
        // The blow lasts 0.1 seconds and 0.5 are recorded, so all of it lies within the measured
        // stretch.
        const float peak = PeakOfNext(0.5);
        Audio->SFXSources[0]->Stop();
        AudioDevice::Close();
        return peak;
    }

    const Ref<GameAudio> Audio = New<GameAudio>();
};

TEST_F(GameAudioTest, TheNextMusicFollowsTheOldOne)
{
    Audio->Play(eAudio::Music_1, 0.8f);
    // Fading in takes about half a second: after a quarter, half of 0.8 is reached, which is 0.4.
    Hear(0.25f);
    EXPECT_NEAR(MusicVolume(), 0.4f, 0.05f);
    Hear(0.5f);
    EXPECT_NEAR(MusicVolume(), 0.8f, 0.01f);
    EXPECT_TRUE(Audio->MusicSource->Loops);

    Audio->Play(eAudio::Music_4);
    // The old music fades out in the same source before the new clip takes its place, so 0.4 is
    // now what is left of the old 0.8. The new piece has no loop flag, and the source must not
    // keep the one set for the old piece.
    Hear(0.25f);
    EXPECT_NEAR(MusicVolume(), 0.4f, 0.05f);
    EXPECT_EQ(Audio->MusicSource->Clip, Audio->LoadedClips[eAudio::Music_1]);
    Hear(1);
    EXPECT_EQ(Audio->MusicSource->Clip, Audio->LoadedClips[eAudio::Music_4]);
    EXPECT_EQ(MusicVolume(), 1);
    EXPECT_FALSE(Audio->MusicSource->Loops);
}

TEST_F(GameAudioTest, MutedMusicStaysSilentThroughEveryChange)
{
    SavedOptions options;
    Audio->Play(eAudio::Music_1);
    Hear(1);
    options.SetFlag(eOptionFlags::MuteMusic, true);
    Audio->ApplyVolumeSettings(options);
    Audio->Play(eAudio::Music_4);
    for (int i = 0; i < 90; ++i) {
        // Half a frame still makes one step, so the volume is checked after each of the 90 frames.
        // A single audible frame during the change of music would fail.
        Hear(Clock::FrameSeconds / 2);
        ASSERT_EQ(MusicVolume(), 0) << i;
    }
    Audio->PauseMusic();
    Audio->ResumeMusic();
    Hear(1);
    EXPECT_EQ(MusicVolume(), 0);
    options.SetFlag(eOptionFlags::MuteMusic, false);
    // Unmuting works at once, with no tick in between, and brings back the full volume of the
    // piece that was started while muted.
    Audio->ApplyVolumeSettings(options);
    EXPECT_EQ(MusicVolume(), 1);
}

TEST_F(GameAudioTest, TheMasterVolumeCountsOnceForAnEffect)
{
    const auto peakAt = [this](float masterVolume) {
        Audio->SetSFXMasterVolume(masterVolume);
        return PeakOfBlows({0.8f});
    };
    const float full = peakAt(1);
    // A height of 10000 at volume 0.8 gives 8000. If the master volume were applied twice, half of
    // it would leave a quarter of the peak and not half.
    EXPECT_NEAR(full, 8000, 800);
    EXPECT_NEAR(peakAt(0.5f) / full, 0.5f, 0.02f);
}

TEST_F(GameAudioTest, WhatIsAskedForSeveralTimesInAFrameIsHeardOnce)
{
    const float once = PeakOfBlows({0.8f});
    // The loudest of the three requests counts. Added up, the volumes would give 1.6, twice the
    // single blow, and the ratio would be 2.
    EXPECT_NEAR(PeakOfBlows({0.3f, 0.8f, 0.5f}) / once, 1, 0.02f);
}

TEST_F(GameAudioTest, NobodyTalksOverHimself)
{
    AudioDevice::OpenForRecording();
    const auto say = [this](eAudio line, std::string speaker, int16_t height) {
        Audio->DataAsset->Items.push_back({line, 0, eAudioFlags::Nothing, std::move(speaker)});
        Load(line, height, 2);
        Audio->Play(line);
        // Records one frame for each frame played, so that the mix keeps pace with the game. The
        // twelve frames give an interrupted line time to fall silent before the peak is measured.
        for (int frame = 0; frame < 12; ++frame) {
            Hear(Clock::FrameSeconds);
            PeakOfNext(Clock::FrameSeconds);
        }
        return PeakOfNext(0.1);
    };
    const float first = say(eAudio::DrZVoice_1, "doctor", 8000);
    EXPECT_NEAR(first, 8000, 800);
    // The doctor's second line replaces his first, so 4000 is heard after 8000. The teacher's 4000
    // is then added to the line still sounding, which makes 8000 again.
    EXPECT_NEAR(say(eAudio::DrZVoice_2, "doctor", 4000) / first, 0.5f, 0.02f);
    EXPECT_NEAR(say(eAudio::Sensei_1, "teacher", 4000) / first, 1, 0.02f); // somebody else may answer
    Audio->SFXSources[0]->Stop();
    AudioDevice::Close();
}

TEST_F(GameAudioTest, RepeatsWithinTheIntervalAreDropped)
{
    GameInst& game = *GameCode::Game;
    game.FrameTimeUnscaled = 100;
    Audio->Play(eAudio::PlayerPunch_1, 1, 1, 0.1f);
    // Only 0.05 seconds after the first blow, within the interval of 0.1, so this one is dropped.
    // At 100.2 the interval is over.
    game.FrameTimeUnscaled = 100.05f;
    Audio->Play(eAudio::PlayerPunch_1, 1, 1, 0.1f);
    EXPECT_EQ(Audio->Requests.Count(), 1);
    game.FrameTimeUnscaled = 100.2f;
    Audio->Play(eAudio::PlayerPunch_1, 1, 1, 0.1f);
    Audio->Play(eAudio::PlayerPunch_1); // without an interval, a sound may repeat at once
    Audio->Play(eAudio::None);
    EXPECT_EQ(Audio->Requests.Count(), 3);
    Audio->Play(eAudio::EnemyGib); // not in the table
    Hear(Clock::FrameSeconds);
    EXPECT_TRUE(Audio->Requests.empty());
}
