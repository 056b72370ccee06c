#pragma once
#include "Core/Flags.h"
#include "Data/eAudio.h"
#include "Frame/ZintBuildSettings.h"

// The last five are groups from which a sound is chosen at random.
enum class eAudioFlags : int {
    Nothing = 0,
    PlayAsMusic = 1,
    Loop = 2,
    Punch = 4,
    SonicHit = 8,
    PlayerHurt = 16,
    PlayerAttack = 32,
    BattleHit = 64,
};
FLAG_SET(eAudioFlags)

struct AudioDef {
    eAudio Type = eAudio::None;
    float PitchVariance = 0; // each time, the pitch is exactly this much higher or lower
    eAudioFlags Flags = eAudioFlags::Nothing;
    std::string Speaker; // who says this; his next line ends it

    bool PlayAsMusic() const { return HasFlag(Flags, eAudioFlags::PlayAsMusic); }
    bool IsLoop() const { return HasFlag(Flags, eAudioFlags::Loop); }
    void SetFlag(eAudioFlags flag, bool value) { Flags = value ? Flags | flag : Flags & ~flag; }
    void SetPlayAsMusic(bool value) { SetFlag(eAudioFlags::PlayAsMusic, value); }
    void SetIsLoop(bool value) { SetFlag(eAudioFlags::Loop, value); }
    std::string ToString() const;
};

// The settings of all sounds.
class AudioDataAsset : public ZintAsset {
public:
    float MusicVolume = 1;
    float SFXVolume = 1;
    List<AudioDef> Items;

    const AudioDef* GetByType(eAudio audioType);
    void GetAllOfFlag(eAudioFlags flag, List<const AudioDef*>& found) const;

private:
    NOT_RELOADED std::unordered_map<eAudio, int> lookup; // index in Items, stored at the first look-up
};
