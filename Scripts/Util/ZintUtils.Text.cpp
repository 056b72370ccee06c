#include "Util/ZintUtils.Text.h"

std::string ZintUtils::GetRomanNumber(int number)
{
    static constexpr const char* numerals[] = {"I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X"};
    return number >= 1 && number <= int(std::size(numerals)) ? numerals[number - 1] : "";
}
