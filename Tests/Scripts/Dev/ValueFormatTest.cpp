/*
 * Pins down the bytes that ZNetSerializer writes for many kinds of value, and the texts that show
 * such values and their types to a person. Written() and Read() turn a value into bytes and back,
 * and ExpectBothWays() joins them, so a changed code, byte order or header fails an exact
 * comparison. The later tests cover what surrounds the format: filters, size texts, dumps, member
 * lists, type names and the shrinking of pictures to a byte limit.
 */
#include "Dev/Console.h"
#include "Dev/Link/ZNetDumper.h"
#include "Dev/Link/ZNetHelper.h"
#include "Dev/Link/ZNetSerializer.h"
#include "Dev/Link/ZNetTypeCache.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Render/Png.h"
#include "Save/Records/SavedAbilitySlot.h"
#include "Save/Records/SavedData.h"
#include "Util/int2d.h"

#include <fmt/ranges.h>

using namespace Wire;

// Take() also empties the writer, so one writer can serve several checks in a row, each of which
// sees only its own bytes.
static std::string Taken(BinaryWriter& writer)
{
    const std::vector<uint8_t> bytes = writer.Take();
    return {bytes.begin(), bytes.end()};
}

template <class T> static std::string Written(T value, std::string_view grep = {})
{
    BinaryWriter writer;
    ZNetSerializer().Serialize(writer, &TypeOf<T>(), AnyValue::Of(std::move(value)), grep);
    return Taken(writer);
}

// The check of Left() matters as much as the value: a reader that stops too early would leave the
// next value in a stream to start at the wrong byte.
static AnyValue Read(const std::string& bytes)
{
    BinaryReader reader(Span(bytes));
    AnyValue value;
    EXPECT_TRUE(ZNetSerializer().Deserialize(reader, value) && reader.Left() == 0);
    return value;
}

// Read() is not told which type to expect, so the code at the front of the bytes has to bring the
// type back as well.
template <class T> static void ExpectBothWays(T value, const std::string& bytes)
{
    EXPECT_EQ(Written(value), bytes) << TypeOf<T>().Name;
    EXPECT_TRUE(Read(bytes) == AnyValue::Of(value)) << TypeOf<T>().Name;
}

