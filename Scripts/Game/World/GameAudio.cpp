#include "Game/World/GameAudio.h"
#include "Core/Random.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/LevelDef.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/World/GameCamera.h"
#include "Save/Records/SavedOptions.h"
#include "Scene/Transform.h"

constexpr float ResumeDuration = 0.666f;
// Seconds until an unused clip is unloaded: all clips together take more memory than the rest of the game.
constexpr float SecondsKept = 60;

void GameAudio::Initialize(SceneObject& sourceContainer)
{
    for (Ref<AudioSource>& source : SFXSources)
        source = sourceContainer.Add<AudioSource>();
    MusicSource = sourceContainer.Add<AudioSource>();
    DataAsset = GameCode::Game->Resources->GetAsset<AudioDataAsset>(AB::audio, "AudioData", ".asset");
    DataIsLoaded = bool(DataAsset);
    if (!DataIsLoaded) {
        GameCode::fatal("Couldn't load audio data");
        return;
    }
    SetMusicMasterVolume(DataAsset->MusicVolume);
    SetSFXMasterVolume(DataAsset->SFXVolume);
}

void GameAudio::Play(eAudio audioType, float volume, float pitch, float deltaTime, int transformId)
{
    if (int(audioType) <= 0 || !DataIsLoaded)
        return;
    if (deltaTime > 0) {
        const float now = GameCode::Game->FrameTimeUnscaled;
        const auto [last, isFirst] = SuccessfulRequestTimes.try_emplace(audioType, now);
        if (!isFirst && now - last->second <= deltaTime)
            return;
        last->second = now;
    }
    Requests.push_back({audioType, volume, pitch, transformId});
}

void GameAudio::Tick(float dt)
{
    std::erase_if(LoadingClips, [this](const auto& entry) {
        const auto& [type, clip] = entry;
        if (clip && clip->State() == ClipState::Loaded)
            LoadedClips[type] = clip;
        return !clip || clip->State() != ClipState::Loading;
    });
    PlayRequests();
    TickMusic(dt);
    TickPositional();
    UnloadIdleClip();
}

// Clips

eAudioFetchResult GameAudio::GetLoadedOrBeginLoadingClip(eAudio clipType, Ref<AudioClip>& clip)
{
    lastAsked[clipType] = GameCode::Game->FrameTimeUnscaled;
    if (const auto found = LoadedClips.find(clipType); found != LoadedClips.end() && found->second) {
        clip = found->second;
        return eAudioFetchResult::Loaded;
    }
    if (IsLoading(clipType))
        return eAudioFetchResult::NotLoaded;
    if (!DataAsset->GetByType(clipType))
        return eAudioFetchResult::DefNotFound;
    clip = GameCode::Game->Resources->GetAsset<AudioClip>(AB::audio, EnumName(clipType));
    if (!clip || clip->State() == ClipState::Failed)
        return eAudioFetchResult::ClipNotFound;
    if (clip->State() == ClipState::Unloaded)
        clip->LoadData();
    LoadingClips[clipType] = clip;
    return eAudioFetchResult::NotLoaded;
}

void GameAudio::UnloadClip(eAudio clipType)
{
    if (const auto entry = LoadedClips.extract(clipType); entry && entry.mapped())
        entry.mapped()->UnloadData();
}

void GameAudio::UnloadAllClips()
{
    while (!LoadedClips.empty())
        UnloadClip(LoadedClips.begin()->first);
}

void GameAudio::UnloadIdleClip()
{
    const auto isIdle = [this, before = GameCode::Game->FrameTimeUnscaled - SecondsKept](const auto& entry) {
        const auto loaded = entry.second < before ? LoadedClips.find(entry.first) : LoadedClips.end();
        if (loaded == LoadedClips.end())
            return false;
        const Ref<AudioClip>& clip = loaded->second;
        return clip && clip != Music.Clip && clip != NextMusic.Clip && !clip->IsSounding();
    };
    if (const auto idle = std::ranges::find_if(lastAsked, isIdle); idle != lastAsked.end())
        UnloadClip(lastAsked.extract(idle).key());
}

