/*
 * Plays the whole game with its sound to see that unused music is unloaded and loaded again, that
 * sounds survive a change of device, and that a weapon's name waits its turn. Loading and decoding
 * take a time that is not known beforehand, so the first two tests wait with PlayUntil for what
 * they expect.
 */
#include "Data/Defs/PickupDef.h"
#include "Game/World/GameAudio.h"
#include "GameTest.h"

#include <thread>

TEST_F(GameTest, ASoundThatNobodyAsksForIsGivenUpAndComesBack)
{
    Start();
    GameAudio& audio = *Game().Audio;
    const auto hear = [&](eAudio music) {
        audio.Play(music);
        return PlayUntil([&] {
            // Loading goes on in real time while the game's own time runs ahead, so each look
            // waits 10 milliseconds as long as the clip is loading. Otherwise the time allowed
            // could be over before the clip is there.
            std::this_thread::sleep_for(std::chrono::milliseconds(audio.IsLoading(music) ? 10 : 0));
            return audio.Music.Clip && audio.Music.Clip->Name == EnumName(music);
        });
    };
    Game().PushCutscene(); // otherwise the fight would start music of its own
    ASSERT_TRUE(hear(eAudio::Music_5));
    const Ref<AudioClip> earlier = audio.Music.Clip;
    ASSERT_TRUE(hear(eAudio::Music_7));
    // Holding the clip in earlier does not keep its sound loaded. The music that is playing must
    // stay loaded however long it lasts.
    Play(65);
    EXPECT_EQ(earlier->State(), ClipState::Unloaded);
    EXPECT_EQ(audio.Music.Clip->State(), ClipState::Loaded);
    ASSERT_TRUE(hear(eAudio::Music_5));
    EXPECT_GT(earlier->Length(), 1);
}

TEST_F(GameTest, WhenTheSoundDeviceChangesTheNextOneIsHeard)
{
    AudioDevice::OpenForRecording();
    Start();
    Game().PushCutscene(); // otherwise the fight would make sounds of its own
    GameAudio& audio = *Game().Audio;
    const auto isHeard = [] {
        return PlayUntil(
            [] {
                std::vector<int16_t> heard(AudioDevice::RecordingRate / 10);
                AudioDevice::Record(heard);
                return std::ranges::max(heard) > 1000;
            },
            5);
    };
    const float musicVolume = audio.MusicMasterVolume();
    audio.SetMusicMasterVolume(0);
    // Waits until a whole stretch is quiet, so that the rest of the music is not taken for the
    // blow.
    while (isHeard()) { }
    // The blow was decoded for the first device, and must be decoded again for the second.
    for (int device = 1; device <= 2; ++device) {
        audio.Play(eAudio::PlayerPunch_1);
        EXPECT_TRUE(isHeard()) << device;
        // A blow is not carried over to the new device. Music is, as the end of the test shows.
        AudioDevice::OpenForRecording();
        EXPECT_FALSE(isHeard()) << device;
    }
    audio.SetMusicMasterVolume(musicVolume);
    EXPECT_TRUE(isHeard());
    AudioDevice::OpenForRecording();
    EXPECT_TRUE(isHeard());
    AudioDevice::Close();
}

TEST_F(GameTest, AWeaponIsNamedAfterTheFightIsCalled)
{
    Start();
    const auto& called = Game().Audio->SuccessfulRequestTimes;
    const eAudio name = PickupDef::Get(ePickup::BaseballBat)->Callout;
    Game().SpawnFightText();
    Game().SpawnPickupText(ePickup::BaseballBat);
    Play(0.5f);
    EXPECT_FALSE(called.contains(name));
    Play(1);
    EXPECT_TRUE(called.contains(name));
}
