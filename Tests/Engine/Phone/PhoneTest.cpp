/*
 * Checks the phone services on Linux: files, other programs, saved games, preferences, adverts,
 * purchases, the trusted clock and crash reports. The fixture points them at a temporary folder
 * and simulates the game's clock. Services that answer in a later frame are driven by hand: a test
 * makes its requests, sees that nothing has been called yet, then calls Update and compares the
 * answers. What concerns a whole process, such as a lock, a start or a crash, runs in a forked
 * child, which reports by its exit status or by a file.
 */
#include "Core/Clock.h"
#include "Core/DateTime.h"
#include "Phone/CrashReports.h"
#include "Phone/GamesService.h"
#include "Phone/Preferences.h"
#include "Phone/Process.h"
#include "Phone/RewardedAds.h"
#include "Phone/Store.h"
#include "Phone/System.h"
#include "Phone/TrustedClock.h"

#include <fstream>
#include <future>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

struct PhoneTest : testing::Test {
    PhoneTest()
    {
        // The process id keeps test programs that run at the same time out of each other's
        // folders.
        folder = fs::temp_directory_path() / ("phone-test-" + std::to_string(getpid()));
        System::SetFolders(folder / "game", folder / "bundles");
        Clock::Simulate();
    }
    ~PhoneTest()
    {
        // Late writes must end first, or one could still be working in the folder while it is
        // being removed.
        System::WaitForWrites();
        fs::remove_all(folder);
    }

    fs::path folder;
};

TEST_F(PhoneTest, FilesAreReplacedWholeAndReadByTheirOwnerAlone)
{
    const fs::path file = System::DataFolder() / "save";
    std::string read;
    EXPECT_FALSE(System::ReadWhole(file, read));
    EXPECT_TRUE(System::WriteWhole(file, "first"));
    // The length is given because a view made from the bare literal would end at the zero byte and
    // hold only "a".
    EXPECT_TRUE(System::WriteWhole(file, std::string_view("a\0b", 3), true));
    EXPECT_TRUE(System::ReadWhole(file, read));
    EXPECT_EQ(read, std::string("a\0b", 3));
    // One entry means that replacing the file has left no half-written copy beside it.
    EXPECT_EQ(std::distance(fs::directory_iterator(System::DataFolder()), fs::directory_iterator()), 1);
    EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);
    EXPECT_EQ(fs::status(System::DataFolder()).permissions(), fs::perms::owner_all);
    // The folder was never made, and a write must report that instead of making it.
    EXPECT_FALSE(System::WriteWhole(folder / "missing" / "save", "x"));
}

TEST_F(PhoneTest, LateWritesDoNotHoldUpTheCallerAndTheNewestBytesWin)
{
    const fs::path file = System::DataFolder() / "save";
    std::promise<void> slowDisk;
    // This callback blocks the writing thread until the promise is kept, so the writes requested
    // below pile up behind it.
    System::WriteWholeLater(System::DataFolder() / "other", "x", [&](bool) { slowDisk.get_future().wait(); });
    std::string outcomes, read;
    for (const char* bytes : {"1", "2", "3"})
        System::WriteWholeLater(file, bytes, [&](bool isWritten) { outcomes += isWritten ? "+" : "-"; });
    System::WriteWholeLater(folder / "missing" / "save", "x", [&](bool isWritten) { outcomes += isWritten ? "+" : "-"; });
    EXPECT_FALSE(fs::exists(file));

    slowDisk.set_value();
    // The writes may still be under way at this moment, yet a read must already give the newest
    // bytes.
    EXPECT_TRUE(System::ReadWhole(file, read));
    EXPECT_EQ(read, "3");
    System::WaitForWrites();
    // Every request is answered in its order, also those for "1" and "2", which newer bytes have
    // overtaken. The string is only looked at after WaitForWrites, since another thread appends to
    // it.
    EXPECT_EQ(outcomes, "+++-");
}

TEST_F(PhoneTest, ASecondGameFindsTheFolderLocked)
{
    const auto anotherGetsIt = [] {
        const pid_t other = fork();
        // The child hands its result over as exit status 1 or 0. It leaves by _exit, so that it
        // neither goes on with the tests nor runs the exit handlers it got from its parent.
        if (other == 0)
            _exit(System::LockDataFolder());
        int status = 0;
        waitpid(other, &status, 0);
        return WEXITSTATUS(status) == 1;
    };
    EXPECT_TRUE(anotherGetsIt());
    EXPECT_TRUE(System::LockDataFolder()); // the other process has ended
    EXPECT_FALSE(anotherGetsIt());
}

