#include "Core/Clock.h"

#include <algorithm>
#include <chrono>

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

static double SteadySeconds()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
static const double start = SteadySeconds();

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
    return isSimulated ? simulatedTime : SteadySeconds() - start;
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
