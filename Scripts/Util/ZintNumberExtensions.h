#pragma once
#include "Core/DateTime.h"
#include "Core/Vec.h"
#include "Types/TypeDesc.h"

// Whole numbers
int WrapInt(int value, int min, int max); // wraps around between min and max, both included
inline bool InRange(int value, int min, int max)
{
    return min <= value && value < max;
}
std::string_view ToRomanNumerals(int value); // up to "X", then "X+"; empty below 1
std::string ToCommaString(int64_t value);    // 1,234,567
DateTime UnixTimeSecondsToDateTime(int seconds);
// Returns whole seconds since 1970, without regard to time zones. Saved records store them in 32 bits: a date that is too late
// returns the largest number.
int ToUnixTime(DateTime date);

// Real numbers. Halves are rounded to the even neighbour, unless said otherwise.
float RoundToNearestPixel(float value, float pixelsPerUnit);
int64_t ToInt64(float value);                       // logs a value out of range, and returns the nearest
Vec2 AngleToDirection(float degrees);               // counter-clockwise from the right
float ClampAngle(float value, float step);          // the nearest multiple of step
float RoundToInterval(float value, float interval); // the same, but halves are rounded towards zero
float Inverse01(float value);
float WrapAngle(float degrees);       // 0 to below 360; 0 for a value that is not finite
float LinearToDBVolume(float volume); // -80 at the least
float DBToLinearVolume(float decibels);
float RandFlip(float value);
inline Vec3 V3(float value)
{
    return {value, value, value};
}
inline Vec2 V2(float value)
{
    return {value, value};
}
std::string ToStringFriendly(float value); // two decimals

// Dates, spans and enumerations
DateTime SetHMS(DateTime date, int hours, int minutes, int seconds); // the fraction of the second stays
std::string ToHMSTimeLeftString(TimeSpan span);                      // 1:05:09, 5:09, 0:09; "00" when negative

std::string NamesOfFlags(int64_t flags, const TypeDesc& type); // the number if one of them has no name
// The value's name. A set of flags without one gives the names of its flags: "Boss, CanGetKnocked".
template <class E> std::string NameOrFlags(E value)
{
    if constexpr (requires { HasFlag(value, value); })
        if (TypeOf<E>().NameOf(int64_t(value)).empty())
            return NamesOfFlags(int64_t(value), TypeOf<E>());
    return EnumName(value);
}
template <class E> std::string ToStringNice(E value) // with blanks for underscores
{
    std::string name = NameOrFlags(value);
    std::replace(name.begin(), name.end(), '_', ' ');
    return name;
}
template <class E> std::string ToStringLower(E value)
{
    std::string name = NameOrFlags(value);
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    return name;
}
template <class E> std::string ToStringUpper(E value)
{
    std::string name = NameOrFlags(value);
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return char(std::toupper(c)); });
    return name;
}
