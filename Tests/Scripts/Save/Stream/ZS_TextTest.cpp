#include "Data/Enums.h"
#include "Save/Stream/ZS_Base.h"

namespace {

struct ZS_TextTest : testing::Test {
    ZS_TextTest() { Base.AddEnums(std::array{&TypeOf<eReward>()}); }
    ~ZS_TextTest() { Log::RemoveHandler(handler); }

    std::string Read(std::string_view text)
    {
        ZS_SerializedValue value = ZS_SerializedValue::Default(ZS_SerializedType::Object);
        Base.ParseData(value, text);
        return value.ToString();
    }

    ZS_Base Base;
    std::vector<std::string> Errors;

private:
    const int handler = Log::AddHandler([this](const LogLine& line) { Errors.emplace_back(line.Message); });
};

}

TEST_F(ZS_TextTest, ReadsWhatPeopleWrite)
{
    const std::pair<const char*, const char*> cases[] = {
        {"{ A = 1; C = [1, 2.5, true]; D = <>; }", "[A, 1], [C, 1, 2.5, 1], [D, ]"},
        {"{ T = \"a b\nc\"; N = -3; F = 1.5f; B = false; }", "[T, a b\nc], [N, -3], [F, 1.5], [B, 0]"},
        {"{ Größe = 1; }", "[Größe, 1]"},
        {"{ F = eReward.Gold + eReward.Pet; }", "[F, 7]"},
        {"{ F = [eReward.Gold, eReward.Pet]; G = <{ X = 1; }, [2]> }", "[F, 1, 6], [G, [X, 1], 2]"},
        {"{ F = eReward.Gold }", ""}, // a value without its semicolon is not stored
        {"{ A = { X = 1; } B = 2; }", "[A, 2]"},
        {"{ A = { X = 1; }; B = 2; }", "[A, [X, 1]], [B, 2]"},
        {"// nothing { A = 1; }\r\n{ A = 2; }\n\r// end", "[A, 2]"},
        {"{ A = 1; } { A = 2; }", "[A, 2]"},
        {"no object", "Null (Object)"},
        {"", "Null (Object)"},
    };
    for (const auto& [text, value] : cases)
        EXPECT_EQ(Read(text), value) << text;
    EXPECT_TRUE(Errors.empty());

    ZS_List all;
    Base.ParseData(all, "{ A = 1; } { B = 2; }");
    EXPECT_EQ(all.Count(), 2);
}

TEST_F(ZS_TextTest, ReportsAndReadsOn)
{
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"{ A = 1; # B = 2; }", "[A, 1], [B, 2]", "Unknown token: #"},
        {"{ A = eReward.Nonsense; B = 2; }", "[B, 2]", "Parse error: Expected enum or constant. Got an unknown: eRewardNonsense"},
        {"{ = A = 2; }", "[A, 2]", "Assertion failure"},
        {"{ A = 1; / }", "[A, 1]", "Unknown token: /"},
        // The text ends too early.
        {"{ A = <1, [2, { B = 3;", "[A, 1, 2, [B, 3]]", "The text ends inside of this object"},
        {"{ A = [1, 2", "[A, 1, 2]", "The text ends inside of this list"},
        {"{ A = \"x", "[A, x]", "The text ends inside of this text"},
    };
    for (const auto& [text, value, error] : cases) {
        Errors.clear();
        EXPECT_EQ(Read(text), value) << text;
        EXPECT_EQ(Errors, std::vector<std::string>{error}) << text;
    }
}

TEST_F(ZS_TextTest, WhatCannotBeStoredEndsTheRead)
{
    const std::string deep(100, '[');
    const std::pair<std::string, const char*> cases[] = {
        {"{ A = 3-; }", "Misplaced minus sign"},
        {"{ A = 1.2.3; }", "Invalid numeric value"},
        {"{ A = 99999999999; }", nullptr},
        {"{ 5; }", "Assertion failure"},
        {"{ A = " + deep, nullptr},
    };
    for (const auto& [text, error] : cases) {
        Errors.clear();
        ZS_List all;
        EXPECT_THROW(Base.ParseData(all, "{ Z = 1; }" + text), GameError) << text;
        EXPECT_EQ(all.Count(), 1);
        EXPECT_EQ(Errors, error ? std::vector<std::string>{error} : std::vector<std::string>{}) << text;
    }
}

TEST_F(ZS_TextTest, ConstantTextsStandForThemselves)
{
    static constexpr ConstantDesc constants[] = {{"Name", [] { return std::string("Rat"); }}, {"Count", nullptr}};
    TypeDesc type;
    type.Name = "Animals::Zoo";
    type.Constants = constants;
    Base.AddStaticTypes(std::array<const TypeDesc*, 1>{&type});
    EXPECT_EQ(Errors, std::vector<std::string>{"Assertion failure"});
    EXPECT_EQ(Read("{ A = Zoo.Name; B = [Zoo.Name, Zoo.Count]; }"), "[A, Rat], [B, Rat, ]");

    static const FieldDesc fields[] = {{"Id", &TypeOf<int>(), 0, NoMarks}};
    type.Fields = fields;
    EXPECT_THROW(Base.AddStaticTypes(std::array<const TypeDesc*, 1>{&type}), GameError);
}

TEST_F(ZS_TextTest, WritesForPeople)
{
    const ZS_SerializedObject object{{"a", 1}, {"b", "x"}, {"c", ZS_List{true, 1.5f}}, {"d", ZS_Array{}}};
    EXPECT_EQ(ZS_Base::ConvertSerializedValueToString(object), "{\n\ta = 1,\n\tb = x,\n\tc = <True, 1.5>,\n\td = []\n}\n");
    EXPECT_EQ(ZS_Base::ConvertSerializedValueToString(ZS_SerializedValue::Default(ZS_SerializedType::Object)), "{\n}\n");
    EXPECT_EQ(ZS_Base::ConvertSerializedValueToString(DateTime::From(2026, 12, 26)), "12/26/2026 00:00:00");
}
