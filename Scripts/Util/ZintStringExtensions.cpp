#include "Util/ZintStringExtensions.h"
#include "Core/Text.h"

#include <charconv>

using std::string_view;

constexpr size_t None = string_view::npos;

string_view Trimmed(string_view text)
{
    constexpr string_view blanks = " \t\r\n\v\f";
    const size_t first = text.find_first_not_of(blanks);
    return first == None ? string_view() : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

template <class T> static bool TryParse(string_view text, T& value)
{
    text = Trimmed(text);
    if (text.starts_with('+') && text.size() > 1 && text[1] != '-')
        text.remove_prefix(1);
    T parsed{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), parsed);
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(double(parsed))) // "inf" is no number
        return false;
    value = parsed;
    return true;
}

static std::u16string UnitsWithIndex(string_view text, int index)
{
    std::u16string units = Text::ToUnits(text);
    if (index < 0 || size_t(index) >= units.size())
        RaiseOutside(index, units.size());
    return units;
}

// 1234567 becomes 1,234,567.
static std::string Grouped(std::string digits)
{
    const size_t first = digits.starts_with('-');
    const size_t end = std::min(digits.find('.'), digits.size());
    for (size_t i = end; i > first + 3;)
        digits.insert(i -= 3, ",");
    return digits;
}

// Formats by a pattern. 0 is a digit that is always shown, # one that is left out if it is not needed. A comma groups digits in
// threes.
static std::string InPattern(double value, string_view pattern)
{
    const size_t point = std::min(pattern.find('.'), pattern.size());
    const string_view fraction = point < pattern.size() ? pattern.substr(point + 1) : string_view();
    std::string text = fmt::format("{:.{}f}", value, fraction.size());
    for (size_t i = fraction.size(); i > 0 && fraction[i - 1] == '#' && text.back() == '0'; --i)
        text.pop_back();
    if (text.ends_with('.'))
        text.pop_back();
    const string_view always = pattern.substr(0, point).substr(std::min(pattern.find('0'), point));
    const size_t least = always.size() - size_t(std::ranges::count(always, ','));
    const size_t first = text.starts_with('-'), digits = std::min(text.find('.'), text.size()) - first;
    text.insert(first, least - std::min(digits, least), '0');
    return pattern.find(',') == None ? text : Grouped(text);
}

std::string TextArg::Text(string_view format) const
{
    if (format.empty() || kind == Kind::Nothing || kind == Kind::Text)
        return text;
    const double value = kind == Kind::Whole ? double(whole) : real;
    const char letter = char(format[0] | 32);
    if (letter < 'a' || letter > 'z')
        return InPattern(value, format);

    int digits = -1;
    std::from_chars(format.data() + 1, format.data() + format.size(), digits);
    switch (letter) {
    case 'd':
        return fmt::format("{:0{}}", whole, std::max(digits, 1) + (whole < 0)); // the width includes the sign
    case 'x':
        return format[0] == 'X' ? fmt::format("{:0{}X}", uint32_t(whole), std::max(digits, 1))
                                : fmt::format("{:0{}x}", uint32_t(whole), std::max(digits, 1));
    case 'f':
        return fmt::format("{:.{}f}", value, digits < 0 ? 2 : digits);
    case 'n':
        if (kind == Kind::Whole) // a double has too few digits
            return Grouped(text) + (digits == 0 ? "" : "." + std::string(size_t(digits < 0 ? 2 : digits), '0'));
        return Grouped(fmt::format("{:.{}f}", value, digits < 0 ? 2 : digits));
    default:
        return text;
    }
}

char16_t GetValueOrDefaultAt(string_view text, int index, char16_t defaultValue)
{
    const std::u16string units = Text::ToUnits(text);
    return index >= 0 && size_t(index) < units.size() ? units[size_t(index)] : defaultValue;
}

char16_t Last(string_view text)
{
    const std::u16string units = Text::ToUnits(text);
    return At(units, units.size() - 1);
}

bool ContainsCI(string_view text, string_view searched)
{
    return Contains(Text::Upper(text), Text::Upper(searched));
}

