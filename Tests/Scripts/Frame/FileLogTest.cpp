/*
 * Checks which log lines FileLog keeps on disk, how the file is encoded and when it starts over,
 * and which prefix and level the diagnostic calls of GameCode and ZintScript give their lines.
 * Messages pass through Log to its handlers, and FileLog picks out those worth keeping.
 */
#include "Frame/FileLog.h"
#include "Core/Text.h"
#include "Frame/Diagnostics.h"
#include "Frame/ZintScript.h"
#include "Net/WebRequest.h"
#include "Phone/System.h"
#include "Scripts/Frame/TemporaryFolder.h"

struct FileLogTest : testing::Test {
    // Members are built before this body runs, so the temporary folder is in place by the time the
    // log registers.
    FileLogTest() { FileLog::Register(); }

    // Returns the log file as the support team reads it.
    static std::string Kept()
    {
        // The order matters: first the escapes go, then the bytes become UTF-16 units, and only
        // then is each unit XORed. XOR with 0x17 undoes itself: 'd' (0x64) is stored as 's' (0x73)
        // and comes back as 'd'.
        std::u16string units = Text::ToUnits(WebRequest::Unescape(FileLog::GetLogFileContent()));
        for (char16_t& unit : units)
            unit ^= 0x17;
        return Text::FromUnits(units);
    }

    TemporaryFolder folder;
};

TEST_F(FileLogTest, KeepsWhatWentWrongOnce)
{
    FileLog::Register(); // a second call must not double the entries
    EXPECT_EQ(FileLog::GetLogFileContent(), "");
    GameCode::fatal("lost \xC3\xA4");
    ZintScript::fatal("seen");
    GameCode::echo("heard");
    // Kept despite its Info level, because of the prefix in its text. ZintScript::fatal() logs an
    // error but with "[Error]", and is not kept.
    Log::Info("[Assert] by hand");
    Guarded([] { throw GameError("raised"); });

    const std::string kept = Kept();
    // The first match must also be the last "[Fatal] ", so a doubled entry would fail here.
    EXPECT_EQ(kept.find("[Fatal] lost \xC3\xA4\n"), kept.rfind("[Fatal] "));
    EXPECT_NE(kept.find("\n(ZWS) Timestamp: "), std::string::npos);
    EXPECT_NE(kept.find("\n[Assert] by hand\n"), std::string::npos);
    EXPECT_NE(kept.find("GameError: raised\n"), std::string::npos);
    EXPECT_NE(kept.find("KeepsWhatWentWrongOnce"), std::string::npos); // the call stack
    EXPECT_EQ(kept.find("seen"), std::string::npos);
    EXPECT_EQ(kept.find("heard"), std::string::npos);
}

TEST_F(FileLogTest, StartsAnewWhenItHasGrownTooLarge)
{
    GameCode::fatal("old");
    // At exactly the limit the next entry is still appended. The size is tested before writing and
    // must exceed the limit, so "last" makes the file too large and only "first" starts a new one.
    std::filesystem::resize_file(FileLog::GetLogFilepath(), FileLog::MaxLogFileSizeInBytes);
    GameCode::fatal("last");
    EXPECT_GT(std::filesystem::file_size(FileLog::GetLogFilepath()), uintmax_t(FileLog::MaxLogFileSizeInBytes));
    GameCode::fatal("first");
    EXPECT_EQ(Kept().find("last"), std::string::npos);
    EXPECT_NE(Kept().find("first"), std::string::npos);
}

TEST_F(FileLogTest, AnEntryThatCannotBeWrittenIsDropped)
{
    std::filesystem::remove_all(System::DataFolder());
    GameCode::fatal("nowhere to go");
    EXPECT_EQ(FileLog::GetLogFileContent(), "");
}

TEST(DiagnosticsTest, EachKindHasItsPrefixAndLevel)
{
    std::vector<std::pair<LogKind, std::string>> lines;
    const int handler = Log::AddHandler([&](const LogLine& line) { lines.emplace_back(line.Kind, line.Message); });
    GameCode::fatal("");
    GameCode::Assert(true, "x");
    // The passing Assert and the two failing SanityChecks all carry "x", yet together they leave a
    // single "[Assert] x" in the expected lines.
    EXPECT_FALSE(GameCode::SanityCheck(false, "x"));
    EXPECT_FALSE(ZintScript::SanityCheck(false, "x"));
    EXPECT_FALSE(ZintScript::SanityNull(Ref<ZintScript>(), "y"));
    ZintScript::fatal("x");
    GameCode::TEMP("x");
    // The handler refers to the local vector, so it must be gone before the test returns.
    Log::RemoveHandler(handler);
    const std::vector<std::pair<LogKind, std::string>> expected{{LogKind::Error, "[Fatal] "}, {LogKind::Error, "[Assert] x"},
        {LogKind::Error, "[Assert] y"}, {LogKind::Error, "[Error] x"}, {LogKind::Log, "[Temp] x"}};
    EXPECT_EQ(lines, expected);
}
