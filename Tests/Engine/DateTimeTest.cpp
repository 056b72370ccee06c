#include "Core/DateTime.h"

TEST(DateTimeTest, CalendarAndTicksAgree)
{
    EXPECT_EQ(DateTime::From(1, 1, 1).Ticks, 0);
    EXPECT_EQ(DateTime::From(1970, 1, 1).Ticks, DateTime::UnixEpoch);
    EXPECT_EQ(DateTime::From(9999, 12, 31, 23, 59, 59).Ticks + TimeSpan::PerSecond - 1, DateTime::LastTick);

    const DateTime leap = DateTime::From(2024, 12, 31, 4, 5, 6);
    EXPECT_EQ(leap.DayOfYear(), 366);
    EXPECT_EQ(leap.Text(), "12/31/2024 04:05:06");
    EXPECT_EQ(leap.UnixSeconds(), 1735617906);
    EXPECT_EQ(DateTime::FromUnixSeconds(1735617906), leap);
    EXPECT_EQ(leap.Date().AddDays(1), DateTime::From(2025, 1, 1));
    EXPECT_EQ((leap - leap.Date()).TotalSeconds(), 4 * 3600 + 5 * 60 + 6);
    EXPECT_EQ(DateTime{DateTime::UnixEpoch - 1}.UnixSeconds(), -1);
}
