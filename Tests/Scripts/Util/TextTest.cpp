#include "Data/Enums.h"
#include "Util/ZintNumberExtensions.h"
#include "Util/ZintStringExtensions.h"
#include "Util/ZintUtils.Text.h"

#include <set>

TEST(TextTest, FillsPlacesOneAfterTheOther)
{
    EXPECT_EQ(CFormat("{0} of {1}", 3, nullptr), "3 of {1}");
    EXPECT_EQ(CFormat("{0}", "{1}", "x"), "x");
    EXPECT_EQ(CFormat("{0} {3} {0:N} {0}", 0.5f), "0.5 {3} {0:N} 0.5");
    EXPECT_EQ(Formatted("{0}", {}), "{0}");
    EXPECT_EQ(Formatted("{{{1:D2}}} {0:n0} {0:0.##} {2}", {1234567, 5, true}), "{05} 1,234,567 1234567 True");
    EXPECT_EQ(Formatted("{0:D3} {1:D}", {-5, std::numeric_limits<int64_t>::min()}), "-005 -9223372036854775808");
    EXPECT_EQ(Formatted("{0:0.##} {1:0.00} {2:###,0}", {0.5, 2, -1000}), "0.5 2.00 -1,000");
    EXPECT_THROW(Formatted("{1}", {1}), GameError);
    EXPECT_THROW(Formatted("{", {1}), GameError);
}

TEST(TextTest, PartsOfNames)
{
    EXPECT_EQ(GetPrefix("a_b_c") + GetPostfix("a_b_c") + RemoveUnderscorePostfix("a_b_c"), "aca_b");
    EXPECT_EQ(GetPostfixValue("Node_12"), 12);
    EXPECT_EQ(GetPostfixValue("Node_x"), 0);
    EXPECT_EQ(GetPostfixValue("12"), 12);
    EXPECT_EQ(ReplaceLastOccurrence("a.b.c", ".", "/"), "a.b/c");
    EXPECT_EQ(ReplaceLastOccurrence("a.b.c", "x", "/"), "a.b.c");
    EXPECT_EQ(RemoveLastOccurance("a.b.c", "."), "a.b");
    EXPECT_EQ(ReplaceExtension("a.b", ".png"), "a.png");
    EXPECT_EQ(IndexOfNth("a,b,c", ',', 2), 3);
    EXPECT_EQ(IndexOfNth("a,b,c", ',', 3), -1);
    EXPECT_EQ(IndicesOf("aaa", "aa"), (List<int>{0, 1}));
    EXPECT_EQ(GetPortion("\xC3\xA4"
                         "bc",
                  2),
        "\xC3\xA4"
        "b");
    EXPECT_THROW(ReplaceAt("ab", 2, 'x'), GameError);
    EXPECT_EQ(Last("café"), u'é');
    EXPECT_THROW(Last(""), GameError);
}

TEST(TextTest, WordsOfIdentifiers)
{
    const std::tuple<std::string, std::string, std::string> cases[] = {{"maxHealth", "max Health", "Max Health"},
        {"UIButtonText", "UI Button Text", "UI Button Text"}, {"aBC", "a BC", "A BC"}, {"", "", ""}};
    for (const auto& [identifier, camel, pascal] : cases) {
        EXPECT_EQ(SplitCamelCase(identifier), camel);
        EXPECT_EQ(SplitPascalCase(identifier), pascal);
    }
    EXPECT_EQ(ToTitleCase("max_hp_bonus") + ToTitleCase("a__b") + ToTitleCase("name_") + ToTitleCase("Max_hp"),
        "maxHpBonusa_bname_MaxHp");
    EXPECT_EQ(ToProperCase("the NYC blue mc'DUCK"), "The NYC Blue Mc'duck");
    EXPECT_EQ(RemoveMultiWhitespaces("a \t\n b\xC2\xA0"
                                     "c"),
        "a b c");
    EXPECT_EQ(UnlockStringBasedOnProgress("abcdefghij", 0.05f), "a---e---i-");
    EXPECT_EQ(UnlockStringBasedOnProgress("abcdefghij", 0.15f), "a---e--hi-");
    EXPECT_EQ(UnlockStringBasedOnProgress("ab cd", 0), "-- --");
    EXPECT_EQ(UnlockStringBasedOnProgress("abcd", 0.8f), "abcd");
    EXPECT_EQ(GetLineCount("a\nb") * 100 + GetLineCount("a\nb\n") * 10 + GetLineCount("\na\nb"), 120);
    EXPECT_EQ(GetLines("a\r\n\nb"), (List<std::string>{"a\r", "b"}));
}