bool Contains(string_view text, string_view searched, StringComparison comparison)
{
    const bool ignoresCase
        = comparison == StringComparison::CurrentCultureIgnoreCase || comparison == StringComparison::OrdinalIgnoreCase;
    return ignoresCase ? ContainsCI(text, searched) : Contains(text, searched);
}

bool EqualsCI(string_view a, string_view b)
{
    return Text::Upper(a) == Text::Upper(b);
}

static void ReplaceAll(std::string& text, string_view searched, string_view replacement)
{
    for (size_t position = 0; (position = text.find(searched, position)) != None; position += replacement.size())
        text.replace(position, searched.size(), replacement);
}

std::string CFormat(string_view text, const TextArg& arg0, const TextArg& arg1, const TextArg& arg2)
{
    std::string filled(text);
    if (!arg0.IsNothing())
        ReplaceAll(filled, "{0}", arg0.Text());
    if (!arg1.IsNothing())
        ReplaceAll(filled, "{1}", arg1.Text());
    if (!arg2.IsNothing())
        ReplaceAll(filled, "{2}", arg2.Text());
    return filled;
}

static std::string Padded(const std::string& text, int width)
{
    if (width == 0)
        return text;
    const std::string blanks(size_t(std::max(std::abs(width) - int(Text::ToUnits(text).size()), 0)), ' ');
    return width < 0 ? text + blanks : blanks + text;
}

std::string Formatted(string_view text, const std::vector<TextArg>& arguments)
{
    if (arguments.empty())
        return std::string(text);
    std::string filled;
    for (size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        const bool isBrace = c == '{' || c == '}';
        if (!isBrace || text.substr(i + 1).starts_with(c)) {
            filled += c;
            i += isBrace;
            continue;
        }
        const size_t end = text.find('}', i);
        const string_view place = text.substr(i + 1, end - i - 1);
        const size_t colon = std::min(place.find(':'), place.size());
        const string_view head = place.substr(0, colon);
        const size_t comma = head.find(',');
        int number = -1;
        int16_t width = 0;
        if (c == '}' || end == None || !TryParse(head.substr(0, comma), number)
            || (comma != None && !TryParse(head.substr(comma + 1), width)))
            throw GameError(fmt::format("Not a text with numbered places: {}", text));
        filled += Padded(At(arguments, size_t(number)).Text(place.substr(std::min(colon + 1, place.size()))), width);
        i = end;
    }
    return filled;
}

std::string GetPrefix(string_view text)
{
    return std::string(text.substr(0, text.find('_')));
}

std::string GetPostfix(string_view text)
{
    return std::string(text.substr(text.rfind('_') + 1)); // without an underscore: the whole text
}

std::string RemoveUnderscorePostfix(string_view text)
{
    return std::string(text.substr(0, text.rfind('_')));
}

int GetPostfixValue(string_view text)
{
    return SafeParseInt(GetPostfix(text));
}

bool TryGetPostfixValue(string_view text, int& value)
{
    value = 0;
    return TryParseInt(GetPostfix(text), value);
}

std::string RemoveExtension(string_view text)
{
    return std::string(text.substr(0, text.rfind('.')));
}

std::string ReplaceExtension(string_view text, string_view extension)
{
    return text.rfind('.') == None ? std::string(text) : RemoveExtension(text).append(extension);
}

std::string RemoveLastOccurance(string_view text, string_view searched)
{
    return std::string(text.substr(0, text.rfind(searched)));
}

std::string ReplaceLastOccurrence(string_view text, string_view searched, string_view replacement)
{
    std::string replaced(text);
    if (const size_t position = text.rfind(searched); position != None)
        replaced.replace(position, searched.size(), replacement);
    return replaced;
}

int IndexOfNth(string_view text, char character, int n)
{
    const std::u16string units = Text::ToUnits(text);
    for (size_t i = 0; i < units.size() && n > 0; ++i)
        if (units[i] == char16_t(character) && --n == 0)
            return int(i);
    return -1;
}

