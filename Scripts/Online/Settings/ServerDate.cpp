#include "Online/Settings/ServerDate.h"

#include <cctype>
#include <chrono>

namespace {

// Reads a text piece by piece from its front.
struct Cursor {
    std::string_view Rest;

    bool Take(std::string_view capitals)
    {
        const auto isSame = [](char wanted, unsigned char found) { return wanted == std::toupper(found); };
        if (!std::ranges::equal(capitals, Rest.substr(0, capitals.size()), isSame))
            return false;
        Rest.remove_prefix(capitals.size());
        return true;
    }
    void SkipBlanks() { Rest.remove_prefix(std::min(Rest.find_first_not_of(" \t\r\n"), Rest.size())); }
    std::string_view TakeDigits()
    {
        const std::string_view digits = Rest.substr(0, Rest.find_first_not_of("0123456789"));
        Rest.remove_prefix(digits.size());
        return digits;
    }
    int TakeNumber() // returns -1 if there is no number, or one of more than four digits
    {
        const std::string_view digits = TakeDigits();
        return digits.empty() || digits.size() > 4 ? -1 : std::stoi(std::string(digits));
    }
};

std::optional<DateTime> TakeDay(Cursor& text)
{
    const bool isYearFirst = text.Rest.find_first_of("/-") == 4;
    std::array<int, 3> numbers{text.TakeNumber()};
    for (size_t i = 1; i < numbers.size(); ++i)
        numbers[i] = text.Take("/") || text.Take("-") ? text.TakeNumber() : -1;
    if (!isYearFirst)
        std::ranges::rotate(numbers, numbers.end() - 1);
    const auto [year, month, day] = numbers;
    const bool isInRange = year >= 1 && month >= 1 && month <= 12 && day >= 1 && day <= 31;
    if (!isInRange || !(std::chrono::year(year) / month / day).ok())
        return std::nullopt;
    return DateTime::From(year, month, day);
}

std::optional<int> TakeSecondOfDay(Cursor& text)
{
    int hour = text.TakeNumber();
    const int minute = text.Take(":") ? text.TakeNumber() : -1;
    const int second = text.Take(":") ? text.TakeNumber() : 0;
    if (text.Take("."))
        text.TakeDigits();
    text.SkipBlanks();
    if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59)
        return std::nullopt;
    if (text.Take("PM"))
        hour = hour % 12 + 12;
    else if (hour <= 12 && text.Take("AM"))
        hour %= 12;
    text.Take("Z");
    return (hour * 60 + minute) * 60 + second;
}

}

std::optional<DateTime> ServerDate::Read(std::string_view written)
{
    Cursor text{written};
    text.SkipBlanks();
    const std::optional<DateTime> day = TakeDay(text);
    text.SkipBlanks();
    if (!day || text.Rest.empty())
        return day;
    text.Take("T");
    const std::optional<int> second = TakeSecondOfDay(text);
    text.SkipBlanks();
    return second && text.Rest.empty() ? std::optional(day->AddSeconds(*second)) : std::nullopt;
}

std::string ServerDate::Write(DateTime time)
{
    return fmt::format(
        "{:04}/{:02}/{:02} {:02}:{:02}:{:02}", time.Year(), time.Month(), time.Day(), time.Hour(), time.Minute(), time.Second());
}
