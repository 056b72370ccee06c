/*
 * Checks dates, which are ticks counted from the start of year 1, and spans against known values.
 */
#include "Core/DateTime.h"

TEST(DateTimeTest, CalendarAndTicksAgree)
{
    EXPECT_EQ(DateTime::From(1, 1, 1).Ticks, 0);
    EXPECT_EQ(DateTime::From(1970, 1, 1).Ticks, DateTime::UnixEpoch);
    // The date is the start of the last second, so the last tick comes PerSecond - 1 later.
    EXPECT_EQ(DateTime::From(9999, 12, 31, 23, 59, 59).Ticks + TimeSpan::PerSecond - 1, DateTime::LastTick);

    const DateTime leap = DateTime::From(2024, 12, 31, 4, 5, 6);
    EXPECT_EQ(leap.DayOfYear(), 366);
    EXPECT_EQ(leap.Text(), "12/31/2024 04:05:06");
    EXPECT_EQ(leap.UnixSeconds(), 1735617906);
    EXPECT_EQ(DateTime::FromUnixSeconds(1735617906), leap);
    EXPECT_EQ(leap.Date().AddDays(1), DateTime::From(2025, 1, 1));
    EXPECT_EQ((leap - leap.Date()).TotalSeconds(), 4 * 3600 + 5 * 60 + 6);
    // One tick before the epoch belongs to second -1: the division rounds down, not towards zero.
    EXPECT_EQ(DateTime{DateTime::UnixEpoch - 1}.UnixSeconds(), -1);
}

TEST(DateTimeTest, MonthsKeepTheDayWhereTheyCan)
{
    // February has no 31st, so the day drops to the last one, while the hour stays.
    EXPECT_EQ(DateTime::From(2024, 1, 31, 7).AddMonths(1), DateTime::From(2024, 2, 29, 7));
    EXPECT_EQ(DateTime::From(2024, 2, 29).AddMonths(12), DateTime::From(2025, 2, 28));
    EXPECT_EQ(DateTime::From(2024, 1, 15).AddMonths(-1), DateTime::From(2023, 12, 15));
    EXPECT_EQ(DateTime::From(2026, 12, 26).DayOfWeek(), 6);
}

TEST(DateTimeTest, SpansReadLikeAClock)
{
    const TimeSpan span = TimeSpan::FromSeconds(90061.5);
    // 90061.5 = 86400 + 3600 + 60 + 1.5, and the half second is cut off.
    EXPECT_EQ(std::tuple(span.Days(), span.Hours(), span.Minutes(), span.Seconds()), std::tuple(1, 1, 1, 1));
    EXPECT_EQ(TimeSpan::FromSeconds(-61).Minutes(), -1);
    EXPECT_EQ(TimeSpan::FromSeconds(5400).TotalHours(), 1.5);
}
