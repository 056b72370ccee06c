#pragma once

// The time of the running frame. All values except RealTime stay the same during a frame.
namespace Clock {

inline constexpr float FrameSeconds = 1.f / 60;

int Frame();
float Dt();         // scaled seconds of this frame, exactly 0 at time scale 0
float UnscaledDt(); // real seconds of this frame, capped after a stall
double Time();      // scaled seconds since the start
double UnscaledTime();

// Returns the seconds since the start of the program, up to this call. Pauses count, and a restart of the game does not reset it.
// On a simulated clock it is the time of the frame.
double RealTime();

float TimeScale();
void SetTimeScale(float scale); // takes effect in the next frame

// For the loop: begins the next frame. A stall counts for a third of a second at the most.
void Advance(double realSeconds);
void Simulate(); // from now on RealTime moves only with Advance
bool IsSimulated();

}
