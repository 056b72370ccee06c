#pragma once
#include "Core/Color.h"
#include "Core/DateTime.h"
#include "Core/List.h"
#include "Types/TypeDesc.h"

#include <optional>
#include <string>
#include <string_view>

// Any value as text. Numbers have a decimal point in every language, enumerations give their name. nullptr stands for no value.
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
char16_t GetValueOrDefaultAt(std::string_view text, int index, char16_t defaultValue); // index counts 16-bit units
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
bool ContainsCI(std::string_view text, std::string_view searched); // in any letter case
// The culture makes no difference.
enum class StringComparison : int { CurrentCulture, CurrentCultureIgnoreCase, Ordinal, OrdinalIgnoreCase };
bool Contains(std::string_view text, std::string_view searched, StringComparison comparison);
bool EqualsCI(std::string_view a, std::string_view b);

// Replaces {0}, {1} and {2}, one after the other, and interprets nothing else. For nullptr the place stays as it is.
std::string CFormat(std::string_view text, const TextArg& arg0, const TextArg& arg1 = nullptr, const TextArg& arg2 = nullptr);
// Fills in {n}, {n:format} and {n,width:format}. A width below 0 aligns to the left. {{ and }} stand for braces. A place without
// an argument raises GameError.
std::string Formatted(std::string_view text, const std::vector<TextArg>& arguments);

// Parts around an underscore, a dot or a searched text. If that does not occur, they return the whole text.
std::string GetPrefix(std::string_view text);  // before the first "_"
std::string GetPostfix(std::string_view text); // after the last "_"
std::string RemoveUnderscorePostfix(std::string_view text);
int GetPostfixValue(std::string_view text); // 0 when it is no number
bool TryGetPostfixValue(std::string_view text, int& value);
std::string RemoveExtension(std::string_view text);
std::string ReplaceExtension(std::string_view text, std::string_view extension);   // the extension includes its dot
std::string RemoveLastOccurance(std::string_view text, std::string_view searched); // removes all that follows it, too
std::string ReplaceLastOccurrence(std::string_view text, std::string_view searched, std::string_view replacement);
int IndexOfNth(std::string_view text, char character, int n);          // counted from 1; -1 when there are fewer
List<int> IndicesOf(std::string_view text, std::string_view searched); // overlapping ones, too
std::string GetPortion(std::string_view text, int count);              // the first count 16-bit units
std::string RelativeToAssets(std::string_view path);
std::string NormalizePath(std::string_view path, char from = '\\', char to = '/');

// Case, words and blanks
std::string ToTitleCase(std::string_view identifier);     // max_hp_bonus: maxHpBonus
std::string ToProperCase(std::string_view text);          // the first letter of each word; words in capitals stay
std::string SplitCamelCase(std::string_view identifier);  // maxHealth: max Health
std::string SplitPascalCase(std::string_view identifier); // maxHealth: Max Health
std::string ToUpperAt(std::string_view text, int index);  // index counts 16-bit units, as in ReplaceAt
std::string ReplaceAt(std::string_view text, int index, char16_t character);
std::string_view Trimmed(std::string_view text);           // without the blanks and line ends around it
std::string RemoveMultiWhitespaces(std::string_view text); // every run of blanks becomes one
inline std::string RemoveWhitespaces(std::string_view text)
{
    return RemoveMultiWhitespaces(text);
}
int GetLineCount(std::string_view text);           // the number of line feeds; 0 if the text begins with one
List<std::string> GetLines(std::string_view text); // without empty lines
// Shows more letters as the progress grows, and all from 0.75 on.
std::string UnlockStringBasedOnProgress(std::string_view text, float progress);

// Parsing. SafeParseInt and SafeParseFloat return 0 for a text that is no number. Wrong texts for enumerations, dates and colours
// raise GameError.
bool TryParseInt(std::string_view text, int& value); // a sign, and blanks around the number, are allowed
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
// "1.2" is less than "1.2.0"; false if one is no version.
bool VersionGreater(std::string_view version1, std::string_view version2);
bool VersionGreaterEqual(std::string_view version1, std::string_view version2);
inline constexpr DateTime EpochTime{DateTime::UnixEpoch};
DateTime UnixTimeSecondsToDateTime(std::string_view text);
DateTime UnixTimeMilliSecondsToDateTime(std::string_view text);
Color HexToRGB(std::string_view text);  // "FF8000"
Color HexToRGBA(std::string_view text); // "FF8000FF"
