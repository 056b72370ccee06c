/*
 * Checks that encrypting and decrypting undo each other, that broken input raises an error, and
 * that the files made on the way are private to the user.
 */
#include "Save/Scramblers.h"
#include "Phone/System.h"

#include <unistd.h>

TEST(ScramblersTest, TheCipherGivesTheTextBack)
{
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / fmt::format("cipher-test-{}", getpid());
    System::SetFolders(folder, {});
    // Texts are filled up to blocks of 16 bytes, then written as Base64: 16 bytes give 24
    // characters, 17 need two blocks and give 44. A full block gets no extra one.
    const std::pair<std::string, size_t> cases[] = {{"", 0}, {"Zoë", 24}, {std::string(16, 'x'), 24}, {std::string(17, 'x'), 44}};
    for (const auto& [text, length] : cases) {
        const std::string encrypted = EncryptString(text);
        EXPECT_EQ(encrypted.size(), length);
        EXPECT_EQ(DecryptString(encrypted), text);
    }
    EXPECT_EQ(EncryptString("abc"), EncryptString("abc"));
    // The filling is zeros, so zeros at the end of a text are lost with it, while one inside
    // stays.
    EXPECT_EQ(DecryptString(EncryptString(std::string("a\0b\0\0", 5))), std::string("a\0b", 3));
    EXPECT_THROW(DecryptString("no Base64"), GameError);
    // Valid Base64, but its 3 bytes are no whole block.
    EXPECT_THROW(DecryptString("AAAA"), GameError);

    // Only the user may read the files that hold the secrets.
    for (const auto& file : std::filesystem::directory_iterator(folder))
        EXPECT_EQ(file.status().permissions() & std::filesystem::perms(077), std::filesystem::perms::none) << file.path();
    std::filesystem::remove_all(folder);
}
