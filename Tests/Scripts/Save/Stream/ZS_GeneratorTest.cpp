/*
 * Holds the generated serializer against ZintSerializer, which must write the same bytes and react
 * alike to foreign data, and checks the generator that writes such code. The first tests convert
 * records, arrays and readable text. The later ones look at which types are reached from the saved
 * game, how often members are written, and how blocks are indented. The generator's Indent and
 * Options are static, so the fixture resets them around each test.
 */
#include "ZS_Generator.h"
#include "GeneratedSerializer.h"
#include "Save/Stream/ZintSerializer.h"

namespace {

struct ZS_GeneratorTest : testing::Test {
    // Generated text gathers in this static writer, so without a new one the counts would include
    // the text of earlier tests.
    ZS_GeneratorTest() { ZS_Generator::Indent = {}; }
    ~ZS_GeneratorTest() { ZS_Generator::Options = ZS_GeneratorOptions::Default; }

    static int CountOf(const std::string& text, std::string_view part)
    {
        int count = 0;
        // Moves on by one character after each hit, so overlapping hits count as well: "aa" occurs
        // twice in "aaa".
        for (size_t at = text.find(part); at != text.npos; at = text.find(part, at + 1))
            ++count;
        return count;
    }
    template <class T> static std::string Generate() { return ZS_Generator::GenerateTypesCode("Some", {&TypeOf<T>()}, {}); }
};

// The forwarding reference accepts both the named generated serializer and a temporary
// ZintSerializer.
std::vector<uint8_t> Write(auto&& serializer, const Ref<SavedData>& data)
{
    BinaryWriter writer;
    serializer.Serialize(writer, data);
    return writer.Take();
}

}

TEST_F(ZS_GeneratorTest, BothSerializersWriteAndReadTheSame)
{
    // The record mixes the forms that are easy to lose: a name outside ASCII, an absent list, a
    // null object, a null within a list, and objects inside lists.
    const Ref<SavedData> data = New<SavedData>();
    data->PlayerName = "Zoë";
    data->SuspendTime = DateTime::From(2026, 12, 26);
    data->Beastiary.SetAbsent();
    data->Options = nullptr;
    data->Quests[1] = New<SavedQuest>();
    data->Gears = {New<SavedGear>(1), nullptr};
    data->Gears[0]->Perks = {New<SavedPerk>(2, 0.5f)};
    data->SpecialEvent->Rewards = {New<StoreReward>(eReward::Pet, 1, 100)};
    data->GamePromoFollowedURLS = {"https://velvetquarter.example/"};

    GeneratedSerializer generated;
    const std::vector<uint8_t> bytes = Write(ZintSerializer(), data);
    EXPECT_EQ(Write(generated, data), bytes);

    Ref<SavedData> first, second;
    BinaryReader reader(bytes), sameReader(bytes);
    EXPECT_TRUE(generated.Deserialize(reader, first).IsSuccessful);
    ZintSerializer::Deserialize(sameReader, second);
    // Both results are written by the same serializer, so a difference in the bytes can only come
    // from the reading.
    EXPECT_EQ(Write(ZintSerializer(), first), bytes);
    EXPECT_EQ(Write(ZintSerializer(), second), bytes);

    // Each member has a value of the wrong kind or range, such as a number for the Level object
    // and a negative time. Both serializers must arrive at the same record, and a time that cannot
    // be read leaves the old one in place.
    const ZS_SerializedObject foreign{
        {"SuspendTime", int64_t(-1)}, {"Level", 3}, {"Version", "x"}, {"Pets", ZS_List{5}}, {"Stats", 1}};
    generated.ConvertFromData(first, foreign);
    ZintSerializer::ConvertFromData(second, foreign);
    EXPECT_EQ(Write(ZintSerializer(), first), Write(ZintSerializer(), second));
    EXPECT_EQ(first->SuspendTime, data->SuspendTime);
}

TEST_F(ZS_GeneratorTest, GeneratedMembersReadText)
{
    GeneratedSerializer serializer;
    // Has to come before the text is read, so that eTimerState.Ticking can be looked up by its
    // name. WriteReadable later prints its number, 2.
    serializer.AddEnums(std::array{&TypeOf<eTimerState>()});
    List<Ref<SavedTimer>> timers;
    // Each pair of braces adds a timer to the list. Members may be left out, and numbers may be
    // written with or without the f.
    serializer.ReadFromText(timers, "{ State = eTimerState.Ticking; Value = 1.5f; } { Total = 3.0; }");
    ASSERT_EQ(timers.Count(), 2);
    EXPECT_TRUE(timers[0]->IsTicking());
    EXPECT_EQ(timers[0]->Value, 1.5f);
    EXPECT_EQ(timers[1]->Total, 3);
    EXPECT_EQ(serializer.WriteReadable(timers[0]), "{\n\tState = 2,\n\tValue = 1.5,\n\tTotal = 0\n}\n");

    std::array<float, 3> numbers{7, 8, 9};
    // The length of a std::array is fixed, so the two stored values take the first places and the
    // third is set to 0 instead of keeping its 9.
    serializer.ConvertFromData(numbers, ZS_Array{1.f, 2.f});
    EXPECT_EQ(numbers, (std::array<float, 3>{1, 2, 0}));
}