TEST(ValueFormatTest, PlainValuesHaveTheirCodes)
{
    ExpectBothWays(uint8_t(200), "\x01\xc8");
    ExpectBothWays(int16_t(-2), "\x02\xfe\xff");
    // Literals that contain a zero byte need the s suffix, as a plain char pointer would end at
    // the first zero. Numbers go out lowest byte first: 258 is 0x0102 and becomes 02 01.
    ExpectBothWays(5, "\x03\x05\0\0\0"s);
    ExpectBothWays(int64_t(-1), "\x04" + std::string(8, '\xff'));
    ExpectBothWays(uint16_t(258), "\x05\x02\x01");
    ExpectBothWays(7u, "\x06\x07\0\0\0"s);
    ExpectBothWays(uint64_t(1) << 56, "\x07\0\0\0\0\0\0\0\x01"s);
    ExpectBothWays(1.f, "\x08\0\0\x80\x3f"s);
    ExpectBothWays(2.0, "\x09\0\0\0\0\0\0\0\x40"s);
    ExpectBothWays(true, "\x0a\x01");
    // The stored length is the number of bytes plus one, which leaves 0 free for a missing text.
    // The letter takes two bytes in UTF-8, so the length says 3.
    ExpectBothWays("\u00e9"s, "\x0b\x03\0\xc3\xa9"s);
    ExpectBothWays(DateTime::From(2026, 12, 26, 7, 58, 29), "\x0c" + String16("12/26/2026 07:58:29"));
    ExpectBothWays(Vec2{1, 2}, "\x10" + Floats({1, 2}));
    ExpectBothWays(Vec3{1, 2, 3}, "\x11" + Floats({1, 2, 3}));
    ExpectBothWays(Vector4{1, 2, 3, 4}, "\x12" + Floats({1, 2, 3, 4}));
    ExpectBothWays(Color{1, 2, 3, 4}, "\x13" + Floats({1, 2, 3, 4}));
    ExpectBothWays(Matrix4x4{{Vector4{1, 2}, {3}}}, "\x14" + Floats({1, 2, 0, 0, 3, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}));
    ExpectBothWays(Quaternion{1, 2, 3, 4}, "\x15" + Floats({1, 2, 3, 4}));
    ExpectBothWays(IntPtr{-1}, "\x17" + std::string(8, '\xff'));
    ExpectBothWays(UIntPtr{1}, "\x18" + Number(uint64_t(1)));
    // Boxes travel as two corners: the extents 1, 2, 3 around the origin give -1, -2, -3 and 1, 2,
    // 3. The Rect at 1, 2 with size 3, 4 ends at 4, 6, and both its corners get a depth of 0.
    ExpectBothWays(Bounds{{}, {1, 2, 3}}, "\x19" + Floats({-1, -2, -3, 1, 2, 3}));
    ExpectBothWays(Rect{1, 2, 3, 4}, "\x1a" + Floats({1, 2, 0, 4, 6, 0}));
    ExpectBothWays(Ref<SavedTimer>(), "\x0f\0\0"s);
    // These go one way only, because the bytes no longer tell the original type: an enum and an
    // optional both look like a plain int. A 16-bit character keeps just its low byte, so 0x0141
    // becomes 0x41.
    EXPECT_EQ(Written(u'\u0141'), "\x01\x41");
    EXPECT_EQ(Written(eLanguage(7)), Int(7));
    EXPECT_EQ(Written(std::optional<int>(4)), Int(4));
    // A date that does not exist or cannot be parsed reads as zero ticks instead of raising an
    // error.
    for (const char* bad : {"soon", "02/30/2027 00:00:00", "13/01/2027"})
        EXPECT_EQ(Read("\x0c" + String16(bad)).As<DateTime>()->Ticks, 0) << bad;
}

TEST(ValueFormatTest, ObjectsAndListsAreNumberedAndSentOnce)
{
    const Ref<SavedAbilitySlot> slot = New<SavedAbilitySlot>();
    slot->Id = 5;
    // After the code 0x0f come the object's number, its field count, the type and its names, then
    // each field as name and value. The grep "int32" lets only Id through, hence a count of 1.
    const std::string object = "\x0f" + U16(3) + U16(1) + TypeId("SavedAbilitySlot, Game") + String16("SavedAbilitySlot")
        + String16("SavedAbilitySlot") + String16("Id") + Int(5);
    // The list has number 2 and three entries. The slot is spelled out once under number 3, the
    // second entry repeats only that number, and number 0 means null.
    const std::string bytes = "\x0e" + U16(2) + U16(3) + TypeId("List<Ref<SavedAbilitySlot>>, Engine")
        + String16("List<SavedAbilitySlot>") + object + "\x0f" + U16(3) + "\x0f" + U16(0);
    EXPECT_EQ(Written(List<Ref<SavedAbilitySlot>>{slot, slot, nullptr}, "int32"), bytes);

    const AnyValue read = Read(bytes);
    const auto& slots = *read.As<List<Ref<SavedAbilitySlot>>>();
    // Reading makes a new object, but both entries must share it, or a change through one would
    // not show in the other.
    EXPECT_TRUE(slots[0] != slot && slots[0] == slots[1] && !slots[2] && slots[0]->Id == 5);
    EXPECT_FALSE(slots[0]->Timer); // a field that was not sent is empty, as if no constructor had run

    // A byte array is sent raw after its header, while a List of bytes puts the code 0x01 before
    // each element.
    EXPECT_TRUE(Written(std::array<uint8_t, 3>{1, 2, 3}).ends_with(String16("byte[]") + "\x01\x02\x03"));
    EXPECT_TRUE(Written(List<uint8_t>{1, 2, 3}).ends_with(String16("List<byte>") + "\x01\x01\x01\x02\x01\x03"));
    EXPECT_TRUE(Written(int2d{}).starts_with("\x0f" + U16(0) + U16(2) + TypeId("int2d, Game") + String16("int2d") + U16(0)));
    // A field that the type does not have is read past, so the Id behind it still arrives.
    EXPECT_EQ(
        Cast<SavedAbilitySlot>(
            Read(NewObject("SavedAbilitySlot, Game", 2) + String16("Unknown") + Int(1) + String16("Id") + Int(9)).AsObject())
            ->Id,
        9);

    // Wraps a number in 100 objects from the inside out. Such depth must end in a GameError, since
    // a reader that descends level by level would otherwise use more and more stack.
    std::string nested = Int(0);
    for (int depth = 0; depth < 100; ++depth)
        nested = NewObject("SavedTimer, Game", 1) + String16("x") + nested;
    EXPECT_THROW(Read(nested), GameError);
}

