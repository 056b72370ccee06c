#pragma once
#include <string>

// Animation frames store these numbers.
enum class eGameMessage : int {
    None = 0,
    PlayAudio = 1,
    ShakeCamera = 2,
    CallFunction = 3,
    UploadCustomData = 4,
    DownloadCustomData = 5,
    SetGear = 6,
    KillAllAndChill = 7,
    Tap = 9,
    OnRestart = 10,
};

// A small command that animation frames, buttons and developers send to the game.
struct GameMessage {
    eGameMessage Type = eGameMessage::None;
    std::string StringValue;
    int IntValue1 = 0;
    int IntValue2 = 0;
    int IntValue3 = 0;

    std::string ToString() const;
};
