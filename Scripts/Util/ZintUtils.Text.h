#pragma once
#include <string>

namespace ZintUtils {

std::string GetRomanNumber(int number); // 1..10; anything else is empty

}
