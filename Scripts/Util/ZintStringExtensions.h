#pragma once
#include "Core/Color.h"
#include "Core/DateTime.h"
#include "Core/List.h"
#include "Types/TypeDesc.h"

#include <optional>
#include <string>
#include <string_view>

// Any value as it stands in a text: numbers plainly, with a point in every language; enumerations by name; or nothing.
class TextArg {
public:
    enum class Kind { Nothing, Whole, Real, Text };

    TextArg(std::nullptr_t) { }
    TextArg(std::nullopt_t) { }
    TextArg(bool value)
        : kind(Kind::Text)
        , text(value ? "True" : "False")
    {
    }
    template <std::integral T>
    TextArg(T value)
        : kind(Kind::Whole)
        , whole(int64_t(value))
        , text(std::to_string(value))
    {
    }
    template <std::floating_point T>
    TextArg(T value)
        : kind(Kind::Real)
        , real(value)
        , text(fmt::format("{}", value))
    {
    }
    template <class E>
        requires std::is_enum_v<E>
    TextArg(E value)
        : kind(Kind::Text)
        , text(EnumName(value))
    {
    }
    TextArg(std::string value)
        : kind(Kind::Text)
        , text(std::move(value))
    {
    }
    TextArg(std::string_view value)
        : TextArg(std::string(value))
    {
    }
    TextArg(const char* value)
        : TextArg(std::string(value))
    {
    }

    bool IsNothing() const { return kind == Kind::Nothing; }
    const std::string& Text() const { return text; }
    std::string Text(std::string_view format) const; // D2, X2, n0, F1, 0.00, 0.##, ###,0

private:
    Kind kind = Kind::Nothing;
    int64_t whole = 0;
    double real = 0;
    std::string text;
};

// Tests and fallbacks
inline bool IsNullOrEmpty(std::string_view text)
{
    return text.empty();
}
inline bool IsEmpty(std::string_view text)
{
    return text.empty();
}
inline std::string IfNullUse(std::string_view text, std::string_view fallback)
{
    return std::string(text.empty() ? fallback : text);
}
inline std::string IfEmpty(std::string_view text, std::string_view fallback)
{
    return IfNullUse(text, fallback);
}
char16_t GetValueOrDefaultAt(std::string_view text, int index, char16_t defaultValue); // counts 16-bit units
char16_t Last(std::string_view text);                                                  // an empty text is an error
inline bool StartsWithEX(std::string_view text, std::string_view prefix)
{
    return text.starts_with(prefix);
}
inline bool EndsWithEX(std::string_view text, char last)
{
    return text.ends_with(last);
}
inline bool EndsWithEX(std::string_view text, std::string_view postfix)
{
    return text.ends_with(postfix);
}
inline bool Contains(std::string_view text, std::string_view searched)
{
    return text.find(searched) != text.npos;
}
bool ContainsCI(std::string_view text, std::string_view searched);                                          // in any letter case
enum class StringComparison : int { CurrentCulture, CurrentCultureIgnoreCase, Ordinal, OrdinalIgnoreCase }; // one culture for all
bool Contains(std::string_view text, std::string_view searched, StringComparison comparison);
bool EqualsCI(std::string_view a, std::string_view b);

// Replaces {0}, {1} and {2}, one after the other, and interprets nothing else. Nothing leaves its place as it is.
std::string CFormat(std::string_view text, const TextArg& arg0, const TextArg& arg1 = nullptr, const TextArg& arg2 = nullptr);
// {n}, {n:format} and {n,width:format}, with a width below 0 for the left side; {{ and }} stand for braces. A place without an
// argument is an error.
std::string Formatted(std::string_view text, const std::vector<TextArg>& arguments);

// Parts around an underscore, a dot or a searched text. What does not occur leaves the text whole.
std::string GetPrefix(std::string_view text);  // before the first "_"
std::string GetPostfix(std::string_view text); // after the last "_"
std::string RemoveUnderscorePostfix(std::string_view text);
int GetPostfixValue(std::string_view text); // 0 when it is no number
bool TryGetPostfixValue(std::string_view text, int& value);
std::string RemoveExtension(std::string_view text);
std::string ReplaceExtension(std::string_view text, std::string_view extension);   // with its dot
std::string RemoveLastOccurance(std::string_view text, std::string_view searched); // and all after it
std::string ReplaceLastOccurrence(std::string_view text, std::string_view searched, std::string_view replacement);
int IndexOfNth(std::string_view text, char character, int n);          // counted from 1; -1 when there are fewer
List<int> IndicesOf(std::string_view text, std::string_view searched); // overlapping ones, too
std::string GetPortion(std::string_view text, int count);              // the first 16-bit units
std::string RelativeToAssets(std::string_view path);
std::string NormalizePath(std::string_view path, char from = '\\', char to = '/');

// Case, words and blanks
std::string ToTitleCase(std::string_view identifier);     // max_hp_bonus: maxHpBonus
std::string ToProperCase(std::string_view text);          // the first letter of each word; words in capitals stay
std::string SplitCamelCase(std::string_view identifier);  // maxHealth: max Health
std::string SplitPascalCase(std::string_view identifier); // maxHealth: Max Health
std::string ToUpperAt(std::string_view text, int index);  // counts 16-bit units, like the next
std::string ReplaceAt(std::string_view text, int index, char16_t character);
std::string_view Trimmed(std::string_view text);           // without the blanks and line ends around it
std::string RemoveMultiWhitespaces(std::string_view text); // every run of blanks becomes one
inline std::string RemoveWhitespaces(std::string_view text)
{
    return RemoveMultiWhitespaces(text);
}
int GetLineCount(std::string_view text);                                        // of its line feeds; 0 when it begins with one
List<std::string> GetLines(std::string_view text);                              // empty ones dropped
std::string UnlockStringBasedOnProgress(std::string_view text, float progress); // letters appear as it grows, at 0.75 all

// Parsing. The safe ones give 0 for what is no number, the others raise GameError.
bool TryParseInt(std::string_view text, int& value); // a sign and blanks around it are fine
int SafeParseInt(std::string_view text);
float SafeParseFloat(std::string_view text);
int64_t ParseEnumValue(std::string_view text, const TypeDesc& type); // names, joined by commas for flags, or a number
inline int64_t ParseEnum(std::string_view text, const TypeDesc& type)
{
    return ParseEnumValue(text, type);
}
template <class E> E ParseEnum(std::string_view text)
{
    return E(ParseEnumValue(text, TypeOf<E>()));
}
inline int64_t ToEnum(std::string_view text, const TypeDesc& type)
{
    return ParseEnumValue(text, type);
}
template <class E> E ToEnum(std::string_view text)
{
    return ParseEnum<E>(text);
}
bool VersionGreater(std::string_view version1, std::string_view version2); // "1.2" is less than "1.2.0"; no version: false
bool VersionGreaterEqual(std::string_view version1, std::string_view version2);
inline constexpr DateTime EpochTime{DateTime::UnixEpoch};
DateTime UnixTimeSecondsToDateTime(std::string_view text);
DateTime UnixTimeMilliSecondsToDateTime(std::string_view text);
Color HexToRGB(std::string_view text);  // "FF8000"
Color HexToRGBA(std::string_view text); // "FF8000FF"
