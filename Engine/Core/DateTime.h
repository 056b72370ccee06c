#pragma once
#include <compare>
#include <cstdint>
#include <string>

struct TimeSpan {
    int64_t Ticks = 0;

    static constexpr int64_t PerSecond = 10'000'000;
    static constexpr int64_t PerDay = 86400 * PerSecond;
    static TimeSpan FromSeconds(double seconds);

    double TotalSeconds() const { return double(Ticks) / PerSecond; }
    double TotalMinutes() const { return TotalSeconds() / 60; }
    double TotalHours() const { return TotalSeconds() / 3600; }
    double TotalDays() const { return TotalSeconds() / 86400; }

    // The parts of the span as a clock shows them: whole days, then hours 0..23. All are negative in a negative span.
    int Days() const { return int(Ticks / PerDay); }
    int Hours() const { return int(Ticks / (3600 * PerSecond) % 24); }
    int Minutes() const { return int(Ticks / (60 * PerSecond) % 60); }
    int Seconds() const { return int(Ticks / PerSecond % 60); }

    auto operator<=>(const TimeSpan&) const = default;
};

// A moment in the calendar: ticks of 100 ns since midnight at the start of 1 January of the year 1.
// It does not store whether it is local or universal time.
struct DateTime {
    int64_t Ticks = 0;

    static constexpr int64_t UnixEpoch = 621'355'968'000'000'000;
    static constexpr int64_t LastTick = 3'155'378'975'999'999'999; // of 31 December 9999

    static DateTime From(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    static DateTime FromUnixSeconds(int64_t seconds);
    static DateTime Now(); // local time by the machine's clock. The game's rules use the trusted clock instead.

    bool IsValid() const { return Ticks >= 0 && Ticks <= LastTick; }
    int64_t UnixSeconds() const;                                         // rounded down
    DateTime Date() const { return {Ticks - Ticks % TimeSpan::PerDay}; } // midnight at the start of the day
    int Year() const;
    int Month() const;
    int Day() const;
    int DayOfYear() const;                                                    // from 1
    int DayOfWeek() const { return int((Ticks / TimeSpan::PerDay + 1) % 7); } // Sunday 0
    int Hour() const { return int(Ticks % TimeSpan::PerDay / (3600 * TimeSpan::PerSecond)); }
    int Minute() const { return int(Ticks / (60 * TimeSpan::PerSecond) % 60); }
    int Second() const { return int(Ticks / TimeSpan::PerSecond % 60); }
    std::string Text() const; // "12/26/2026 07:58:29"

    DateTime AddDays(double days) const { return *this + TimeSpan::FromSeconds(days * 86400); }
    DateTime AddMonths(int months) const; // the 31st becomes the last day of a shorter month
    DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
    DateTime operator+(TimeSpan span) const { return {Ticks + span.Ticks}; }
    DateTime operator-(TimeSpan span) const { return {Ticks - span.Ticks}; }
    TimeSpan operator-(DateTime other) const { return {Ticks - other.Ticks}; }
    auto operator<=>(const DateTime&) const = default;
};
