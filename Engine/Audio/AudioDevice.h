#pragma once
#include "Audio/Audio.h"

// Only for the files of this folder.
namespace AudioDevice {

bool IsOpen();
void RunInBackground(std::function<void()> work); // one after the other, on a thread of its own
void Forget(AudioClip::Data& sound);              // deletes the device's copy of the sound

}