TEST_F(PhoneTest, WhatAKilledProcessLeftUnfinishedGoesAtTheNextStart)
{
    const fs::path copies = folder / "game-saved-games";
    fs::create_directories(copies);
    for (const fs::path& place : {System::DataFolder(), copies}) {
        for (const char* name : {"save.123.new", "save.124.new"})
            EXPECT_TRUE(System::WriteWhole(place / name, "half"));
        // Age tells the two files apart: one was last written an hour ago and counts as abandoned,
        // the other has just been written and must stay.
        fs::last_write_time(place / "save.123.new", fs::file_time_type::clock::now() - std::chrono::hours(1));
    }
    // Setting the folders again and signing in stand for the next start. After both calls the old
    // file must be gone from the data folder and from the folder of the copies.
    System::SetFolders(System::DataFolder(), folder / "bundles");
    GamesService::SignIn({});
    for (const fs::path& place : {System::DataFolder(), copies}) {
        EXPECT_FALSE(fs::exists(place / "save.123.new")) << place;
        EXPECT_TRUE(fs::exists(place / "save.124.new")) << "somebody may be writing it";
    }
}

TEST_F(PhoneTest, AProgramThatNeverEndsIsWaitedForUntilTheLimit)
{
    EXPECT_EQ(Process::Run({"sh", "-c", "exit 3"}, std::chrono::minutes(1)), 3);
    const auto start = std::chrono::steady_clock::now();
    EXPECT_EQ(Process::Run({"sleep", "60"}, std::chrono::milliseconds(100)), -1);
    // The limit is 100 milliseconds and the program would take 60 seconds. Thirty seconds leave
    // room for a slow machine and still prove that nobody waited for the end.
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(30));
}

TEST_F(PhoneTest, TheLocaleTellsTheLanguage)
{
    // Copied into a string, because setenv may invalidate the pointer that getenv returned.
    const std::string old = std::getenv("LC_ALL") ? std::getenv("LC_ALL") : "";
    // The language code has to match as a whole: "kok" begins like "ko" but is not Korean.
    // Whatever is not recognised counts as English.
    for (const auto& [locale, language] : {std::pair("de_AT.UTF-8", "German"), {"zh_TW", "Chinese"}, {"ko", "Korean"},
             {"kok_IN", "English"}, {"C.UTF-8", "English"}}) {
        setenv("LC_ALL", locale, 1);
        EXPECT_EQ(System::Language(), language) << locale;
    }
    setenv("LC_ALL", old.c_str(), 1);
}

TEST_F(PhoneTest, OnlyWebAndMailAddressesAreOpened)
{
    for (const char* address : {"file:///etc/passwd", "javascript:x", "/usr/bin/id", "--help", ""})
        EXPECT_NE(System::OpenLink(address).get(), 0) << address;
}

TEST_F(PhoneTest, AnotherProgramTellsHowItEndedWithoutBeingWaitedFor)
{
    // The program sleeps for 0.3 seconds, so that the look at the future below finds it still
    // running.
    std::future<int> late = Process::Start({"sh", "-c", "sleep 0.3; exit 3"});
    EXPECT_EQ(late.wait_for(std::chrono::seconds(0)), std::future_status::timeout);
    EXPECT_EQ(late.get(), 3);
    // A program that cannot be started also answers through the future, with the -1 that Run
    // returns at its time limit.
    EXPECT_EQ(Process::Start({"no-such-program"}).get(), -1);
}

TEST_F(PhoneTest, SavedGamesAnswerInALaterFrameInTheOrderOfTheRequests)
{
    using namespace GamesService;
    std::string seen;
    const auto read = [&](bool isRead, SavedGame game) {
        seen += fmt::format("{}:{}:{} ", isRead, std::string(game.Content.begin(), game.Content.end()), game.Description);
    };
    // Nothing is stored yet. That counts as a successful read of an empty game, hence "true::" at
    // the start of the expected text.
    LoadSavedGame("copy", read);
    StoreSavedGame("copy", {.Content = {'a'}, .PlayedSeconds = 5, .Description = "first"},
        [&](bool isStored) { seen += isStored ? "stored " : "failed "; });
    LoadSavedGame("copy", read);
    StoreSavedGame("copy", {}, [&](bool isStored) { seen += isStored ? "stored " : "failed "; }); // an empty game is refused
    // Makes a new request from within an answer. It must wait for the next Update, or a callback
    // that always asks again would keep one Update going forever.
    LoadSavedGame("copy", [&](bool isRead, SavedGame game) {
        read(isRead, game);
        LoadSavedGame("copy", read);
    });
    EXPECT_EQ(seen, "");
    Update();
    // Five answers for five requests. The refused empty game has left the stored one as it was, so
    // the last read still finds "a" and "first".
    EXPECT_EQ(seen, "true:: stored true:a:first failed true:a:first ");
    fs::remove_all(System::DataFolder()); // the copy lies in another folder
    Update();
    EXPECT_TRUE(seen.ends_with("failed true:a:first true:a:first "));
}

