#pragma once
#include "UI/RichText.h"

// Makes texts from a server fit for labels: mark-up in them has no effect, and long texts are cut.
namespace ForeignTexts {

inline std::string OneLine(std::string_view text, size_t mostCharacters)
{
    std::string line = RichText::Verbatim(text, mostCharacters);
    std::ranges::replace(line, '\n', ' ');
    return line;
}

inline std::string Title(std::string_view text)
{
    return OneLine(text, 80);
}

inline std::string Message(std::string_view text)
{
    return RichText::Verbatim(text, 1000);
}

inline std::string PlayerName(std::string_view text)
{
    return OneLine(text, 40);
}

}
