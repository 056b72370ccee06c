/*
 * Pins the binary form of the stored values, byte by byte: a code for the kind, then the content,
 * with numbers starting at their lowest byte. Hex writes a value and shows its bytes, and the two
 * Read helpers go the other way. Unknown kinds come back as a failed result with a message, while
 * input that ends too early or claims absurd sizes throws. The last tests cover the value type
 * itself: what its getters return for another kind, how copies share containers, and how objects
 * look up keys.
 */
#include "Save/Stream/ZS_Base.h"

namespace {

std::string Hex(const ZS_SerializedValue& value)
{
    BinaryWriter writer;
    ZS_Base::SerializeData(writer, value);
    return fmt::format("{:02X}", fmt::join(writer.Take(), " "));
}

std::vector<uint8_t> FromHex(std::string_view hex)
{
    std::vector<uint8_t> bytes;
    // Steps over two digits and a blank, so the text must have exactly one blank between bytes, as
    // Hex writes it.
    for (size_t i = 0; i < hex.size(); i += 3)
        bytes.push_back(uint8_t(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16)));
    return bytes;
}

ZS_Result Read(const std::vector<uint8_t>& bytes, ZS_SerializedValue& value)
{
    BinaryReader reader(bytes);
    return ZS_Base::DeserializeData(reader, value);
}

// A failed read is reported together with its bytes, but the value is still returned and the test
// goes on.
ZS_SerializedValue Read(std::string_view hex)
{
    ZS_SerializedValue value;
    EXPECT_TRUE(Read(FromHex(hex), value).IsSuccessful) << hex;
    return value;
}

}

TEST(ZS_BaseTest, EveryKindHasItsBytesAndReadsBack)
{
    // EE 01 00 00 00 05 53 74 61 74 65 11 01 00 00 00 is an object with one member, a name of 5
    // bytes, "State", and the int 1. A count of -1, FF FF FF FF, stands for an absent container
    // and must stay distinct from 0, an empty one. A key given twice keeps its first place and
    // takes the last value, so B, A, B is stored as two members. A default Long is written with
    // the code of an int.
    const std::pair<ZS_SerializedValue, const char*> cases[] = {
        {1, "11 01 00 00 00"},
        {int64_t(-2), "44 FE FF FF FF FF FF FF FF"},
        {~uint64_t(0), "C7 FF FF FF FF FF FF FF FF"},
        {true, "BB 01"},
        {1.5f, "FF 00 00 C0 3F"},
        {1.5, "DD 00 00 00 00 00 00 F8 3F"},
        {"abc", "CC 03 61 62 63"},
        {"", "CC 00"},
        {ZS_List{3, 4}, "77 02 00 00 00 11 03 00 00 00 11 04 00 00 00"},
        {ZS_List{}, "77 00 00 00 00"},
        {ZS_Array{true}, "AA 01 00 00 00 BB 01"},
        {ZS_SerializedObject{{"State", 1}}, "EE 01 00 00 00 05 53 74 61 74 65 11 01 00 00 00"},
        {ZS_SerializedObject{{"B", true}, {"A", true}, {"B", false}}, "EE 02 00 00 00 01 42 BB 00 01 41 BB 01"},
        {ZS_SerializedValue::Default(ZS_SerializedType::List), "77 FF FF FF FF"},
        {ZS_SerializedValue::Default(ZS_SerializedType::Array), "AA FF FF FF FF"},
        {ZS_SerializedValue::Default(ZS_SerializedType::Object), "EE FF FF FF FF"},
        {ZS_SerializedValue::Default(ZS_SerializedType::Long), "11 00 00 00 00"},
    };
    for (const auto& [value, bytes] : cases) {
        EXPECT_EQ(Hex(value), bytes);
        // Compares bytes and not values, so a change of kind that writes the same bytes would pass
        // here.
        EXPECT_EQ(Hex(Read(bytes)), bytes);
    }

    // These values change when they are written and read again.
    EXPECT_EQ(Hex(DateTime{5}), "D7 05 00 00 00 00 00 00 00");
    const ZS_SerializedValue time = Read("D7 05 00 00 00 00 00 00 00");
    // The kind of a time is not kept: it comes back as a Long with the same ticks, which
    // AsDateTime still accepts.
    EXPECT_EQ(time.Type, ZS_SerializedType::Long);
    EXPECT_EQ(time.AsDateTime().Ticks, 5);
    // An absent text is written like an empty one, so after reading it is no longer null.
    EXPECT_EQ(Hex(ZS_SerializedValue::Default(ZS_SerializedType::String)), "CC 00");
    EXPECT_NE(Read("CC 00").AsString(), nullptr);
    EXPECT_TRUE(Read("BB 02").AsBool());
    // The entry is not stored: a dictionary is written as an absent object.
    EXPECT_EQ(Hex(ZS_Dictionary{{"A", 1}}), "EE FF FF FF FF");
}

TEST(ZS_BaseTest, TextsStandBehindTheirLengthInGroupsOfSevenBits)
{
    // The lowest seven bits come first, and the high bit says that more follow. 300 is 2 * 128 +
    // 44, so the first byte is 44 + 128 = AC and the second 02.
    const std::pair<size_t, const char*> cases[] = {{127, "7F"}, {200, "C8 01"}, {300, "AC 02"}, {16384, "80 80 01"}};
    for (const auto& [length, bytes] : cases) {
        const std::string text(length, 'x'), hex = Hex(text);
        EXPECT_EQ(hex.substr(0, 3 + std::strlen(bytes)), std::string("CC ") + bytes);
        EXPECT_EQ(*Read(hex).AsString(), text);
    }
    // Reading replaces a byte that is no UTF-8 with U+FFFD, but writing a text that ends within a
    // character throws.
    EXPECT_EQ(*Read("CC 03 61 FF 62").AsString(), "a\uFFFDb");
    EXPECT_THROW(Hex("a\xC3"), GameError);
}

