#pragma once
#include "Assets/Curve.h"
#include "Core/Color.h"
#include "Core/Routine.h"
#include "Core/Vec.h"
#include "Frame/eTime.h"

class Transform;

// Work that takes several frames. All that is started here runs on GameEngine, until it ends or the game restarts.
namespace GameCode {

using Action = std::function<void()>;
using Predicate = std::function<bool()>;

RoutineHandle Run(Routine routine);
void Stop(RoutineHandle handle);

// For co_await. Game time stands still at time scale 0; real time counts from the call.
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
void RunWhen(Predicate condition, Action code); // runs the code once, as soon as the condition holds; tests it at once
// Runs the code in each frame while the condition holds, for the first time at once.
void RunWhile(Predicate condition, Action code);
void RunMultipleTimes(int count, float delay, Action code); // after each delay of game time

// Two slow motions at a time are not coordinated: the first to finish sets the time scale back to 1.
void SlowMotion(float value, float delay, float duration, Action onFinished = {});

// Calls setValue in each frame, from the first call on, and ends with exactly `to`. The routine is not started: Run it, or wait
// for it in another one. A curve without keys is a straight line.
Routine LerpIt(std::function<void(float)> setValue, float from, float to, float duration, eTime time = eTime::Game,
    AnimationCurve curve = {}, Action onFinished = {});
Routine LerpIt(std::function<void(Color)> setValue, Color from, Color to, float duration, eTime time = eTime::Game,
    AnimationCurve curve = {}, Action onFinished = {});

// getEnd is asked in each frame, so the end may move. The routine also ends, and calls onFinished, when the transform is gone.
Routine MoveItWorldBezier(Ref<Transform> it, Vec3 start, std::function<Vec3()> getEnd, Vec3 control, float duration,
    eTime time = eTime::Game, Action onFinished = {});

// Returns true once per interval of unscaled time. CheckTime2 waits a full interval first if lastTime starts at -1.
bool CheckTime(float& lastTime, float interval);
bool CheckTime2(float& lastTime, float interval);

void RunInterrupt(Action interruptCode); // a pause that follows does not count as leaving the game
Routine WaitForInterruptEnd();

}