TEST(TextTest, ParsesWhatItSaysAndNothingElse)
{
    EXPECT_EQ(SafeParseInt(" +12 "), 12);
    EXPECT_EQ(SafeParseInt("12x"), 0);
    EXPECT_EQ(SafeParseInt("99999999999"), 0);
    EXPECT_EQ(SafeParseFloat("-0.5"), -0.5f);
    EXPECT_EQ(HexToRGB("FF8000"), (Color{1, 128 / 255.f, 0, 1}));
    EXPECT_THROW(HexToRGB("#FF8000"), GameError);
    EXPECT_THROW(HexToRGBA("FF8000"), GameError);
    EXPECT_EQ(UnixTimeMilliSecondsToDateTime("1500").Ticks - EpochTime.Ticks, 15'000'000);

    EXPECT_TRUE(VersionGreater("1.10", "1.9"));
    EXPECT_FALSE(VersionGreaterEqual("1.2", "1.2.0"));
    for (const char* bad : {"", "abc", "1", "1.-2", "1.2.3.4.5", "1..2"})
        EXPECT_FALSE(VersionGreaterEqual(bad, bad)) << bad;
}

TEST(TextTest, EnumerationsByNameNumberOrList)
{
    TypeDesc type{.Name = "eSample"};
    const EnumValue values[] = {{"None", 0}, {"Small", 1}, {"Red", 2}};
    type.Values = values;
    EXPECT_EQ(ParseEnumValue(" Small , Red ", type), 3);
    EXPECT_EQ(ParseEnumValue("2", type), 2);
    EXPECT_THROW(ParseEnumValue("red", type), GameError);
    EXPECT_THROW(ParseEnumValue("", type), GameError);
    EXPECT_THROW(ParseEnumValue("Small,", type), GameError);
    EXPECT_EQ(ToStringNice(eEnemyFlags::Boss | eEnemyFlags::CanGetKnocked), "Boss, CanGetKnocked");
    EXPECT_EQ(NamesOfFlags(0, type), "0");
}

TEST(TextTest, CountDowns)
{
    using namespace ZintUtils;
    EXPECT_EQ(GetHMSTimeString(0, 0, 7) + "|" + GetHMSTimeString(0, 5, 7) + "|" + GetHMSTimeString(1, 0, 0), "7S|5M 7S|1H 0M 0S");
    EXPECT_EQ(GetHMSTimeString(90000.0), "25H 0M 0S");
    EXPECT_EQ(GetHMSTimeString(-5.0), "0S");
    EXPECT_EQ(GetHMTimeString(2, 5), "2H 5M ");

    const std::tuple<double, std::string, std::string, std::string> cases[] = {
        {59, "00:00:59", "0m 59s", " 0m 59s"},
        {125, "00:02:05", "2m 5s", " 2m 5s"},
        {3600, "01:00:00", "60m 0s", " 60m 0s"},
        {7200.5, "02:00:00", "2h 0m 0s", "2h 0m"},
        {86400, "24:00:00", "24h 0m 0s", "24h 0m"},
        {90061, "25:01:01", "1d 1h 1m 1s", "1d 1h"},
        {360000, "100:00:00", "4d 4h 0m 0s", "4d 4h"},
    };
    for (const auto& [seconds, remaining, longForm, shortForm] : cases) {
        EXPECT_EQ(GetTimeRemainingString(seconds), remaining);
        EXPECT_EQ(GetDHMSTimeString_Long(seconds), longForm);
        EXPECT_EQ(GetDHMSTimeString_Short(seconds), shortForm);
    }
    EXPECT_EQ(GetTimeRemainingString(-3), "00:00:00");
    EXPECT_EQ(ConvertSecondsToTimeString(3725) + " " + ConvertSecondsToTimeString(59), "1:02:5 0:00:59");

    const std::pair<double, std::string> left[]
        = {{3725, "1:02:05"}, {65, "1:05"}, {9, "0:09"}, {0, "0:00"}, {-0.5, "00"}, {93600, "26:00:00"}};
    for (const auto& [seconds, text] : left)
        EXPECT_EQ(ToHMSTimeLeftString(TimeSpan::FromSeconds(seconds)), text);
}

