#include "Core/Clock.h"

#include <algorithm>
#include <ctime>

namespace Clock {

constexpr double LongestFrame = 1.0 / 3;

static int frame = 0;
static float dt = 0;
static float unscaledDt = 0;
static double time = 0;
static double unscaledTime = 0;
static float timeScale = 1;
static bool isSimulated = false;
static double simulatedTime = 0;

// Includes the time that the machine was asleep.
static double SecondsSinceBoot()
{
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}
static const double start = SecondsSinceBoot();

int Frame()
{
    return frame;
}
float Dt()
{
    return dt;
}
float UnscaledDt()
{
    return unscaledDt;
}
double Time()
{
    return time;
}
double UnscaledTime()
{
    return unscaledTime;
}

double RealTime()
{
    return isSimulated ? simulatedTime : SecondsSinceBoot() - start;
}

float TimeScale()
{
    return timeScale;
}
void SetTimeScale(float scale)
{
    timeScale = std::max(scale, 0.f);
}

void Advance(double realSeconds)
{
    ++frame;
    simulatedTime += realSeconds;
    unscaledDt = float(std::clamp(realSeconds, 0.0, LongestFrame));
    dt = unscaledDt * timeScale;
    unscaledTime += unscaledDt;
    time += dt;
}

bool IsSimulated()
{
    return isSimulated;
}

void Simulate()
{
    simulatedTime = RealTime();
    isSimulated = true;
}

}
