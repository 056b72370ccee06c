#include "Online/Server/GameServer.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Online/Settings/ServerDate.h"
#include "Online/Settings/ZintServerSettings.h"

std::optional<TimeSpan> GameServer::EvaluateIfPeriodIsActive(
    DateTime currentTime, std::string_view startTime, std::string_view endTime, eTimeFlags flags) const
{
    const std::optional<DateTime> start = ServerDate::Read(startTime), end = ServerDate::Read(endTime);
    return start && end ? EvaluateIfPeriodIsActive(currentTime, *start, *end, flags) : std::nullopt;
}

std::optional<TimeSpan> GameServer::EvaluateIfPeriodIsActive(
    DateTime currentTime, DateTime startTime, DateTime endTime, eTimeFlags flags) const
{
    DateTime start = startTime, end = endTime;
    if (flags == eTimeFlags::Weekly)
        AdjustWeeklyDate(startTime, endTime, start, end);
    else if (flags == eTimeFlags::Monthly)
        AdjustMonthlyDate(startTime, endTime, start, end);
    if (start.IsValid() && end.IsValid() && start < currentTime && currentTime < end)
        return end - currentTime;
    return std::nullopt;
}

// Moves a period into the week of the given moment, from Sunday to Saturday. Its length in days is the difference of its two days
// of the month: a period that crosses the end of a month ends before it starts.
static void MoveIntoWeekOf(DateTime moment, DateTime start, DateTime end, DateTime& movedStart, DateTime& movedEnd)
{
    const auto timeOfDay
        = [](DateTime time) { return TimeSpan{time.Ticks % TimeSpan::PerDay - time.Ticks % TimeSpan::PerSecond}; };
    const DateTime firstDay = (moment - timeOfDay(moment)).AddDays(start.DayOfWeek() - moment.DayOfWeek());
    movedStart = firstDay + timeOfDay(start);
    movedEnd = firstDay.AddDays(end.Day() - start.Day()) + timeOfDay(end);
}

void GameServer::AdjustWeeklyDate(DateTime startTime, DateTime endTime, DateTime& adjustedStart, DateTime& adjustedEnd) const
{
    MoveIntoWeekOf(CurrentTimeUTC, startTime, endTime, adjustedStart, adjustedEnd);
}

// Despite its name, such a period comes once a year: existing settings files rely on that.
void GameServer::AdjustMonthlyDate(DateTime startTime, DateTime endTime, DateTime& adjustedStart, DateTime& adjustedEnd) const
{
    const DateTime anniversary = startTime.AddMonths(12 * (CurrentTimeUTC.Year() - startTime.Year()));
    MoveIntoWeekOf(anniversary, startTime, endTime, adjustedStart, adjustedEnd);
}

float GameServer::DiscountOfCurrentFeaturedSale() const
{
    for (const Ref<FeaturedSidekickSale>& sale : Settings->FeaturedPetSettings->FeaturedSales)
        if (sale && EvaluateIfPeriodIsActive(CurrentTimeUTC, sale->StartTime, sale->EndTime, sale->Recurrence))
            return sale->Amount;
    return 0;
}

bool GameServer::IsPlayable(const TimedEvent& event)
{
    return event.Type != eSpecialEvent::None && SpecialEventDef::IsValid(event.Type) && !event.BundleRows.empty();
}