TEST(TextTest, Midnight)
{
    const DateTime afternoon = DateTime::From(2024, 2, 28, 13, 45, 30).AddSeconds(0.25);
    EXPECT_EQ(ZintUtils::GetNext12AMTime(afternoon, 0), DateTime::From(2024, 2, 29).AddSeconds(0.25));
    EXPECT_EQ(ZintUtils::GetNext12AMTime(DateTime::From(2024, 1, 1, 23, 59, 59), 4), DateTime::From(2024, 1, 2, 4));
    EXPECT_EQ(ZintUtils::GetNext12AMTime(DateTime::From(2024, 1, 1), 0), DateTime::From(2024, 1, 2));
    EXPECT_EQ(SetHMS(afternoon, 0, 0, 0), DateTime::From(2024, 2, 28).AddSeconds(0.25));
}

TEST(TextTest, NumbersInWords)
{
    using namespace ZintUtils;
    EXPECT_EQ(GetRomanNumber(9), "IX");
    EXPECT_EQ(GetRomanNumber(11), "");
    EXPECT_EQ(GetRomanNumber(0), "");
    EXPECT_EQ(ConvertIntToRomanNumeral(25), "X+");
    for (const auto& [number, text] :
        {std::pair(0, "0"), {1, "1st"}, {11, "11th"}, {22, "22nd"}, {103, "103rd"}, {113, "113th"}, {101, "101st"}})
        EXPECT_EQ(GetNumberString(number), text);
    for (const auto& [bytes, text] : {std::pair(1023, "1023B"), {1024, "1.00KB"}, {3 << 19, "1.50MB"}, {1 << 30, "1.00GB"}})
        EXPECT_EQ(GetSizeText(bytes), text);
    EXPECT_EQ(GetTwoDigits(123456, 1) * 100 + GetTwoDigits(123456, 9), 3400);
    EXPECT_EQ(ToCommaString(-1234567), "-1,234,567");

    int value = 0;
    EXPECT_TRUE(TryPraseIntCS("1,234", value));
    EXPECT_EQ(value, 1234);
    for (const char* bad : {"", "-1", " 1", "1.5"})
        EXPECT_FALSE(TryPraseIntCS(bad, value)) << bad;
}

TEST(TextTest, VersionsHaveThreeNumbers)
{
    std::optional<ZintUtils::Version> version;
    for (const char* bad : {"", "1.2", "1.2.3.4", "1.2.x", "1.-2.3"})
        EXPECT_FALSE(ZintUtils::TryParseVersion(bad, version)) << bad;
    EXPECT_TRUE(ZintUtils::TryParseVersion("1..2.3", version));
    EXPECT_TRUE(ZintUtils::TryParseVersion("10.0.7", version));
    EXPECT_EQ(version, (ZintUtils::Version{10, 0, 7}));
    EXPECT_GT(*version, (ZintUtils::Version{9, 9, 9}));
}

TEST(TextTest, ScrambledTwiceIsTheTextAgain)
{
    const std::u16string text = u"a\0Zoë 😀";
    EXPECT_EQ(ZintUtils::XORString(text, 0), text);
    EXPECT_EQ(ZintUtils::XORString(u"abc", 0x10001), u"`cb"); // only the low 16 bits of the key count
    for (const int key : {1, ZintUtils::SharedXORKey, 0xD800})
        EXPECT_EQ(ZintUtils::XORString(ZintUtils::XORString(text, key), key), text);
    EXPECT_EQ(ZintUtils::XORString(ZintUtils::XORString("Zoë 😀", 0x17), 0x17), "Zoë 😀");
}

TEST(TextTest, TheNameFilterIsWellFormed)
{
    const auto words = ZintUtils::BadWords();
    EXPECT_EQ(words.size(), 375u);
    EXPECT_EQ(std::set(words.begin(), words.end()).size(), words.size());
    for (const char* name : {"saturday", "basement", "jessica", "georgy", "harshita", "fukuda", "nazir", "joaquim", "atwater",
             "slutskaya", "pissarro", "carbonero", "salopek", "jasperm", "maria55"})
        EXPECT_FALSE(ZintUtils::HasBadWord(name)) << name;
    for (const char* name : {"scunthorpegang", "nazi", "slut"})
        EXPECT_TRUE(ZintUtils::HasBadWord(name)) << name;
}

TEST(TextTest, WidthsZerosAndLongNumbers)
{
    EXPECT_EQ(Formatted("{0,-4}|{1,5:0.0}|{0,1}", {"äb", 2}), "äb  |  2.0|äb");
    EXPECT_EQ(Formatted("{0:00} {1:000.0} {2:#,0} {3:00}", {5, -1.5f, 1234, 123}), "05 -001.5 1,234 123");
    EXPECT_THROW(Formatted("{0,x}", {1}), GameError);
    EXPECT_EQ(ToCommaString(-9007199254740993), "-9,007,199,254,740,993");
}