TEST_F(ZS_GeneratorTest, AnArrayTakesTheStoredLengthOrStaysAbsent)
{
    GeneratedSerializer serializer;
    const ZS_SerializedValue absent = ZS_SerializedValue::Default(ZS_SerializedType::Array);
    // Starts longer than the stored data to show that the array shrinks from 5 rows to 2. The
    // absent second row stays absent and is not turned into an empty one.
    SizedArray<SizedArray<float>> rows(5);
    serializer.ConvertFromData(rows, ZS_Array{ZS_Array{1.f, 2.f}, absent});
    ASSERT_EQ(rows.Count(), 2);
    EXPECT_EQ(rows[0], (SizedArray<float>{1, 2}));
    EXPECT_EQ(serializer.ConvertToData(rows).ToString(), "1, 2, Null (Array)");
}

TEST_F(ZS_GeneratorTest, OnlyAMarkedRecordHearsOfItsParse)
{
    // Three records show the choice: without the mark nothing is called and Heard stays -1, with
    // it the plain callback sets 0, and a callback that takes an index is preferred and gets the
    // 7. Counting inherits the mark from Plain.
    struct Unmarked {
        int Heard = -1;
        void OnAfterParse() { Heard = 0; }
    };
    struct Plain : Unmarked {
        ZS_ParseCallbackAttribute;
    };
    struct Counting : Plain {
        void OnAfterParse(int index) { Heard = index; }
    };
    // The using declaration makes AfterParse callable from the test.
    struct Serializer : ZS_Base {
        using ZS_Base::AfterParse;
    };
    const auto heard = [](auto record) {
        Serializer::AfterParse(record, 7);
        return record.Heard;
    };
    EXPECT_EQ((std::array{heard(Unmarked()), heard(Plain()), heard(Counting())}), (std::array{-1, 0, 7}));
}

TEST_F(ZS_GeneratorTest, CoversWhatTheSavedGameReaches)
{
    const auto types = ZS_Generator::ResolveTypeDependencies({&TypeOf<Ref<SavedData>>()});
    std::map<TypeKind, int> kinds;
    for (const TypeDesc* type : types)
        ++kinds[type->Kind];
    // These totals, 85 types in all, follow from the fields of the saved records, so a new record,
    // list or enumeration there changes them.
    EXPECT_EQ(kinds, (std::map<TypeKind, int>{{TypeKind::Ref, 27}, {TypeKind::List, 27}, {TypeKind::Enum, 31}}));
    EXPECT_EQ(types[1]->Name, "eSaveFlags");
    // A container comes before the type it holds: the list of secrets, then the reference to one.
    EXPECT_EQ(types[2]->Name, "List<Ref<SavedSecret>>");
    EXPECT_EQ(types[3]->Name, "Ref<SavedSecret>");
}

TEST_F(ZS_GeneratorTest, WritesMembersOnceForEachType)
{
    const std::string text = Generate<Ref<SavedScroll>>();
    // The pattern runs from the signature into the first line of the body, so it counts
    // definitions and not calls.
    for (const char* type : {"Ref<SavedScroll>", "eScroll", "Ref<SavedTimer>", "eTimerState"})
        EXPECT_EQ(CountOf(text, fmt::format("    ZS_SerializedValue ConvertToData(const {}& Value)\n    {{\n        ", type)), 1)
            << type;
    // Four in all and one for each type above, so no other type has got one.
    EXPECT_EQ(CountOf(text, "ConvertToData(const "), 4); // none for numbers
    EXPECT_EQ(CountOf(text, "Flicker") + CountOf(text, "CachedData"), 0);
    EXPECT_EQ(CountOf(text, "ReadFromText"), 0);
    EXPECT_EQ(Generate<List<int>>().substr(0, text.size()), text); // new text is appended to the earlier text

    ZS_Generator::Options = ZS_GeneratorOptions::GenerateReadable;
    // A new writer again, so that the 3 counts only what is generated with the readable option.
    ZS_Generator::Indent = {};
    EXPECT_EQ(CountOf(Generate<Ref<SavedTimer>>(), "void ReadFromText("), 3); // a record, a list of records, an enumeration
}

TEST_F(ZS_GeneratorTest, BlocksIndentAndClose)
{
    // The block objects close their braces when they leave the scope, inner before outer, so they
    // must be kept in variables. BlockNL adds an empty line after its brace. Text given to Write
    // without arguments is taken as it stands, which is why the braces of y{} survive.
    ZS_IndentedWriter writer;
    {
        const auto outer = writer.BlockNL("void {0}()", {"A"});
        const auto inner = writer.Block("\nif (x)");
        writer.Write("y{};");
    }
    EXPECT_EQ(writer.Content, "void A()\n{\n\n    if (x)\n    {\n        y{};\n    }\n}\n\n");

    std::vector<std::string> errors;
    const int handler = Log::AddHandler([&](const LogLine& line) { errors.emplace_back(line.Message); });
    // Both blocks are closed already, so there is no level left to take back. This is logged and
    // not thrown, hence the handler, which must be removed before the local list it refers to is
    // gone.
    writer.Dispose();
    Log::RemoveHandler(handler);
    EXPECT_EQ(errors,
        std::vector<std::string>{"[Error] Indendation level should not be zero or below when disposing an indent block!"});
}