List<int> IndicesOf(string_view text, string_view searched)
{
    if (searched.empty())
        throw GameError("Nothing to search for");
    const std::u16string units = Text::ToUnits(text), wanted = Text::ToUnits(searched);
    List<int> indices;
    for (size_t i = 0; (i = units.find(wanted, i)) != std::u16string::npos; ++i)
        indices.push_back(int(i));
    return indices;
}

std::string GetPortion(string_view text, int count)
{
    if (count < 0)
        RaiseOutside(count, text.size());
    return Text::FromUnits(Text::ToUnits(text).substr(0, size_t(count)));
}

std::string RelativeToAssets(string_view path)
{
    const size_t start = path.find("Assets");
    return std::string(start == None ? path : path.substr(start));
}

std::string NormalizePath(string_view path, char from, char to)
{
    std::string normalized(path);
    std::replace(normalized.begin(), normalized.end(), from, to);
    return normalized;
}

std::string ToTitleCase(string_view identifier)
{
    std::string title;
    for (size_t position = 0; position < identifier.size();) {
        char32_t character = Text::Next(identifier, position);
        if (character == '_' && position < identifier.size())
            character = Text::Upper(Text::Next(identifier, position));
        Text::Append(title, character);
    }
    return title;
}

static std::string ProperWord(const std::string& word)
{
    if (word == Text::Upper(word))
        return word;
    std::string proper;
    for (size_t position = 0; position < word.size();) {
        const char32_t character = Text::Next(word, position);
        Text::Append(proper, proper.empty() ? Text::Upper(character) : Text::Lower(character));
    }
    return proper;
}

std::string ToProperCase(string_view text)
{
    std::string proper, word;
    for (size_t position = 0; position < text.size();) {
        const char32_t character = Text::Next(text, position);
        if (Text::IsLetter(character) || (character == '\'' && !word.empty())) {
            Text::Append(word, character);
            continue;
        }
        proper += ProperWord(std::exchange(word, {}));
        Text::Append(proper, character);
    }
    return proper + ProperWord(word);
}

static bool IsSmall(char c)
{
    return c >= 'a' && c <= 'z';
}

static bool IsCapital(char c)
{
    return c >= 'A' && c <= 'Z';
}

std::string SplitCamelCase(string_view identifier)
{
    std::string words;
    for (size_t i = 0; i < identifier.size(); ++i) {
        const auto at = [&](size_t index) { return index < identifier.size() ? identifier[index] : '\0'; };
        words += at(i);
        const bool endsWord
            = IsSmall(at(i)) ? IsCapital(at(i + 1)) : IsCapital(at(i)) && IsCapital(at(i + 1)) && IsSmall(at(i + 2));
        if (endsWord)
            words += ' ';
    }
    return words;
}

std::string SplitPascalCase(string_view identifier)
{
    return identifier.empty() ? "" : ToUpperAt(SplitCamelCase(identifier), 0);
}

std::string ToUpperAt(string_view text, int index)
{
    std::u16string units = UnitsWithIndex(text, index);
    units[size_t(index)] = char16_t(Text::Upper(char32_t(units[size_t(index)])));
    return Text::FromUnits(units);
}

std::string ReplaceAt(string_view text, int index, char16_t character)
{
    std::u16string units = UnitsWithIndex(text, index);
    units[size_t(index)] = character;
    return Text::FromUnits(units);
}

std::string RemoveMultiWhitespaces(string_view text)
{
    std::string result;
    bool wasBlank = false;
    for (size_t position = 0; position < text.size();) {
        const char32_t character = Text::Next(text, position);
        const bool isBlank = Text::IsBlank(character);
        if (!isBlank)
            Text::Append(result, character);
        else if (!wasBlank)
            result += ' ';
        wasBlank = isBlank;
    }
    return result;
}

int GetLineCount(string_view text)
{
    return text.starts_with('\n') ? 0 : int(std::count(text.begin(), text.end(), '\n'));
}

