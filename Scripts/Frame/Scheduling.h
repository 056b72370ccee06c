#pragma once
#include "Assets/Curve.h"
#include "Core/Color.h"
#include "Core/Routine.h"
#include "Core/Vec.h"
#include "Frame/eTime.h"

class Transform;

// Work that spans frames. Everything started here runs on the entry component: until it ends, or the game restarts.
namespace GameCode {

using Action = std::function<void()>;
using Predicate = std::function<bool()>;

RoutineHandle Run(Routine routine);
void Stop(RoutineHandle handle);

// For co_await. Game time stands still at time scale 0; real time counts from where the wait is made.
inline ::Seconds Wait(float seconds)
{
    return ::Seconds(seconds);
}
inline WaitForRealSeconds WaitReal(float seconds)
{
    return WaitForRealSeconds(seconds);
}

void RunDelayed(float delay, Action code); // real seconds
void RunNextFrame(Action function);
void RunWhen(Predicate condition, Action code);             // once, as soon as it holds; tested at once
void RunWhile(Predicate condition, Action code);            // each frame, the first time at once
void RunMultipleTimes(int count, float delay, Action code); // after each delay of game time

// Two at a time are not coordinated: the first to finish sets the time scale back to 1.
void SlowMotion(float value, float delay, float duration, Action onFinished = {});

// From the first call, at once, to exactly the end value. Not started: Run them, or wait for them in a routine.
// A curve without keys is none.
Routine LerpIt(std::function<void(float)> setValue, float from, float to, float duration, eTime time = eTime::Game,
    AnimationCurve curve = {}, Action onFinished = {});
Routine LerpIt(std::function<void(Color)> setValue, Color from, Color to, float duration, eTime time = eTime::Game,
    AnimationCurve curve = {}, Action onFinished = {});

// The end is asked for each frame, so it may move. Ends, and calls onFinished, also when the transform is gone.
Routine MoveItWorldBezier(Ref<Transform> it, Vec3 start, std::function<Vec3()> getEnd, Vec3 control, float duration,
    eTime time = eTime::Game, Action onFinished = {});

// True once per interval of unscaled time. The second form waits a full interval when it starts at -1.
bool CheckTime(float& lastTime, float interval);
bool CheckTime2(float& lastTime, float interval);

// With the system's own program. Interrupting: the pause that follows is not the player leaving.
void OpenLink(const std::string& link, bool interrupt = false);
void RunInterrupt(Action interruptCode);
Routine WaitForInterruptEnd();

}
