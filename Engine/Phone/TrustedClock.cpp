#include "Phone/TrustedClock.h"
#include "Core/Clock.h"
#include "Core/DateTime.h"
#include "Phone/System.h"

#include <ctime>
#include <fstream>
#include <sys/timex.h>

namespace TrustedClock {

constexpr int64_t Second = TimeSpan::PerSecond;
constexpr int64_t SlewAllowed = 120 * Second; // the system corrects its clock by small steps, and that is no cheating
constexpr int64_t KeepInterval = 60 * Second;
constexpr int64_t LongestDoubt = TimeSpan::PerDay;

// The same moment on the clock that counts from boot and on the calendar.
struct Pair {
    int64_t Boot = 0;
    int64_t Utc = 0;
};
static Pair anchor;
static int64_t keptAt = 0;      // on the boot clock
static int64_t behindSince = 0; // the calendar's time at the first start that found it behind the trusted time; 0 when it is not
static std::optional<double> simulatedSince;
static std::optional<bool> simulatedSync;

static int64_t Read(clockid_t clock)
{
    timespec now{};
    clock_gettime(clock, &now);
    return now.tv_sec * Second + now.tv_nsec / 100;
}

static std::string BootId()
{
    std::string id;
    std::getline(std::ifstream("/proc/sys/kernel/random/boot_id"), id);
    return id;
}

static std::filesystem::path PairFile()
{
    return System::DataFolder() / "clock";
}

static void Keep(Pair now)
{
    keptAt = now.Boot;
    System::WriteWhole(PairFile(), fmt::format("{} {} {} {}\n", BootId(), now.Boot, now.Utc, behindSince));
}

static bool IsSynchronised()
{
    timex query{};
    const int state = adjtimex(&query);
    return simulatedSync.value_or(state >= 0 && state != TIME_ERROR);
}

// Returns the trusted time at the start. If a time server sets the calendar, that is the calendar's time. Otherwise the
// calendar is compared with the last run. In the same boot, the boot clock tells how much time has passed since then; after
// another boot, the time is at least that of the last run. If the calendar is still behind after a day, it is trusted: then the
// date of the earlier run was wrong.
static int64_t Corrected(Pair now)
{
    if (IsSynchronised())
        return now.Utc; // even if it is earlier than in the last run, which then had a wrong time
    std::ifstream file(PairFile());
    std::string bootId;
    Pair last;
    if (!(file >> bootId >> last.Boot >> last.Utc) || last.Utc < DateTime::UnixEpoch || last.Utc > DateTime::LastTick)
        return now.Utc;
    int64_t noticed = 0;
    file >> noticed;
    const bool isSameBoot = bootId == BootId() && last.Boot <= now.Boot;
    const int64_t expected = last.Utc + (isSameBoot ? now.Boot - last.Boot : 0);
    if (now.Utc >= expected - SlewAllowed)
        return isSameBoot && now.Utc > expected + SlewAllowed ? expected : std::max(now.Utc, last.Utc);
    const bool isNew = noticed <= 0 || noticed > now.Utc;
    if (isNew || now.Utc - noticed < LongestDoubt) {
        behindSince = isNew ? now.Utc : noticed;
        return expected;
    }
    return now.Utc;
}

void Start()
{
    if (simulatedSince || anchor.Utc)
        return;
    anchor = {Read(CLOCK_BOOTTIME), DateTime::UnixEpoch + Read(CLOCK_REALTIME)};
    anchor.Utc = Corrected(anchor);
    Keep(anchor);
}

int64_t UtcTicks()
{
    if (simulatedSince)
        return anchor.Utc + int64_t((Clock::RealTime() - *simulatedSince) * double(Second));
    Start();
    const int64_t boot = Read(CLOCK_BOOTTIME);
    const int64_t utc = anchor.Utc + (boot - anchor.Boot);
    if (boot - keptAt > KeepInterval)
        Keep({boot, utc});
    return utc;
}

int64_t LocalTicks()
{
    const int64_t utc = UtcTicks();
    const time_t seconds = DateTime{utc}.UnixSeconds();
    tm local{};
    localtime_r(&seconds, &local);
    return utc + local.tm_gmtoff * Second;
}

int64_t UnixSeconds()
{
    return DateTime{UtcTicks()}.UnixSeconds();
}

void Simulate(int64_t unixSeconds)
{
    anchor.Utc = DateTime::FromUnixSeconds(unixSeconds).Ticks;
    simulatedSince = Clock::RealTime();
}

void SimulateSync(bool isSynchronised)
{
    simulatedSync = isSynchronised;
}

}
