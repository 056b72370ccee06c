#pragma once
#include <string>
#include <string_view>

namespace ZintUtils {

// Encrypts with AES and a key of this machine, and returns Base64. The same text always gives the same result, so don't use it
// for anything that must stay secret.
std::string EncryptString(std::string_view plainText);
std::string DecryptString(std::string_view encryptedText); // NUL characters at the end are lost

}

using ZintUtils::DecryptString;
using ZintUtils::EncryptString;
