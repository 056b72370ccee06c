/*
 * Turns tokens, numbers and enum values into the text that the player reads. A token is looked up
 * in the primary table of GameLOC::Current, then in its backup, and otherwise stands for itself,
 * so a missing text shows as its token and not as a blank. Names of currencies, stats and chests
 * build a token from the enum's number and go the same way. Large numbers are cut to three leading
 * digits and then divided by the largest unit that fits.
 */
#include "Data/Texts/Texts.h"

#include "Data/Defs/BaseDef.h"
#include "Data/Texts/GameLOC.h"
#include "Phone/System.h"

#include <charconv>

namespace {

struct Suffix {
    uint64_t From;
    char Letter;
};

// Has to run from the largest to the smallest, because TEXT_K takes the first one that fits.
constexpr Suffix Suffixes[] = {
    {10'000'000'000'000'000'000u, 'X'},
    {1'000'000'000'000'000'000u, 'U'},
    {1'000'000'000'000'000u, 'A'},
    {1'000'000'000'000u, 'T'},
    {1'000'000'000u, 'B'},
    {1'000'000u, 'M'},
    {1'000u, 'K'},
};

// Keeps the three leading digits, and sets the others to 0.
uint64_t ThreeDigits(uint64_t value)
{
    // For 1239 the step grows to 10, and 123 * 10 gives 1230. Cutting instead of rounding keeps
    // 999999 at 999000, so TEXT_K shows "999K" and its three-digit format never has to write 1000.
    uint64_t step = 1;
    while (value / step >= 1000)
        step *= 10;
    return value / step * step;
}

}

namespace GameCode {

// The token must not be a view into result, because the search clears result before the token is
// read for the last time.
bool TryGetTokenValue(std::string_view token, std::string& result)
{
    if (const Ref<GameLOC> loc = GameLOC::Current) {
        if (GameLOC::TryGetTokenValue(loc->PrimaryLanguage, token, result)
            || GameLOC::TryGetTokenValue(loc->BackupLanguage, token, result))
            return true;
    }
    result = token;
    return false;
}

std::string TOKEN(std::string_view token)
{
    std::string text;
    TryGetTokenValue(token, text);
    return text;
}

List<std::string> TOKENS(const List<std::string>& tokens)
{
    List<std::string> texts;
    for (const std::string& token : tokens)
        texts.push_back(TOKEN(token));
    return texts;
}

std::string PlainText(float value)
{
    char text[128];
    // Without a precision, to_chars writes the fewest digits that read back as the same float.
    // Even the longest float in fixed form fits into 128 characters, so the error code is not
    // looked at.
    const auto end = std::to_chars(text, std::end(text), value, std::chars_format::fixed).ptr;
    return {text, end};
}

std::string Fill(std::string text, std::string_view placeholder, std::string_view value)
{
    // The search goes on behind the inserted value, so a value that contains the placeholder is
    // not filled again. The placeholder must not be empty, as it would be found without end.
    for (size_t at = text.find(placeholder); at != text.npos; at = text.find(placeholder, at + value.size()))
        text.replace(at, placeholder.size(), value);
    return text;
}

std::string TEXT(int value)
{
    return std::to_string(value);
}

std::string TEXT(float value)
{
    return std::to_string(Round(value));
}

std::string TEXT100(float value)
{
    return TEXT(value * 100);
}

std::string TEXT_K(uint64_t value)
{
    value = ThreeDigits(value);
    // 1250000 is below the unit of 'B' but not of 'M', so it becomes 1.25 and "1.25M". The format
    // drops zeros at the end: 1000 is "1K".
    for (const Suffix& suffix : Suffixes)
        if (value >= suffix.From)
            return fmt::format("{:.3g}{}", double(value) / double(suffix.From), suffix.Letter);
    return std::to_string(value);
}

std::string TEXT_K(float value)
{
    return TEXT_K(Round<uint64_t>(value));
}

std::string TEXT100_K(float value)
{
    return TEXT_K(value * 100);
}

std::string GetCurrencyName(eCurrency currency)
{
    // The tokens count from 1, so the currency with the value 0 is "currency_1". The icons below
    // use the same numbering.
    return TOKEN(fmt::format("currency_{}", int(currency) + 1));
}

Ref<Sprite> GetCurrencyIcon(eCurrency currency)
{
    return BaseDef::FindIcon(fmt::format("Currency_{}", int(currency) + 1));
}

std::string GetAttribName(eAttrib attrib)
{
    switch (attrib) {
    case eAttrib::MaxHP:
    case eAttrib::CurrentHP:
        return "HP";
    case eAttrib::ATK:
        return "ATK";
    case eAttrib::DEF:
        return "DEF";
    case eAttrib::INT:
        return "INT";
    case eAttrib::ATKSpeed:
        return "ASPD";
    case eAttrib::MoveSpeed:
        return "SPD";
    default:
        // Here the number is used as it is, without adding 1, so renumbering eAttrib would pick
        // other texts.
        return TOKEN(fmt::format("attrib_name_{}", int(attrib)));
    }
}

std::string GetStatName(eStat stat)
{
    return TOKEN(fmt::format("stat_{}", int(stat)));
}

std::string GetChestName(eChestType type)
{
    return TOKEN(fmt::format("chest_name_{}", int(type)));
}

std::string_view GetTapString(eDirection tap)
{
    switch (tap) {
    case eDirection::LeftTop:
        return "LH";
    case eDirection::LeftMid:
        return "LM";
    case eDirection::LeftLow:
        return "LL";
    case eDirection::RightTop:
        return "RH";
    case eDirection::RightMid:
        return "RM";
    case eDirection::RightLow:
        return "RL";
    default:
        return "";
    }
}

std::string COLORIZE(std::string_view value, std::string_view color)
{
    return fmt::format("<color={}>{}</color>", color, value);
}

eLanguage GetSystemLanguage()
{
    // A system language that has no value in eLanguage ends up as English.
    return FindEnum<eLanguage>(System::Language()).value_or(eLanguage::English);
}

}
