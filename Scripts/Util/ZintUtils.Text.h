#pragma once
#include "Core/Color.h"
#include "Core/DateTime.h"
#include "Core/List.h"

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>

struct TypeDesc;

namespace ZintUtils {

// Countdowns. The functions take a time span or a number of seconds.
void GetTimeRemainingHMS(TimeSpan timeLeft, int& h, int& m, int& s); // days count as hours; all 0 when no time is left
void GetTimeRemainingHMS(double secondsRemaining, int& h, int& m, int& s);
std::string GetHMSTimeString(int h, int m, int s); // "25H 0M 0S", "5M 7S", "7S"
std::string GetHMSTimeString(TimeSpan timeLeft);
std::string GetHMSTimeString(double timer);
std::string GetHMTimeString(int h, int m);                   // "2H 5M "
std::string GetTimeRemainingString(double secondsRemaining); // "100:00:00"
std::string GetDHMSTimeString_Long(double timer);            // "1d 1h 1m 1s"; exactly one day is still "24h 0m 0s"
std::string GetDHMSTimeString_Short(double timer);           // "1d 1h", "2h 5m", " 2m 5s"
std::string ConvertSecondsToTimeString(float seconds);       // "1:02:5"
DateTime GetNext12AMTime(
    DateTime currentTime, int hourOffset); // the next midnight plus hourOffset; the fraction of the second stays

inline double SessionStartTime = 0;
// Returns the seconds that are left of a time span that began at SessionStartTime; negative when it is over.
double GetRealtimeTicks(TimeSpan span);
inline bool IsTimespanActiveRealtime(TimeSpan span)
{
    return GetRealtimeTicks(span) > 0;
}

// Numbers and names
std::string GetRomanNumber(int value);            // 1 to 10, else empty
std::string ConvertIntToRomanNumeral(int amount); // past 10: "X+"
std::string GetNumberString(int num);             // 1st, 2nd, 11th
int GetTwoDigits(int value, int index);           // the pair of decimal digits at that index, from the right
int GetDigitCount(int value);
bool TryPraseIntCS(std::string_view text, int& value); // digits, with commas between them
List<int> GetArray(int first, int last);               // counts up or down, both ends included
inline List<int> GetNumberList(int first, int last)
{
    return GetArray(first, last);
}
int GetEnumCount(const TypeDesc& type);
template <class E> E IntToEnum(int value)
{
    return E(value);
}

// A version of exactly three numbers.
struct Version {
    int Major = 0;
    int Minor = 0;
    int Build = 0;
    auto operator<=>(const Version&) const = default;
};
bool TryParseVersion(std::string_view text, std::optional<Version>& version);

// Sizes and figures for developers
std::string GetSizeText(int64_t sizeInBytes);                // "1.50MB"
void GetSizeText(std::string& builder, int64_t sizeInBytes); // "1.50 MB"
inline uint64_t Megabytes(uint64_t bytes)
{
    return bytes >> 20;
}
int64_t GetFileSize(const std::string& filepath); // 0 if there is no such file
std::string GetMemoryLog(bool shortHand);
float Measure(int nTimes, const std::function<void()>& code); // Returns whole milliseconds.
void Measure(
    const std::string& msg, int nTimes, const std::function<void(const std::string&)>& log, const std::function<void()>& code);
std::string GetCallStack();
std::string GetCallStackVerbose(bool verbose);

// Colours
Color HexToColor(std::string_view hex); // "FF8000"; any other text raises GameError
std::string ColorToHex(Color32 color);
std::string WrapInHexColor(std::string_view text, std::string_view hexColor);

// Makes texts unreadable at a glance: the log file and the downloaded settings. The server and the support tool use the same key.
// It is so small that no character becomes half of a surrogate pair.
inline constexpr int SharedXORKey = 0x17;

// Applies the low 16 bits of the key to each 16-bit unit. Doing it twice gives the text back.
std::u16string XORString(std::u16string_view input, int key);
std::string XORString(std::string_view input, int key); // for keys below 256

// Words that a name on the leaderboard may not contain, in small letters.
std::span<const std::string_view> BadWords();
bool HasBadWord(std::string_view key);

}