TEST(ZS_BaseTest, AnUnknownKindAtAnyDepthFailsTheWholeRead)
{
    // The position is the one after the unknown code. In the first case the list takes bytes 0 to
    // 4, the int 5 to 9, and the code 05 is at 10, so the message says 11.
    const std::pair<const char*, const char*> cases[] = {
        {"77 02 00 00 00 11 05 00 00 00 05", "Unknown type code `5` at position `11`"},
        {"77 01 00 00 00 AA 01 00 00 00 EE 01 00 00 00 01 41 00", "Unknown type code `0` at position `18`"},
    };
    for (const auto& [bytes, message] : cases) {
        ZS_SerializedValue value;
        const ZS_Result result = Read(FromHex(bytes), value);
        EXPECT_FALSE(result.IsSuccessful);
        EXPECT_EQ(result.Message, message);
    }
}

TEST(ZS_BaseTest, BytesThatPromiseMoreThanTheyHoldRaiseAnError)
{
    std::vector<uint8_t> nested; // lists in lists, each promising a value for every byte that is left
    for (int i = 0; i < 100'000; ++i) {
        // Each list takes 5 bytes, so this is exactly what follows it: 499,995 for the first, 0
        // for the last. A check of the count against the remaining bytes therefore passes at each
        // level, and only a limit on the depth stops the reader from going 100,000 calls deep.
        const int count = (100'000 - i) * 5 - 5;
        nested.insert(nested.end(), {0x77, uint8_t(count), uint8_t(count >> 8), uint8_t(count >> 16), 0});
    }
    // No bytes at all, an int cut short, counts of -2 and of the largest int, an object without
    // its second member, a text of 2147483647 bytes, and a length that runs on past five groups.
    const std::vector<uint8_t> cases[]
        = {{}, FromHex("11 01 00"), FromHex("77 FE FF FF FF"), FromHex("77 FF FF FF 7F 11"), FromHex("AA FF FF FF 7F 11"),
            FromHex("EE 02 00 00 00 01 41 11"), FromHex("CC FF FF FF FF 07 61"), FromHex("CC 80 80 80 80 80 01"), nested};
    for (const std::vector<uint8_t>& bytes : cases) {
        ZS_SerializedValue value;
        EXPECT_THROW(Read(bytes, value), GameError);
    }
}

TEST(ZS_BaseTest, AValueIsReadFromItsOwnSlotOnly)
{
    // The integer kinds do not convert into each other: an int read as a long is 0, not 5. Text
    // read as an int gives -99999, so callers cannot take 0 as the sign of a wrong kind.
    EXPECT_EQ(ZS_SerializedValue(5).AsLong(), 0);
    EXPECT_EQ(ZS_SerializedValue(int64_t(5)).AsInt(), 0);
    EXPECT_EQ(ZS_SerializedValue("5").AsInt(), -99999);
    EXPECT_EQ(ZS_SerializedValue("5").AsULong(), 0u);
    EXPECT_EQ(ZS_SerializedValue(5).AsString(), nullptr);
    EXPECT_EQ(ZS_SerializedValue(2.9f).AsInt(), 2);
    EXPECT_EQ(ZS_SerializedValue(-2.9f).AsInt(), -2);
    EXPECT_TRUE(ZS_SerializedValue(1.5f).AsBool());
    // AsBool converts the number, but the cast to bool does not, so the two disagree on 1.5.
    EXPECT_FALSE(bool(ZS_SerializedValue(1.5f)));
    // In C++ such a cast is undefined, so the result for values outside the range, NAN and
    // infinity is fixed here.
    for (const double outside : {1e10, -1e10, double(NAN), double(INFINITY)})
        EXPECT_EQ(ZS_SerializedValue(outside).AsInt(), std::numeric_limits<int>::min());
    EXPECT_THROW(ZS_SerializedValue(int64_t(-1)).AsDateTime(), GameError);
    EXPECT_THROW(ZS_SerializedValue(DateTime::LastTick + 1).AsDateTime(), GameError);
}

TEST(ZS_BaseTest, CopiesShareTheirContainers)
{
    const ZS_SerializedValue list = ZS_List{1}, copy = list;
    // The const covers the handle and not the list behind it, so a change through one copy appears
    // in the other.
    copy.AsList()->push_back("x");
    EXPECT_EQ(list.ToString(), "1, x");
    EXPECT_EQ(ZS_SerializedValue(ZS_SerializedObject{{"A", list}, {"B", true}}).ToString(), "[A, 1, x], [B, 1]");
    EXPECT_EQ(ZS_SerializedValue::Default(ZS_SerializedType::Object).ToString(), "Null (Object)");
}

TEST(ZS_BaseTest, LargeObjectsKeepOrderAndFindTheirKeys)
{
    ZS_SerializedObject object;
    // Comparing each new key with all earlier ones would take about 1.25 billion steps, so a
    // lookup without an index shows up here as a very slow test.
    for (int i = 0; i < 50'000; ++i)
        object.Set(std::to_string(i), i);
    // Setting a known key replaces its value in place: the count stays and the entry remains at
    // index 777.
    object.Set("777", -1);
    EXPECT_EQ(object.size(), 50'000u);
    EXPECT_EQ(object.Find("777")->AsInt(), -1);
    EXPECT_EQ((object.begin() + 777)->Key, "777");
    EXPECT_EQ(object.Find("x"), nullptr);
    EXPECT_EQ(object.ValueOrDefault("x", 3).AsInt(), 3);
}
