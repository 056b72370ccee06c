#pragma once
#include "Render/Window.h"

#include <functional>

struct LoopSettings {
    WindowSettings Window;
    bool IsSimulated = false; // the clock moves by exactly a sixtieth of a second a frame, as fast as the machine can
    bool IsTimed = false;     // a simulated game, too, spreads long work over several frames, as the real one does
    bool IsSilent = false;
    size_t BytesOfFirstPicture = 0;       // heap memory for the first picture: see LoadingHeap
    std::function<void()> LoadStartScene; // makes the objects that the game starts with
};

// Sixty steps a second, on every screen:
// 1. window events, input, pause and resume, results of other threads   2. clocks   3. components   4. routines
// 5. destructions, retired objects   6. layout and drawing   7. a restart that was asked for
class Loop {
public:
    // Opens the window, loads the start scene, reports one resume. If no window can be opened, raises an error and loads nothing.
    static void Start(LoopSettings settings);
    static bool Step(); // one frame; false when the game has ended
    static void Run();  // until the end
    static void Quit(); // after the running frame, or at once between frames; components are told first

    // After this frame everything is destroyed, the steps are carried out, and the start scene is loaded anew.
    // From the request on, no component ticks and no routine runs.
    static void Restart(std::function<void()> steps);
    static bool IsRestarting();

    static void SetPaused(bool isPaused); // no frames run while paused: when the window is minimised or hidden
    static bool IsPaused();

    // Returns whether an ad or the question of a purchase covered the game when this frame began. Then no routine runs and the
    // game should rest, but components tick and the picture is drawn.
    static bool IsHeld();

    static double WorkSeconds(); // processor time of the last frame on this thread, without waiting for the screen
    static bool WasFirstFrame(); // the last frame was the first after a start or a restart: its time belongs to the loading
};
