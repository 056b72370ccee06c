/*
 * Checks how texts are read, looked up, filled in and shortened, and that each language's table is
 * complete. ReadTexts loads the real table of a language and GameLOC::ParseTable turns it into
 * tokens and texts. Speak puts such a table in place as the primary language and then tells the
 * living records, which must happen before a test reads their names. The fixture makes its own
 * GameLOC and GameData for each test, so a test that does not call Speak starts without texts.
 */
#include "Data/Texts/Texts.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/GearDef.h"
#include "Data/Defs/PetDef.h"
#include "Data/Defs/PickupDef.h"
#include "Data/Defs/QuestDef.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/Defs/StreakLabel.h"
#include "Data/GameData.h"
#include "Data/Texts/GameLOC.h"

#include <filesystem>
#include <fstream>
#include <set>

using namespace GameCode;

namespace {

// Returns the content of a language's file in Assets/loc, wherever the tests have been built.
std::string ReadTexts(eLanguage language)
{
    namespace fs = std::filesystem;
    // Starts at the running program, found through Linux's /proc, and goes up one folder at a time
    // until the table can be opened. At the root no relative path is left and the search ends.
    for (fs::path folder = fs::read_symlink("/proc/self/exe"); folder.has_relative_path(); folder = folder.parent_path()) {
        std::ifstream file(folder / "Assets/loc" / (EnumName(language) + ".csv"), std::ios::binary);
        if (file)
            return {std::istreambuf_iterator<char>(file), {}};
    }
    return {};
}

// Returns a set, so order and repetition do not matter: "Bye, {0} and {1} and {0}" gives {0} and
// {1}. A translation may therefore move or repeat a placeholder, but not drop one or add a new
// one.
std::set<std::string> PlaceholdersOf(const std::string& text)
{
    std::set<std::string> found;
    for (size_t open = text.find('{'); open != text.npos; open = text.find('{', open + 1))
        found.insert(text.substr(open, text.find('}', open) - open + 1));
    return found;
}

class TextsTest : public testing::Test {
protected:
    void SetUp() override
    {
        loc = New<GameLOC>();
        Datas = New<GameData>();
        Datas->Initialize();
    }
    // Current is global and would otherwise carry this test's texts into the next one.
    void TearDown() override { GameLOC::Current = nullptr; }
    // Fills the primary table only. A token that is missing there has no English to fall back on
    // and shows up as the bare token, which the tests of the names look for.
    void Speak(eLanguage language)
    {
        loc->PrimaryLanguage = GameLOC::ParseTable(ReadTexts(language));
        loc->initialized = true;
        List<Ref<BaseDef>> records;
        // The records are found by type among the living objects, so no table has to be listed
        // here and a new kind of record is told as well.
        ZintObject::FindInstancesOfType<BaseDef>(records);
        for (const Ref<BaseDef>& record : records)
            record->OnLOCChanged();
    }

