/*
 * Checks Base64 in both directions with fixed pairs, which cover every length of padding and the
 * characters + and /.
 */
#include "Core/Base64.h"

TEST(Base64Test, ReadsWhatItWrites)
{
    const std::pair<std::string_view, std::string_view> cases[]
        = {{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xFB\xFF\xFE", "+//+"}, {"foobar", "Zm9vYmFy"}};
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(Base64::Encode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}), text);
        const std::vector<uint8_t> decoded = Base64::Decode(text);
        EXPECT_EQ(std::string(decoded.begin(), decoded.end()), bytes);
    }
}

TEST(Base64Test, RefusesEverythingElse)
{
    // Wrong padding, text after padding, white space and bytes beyond ASCII must all throw.
    for (const char* text : {"Zg", "Zg=", "Z===", "Zg==Zg==", "=Zg=", "Zm9v\n", "Zm 9", "Zm9\xC3"})
        EXPECT_THROW(Base64::Decode(text), GameError) << text;
}