List<std::string> GetLines(string_view text)
{
    List<std::string> lines;
    while (!text.empty()) {
        const size_t end = std::min(text.find('\n'), text.size());
        if (end > 0)
            lines.emplace_back(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return lines;
}

std::string UnlockStringBasedOnProgress(string_view text, float progress)
{
    if (progress >= 0.75f)
        return std::string(text);
    const auto isShown = [progress](size_t i) {
        return (progress > 0 && i % 4 == 0) || (progress > 0.11f && (i % 7 == 0 || i % 11 == 0))
            || (progress > 0.21f && i % 5 == 0) || (progress > 0.31f && i % 3 == 0) || (progress > 0.61f && i % 2 == 0);
    };
    std::u16string units = Text::ToUnits(text);
    for (size_t i = 0; i < units.size(); ++i)
        if (units[i] != ' ' && !isShown(i))
            units[i] = '-';
    return Text::FromUnits(units);
}

bool TryParseInt(string_view text, int& value)
{
    return TryParse(text, value);
}

int SafeParseInt(string_view text)
{
    int value = 0;
    TryParse(text, value);
    return value;
}

float SafeParseFloat(string_view text)
{
    float value = 0;
    TryParse(text, value);
    return value;
}

int64_t ParseEnumValue(string_view text, const TypeDesc& type)
{
    int64_t value = 0;
    if (TryParse(text, value))
        return value;
    for (string_view rest = text;;) {
        const size_t comma = std::min(rest.find(','), rest.size());
        const auto named = type.ValueOf(Trimmed(rest.substr(0, comma)));
        if (!named)
            throw GameError(fmt::format("{} has no value \"{}\"", type.Name, text));
        value |= *named;
        if (comma == rest.size())
            return value;
        rest.remove_prefix(comma + 1);
    }
}

using Version = std::array<int, 4>;

static Version ParseVersion(string_view text)
{
    Version version{-1, -1, -1, -1};
    size_t count = 0;
    for (string_view rest = text;; ++count) {
        const size_t dot = std::min(rest.find('.'), rest.size());
        if (count == version.size() || !TryParse(rest.substr(0, dot), version[count]) || version[count] < 0)
            throw GameError(fmt::format("Not a version: {}", text));
        if (dot == rest.size())
            break;
        rest.remove_prefix(dot + 1);
    }
    if (count == 0)
        throw GameError(fmt::format("Not a version: {}", text));
    return version;
}

template <class Test> static bool CompareVersions(string_view version1, string_view version2, Test test)
{
    try {
        return test(ParseVersion(version1), ParseVersion(version2));
    } catch (const GameError& error) {
        Log::Error(error.what());
        return false;
    }
}

bool VersionGreater(string_view version1, string_view version2)
{
    return CompareVersions(version1, version2, std::greater<Version>());
}

bool VersionGreaterEqual(string_view version1, string_view version2)
{
    return CompareVersions(version1, version2, std::greater_equal<Version>());
}

static DateTime AfterEpoch(string_view text, double unitsPerSecond)
{
    double value = 0;
    if (!TryParse(text, value))
        throw GameError(fmt::format("Not a number: {}", text));
    return EpochTime.AddSeconds(value / unitsPerSecond);
}

DateTime UnixTimeSecondsToDateTime(string_view text)
{
    return AfterEpoch(text, 1);
}

DateTime UnixTimeMilliSecondsToDateTime(string_view text)
{
    return AfterEpoch(text, 1000);
}

static float HexPair(string_view text, size_t index)
{
    unsigned value = 0;
    const char* start = text.data() + index * 2;
    if (text.size() < index * 2 + 2 || std::from_chars(start, start + 2, value, 16).ptr != start + 2)
        throw GameError(fmt::format("Not a colour: {}", text));
    return float(value) / 255;
}

Color HexToRGB(string_view text)
{
    return {HexPair(text, 0), HexPair(text, 1), HexPair(text, 2), 1};
}

Color HexToRGBA(string_view text)
{
    return HexToRGB(text).WithAlpha(HexPair(text, 3));
}
