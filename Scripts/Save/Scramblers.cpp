#include "Save/Scramblers.h"
#include "Core/Base64.h"
#include "Core/Text.h"
#include "Phone/Preferences.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

namespace ZintUtils {

constexpr size_t BlockSize = 16;
constexpr size_t KeySize = 32;
constexpr int KeyRounds = 1000;

// Returns a random text. It is made at the first call, and kept in the preferences, which only the user can read.
static std::string Secret(const std::string& name, size_t length)
{
    std::string secret = Preferences::GetText(name);
    if (secret.size() == length)
        return secret;
    secret.resize(length);
    if (RAND_bytes(reinterpret_cast<uint8_t*>(secret.data()), int(length)) != 1)
        throw GameError("No random numbers for the cipher");
    for (char& c : secret)
        c = char('!' + uint8_t(c) % ('~' - '!' + 1)); // printable
    if (!Preferences::SetTextOnDisk(name, secret))    // a lost secret makes all that it encrypted unreadable
        throw GameError("The cipher's secret cannot be kept");
    return secret;
}

static std::vector<uint8_t> Cipher(std::vector<uint8_t> bytes, bool isEncrypting)
{
    const std::string password = Secret("PasswordHash", 9), salt = Secret("SaltKey", 9), vector = Secret("VIKey", BlockSize);
    const auto bytesOf = [](const std::string& text) { return reinterpret_cast<const uint8_t*>(text.data()); };
    std::array<uint8_t, KeySize> key;
    PKCS5_PBKDF2_HMAC_SHA1(
        password.data(), int(password.size()), bytesOf(salt), int(salt.size()), KeyRounds, KeySize, key.data());

    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    std::vector<uint8_t> output(bytes.size());
    int written = 0;
    const bool isDone = EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, key.data(), bytesOf(vector), isEncrypting)
        && EVP_CIPHER_CTX_set_padding(context.get(), 0)
        && EVP_CipherUpdate(context.get(), output.data(), &written, bytes.data(), int(bytes.size()));
    if (!isDone || size_t(written) != bytes.size())
        throw GameError("The cipher takes whole blocks only");
    return output;
}

std::string EncryptString(std::string_view plainText)
{
    std::vector<uint8_t> bytes(plainText.begin(), plainText.end());
    bytes.resize((bytes.size() + BlockSize - 1) / BlockSize * BlockSize);
    return Base64::Encode(Cipher(std::move(bytes), true));
}

std::string DecryptString(std::string_view encryptedText)
{
    const std::vector<uint8_t> bytes = Cipher(Base64::Decode(encryptedText), false);
    std::string text = Text::Clean({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    text.erase(text.find_last_not_of('\0') + 1);
    return text;
}

}
