#include "Core/Base64.h"
#include "Core/Errors.h"

#include <openssl/evp.h>

namespace Base64 {

std::string Encode(std::span<const uint8_t> bytes)
{
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0'); // one more for the NUL that is written, too
    text.resize(size_t(EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), bytes.data(), int(bytes.size()))));
    return text;
}

std::vector<uint8_t> Decode(std::string_view text)
{
    constexpr std::string_view Alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    const size_t length = std::min(text.find_first_not_of(Alphabet), text.size()), padding = text.size() - length;
    if (text.size() % 4 != 0 || padding > 2 || text.substr(length) != std::string_view("==").substr(0, padding))
        throw GameError("The text is not valid Base64");
    std::vector<uint8_t> bytes(text.size() / 4 * 3);
    EVP_DecodeBlock(bytes.data(), reinterpret_cast<const uint8_t*>(text.data()), int(text.size()));
    bytes.resize(bytes.size() - padding);
    return bytes;
}

}
