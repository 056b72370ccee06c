#pragma once
#include <string>
#include <string_view>

// Texts that are not to be read at a glance.
namespace ZintUtils {

// Of the log file and the downloaded settings. The server and the support tool have the same. Small, so that no character
// becomes half a pair.
inline constexpr int SharedXORKey = 0x17;

// Each 16-bit unit with the low 16 bits of the key. Done twice, it gives the text back.
std::u16string XORString(std::u16string_view input, int key);
std::string XORString(std::string_view input, int key); // for keys below 256

// AES under a key of this machine, as Base64. One text always gives the same: not for anything that must stay secret.
std::string EncryptString(std::string_view plainText);
std::string DecryptString(std::string_view encryptedText); // NUL characters at the end are lost

}

using ZintUtils::DecryptString;
using ZintUtils::EncryptString;
