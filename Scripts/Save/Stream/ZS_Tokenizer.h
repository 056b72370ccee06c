#pragma once
#include <string>
#include <string_view>

enum class ZS_TokenType : int {
    Unknown,
    LBracket,
    RBracket,
    LBrace,
    RBrace,
    LAngleBracket,
    RAngleBracket,
    Comma,
    Equals,
    Float,
    Int,
    Bool,
    String,
    Identifier,
    Dot,
    Semicolin,
    Plus,
    EOS,
};

struct ZS_Token {
    ZS_TokenType Type = ZS_TokenType::EOS;
    std::string Content;

    std::string ToString() const;
};

// Cuts a text into words, numbers and signs. Leaves out white space and comments that start with //.
class ZS_Tokenizer {
public:
    explicit ZS_Tokenizer(std::string_view text);

    ZS_Token GetToken();
    void ReportOpen(std::string_view what); // logs that the text ends inside of `what`; only the first call logs

    bool Valid() const { return CurrentIndex < Content.size(); }
    char16_t Current() const { return (*this)[0]; }
    char16_t operator[](size_t ahead) const; // beyond the text is an error
    ZS_Tokenizer& operator++() { return *this += 1; }
    ZS_Tokenizer& operator+=(size_t count);
    ZS_Tokenizer operator+(size_t count) const { return ZS_Tokenizer(*this) += count; }
    std::string ToString() const; // the text that is not read yet

    ZS_Token ParseString(); // these begin at the first character of the string, name or number
    ZS_Token ParseIdentifier();
    ZS_Token ParseNumber();

    static bool IsEOL(char16_t c) { return c == '\r' || c == '\n'; }
    static bool IsWhitespace(char16_t c) { return c == ' ' || c == '\t'; }
    bool SkipToNextLine(); // returns false if there is none

private:
    bool IsAt(std::u16string_view characters) const { return Content.compare(CurrentIndex, characters.size(), characters) == 0; }
    void SkipSpace();

    std::u16string Content; // 16-bit units, so that every index is a character
    size_t CurrentIndex = 0;
    bool hasReportedOpen = false;
};
