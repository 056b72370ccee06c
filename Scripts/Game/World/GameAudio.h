#pragma once
#include "Audio/Audio.h"
#include "Data/eAudio.h"
#include "Frame/ZintObject.h"
#include "Game/World/AudioDataAsset.h"

class SceneObject;
class Transform;
enum class eLevel : int;
struct SavedOptions;

enum class eAudioFetchResult : int { NotLoaded, Loaded, DefNotFound, ClipNotFound };
enum class eMusicState : int { NotPlaying, Playing, FadingIn, FadingOut };

struct AudioPlayRequest {
    eAudio AudioType = eAudio::None;
    float VolumeScale = 1;
    float Pitch = 1;
    int TransformId = 0; // of a tracked object whose place decides the volume; 0: none
};

// A sound whose volume follows an object.
struct PositionMappedAudio {
    Ref<Transform> Target;
    Ref<AudioSource> Source;
    float MaxVolume = 1;
};

// A piece of music, and the volume that was asked for. The master volume and the fade are multiplied with it.
struct MusicTrack {
    Ref<AudioClip> Clip;
    float Volume = 1;
    bool Loops = false;
};

// All sounds of the game, and its music.
class GameAudio : public ZintObject {
public:
    static constexpr float MusicFadeInDuration = 0.5f;
    static constexpr float MusicFadeOutDuration = 0.5f;
    static constexpr float VolumeMapExtentMul = 2;
    static constexpr std::array DrZShort{eAudio::DrZVoice_1, eAudio::DrZVoice_6, eAudio::DrZVoice_5};
    static constexpr std::array DrZLong{eAudio::DrZVoice_3, eAudio::DrZVoice_4, eAudio::DrZVoice_2};

    void Initialize(SceneObject& sourceContainer);

    // Plays a sound as soon as its clip is loaded. With deltaTime, a repeat within that many seconds is dropped.
    void Play(eAudio audioType, float volume = 1, float pitch = 1, float deltaTime = 0, int transformId = 0);
    void PlayAtMostEvery(float seconds, eAudio sound, float volume = 1) { Play(sound, volume, 1, seconds); }
    void Tick(float dt);

    void PlayLevelMusic(eLevel level); // None: the current one
    void PlayFrenzyMusic() { Play(eAudio::Music_7); }
    void StopMusic();
    void PauseMusic();
    void ResumeMusic();

    void ApplyVolumeSettings(const SavedOptions& options);
    float MusicMasterVolume() const { return musicMasterVolume; }
    float SFXMasterVolume() const { return sfxMasterVolume; }
    void SetMusicMasterVolume(float value);
    void SetSFXMasterVolume(float value);

    bool IsLoading(eAudio clipType) const { return LoadingClips.contains(clipType); }
    eAudioFetchResult GetLoadedOrBeginLoadingClip(eAudio clipType, Ref<AudioClip>& clip);
    void UnloadClip(eAudio clipType);
    void UnloadAllClips();
    Ref<AudioSource> GetSFXSource(float pitch);
    float GetVolumeAtPosition(Vec3 position, float maxVolume) const;

    Ref<AudioDataAsset> DataAsset;
    bool DataIsLoaded = false;
    // A reload that brings new sounds empties these maps: the clips are then found again as they are asked for.
    NOT_RELOADED std::map<eAudio, Ref<AudioClip>> LoadedClips;
    NOT_RELOADED std::map<eAudio, Ref<AudioClip>> LoadingClips;
    List<AudioPlayRequest> Requests; // oldest first
    NOT_RELOADED std::map<eAudio, float> SuccessfulRequestTimes;
    List<PositionMappedAudio> PositionalList;
    std::array<Ref<AudioSource>, 4> SFXSources;
    Ref<AudioSource> MusicSource;
    eMusicState MusicState = eMusicState::NotPlaying;
    MusicTrack Music;      // the piece that plays now
    MusicTrack NextMusic;  // follows when that has faded out
    float MusicTicker = 0; // 0 silent .. 1 at full volume

private:
    void PlayRequests();
    void PlayEffect(const AudioPlayRequest& request, const AudioDef& def, const Ref<AudioClip>& clip);
    void ChangeMusic(MusicTrack track);
    void StartMusic(MusicTrack track);
    void EndMusic();
    void UpdateMusicVolume();
    void TickMusic(float dt);
    void TickPositional();
    void BeginLine(const std::string& speaker, const Ref<AudioClip>& line);
    void UnloadIdleClip();

    NOT_RELOADED std::map<eAudio, float> lastAsked;               // when each loaded clip was last asked for
    NOT_RELOADED std::map<std::string, Ref<AudioClip>> lastLines; // of each speaker
    float resumedShare = 1;                                       // after a pause the volume rises from 0 to 1
    float musicMasterVolume = 1;
    float sfxMasterVolume = 1;
};
