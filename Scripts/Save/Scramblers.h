#pragma once
#include <string>
#include <string_view>

// Makes texts unreadable at a glance.
namespace ZintUtils {

// The key for the log file and the downloaded settings; the server and the support tool use the same. It is so small that no
// character becomes half of a surrogate pair.
inline constexpr int SharedXORKey = 0x17;

// Applies the low 16 bits of the key to each 16-bit unit. Doing it twice gives the text back.
std::u16string XORString(std::u16string_view input, int key);
std::string XORString(std::string_view input, int key); // for keys below 256

// Encrypts with AES and a key of this machine, and returns Base64. The same text always gives the same result, so don't use it
// for anything that must stay secret.
std::string EncryptString(std::string_view plainText);
std::string DecryptString(std::string_view encryptedText); // NUL characters at the end are lost

}

using ZintUtils::DecryptString;
using ZintUtils::EncryptString;
