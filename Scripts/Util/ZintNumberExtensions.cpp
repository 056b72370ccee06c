#include "Util/ZintNumberExtensions.h"
#include "Util/ZintRandom.h"
#include "Util/ZintStringExtensions.h"

constexpr float Radians = 0.017453292f;

int WrapInt(int value, int min, int max)
{
    const int64_t range = int64_t(max) - min + 1;
    if (range == 0)
        return value;
    const int64_t rest = (int64_t(value) - min) % range;
    return int(min + (rest < 0 ? rest + range : rest));
}

std::string_view ToRomanNumerals(int value)
{
    constexpr std::string_view numerals[] = {"", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X", "X+"};
    return numerals[std::clamp(value, 0, 11)];
}

std::string ToCommaString(int64_t value)
{
    return TextArg(value).Text("n0");
}

DateTime UnixTimeSecondsToDateTime(int seconds)
{
    return DateTime::FromUnixSeconds(seconds);
}

int ToUnixTime(DateTime date)
{
    return Saturated<int>(double((date.Ticks - DateTime::UnixEpoch) / TimeSpan::PerSecond));
}

float RoundToNearestPixel(float value, float pixelsPerUnit)
{
    return std::nearbyint(value * pixelsPerUnit) / pixelsPerUnit;
}

int64_t ToInt64(float value)
{
    const float limit = std::ldexp(1.f, 63);
    if (value >= -limit && value < limit)
        return Round<int64_t>(value);
    Log::Error(fmt::format("{} is outside the range of the Int64 type.", value));
    return value < 0 ? std::numeric_limits<int64_t>::min() : std::numeric_limits<int64_t>::max();
}

Vec2 AngleToDirection(float degrees)
{
    return {std::cos(degrees * Radians), std::sin(degrees * Radians)};
}

float ClampAngle(float value, float step)
{
    return std::nearbyint(value / step) * step;
}

float RoundToInterval(float value, float interval)
{
    const float rest = std::fmod(value, interval);
    return value - rest + std::nearbyint(rest / interval) * interval;
}

float Inverse01(float value)
{
    return std::clamp(1 - value, 0.f, 1.f);
}

float WrapAngle(float degrees)
{
    if (!std::isfinite(degrees))
        return 0;
    const float rest = std::fmod(degrees, 360.f);
    return std::fmod(rest < 0 ? rest + 360 : rest, 360.f); // 360 plus a tiny negative rest is rounded to 360
}

float LinearToDBVolume(float volume)
{
    return 20 * std::log10(std::max(volume, 0.0001f));
}

float DBToLinearVolume(float decibels)
{
    return std::pow(10.f, decibels / 20);
}

float RandFlip(float value)
{
    return ZintRandom::CoinFlip() ? value : -value;
}

std::string ToStringFriendly(float value)
{
    return fmt::format("{:.2f}", value);
}

DateTime SetHMS(DateTime date, int hours, int minutes, int seconds)
{
    const int change = (hours - date.Hour()) * 3600 + (minutes - date.Minute()) * 60 + seconds - date.Second();
    return date + TimeSpan{change * TimeSpan::PerSecond};
}

std::string ToHMSTimeLeftString(TimeSpan span)
{
    if (span.Ticks < 0)
        return "00";
    if (const int hours = Truncate(span.TotalHours()); hours > 0)
        return fmt::format("{}:{:02}:{:02}", hours, span.Minutes(), span.Seconds());
    return fmt::format("{}:{:02}", span.Minutes(), span.Seconds());
}

std::string NamesOfFlags(int64_t flags, const TypeDesc& type)
{
    List<EnumValue> known(type.Values.begin(), type.Values.end());
    std::ranges::stable_sort(known, std::greater(), &EnumValue::Value); // a name for several flags goes before their own
    std::string names;
    int64_t rest = flags;
    for (const auto& [name, value] : known)
        if (value != 0 && (rest & value) == value) {
            rest -= value;
            names.insert(0, std::string(name) + (names.empty() ? "" : ", "));
        }
    return rest != 0 || names.empty() ? std::to_string(flags) : names;
}
