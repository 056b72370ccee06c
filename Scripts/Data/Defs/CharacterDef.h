#pragma once
#include "Data/Enums.h"
#include "Data/eAudio.h"
#include "Frame/ZintObject.h"

// Somebody who talks to the player.
struct CharacterDef : ZintObject {
    eCharacter Type = eCharacter::Sensei;
    std::string ClipName;
    List<eAudio> VoiceClips;
};
