#pragma once
#include <string>
#include <string_view>

// Text is UTF-8. Only what counts, cuts or scrambles characters converts to 16-bit units.
namespace Text {

std::u16string ToUnits(std::string_view utf8);    // bad bytes become U+FFFD
std::string FromUnits(std::u16string_view units); // lone halves of a pair become U+FFFD
std::string Clean(std::string_view bytes);        // well-formed UTF-8, whatever came
// For labels: no control characters but line ends, no more than two marks on a letter, and cut off past that many characters.
std::string Printable(std::string_view bytes, size_t mostCharacters);
bool IsWellFormed(std::string_view utf8);
char32_t Next(std::string_view utf8, size_t& position); // the character there, and moves on; U+FFFD for bad bytes
void Append(std::string& utf8, char32_t character);

// Letter by letter, in every script. A letter without another case stays.
char32_t Upper(char32_t character);
char32_t Lower(char32_t character);
std::string Upper(std::string_view utf8);
std::string Lower(std::string_view utf8);
bool IsLetter(char32_t character);
bool IsSymbolOrPunctuation(char32_t character);
bool IsBlank(char32_t character); // of any width, and line ends

}