TEST_F(PhoneTest, ADamagedSavedGameIsAFailure)
{
    GamesService::StoreSavedGame("copy", {.Content = {'a', 'b'}, .Description = "text"}, {});
    const fs::path file = folder / "game-saved-games" / "copy";
    std::string content;
    // The file can be read before any Update: only the answer to the request waits for a later
    // frame.
    ASSERT_TRUE(System::ReadWhole(file, content));
    int failures = 0;
    // Cuts the file to nothing, to 7 and 20 bytes, and to all but its last 3. An empty file is a
    // failure, unlike a missing one, which reads as an empty game.
    for (const size_t length : {size_t(0), size_t(7), size_t(20), content.size() - 3}) {
        System::WriteWhole(file, std::string_view(content).substr(0, length));
        GamesService::LoadSavedGame("copy", [&](bool isRead, const auto&) { failures += !isRead; });
    }
    GamesService::Update();
    EXPECT_EQ(failures, 4);
}

TEST_F(PhoneTest, PreferencesStay)
{
    EXPECT_EQ(Preferences::GetText("name") + std::to_string(Preferences::GetInt("count", 7)), "7");
    // The last byte is not valid UTF-8, so JSON cannot hold it as it is. Only the readable start
    // has to survive.
    Preferences::SetText("name", "Ann \xFF");
    Preferences::SetInt("count", -2);
    EXPECT_EQ(Preferences::GetInt("count", 7), -2);
    // Drops the values in memory, so the checks that follow prove what has reached the file.
    Preferences::Forget();
    EXPECT_EQ(Preferences::GetInt("count", 7), -2);
    EXPECT_TRUE(Preferences::GetText("name").starts_with("Ann "));
    System::WriteWhole(System::DataFolder() / "preferences.json", "{damaged");
    EXPECT_EQ(Preferences::GetInt("count", 7), -2); // the value in memory: the file is only read again after Forget()
    Preferences::Forget();
    // A damaged file counts as one without values, and the caller's default comes back.
    EXPECT_EQ(Preferences::GetInt("count", 7), 7);
}

TEST_F(PhoneTest, ATextForTheDiskIsThereAtOnceOrNowhere)
{
    Preferences::SetInt("count", 3);
    EXPECT_TRUE(Preferences::SetTextOnDisk("secret", "first"));
    std::string text;
    // Reads the file directly, since System::ReadWhole also knows of writes that are still
    // waiting. The zero byte as delimiter makes getline take the whole text.
    std::getline(std::ifstream(System::DataFolder() / "preferences.json"), text, '\0');
    // The number was set by the ordinary way just before, and has to reach the disk together with
    // the text.
    EXPECT_TRUE(text.find("first") != text.npos && text.find("count") != text.npos) << text;

    fs::remove_all(System::DataFolder());
    EXPECT_FALSE(Preferences::SetTextOnDisk("secret", "second"));
    // A text that could not be written must not stay in memory either, so the former one is still
    // there.
    EXPECT_EQ(Preferences::GetText("secret"), "first");
}

TEST_F(PhoneTest, AWatchedAdPaysBeforeItIsHidden)
{
    std::string seen;
    RewardedAds::SetEvents({
        .Loaded = [&] { seen += "loaded "; },
        .Displayed = [&] { seen += "displayed "; },
        .DisplayFailed = [&](std::string) { seen += "failed "; },
        .RewardReceived = [&] { seen += "reward "; },
        .Hidden = [&] { seen += "hidden "; },
    });
    // Moves the simulated time on and then lets the adverts react to it, as one frame of the game
    // would.
    const auto pass = [](double seconds) {
        Clock::Advance(seconds);
        RewardedAds::Update();
    };
    // No advert is loaded, so this fails, but the event only comes with the next pass.
    RewardedAds::Show();
    EXPECT_EQ(seen, "");
    pass(0.02);
    RewardedAds::Load();
    pass(0.02);
    EXPECT_TRUE(RewardedAds::IsReady());
    RewardedAds::Show();
    // Showing uses the advert up at once, before its Displayed event arrives.
    EXPECT_FALSE(RewardedAds::IsReady());
    pass(0.02);
    EXPECT_EQ(seen, "failed loaded displayed ");
    // Five seconds take this single pass beyond the end of the advert, so both events fall into it
    // and their order can be checked.
    pass(5);
    EXPECT_EQ(seen, "failed loaded displayed reward hidden ");
    // The callbacks refer to a local string and must not outlive it.
    RewardedAds::SetEvents({});
}

