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
    void ReportOpen(std::string_view what); // the text has ended inside it; only the innermost one is worth a line

private:
    bool Valid() const { return CurrentIndex < Content.size(); }
    char16_t Current() const { return Content[CurrentIndex]; }
    bool IsAt(std::u16string_view characters) const { return Content.compare(CurrentIndex, characters.size(), characters) == 0; }
    void SkipSpace();
    ZS_Token ParseString();
    ZS_Token ParseIdentifier();
    ZS_Token ParseNumber();

    std::u16string Content; // 16-bit units, so that every index is a character
    size_t CurrentIndex = 0;
    bool hasReportedOpen = false;
};
