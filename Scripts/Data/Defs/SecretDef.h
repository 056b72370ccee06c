#pragma once
#include "Data/Enums.h"
#include "Data/eAudio.h"
#include "Frame/ZintObject.h"

// A hidden effect for players who tap where nobody usually taps.
struct SecretDef : ZintObject {
    static constexpr int HERO_FACE_666 = 6;

    eSecret Type = eSecret::HeroFace;
    int TickCount = 0;
    eAudio AudioType = eAudio::None;
    bool IsDisabled = false;
    int CurrentTicks = 0; // counts while the game runs, never saved

    static Ref<SecretDef> Get(eSecret secretType);
    std::string ToString() const { return EnumName(Type); }
};