TEST_F(PhoneTest, PurchasesAnswerOnceAndLater)
{
    int answers = 0;
    Store::AnswerWith(true);
    // A success adds 1 and a failure 100, so a sum of 1 can only mean a single answer, and a good
    // one.
    const auto count = [&](bool isBought) { answers += isBought ? 1 : 100; };
    EXPECT_TRUE(Store::Buy("gems", {}, count));
    EXPECT_FALSE(Store::Buy("gems", {}, count)); // a double tap
    EXPECT_EQ(answers, 0);
    Store::Update();
    Store::Update();
    EXPECT_EQ(answers, 1);
    Store::AnswerWith({});
}

// Starts the clock in a new process, with the file that the last run has left. Returns the time that it tells.
static int64_t StartClock(const std::string& kept, const fs::path& data, bool isSynchronised)
{
    System::WriteWhole(data / "clock", kept);
    // Every call needs a process in which the clock has not started yet. The child inherits the
    // folders that the fixture has set.
    const pid_t child = fork();
    if (child == 0) {
        TrustedClock::SimulateSync(isSynchronised);
        TrustedClock::Start();
        // The time goes back through a file, because an exit status has room for only 8 bits.
        System::WriteWhole(data / "answer", std::to_string(TrustedClock::UnixSeconds()));
        _exit(0);
    }
    waitpid(child, nullptr, 0);
    std::string answer;
    System::ReadWhole(data / "answer", answer);
    return std::stoll(answer);
}

TEST_F(PhoneTest, TheTrustedClockNoticesAClockSetBackBetweenTwoRuns)
{
    std::string bootId;
    std::getline(std::ifstream("/proc/sys/kernel/random/boot_id"), bootId);
    timespec boot{};
    clock_gettime(CLOCK_BOOTTIME, &boot);
    // CLOCK_BOOTTIME counts from the start of the machine and ignores changes of the date. That
    // makes it the measure of how much time has really passed within one boot.
    const int64_t now = time(nullptr), bootTicks = boot.tv_sec * TimeSpan::PerSecond, hour = 3600;
    const auto ticks = [](int64_t utc) { return DateTime::FromUnixSeconds(utc).Ticks; };
    const auto kept = [&](const std::string& id, int64_t utc) { return fmt::format("{} {} {}\n", id, bootTicks, ticks(utc)); };
    // The fourth value tells since when the system's date has been behind the kept one, which lies
    // 720 hours ahead here.
    const auto keptSince = [&](const std::string& id, int64_t behindSince) {
        return fmt::format("{} {} {} {}\n", id, bootTicks, ticks(now + 720 * hour), ticks(behindSince));
    };
    // Within one boot the boot counter decides: it has hardly moved, so the kept time goes on even
    // if the date says otherwise. After another boot, a later date is believed and an earlier one
    // is not. A date that has been behind for 25 hours is believed after all, but not after 23
    // hours, nor if that moment lies in the future.
    const std::tuple<std::string, int64_t, const char*> cases[] = {
        {"", now, "first run"},
        {"damaged", now, "damaged file"},
        {kept("other", now - 90 * hour), now, "another boot, days later"},
        {kept("other", now + hour), now + hour, "another boot, clock set back"},
        {kept(bootId, now + hour), now + hour, "same boot, clock set back"},
        {kept(bootId, now - 24 * hour), now - 24 * hour, "same boot, clock set forward"},
        {keptSince("other", now - 23 * hour), now + 720 * hour, "a run had a date far ahead, noticed today"},
        {keptSince("other", now - 25 * hour), now, "a run had a date far ahead, noticed yesterday"},
        {keptSince("other", now + hour), now + 720 * hour, "noticed later than now"},
        {keptSince(bootId, now - 25 * hour), now, "the same without another boot"},
    };
    for (const auto& [file, expected, name] : cases) {
        // The 60 seconds allow for the time that passes while twenty children start one after the
        // other.
        EXPECT_NEAR(double(StartClock(file, System::DataFolder(), false)), double(expected), 60) << name;
        EXPECT_NEAR(double(StartClock(file, System::DataFolder(), true)), double(now), 60) << name << ", kept by a time server";
    }
}

TEST_F(PhoneTest, ACrashLeavesItsCallStackAndStillEndsTheProgram)
{
    const pid_t child = fork();
    if (child == 0) {
        // Keeps the system from writing a core dump for this intended crash.
        prctl(PR_SET_DUMPABLE, 0);
        CrashReports::Start();
        raise(SIGABRT);
        // Only reached if the signal did not end the child, and then WIFSIGNALED below is false.
        _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGABRT);
    std::string report;
    System::ReadWhole(CrashReports::File(), report);
    // The signal is raised in the body of this test, so the test's own name must appear among the
    // functions of the call stack.
    EXPECT_TRUE(report.starts_with("Ended by SIGABRT\n") && report.find("ACrashLeavesItsCallStack") != report.npos) << report;
}