    Ref<GameLOC> loc;
};

TEST_F(TextsTest, ReadsTables)
{
    // One text for each case: a heading without a semicolon, a line end with a carriage return, a
    // semicolon inside the text, spaces around the key, a line with no key and a key given twice.
    const TextTable table
        = GameLOC::ParseTable("\n == a heading ==\r\na;one; two \r\n b ;x\n\n;nobody\na2;old\na2;new\nempty;\n");
    // Only the first semicolon separates, and only the line end is cut off: the space before it
    // stays part of the text.
    EXPECT_EQ(table.at("a"), "one; two ");
    EXPECT_EQ(table.at(" b "), "x");
    // Of two lines with the same key the later one wins.
    EXPECT_EQ(table.at("a2"), "new");
    EXPECT_EQ(table.at("empty"), "");
    std::string text;
    EXPECT_FALSE(GameLOC::TryGetTokenValue(table, "", text));
}

TEST_F(TextsTest, FallsBackToEnglishAndThenToTheToken)
{
    EXPECT_EQ(TOKEN("hello"), "hello"); // before any text is loaded
    loc->PrimaryLanguage = {{"hello", "Salut"}, {"quiet", ""}};
    loc->BackupLanguage = {{"hello", "Hello"}, {"quiet", "Shh"}, {"bye", "Bye, {0} and {1} and {0}"}};
    EXPECT_EQ(TOKEN("hello"), "Salut");
    // A token found in the primary table ends the search there, so the backup's "Shh" is not used.
    EXPECT_EQ(TOKEN("quiet"), "");
    EXPECT_EQ(TOKEN("bye", 5, 0.5f), "Bye, 5 and 0.5 and 5");
    // A null argument leaves its placeholder standing, while the others are still filled in.
    EXPECT_EQ(TOKEN("bye", nullptr, "Ann"), "Bye, {0} and Ann and {0}");
    EXPECT_EQ(TOKEN("nothing"), "nothing");
}

TEST_F(TextsTest, WritesNumbersShort)
{
    // At most three digits are kept and the rest is cut off, not rounded: 1239 becomes 1.23K, and
    // 999999 stays 999K instead of turning into 1M.
    const std::pair<uint64_t, const char*> cases[]
        = {{0, "0"}, {999, "999"}, {1000, "1K"}, {1239, "1.23K"}, {12345, "12.3K"}, {999999, "999K"}, {1500000, "1.5M"},
            {2000000000, "2B"}, {1000000000000000000u, "1U"}, {10000000000000000000u, "1X"}, {UINT64_MAX, "1.84X"}};
    for (const auto& [value, text] : cases)
        EXPECT_EQ(TEXT_K(value), text);
    // Halves go to the even neighbour, so 2.5 gives 2 and 3.5 gives 4. In the same way 0.125 is
    // 12.5 percent and gives 12.
    EXPECT_EQ(TEXT_K(2.5f), "2");
    EXPECT_EQ(TEXT_K(3.5f), "4");
    EXPECT_EQ(TEXT_K(-7.f), "0");
    EXPECT_EQ(TEXT(2.5f), "2");
    EXPECT_EQ(TEXT100(0.125f), "12");
    // A stream's default format would write this as 1e+06.
    EXPECT_EQ(PlainText(1000000.f), "1000000");
}

TEST_F(TextsTest, EveryLanguageHasEveryTextWithItsPlaceholders)
{
    const TextTable english = GameLOC::ParseTable(ReadTexts(eLanguage::English));
    // Without this, tables that could not be found would all be empty, equal in size, and the test
    // would pass.
    ASSERT_GT(english.size(), 1000u);
    for (int i = 0; i < int(eLanguage::Count); ++i) {
        const TextTable table = GameLOC::ParseTable(ReadTexts(eLanguage(i)));
        // The loop below finds tokens that are missing. The equal size also rules out tokens that
        // English does not have.
        EXPECT_EQ(table.size(), english.size()) << EnumName(eLanguage(i));
        for (const auto& [token, text] : english) {
            const auto found = table.find(token);
            if (found == table.end()) {
                ADD_FAILURE() << EnumName(eLanguage(i)) << " lacks " << token;
                continue;
            }
            EXPECT_FALSE(found->second.empty()) << EnumName(eLanguage(i)) << " " << token;
            EXPECT_EQ(PlaceholdersOf(found->second), PlaceholdersOf(text)) << EnumName(eLanguage(i)) << " " << token;
            // The numeral is simply joined on, as in the name of quest 5, so the space has to be
            // part of the text.
            if (token.starts_with("quest_name_")) // a numeral may follow
                EXPECT_EQ(found->second.back(), ' ') << EnumName(eLanguage(i)) << " " << token;
        }
    }
}

// Each name and description of a record must be a real text, with neither a bare token nor an open placeholder.
TEST_F(TextsTest, EverythingHasAName)
{
    Speak(eLanguage::English);
    List<std::string> texts;
    List<Ref<BaseDef>> records;
    ZintObject::FindInstancesOfType<BaseDef>(records);
    for (const Ref<BaseDef>& record : records) {
        if (record->Id == 0) // row 0 stands for nothing
            continue;
        texts.push_back(record->GetName());
        texts.push_back(record->GetDesc());
        // Cast gives null for a record of another kind, so these further texts are collected only
        // from those that have them.
        if (const Ref<PetDef> pet = Cast<PetDef>(record))
            for (const std::string& text : {pet->GetAbilityName(), pet->GetAbilityCooldownText(), pet->GetAliasName(),
                     pet->GetBonusText(1), pet->GetLockText()})
                texts.push_back(text);
        if (const Ref<PickupDef> pickup = Cast<PickupDef>(record))
            texts.push_back(pickup->GetGiveText());
        if (const Ref<GearDef> gear = Cast<GearDef>(record))
            texts.push_back(gear->GetUnlockText(true));
    }
    // Starts at 1 and so leaves out the first attribute, unlike the three loops below.
    for (int i = 1; i < int(eAttrib::Count); ++i)
        texts.push_back(GetAttribName(eAttrib(i)));
    for (int i = 0; i < int(eStat::Count); ++i)
        texts.push_back(GetStatName(eStat(i)));
    for (int i = 0; i < int(eChestType::Count); ++i)
        texts.push_back(GetChestName(eChestType(i)));
    for (int i = 0; i < int(eCurrency::Count); ++i)
        texts.push_back(GetCurrencyName(eCurrency(i)));

    // Guards the loop below, which would pass if hardly any texts had been collected.
    ASSERT_GT(texts.size(), 500u);
    for (const std::string& text : texts) {
        // An underscore gives away a token that was not found, such as quest_name_4, and a brace a
        // placeholder that was not filled in.
        EXPECT_EQ(text.find('_'), text.npos) << text;
        EXPECT_EQ(text.find('{'), text.npos) << text;
    }
}

TEST_F(TextsTest, QuestsAndScrollsSayWhatTheyWant)
{
    Speak(eLanguage::English);
    const auto quest = [&](int id) { return Datas->Quests->GetById(id); };
    EXPECT_EQ(quest(2)->GetDesc(), "Use Shurikens 50 times");
    // Quests 4 and 5 share one name. The second adds its numeral, while the first shows the name
    // alone.
    EXPECT_EQ(quest(5)->GetName(), TOKEN("quest_name_4") + "II");
    EXPECT_EQ(quest(4)->GetName(), TOKEN("quest_name_4"));
    EXPECT_EQ(quest(76)->GetDesc(), "Reach a streak of 66 hits");
    const Ref<SpecialEventDef> christmas = SpecialEventDef::Get(eSpecialEvent::Christmas);
    // The event looks in its own quests, whose numbers overlap with those of the ordinary ones.
    EXPECT_EQ(christmas->GetQuestById(22)->GetDesc(), "Use any ability 75 times");
    EXPECT_EQ(christmas->GetQuestById(6)->GetDesc(), "Beat Frosthorn x1 (Winter Rumble)");

    EXPECT_EQ(Datas->Scrolls->GetByType(eScroll::Fury)->GetDesc(), "Raises ATK by 300%.<br>Lasts 30 seconds");
    EXPECT_EQ(Datas->Scrolls->GetByType(eScroll::AbCooldown)->GetDesc(), "Lowers COOLDOWN by 75%.<br>Lasts 30 seconds");
    EXPECT_EQ(PetDef::Get(ePet::Robot)->GetBonusText(1), "DEF +5%");
    EXPECT_EQ(PetDef::Get(ePet::Robot)->GetBonusText(30), "DEF +50%");            // capped
    EXPECT_EQ(PetDef::Get(ePet::MechaMan)->GetBonusText(1001), "CRIT DMG +251%"); // without a cap
}

TEST_F(TextsTest, ANewPlayerReadsTheSystemsLanguage)
{
    // Copied into a string at once, because setenv may make the pointer from getenv invalid.
    const std::string old = std::getenv("LC_ALL") ? std::getenv("LC_ALL") : "";
    // The country may differ and the encoding may be missing. The language code has to match as a
    // whole, so kok is not taken for ko, and a language the game does not have gives English.
    for (const auto& [locale, language] : {std::pair("zh_CN.UTF-8", eLanguage::Chinese), {"zh_HK", eLanguage::Chinese},
             {"pt_BR.UTF-8", eLanguage::Portuguese}, {"kok_IN", eLanguage::English}, {"sv_SE", eLanguage::English}}) {
        setenv("LC_ALL", locale, 1);
        EXPECT_EQ(GetSystemLanguage(), language) << locale;
    }
    setenv("LC_ALL", old.c_str(), 1);
}

TEST_F(TextsTest, ChangesLanguageEverywhere)
{
    Datas->InitStreakData();
    EXPECT_TRUE(Datas->Streaks.empty()); // no texts yet
    Speak(eLanguage::English);
    // The streaks keep their text in Text, so they are built again after each change of language.
    // The abilities get their new names through Speak alone.
    Datas->InitStreakData();
    EXPECT_EQ(Datas->Streaks.back()->ToString(), "Demonic! (66)");
    EXPECT_EQ(Datas->Abilities->GetByType(eAbility::Fireball)->GetName(), "Fireball");
    Speak(eLanguage::German);
    Datas->InitStreakData();
    EXPECT_EQ(Datas->Abilities->GetByType(eAbility::Fireball)->GetName(), "Feuerball");
    EXPECT_EQ(Datas->Streaks.back()->Text, "Dämonisch!");
    EXPECT_EQ(GetAttribName(eAttrib::CurrentHP), "HP");
}

}
