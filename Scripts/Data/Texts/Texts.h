#pragma once
#include "Data/Enums.h"
#include "Util/eDirection.h"

#include <concepts>

class Sprite;

// Texts by token, numbers as the player reads them, and the names of things that have no record of their own.
namespace GameCode {

bool TryGetTokenValue(std::string_view token, std::string& result); // result is the token itself when it has no text
std::string TOKEN(std::string_view token);
List<std::string> TOKENS(const List<std::string>& tokens);

// A value as it stands in a text: 4, 0.5, 30.
std::string PlainText(float value);
std::string PlainText(std::integral auto value)
{
    return std::to_string(value);
}
inline std::string_view PlainText(std::string_view value)
{
    return value;
}

// Replaces the placeholder everywhere in the text. Other braces stay as they are.
std::string Fill(std::string text, std::string_view placeholder, std::string_view value);

// Fills {0}, {1} and {2}, one after the other. nullptr leaves its placeholder.
template <class... Arguments> std::string TOKEN(std::string_view token, const Arguments&... arguments)
{
    static_assert(sizeof...(arguments) <= 3);
    std::string text = TOKEN(token);
    int index = 0;
    const auto fillNext = [&](const auto& argument) {
        const std::string placeholder = "{" + std::to_string(index++) + "}";
        if constexpr (!std::is_null_pointer_v<std::decay_t<decltype(argument)>>)
            text = Fill(std::move(text), placeholder, PlainText(argument));
    };
    (fillNext(arguments), ...);
    return text;
}

std::string TEXT(int value);
std::string TEXT(float value);      // rounded to a whole number, halves to the even neighbour
std::string TEXT100(float value);   // 0.25 is "25"
std::string TEXT_K(uint64_t value); // three digits and a suffix: 1239 is "1.23K"
std::string TEXT_K(float value);
std::string TEXT100_K(float value);
template <std::integral I> std::string TEXT_K(I value)
{
    return TEXT_K(value < 0 ? uint64_t(0) : uint64_t(value));
}

std::string GetCurrencyName(eCurrency currency);
Ref<Sprite> GetCurrencyIcon(eCurrency currency);
std::string GetAttribName(eAttrib attrib); // HP, ATK and their like are the same in every language
std::string GetStatName(eStat stat);
std::string GetChestName(eChestType type);
std::string_view GetTapString(eDirection tap); // "LH" for a tap high on the left
std::string COLORIZE(std::string_view value, std::string_view color);

eLanguage GetSystemLanguage(); // what a new player starts with

}