TEST(ValueFormatTest, TextsAreCutBetweenCharacters)
{
    BinaryWriter writer;
    ZNetHelper::WriteString16(writer, std::nullopt);
    ZNetHelper::WriteString32(writer, "");
    EXPECT_EQ(Taken(writer), "\0\0\x01\0\0\0"s);
    // A 16-bit length ends at 65,535, and as it counts one extra, 65,534 bytes of text are the
    // most that fit.
    ZNetHelper::WriteString16(writer, std::string(70'000, 'a'));
    EXPECT_TRUE(Taken(writer) == "\xff\xff" + std::string(65'534, 'a'));
    // Here the text has 65,535 bytes, one too many. A cut at 65,534 would split the last letter,
    // so both its bytes go and the stored length is 65,534, or fe ff.
    ZNetHelper::WriteString16(writer, std::string(65'533, 'a') + "\u00e9");
    EXPECT_TRUE(Taken(writer) == "\xfe\xff" + std::string(65'533, 'a'));

    // Each unit is 1024 of the one before, and trailing zeros are dropped: 1100 / 1024 is 1.074
    // and gives 1.07kb, 1536 gives 1.5kb.
    for (const auto& [size, text] : {std::pair<int64_t, const char*>(0, "0b"), {1023, "1023b"}, {1024, "1kb"}, {1536, "1.5kb"},
             {1100, "1.07kb"}, {1 << 20, "1mb"}, {3LL << 30, "3gb"}})
        EXPECT_EQ(ZNetHelper::GetSizeText(size), text);
}

TEST(ValueFormatTest, GrepKnowsAndAndOr)
{
    // Case and outer spaces do not count, and an empty grep matches. "x&y|one" is read as
    // (x&y)|one; as x&(y|one) it would fail, because the text has no x.
    for (const char* grep : {"", "ONE&two", "x| two ", "(one)", "x|()", "x&y|one"})
        EXPECT_TRUE(ZNetHelper::GrepMatch("One and Two", grep)) << grep;
    // A blank part beside a separator matches nothing, unlike a grep that is empty as a whole.
    for (const char* grep : {"|", "one&x", "one& &two", "three"})
        EXPECT_FALSE(ZNetHelper::GrepMatch("One and Two", grep)) << grep;
}

TEST(ValueFormatTest, ADumpShowsSeventeenItemsAndEachObjectOnce)
{
    // The "..." follows the seventeenth item even when there are exactly 17, so it does not prove
    // that something was left out.
    for (const size_t count : {17, 20})
        EXPECT_TRUE(ZNetDumper::Dump(AnyValue::Of(List<int>(count)), {}).ends_with("\n  <#5>Item[16]: <#>0\n  ...\n]\n"));
    EXPECT_EQ(ZNetDumper::Dump({}, {}), "[Dump] <#6>null<#>\n");
    const Ref<SavedAbilitySlot> slot = New<SavedAbilitySlot>();
    slot->Timer = nullptr;
    EXPECT_EQ(ZNetDumper::Dump(AnyValue::Of(List<Ref<SavedAbilitySlot>>{slot, slot}), {}),
        "[Dump] List<SavedAbilitySlot> (2) [\n"
        "  <#5>Item[0]: <#>SavedAbilitySlot {\n"
        "      <#5>Id<#>: 0\n"
        "      <#5>Timer<#>: <#6>null<#>\n"
        "  }\n"
        "  <#5>Item[1]: <#>SavedAbilitySlot {\n"
        "    <#0>(Object already dumped at line 2)<#>\n"
        "  }\n"
        "]\n");
}

template <class T> static std::string Shown()
{
    List<std::string_view> names;
    for (const ZNetVarInfo& member : ZNetVarInfo::GetVarsInfo(TypeOf<T>()))
        names.push_back(member.Name);
    return fmt::format("{}", fmt::join(names, " "));
}

TEST(ValueFormatTest, TypesShowWhatAConsoleMayTouch)
{
    EXPECT_EQ(Shown<Transform>(), "LocalPosition LocalEulerZ LocalScale Disable Enabled");
    EXPECT_EQ(Shown<SceneObject>(), "Name Tag Layer Show Hide");
    EXPECT_EQ(Shown<Texture>(), "Name Width Height Filter");
    EXPECT_EQ(Shown<SavedAbilitySlot>(), "Id Timer");
    EXPECT_EQ(Shown<UIZintImage>().find("isLive"), std::string::npos);
    // A container depends on what it holds: a List of int is valid, a List of int2d is not.
    EXPECT_TRUE(ZNetVarInfo::IsValidType(TypeOf<List<int>>()) && ZNetVarInfo::IsValidType(TypeOf<std::optional<Vec2>>()));
    for (const TypeDesc* hidden :
        {&TypeOf<List<int2d>>(), &TypeOf<std::map<int, int>>(), &TypeOf<ZNetGraph>(), &TypeOf<int8_t>()})
        EXPECT_FALSE(ZNetVarInfo::IsValidType(*hidden)) << hidden->Name;
}

TEST(ValueFormatTest, TypesHaveNumbersAndShortNames)
{
    using namespace ZNetTypeCache;
    EXPECT_EQ((std::array{GetTypeId(""), GetTypeId("a"), GetTypeId("abc")}), (std::array{371857150, 372029373, 1099313834}));
    // The lookup needs the full name, with the part after the comma.
    EXPECT_EQ(GetByName("SavedData, Game"), &TypeOf<SavedData>());
    EXPECT_EQ(GetByName("SavedData"), nullptr);
    EXPECT_EQ(GetNiceName(TypeOf<int[3]>()), "int32[]");
    EXPECT_EQ(GetNiceName(TypeOf<std::optional<int>>()), "int32?");
    EXPECT_EQ(GetNiceName(TypeOf<List<std::string>>()), "List<string>");
    EXPECT_EQ(GetNiceName(TypeOf<std::map<std::string, int>>()), "Dictionary<string, int32>");
    EXPECT_EQ(GetNiceName(TypeOf<ZNetSerializer::eNetType>()), "ZNetSerializer.eNetType");
}

TEST(ValueFormatTest, ABusyPictureLosesColoursUntilItFits)
{
    const Ref<Texture> picture = New<Texture>(160, 120);
    RandomSource noise{1};
    // Two random channels make 160 * 120 * 2 = 38,400 bytes of noise, which no lossless packing
    // brings below 16,000. The fixed seed keeps the picture the same in each run.
    for (Color32& pixel : picture->AllPixels())
        pixel = {uint8_t(noise.Range(0, 256)), uint8_t(noise.Range(0, 256)), 255, 255};
    // With a limit of 1 MB even the raw 76,800 bytes would fit, so the colours must stay exact.
    EXPECT_EQ(Texture::FromPng(Png::Squeeze(*picture, 1 << 20))->Pixel(5, 7), picture->Pixel(5, 7));
    const std::string small = Png::Squeeze(*picture, 16'000);
    EXPECT_LE(small.size(), 16'000u);
    EXPECT_NEAR(Texture::FromPng(small)->Pixel(5, 7).r, picture->Pixel(5, 7).r, 20);
}
