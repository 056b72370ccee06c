#include "Core/DateTime.h"
#include "Core/Numbers.h"

#include <chrono>
#include <ctime>
#include <fmt/format.h>

using std::chrono::sys_days;
using std::chrono::year_month_day;

static constexpr sys_days FirstDay{std::chrono::year(1) / 1 / 1};

static sys_days DayOf(DateTime time)
{
    return FirstDay + std::chrono::days(time.Ticks / TimeSpan::PerDay);
}

TimeSpan TimeSpan::FromSeconds(double seconds)
{
    return {Round<int64_t>(seconds * PerSecond)};
}

DateTime DateTime::From(int year, int month, int day, int hour, int minute, int second)
{
    const sys_days date{std::chrono::year(year) / month / day};
    return {((date - FirstDay).count() * 86400LL + hour * 3600 + minute * 60 + second) * TimeSpan::PerSecond};
}

DateTime DateTime::FromUnixSeconds(int64_t seconds)
{
    return {UnixEpoch + seconds * TimeSpan::PerSecond};
}

DateTime DateTime::Now()
{
    timespec now{};
    clock_gettime(CLOCK_REALTIME, &now);
    tm local{};
    localtime_r(&now.tv_sec, &local);
    return {FromUnixSeconds(now.tv_sec + local.tm_gmtoff).Ticks + now.tv_nsec / 100};
}

DateTime DateTime::AddMonths(int months) const
{
    const year_month_day day{DayOf(*this)};
    const auto month = day.year() / day.month() + std::chrono::months(months);
    const sys_days moved{month / std::min(day.day(), (month / std::chrono::last).day())};
    return {(moved - FirstDay).count() * TimeSpan::PerDay + Ticks % TimeSpan::PerDay};
}

int64_t DateTime::UnixSeconds() const
{
    const int64_t ticks = Ticks - UnixEpoch;
    return ticks / TimeSpan::PerSecond - (ticks % TimeSpan::PerSecond < 0);
}

int DateTime::Year() const
{
    return int(year_month_day(DayOf(*this)).year());
}

int DateTime::Month() const
{
    return int(unsigned(year_month_day(DayOf(*this)).month()));
}

int DateTime::Day() const
{
    return int(unsigned(year_month_day(DayOf(*this)).day()));
}

int DateTime::DayOfYear() const
{
    const sys_days day = DayOf(*this);
    return int((day - sys_days{year_month_day(day).year() / 1 / 1}).count()) + 1;
}

std::string DateTime::Text() const
{
    return fmt::format("{:02}/{:02}/{:04} {:02}:{:02}:{:02}", Month(), Day(), Year(), Hour(), Minute(), Second());
}
