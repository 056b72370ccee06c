#pragma once
#include <string>
#include <string_view>

// Text is UTF-8. Only code that counts, cuts or scrambles characters converts it to 16-bit units.
namespace Text {

std::u16string ToUnits(std::string_view utf8);    // bad bytes become U+FFFD
std::string FromUnits(std::u16string_view units); // lone halves of a pair become U+FFFD
std::string Clean(std::string_view bytes);        // always well-formed: bad bytes become U+FFFD
// For labels: removes control characters except line ends, keeps at most two accents on a letter, and cuts off a text that is
// longer than mostCharacters.
std::string Printable(std::string_view bytes, size_t mostCharacters);
bool IsWellFormed(std::string_view utf8);
char32_t Next(std::string_view utf8, size_t& position); // returns the character there (U+FFFD for bad bytes), and moves past it
void Append(std::string& utf8, char32_t character);

// Each letter is converted on its own, in every script. A letter that has only one case stays as it is.
char32_t Upper(char32_t character);
char32_t Lower(char32_t character);
std::string Upper(std::string_view utf8);
std::string Lower(std::string_view utf8);
bool IsLetter(char32_t character);
bool IsSymbolOrPunctuation(char32_t character);
bool IsBlank(char32_t character); // spaces of any width, tabs and line ends

}
