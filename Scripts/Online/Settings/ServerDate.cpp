#include "Online/Settings/ServerDate.h"

#include <cctype>
#include <chrono>

namespace {

constexpr int FirstShortYear = 50; // as two digits: 1950, while 49 is 2049

constexpr std::string_view Weekdays[] = {"MONDAY", "TUESDAY", "WEDNESDAY", "THURSDAY", "FRIDAY", "SATURDAY", "SUNDAY"};
constexpr std::string_view Months[]
    = {"JANUARY", "FEBRUARY", "MARCH", "APRIL", "MAY", "JUNE", "JULY", "AUGUST", "SEPTEMBER", "OCTOBER", "NOVEMBER", "DECEMBER"};

struct Part {
    int Value = -1;    // of a month's name, its number
    size_t Digits = 0; // 0: a name, or nothing that can be read
};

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
    // Takes one of the names, in full or its first three letters. Returns its place among them, or -1.
    int TakeName(std::span<const std::string_view> names)
    {
        for (size_t i = 0; i < names.size(); ++i)
            if (Take(names[i]) || Take(names[i].substr(0, 3)))
                return int(i);
        return -1;
    }
    void Skip(std::string_view characters) { Rest.remove_prefix(std::min(Rest.find_first_not_of(characters), Rest.size())); }
    void SkipBlanks() { Skip(" \t\r\n"); }
    std::string_view TakeDigits()
    {
        const std::string_view digits = Rest.substr(0, Rest.find_first_not_of("0123456789"));
        Rest.remove_prefix(digits.size());
        return digits;
    }
    Part TakeNumber()
    {
        const std::string_view digits = TakeDigits();
        return digits.empty() || digits.size() > 4 ? Part() : Part{std::stoi(std::string(digits)), digits.size()};
    }
};

std::optional<DateTime> TakeDay(Cursor& text)
{
    text.TakeName(Weekdays);
    std::array<Part, 3> parts;
    for (Part& part : parts) {
        text.Skip(" /-,");
        const int month = text.TakeName(Months);
        part = month < 0 ? text.TakeNumber() : Part{month + 1};
    }
    if (parts[0].Digits != 4) { // the year comes last
        if (parts[1].Digits == 0)
            std::swap(parts[0], parts[1]); // 24 Dec 2027
        std::ranges::rotate(parts, parts.end() - 1);
    }
    if (parts[0].Digits == 0 || parts[2].Digits == 0)
        return std::nullopt;
    auto [year, month, day] = std::array{parts[0].Value, parts[1].Value, parts[2].Value};
    if (parts[0].Digits <= 2)
        year += year < FirstShortYear ? 2000 : 1900;
    const bool isInRange = year >= 1 && month >= 1 && month <= 12 && day >= 1 && day <= 31;
    if (!isInRange || !(std::chrono::year(year) / month / day).ok())
        return std::nullopt;
    return DateTime::From(year, month, day);
}

std::optional<int> TakeSecondOfDay(Cursor& text)
{
    int hour = text.TakeNumber().Value;
    const bool hasMinutes = text.Take(":");
    const int minute = hasMinutes ? text.TakeNumber().Value : 0;
    const int second = text.Take(":") ? text.TakeNumber().Value : 0;
    if (text.Take("."))
        text.TakeDigits();
    text.SkipBlanks();
    if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59)
        return std::nullopt;
    if (text.Take("PM"))
        hour = hour % 12 + 12;
    else if (hour <= 12 && text.Take("AM"))
        hour %= 12;
    else if (!hasMinutes)
        return std::nullopt;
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