// Effects

// A sound that is requested several times at once is played once, as loud as the loudest request: copies in step would add up.
static void MergeCopies(List<AudioPlayRequest>& requests)
{
    for (size_t i = 0; i < requests.size();) {
        const AudioPlayRequest& earlier = requests[i];
        const auto later = std::find_if(requests.begin() + int(i) + 1, requests.end(), [&](const AudioPlayRequest& other) {
            return other.AudioType == earlier.AudioType && other.Pitch == earlier.Pitch
                && other.TransformId == earlier.TransformId;
        });
        if (later == requests.end()) {
            ++i;
            continue;
        }
        later->VolumeScale = std::max(later->VolumeScale, earlier.VolumeScale);
        requests.RemoveAt(i);
    }
}

void GameAudio::PlayRequests()
{
    MergeCopies(Requests);
    size_t waiting = 0;
    for (size_t i = 0; i < Requests.size(); ++i) {
        const AudioPlayRequest request = Requests[i];
        Ref<AudioClip> clip;
        const eAudioFetchResult result = GetLoadedOrBeginLoadingClip(request.AudioType, clip);
        if (result == eAudioFetchResult::NotLoaded)
            Requests[waiting++] = request;
        if (result != eAudioFetchResult::Loaded)
            continue;
        const AudioDef& def = *DataAsset->GetByType(request.AudioType);
        if (def.PlayAsMusic())
            ChangeMusic({clip, request.VolumeScale, def.IsLoop()});
        else
            PlayEffect(request, def, clip);
    }
    Requests.resize(waiting);
}

// Random numbers of its own: a sound starts when its clip has been loaded, and that moment must not change the random numbers of
// the game.
static float GetPitchSide()
{
    static RandomSource source{1};
    return source.Value() >= 0.5f ? 1.f : -1.f;
}

void GameAudio::PlayEffect(const AudioPlayRequest& request, const AudioDef& def, const Ref<AudioClip>& clip)
{
    const float pitch = request.Pitch + def.PitchVariance * GetPitchSide();
    const Ref<AudioSource> source = GetSFXSource(pitch);
    const Ref<Transform> target
        = request.TransformId ? GameCode::Game->FindEngineObjectWithId<Transform>(request.TransformId) : nullptr;
    if (target) { // the source's own volume follows the target's place
        PositionalList.push_back({target, source});
        source->Volume = GetVolumeAtPosition(target->Position(), sfxMasterVolume);
    }
    if (!def.Speaker.empty())
        BeginLine(def.Speaker, clip);
    source->PlayOneShot(clip, request.VolumeScale);
}

// Nobody talks over himself.
void GameAudio::BeginLine(const std::string& speaker, const Ref<AudioClip>& line)
{
    if (const Ref<AudioClip> earlier = std::exchange(lastLines[speaker], line))
        for (const Ref<AudioSource>& source : SFXSources)
            source->FadeOutShots(*earlier);
}

// The first source never changes its pitch.
Ref<AudioSource> GameAudio::GetSFXSource(float pitch)
{
    if (pitch != 1)
        for (size_t i = 1; i < SFXSources.size(); ++i)
            if (!SFXSources[i]->IsPlaying()) {
                SFXSources[i]->Pitch = pitch;
                return SFXSources[i];
            }
    return SFXSources[0];
}

float GameAudio::GetVolumeAtPosition(Vec3 position, float maxVolume) const
{
    const GameInst& game = *GameCode::Game;
    const float reach = game.Camera->Extents.x * (1 + VolumeMapExtentMul);
    const float t = (position.x - (game.Camera->Center.x - reach)) / (2 * reach);
    return game.Curves->volumeCurve.Evaluate(t) * maxVolume;
}

