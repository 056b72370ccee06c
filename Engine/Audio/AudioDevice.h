#pragma once
#include "Audio/Audio.h"

// For the parts of the audio layer.
namespace AudioDevice {

bool IsOpen();
void RunInBackground(std::function<void()> work); // one after the other, on a thread of its own
void Forget(AudioClip::Data& sound);              // gives back what the device keeps of it

}
