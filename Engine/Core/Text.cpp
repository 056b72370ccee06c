#include "Core/Text.h"

#include <utf8proc.h>

namespace Text {

constexpr char32_t Replacement = 0xFFFD;

// The length of the well-formed character at the position, or 0.
static int LengthAt(std::string_view text, size_t position)
{
    const auto byte = [&](size_t i) { return position + i < text.size() ? (unsigned char)text[position + i] : 0u; };
    const auto follows = [&](size_t i) { return (byte(i) & 0xC0) == 0x80; };
    const unsigned first = byte(0), second = byte(1);
    if (first < 0x80)
        return 1;
    if (first >= 0xC2 && first < 0xE0)
        return follows(1) ? 2 : 0;
    if (first >= 0xE0 && first < 0xF0) {
        const bool isTooLong = first == 0xE0 && second < 0xA0, isHalfPair = first == 0xED && second >= 0xA0;
        return follows(1) && follows(2) && !isTooLong && !isHalfPair ? 3 : 0;
    }
    if (first >= 0xF0 && first < 0xF5) {
        const bool isTooLong = first == 0xF0 && second < 0x90, isBeyond = first == 0xF4 && second >= 0x90;
        return follows(1) && follows(2) && follows(3) && !isTooLong && !isBeyond ? 4 : 0;
    }
    return 0;
}

char32_t Next(std::string_view text, size_t& position)
{
    const int length = LengthAt(text, position);
    if (length == 0) {
        ++position;
        return Replacement;
    }
    char32_t character = (unsigned char)text[position];
    if (length > 1)
        character &= 0x7F >> length;
    for (int i = 1; i < length; ++i)
        character = character << 6 | (text[position + i] & 0x3F);
    position += length;
    return character;
}

void Append(std::string& text, char32_t c)
{
    if (c < 0x80) {
        text += char(c);
    } else if (c < 0x800) {
        text += {char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))};
    } else if (c < 0x10000) {
        text += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
    } else {
        text += {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
    }
}

std::u16string ToUnits(std::string_view text)
{
    std::u16string units;
    units.reserve(text.size());
    for (size_t position = 0; position < text.size();) {
        const char32_t c = Next(text, position);
        if (c < 0x10000) {
            units += char16_t(c);
        } else {
            units += char16_t(0xD800 + ((c - 0x10000) >> 10));
            units += char16_t(0xDC00 + ((c - 0x10000) & 0x3FF));
        }
    }
    return units;
}

std::string FromUnits(std::u16string_view units)
{
    std::string text;
    text.reserve(units.size());
    for (size_t i = 0; i < units.size(); ++i) {
        const char32_t unit = units[i];
        const bool isPair
            = unit >= 0xD800 && unit < 0xDC00 && i + 1 < units.size() && units[i + 1] >= 0xDC00 && units[i + 1] < 0xE000;
        if (isPair)
            Append(text, 0x10000 + ((unit - 0xD800) << 10) + (units[++i] - 0xDC00));
        else
            Append(text, unit >= 0xD800 && unit < 0xE000 ? Replacement : unit);
    }
    return text;
}

std::string Clean(std::string_view bytes)
{
    std::string text;
    text.reserve(bytes.size());
    for (size_t position = 0; position < bytes.size();)
        Append(text, Next(bytes, position));
    return text;
}

bool IsWellFormed(std::string_view text)
{
    for (size_t position = 0; position < text.size();) {
        const int length = LengthAt(text, position);
        if (length == 0)
            return false;
        position += length;
    }
    return true;
}

char32_t Upper(char32_t character)
{
    return char32_t(utf8proc_toupper(utf8proc_int32_t(character)));
}

char32_t Lower(char32_t character)
{
    return char32_t(utf8proc_tolower(utf8proc_int32_t(character)));
}

std::string Printable(std::string_view bytes, size_t mostCharacters)
{
    constexpr int MostMarks = 2; // on one letter: more would reach into the lines above and below
    std::string text;
    int marks = 0;
    for (size_t position = 0; position < bytes.size() && mostCharacters > 0;) {
        const char32_t character = Next(bytes, position);
        const utf8proc_category_t category = utf8proc_category(utf8proc_int32_t(character));
        const bool isControl = category >= UTF8PROC_CATEGORY_ZL && category <= UTF8PROC_CATEGORY_CF;
        if (isControl && !IsBlank(character))
            continue;
        const bool isMark = category >= UTF8PROC_CATEGORY_MN && category <= UTF8PROC_CATEGORY_ME;
        marks = isMark ? marks + 1 : 0;
        if (marks > MostMarks)
            continue;
        Append(text, isControl && character != '\n' ? ' ' : character);
        --mostCharacters;
    }
    return text;
}

template <char32_t (*Change)(char32_t)> static std::string ChangeAll(std::string_view utf8)
{
    std::string text;
    text.reserve(utf8.size());
    for (size_t position = 0; position < utf8.size();)
        Append(text, Change(Next(utf8, position)));
    return text;
}

std::string Upper(std::string_view utf8)
{
    return ChangeAll<Upper>(utf8);
}

std::string Lower(std::string_view utf8)
{
    return ChangeAll<Lower>(utf8);
}

bool IsLetter(char32_t character)
{
    const utf8proc_category_t category = utf8proc_category(utf8proc_int32_t(character));
    return category >= UTF8PROC_CATEGORY_LU && category <= UTF8PROC_CATEGORY_LO;
}

bool IsSymbolOrPunctuation(char32_t character)
{
    const utf8proc_category_t category = utf8proc_category(utf8proc_int32_t(character));
    return category >= UTF8PROC_CATEGORY_PC && category <= UTF8PROC_CATEGORY_SO;
}

bool IsBlank(char32_t character)
{
    const utf8proc_category_t category = utf8proc_category(utf8proc_int32_t(character));
    return (character >= 9 && character <= 13) || character == 0x85
        || (category >= UTF8PROC_CATEGORY_ZS && category <= UTF8PROC_CATEGORY_ZP);
}

}
