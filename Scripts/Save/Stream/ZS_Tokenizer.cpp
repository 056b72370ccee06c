/*
 * Turns text into tokens, one for each call of GetToken, which skips space and comments and then
 * lets the first character choose between string, name, number and sign. All readers move the
 * shared CurrentIndex past what they took. Faults in the text are logged and still give a token,
 * and at the end each further call gives EOS.
 */
#include "Save/Stream/ZS_Tokenizer.h"
#include "Core/Text.h"
#include "Save/Stream/ZS_Base.h"

#include <utf8proc.h>

static bool IsDigit(char16_t c)
{
    return c >= '0' && c <= '9';
}

// The range works because utf8proc numbers its five letter categories in a row. An underscore is
// not among them, so it can continue a name but not begin one.
static bool IsLetter(char16_t c)
{
    const utf8proc_category_t category = utf8proc_category(c);
    return category >= UTF8PROC_CATEGORY_LU && category <= UTF8PROC_CATEGORY_LO;
}

std::string ZS_Token::ToString() const
{
    return fmt::format("{0} ({1})", Content, EnumName(Type));
}

ZS_Tokenizer::ZS_Tokenizer(std::string_view text)
    : Content(Text::ToUnits(text))
{
}

char16_t ZS_Tokenizer::operator[](size_t ahead) const
{
    return At(Content, CurrentIndex + ahead);
}

ZS_Tokenizer& ZS_Tokenizer::operator+=(size_t count)
{
    CurrentIndex += count;
    return *this;
}

std::string ZS_Tokenizer::ToString() const
{
    // The test is needed: after an unclosed string CurrentIndex is one past the size, where substr
    // would throw.
    return Valid() ? Text::FromUnits(Content.substr(CurrentIndex)) : "";
}

bool ZS_Tokenizer::SkipToNextLine()
{
    while (Valid() && !IsEOL(Current()))
        ++CurrentIndex;
    if (!Valid())
        return false;
    // A pair of different line end characters counts as one line end, while "\n\n" counts as two.
    CurrentIndex += IsAt(u"\r\n") || IsAt(u"\n\r") ? 2 : 1;
    return true;
}

void ZS_Tokenizer::SkipSpace()
{
    while (Valid()) {
        // SkipToNextLine serves both cases: at a line end its search stops at once, and it only
        // steps over the break.
        if (IsAt(u"//") || IsEOL(Current()))
            SkipToNextLine();
        else if (IsWhitespace(Current()))
            ++CurrentIndex;
        else
            break;
    }
}

ZS_Token ZS_Tokenizer::GetToken()
{
    SkipSpace();
    if (!Valid())
        return {};
    if (Current() == '"')
        return ParseString();
    if (IsLetter(Current()))
        return ParseIdentifier();
    if (IsDigit(Current()) || Current() == '-')
        return ParseNumber();

    constexpr std::pair<char16_t, ZS_TokenType> Signs[] = {
        {'+', ZS_TokenType::Plus},
        {',', ZS_TokenType::Comma},
        {'.', ZS_TokenType::Dot},
        {';', ZS_TokenType::Semicolin},
        {'<', ZS_TokenType::LAngleBracket},
        {'=', ZS_TokenType::Equals},
        {'>', ZS_TokenType::RAngleBracket},
        {'[', ZS_TokenType::LBracket},
        {']', ZS_TokenType::RBracket},
        {'{', ZS_TokenType::LBrace},
        {'}', ZS_TokenType::RBrace},
    };
    const auto sign = std::ranges::find(Signs, Current(), &std::pair<char16_t, ZS_TokenType>::first);
    const ZS_TokenType type = sign == std::end(Signs) ? ZS_TokenType::Unknown : sign->second;
    // Unknown characters are stepped over too, or the next call would meet the same one again.
    return {type, Text::FromUnits(Content.substr(CurrentIndex++, 1))};
}

ZS_Token ZS_Tokenizer::ParseString()
{
    // There are no escapes, and a string may span lines. For "Rat" at index 0, start is 1, end is
    // 4 and reading goes on at 5.
    const size_t start = CurrentIndex + 1, end = std::min(Content.find('"', start), Content.size());
    if (end == Content.size())
        ReportOpen("text");
    CurrentIndex = end + 1;
    return {ZS_TokenType::String, Text::FromUnits(Content.substr(start, end - start))};
}

ZS_Token ZS_Tokenizer::ParseIdentifier()
{
    const size_t start = CurrentIndex;
    while (Valid() && (IsLetter(Current()) || IsDigit(Current()) || Current() == '_'))
        ++CurrentIndex;
    const std::string word = Text::FromUnits(Content.substr(start, CurrentIndex - start));
    return {word == "true" || word == "false" ? ZS_TokenType::Bool : ZS_TokenType::Identifier, word};
}

ZS_Token ZS_Tokenizer::ParseNumber()
{
    ZS_Token number{ZS_TokenType::Int, {}};
    for (; Valid() && (IsDigit(Current()) || Current() == '-' || Current() == '.'); ++CurrentIndex) {
        if (Current() == '-' && !number.Content.empty())
            ZS_Base::Error("Misplaced minus sign");
        // The exchange returns the type before this dot. In 1.2.3 the first dot turns Int into
        // Float, and the second finds Float and is logged; the content keeps both.
        if (Current() == '.' && std::exchange(number.Type, ZS_TokenType::Float) == ZS_TokenType::Float)
            ZS_Base::Error("Invalid numeric value");
        number.Content += char(Current());
    }
    // The suffix is dropped only after a dot: 1.5f is one token, but 2f gives the Int 2 and then
    // the name f.
    if (number.Type == ZS_TokenType::Float && Valid() && Current() == 'f')
        ++CurrentIndex;
    return number;
}

void ZS_Tokenizer::ReportOpen(std::string_view what)
{
    if (!std::exchange(hasReportedOpen, true))
        ZS_Base::Error("The text ends inside of this {0}", {what});
}