void GameAudio::TickPositional()
{
    std::erase_if(PositionalList, [this](const PositionMappedAudio& sound) {
        if (!sound.Source)
            return true;
        if (sound.Target && sound.Source->IsPlaying() && sound.Target->Owner().IsActiveInScene()) {
            sound.Source->Volume = GetVolumeAtPosition(sound.Target->Position(), sound.MaxVolume * sfxMasterVolume);
            return false;
        }
        sound.Source->Volume = sfxMasterVolume;
        return true;
    });
}

// Music: one piece fades out, then the next one fades in.

void GameAudio::PlayLevelMusic(eLevel level)
{
    Play(LevelDef::Get(level == eLevel::None ? GameCode::Game->CurrentLevel() : level)->Music);
}

void GameAudio::ChangeMusic(MusicTrack track)
{
    if (MusicState == eMusicState::NotPlaying) {
        StartMusic(std::move(track));
        return;
    }
    MusicState = eMusicState::FadingOut;
    NextMusic = std::move(track);
}

void GameAudio::StartMusic(MusicTrack track)
{
    Music = std::move(track);
    NextMusic = {};
    resumedShare = 1;
    MusicState = eMusicState::FadingIn;
    MusicSource->Clip = Music.Clip;
    MusicSource->Loops = Music.Loops;
    UpdateMusicVolume();
    MusicSource->Play();
}

void GameAudio::UpdateMusicVolume()
{
    MusicSource->Volume = musicMasterVolume * Music.Volume * MusicTicker * resumedShare;
}

void GameAudio::TickMusic(float dt)
{
    if (MusicState == eMusicState::NotPlaying)
        return;
    resumedShare = std::min(resumedShare + GameCode::Game->FrameDt / ResumeDuration, 1.f);
    UpdateMusicVolume();
    if (MusicState == eMusicState::FadingIn) {
        MusicTicker = std::min(MusicTicker + dt / MusicFadeInDuration, 1.f);
        if (MusicTicker == 1)
            MusicState = eMusicState::Playing;
    } else if (MusicState == eMusicState::FadingOut) {
        MusicTicker = std::max(MusicTicker - dt / MusicFadeOutDuration, 0.f);
        if (MusicTicker == 0)
            EndMusic();
    }
}

void GameAudio::EndMusic()
{
    if (NextMusic.Clip) {
        StartMusic(NextMusic);
        return;
    }
    MusicState = eMusicState::NotPlaying;
    MusicSource->Stop();
    MusicSource->Clip = nullptr;
    Music = {};
}

void GameAudio::StopMusic()
{
    if (MusicState != eMusicState::Playing && MusicState != eMusicState::FadingIn)
        return;
    MusicState = eMusicState::FadingOut;
    NextMusic = {};
}

void GameAudio::PauseMusic()
{
    if (MusicState != eMusicState::Playing && MusicState != eMusicState::FadingIn)
        return;
    MusicSource->Pause();
    MusicState = eMusicState::NotPlaying;
}

void GameAudio::ResumeMusic()
{
    if (MusicState != eMusicState::NotPlaying || !Music.Clip)
        return;
    MusicSource->Resume();
    MusicState = eMusicState::Playing;
    MusicTicker = 1;
    resumedShare = 0;
}

// Volumes

void GameAudio::ApplyVolumeSettings(const SavedOptions& options)
{
    if (!DataIsLoaded)
        return;
    SetSFXMasterVolume(options.HasFlag(eOptionFlags::MuteSound) ? 0 : DataAsset->SFXVolume);
    SetMusicMasterVolume(options.HasFlag(eOptionFlags::MuteMusic) ? 0 : DataAsset->MusicVolume);
}

void GameAudio::SetMusicMasterVolume(float value)
{
    musicMasterVolume = value;
    UpdateMusicVolume();
}

void GameAudio::SetSFXMasterVolume(float value)
{
    sfxMasterVolume = value;
    for (const Ref<AudioSource>& source : SFXSources)
        source->Volume = value;
}
