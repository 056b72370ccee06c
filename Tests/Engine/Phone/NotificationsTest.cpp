/*
 * Puts shell scripts in the place of the system's programs and checks the exact commands that
 * Notifications runs. Each script appends a line to a shared file, with its own name and its
 * arguments separated by bars. The first half schedules and cancels, the second plays the return
 * of the player, who has seen one notification.
 */
#include "Phone/Notifications.h"
#include "Phone/System.h"

#include <fstream>
#include <regex>
#include <thread>
#include <unistd.h>

namespace fs = std::filesystem;

// The system's own programs are replaced by ones that write down how they were called.
TEST(NotificationsTest, OnlyWhatRemainsIsHandedToTheSystemsTimers)
{
    // The test needs real time and changes environment variables for the whole process.
    if (Clock::IsSimulated())
        GTEST_SKIP() << "only in a process of its own";
    std::string pattern = (fs::temp_directory_path() / "notifications-XXXXXX").string();
    const fs::path folder = mkdtemp(pattern.data());
    for (const char* program : {"systemctl", "systemd-run", "notify-send", "busctl"}) {
        std::ofstream(folder / program) << "#!/bin/sh\nfor a in \"$0\" \"$@\"; do printf '%s|' \"${a##*/}\"; done >> "
                                        << (folder / "calls").string() << "\necho >> " << (folder / "calls").string() << "\n";
        fs::permissions(folder / program, fs::perms::owner_all);
    }
    // The folder comes first in the search path, so the scripts are found before the real
    // programs.
    setenv("PATH", (folder.string() + ":" + getenv("PATH")).c_str(), 1);
    setenv("XDG_RUNTIME_DIR", folder.c_str(), 1);
    System::SetFolders(folder / "game", {});

    const time_t start = time(nullptr);
    ASSERT_TRUE(Notifications::IsSupported());
    Notifications::CancelAll();
    Notifications::Schedule(1, 5, "old", "text");
    // The same id again replaces the earlier notification, so "old" never reaches the timers.
    Notifications::Schedule(1, 90.4, "$(touch x); --title", "a 'quoted' text");
    Notifications::Schedule(2, 5, "cancelled", "text");
    Notifications::Schedule(3, -7, "late", "", {.Icon = "fist", .HasSound = true, .CallbackData = "{}"});
    Notifications::Cancel(2);
    // Cancelling an id that was never scheduled must leave no trace in the calls.
    Notifications::Cancel(0);

    std::string calls;
    // The programs may run after the calls above have returned, so this polls for up to 200 * 20
    // milliseconds = 4 seconds.
    const auto waitForLines = [&](int count) {
        for (int i = 0; i < 200 && std::count(calls.begin(), calls.end(), '\n') < count; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
            System::ReadWhole(folder / "calls", calls);
        }
    };
    waitForLines(3);
    const std::regex moment("@([0-9]+)");
    std::vector<double> delays;
    for (std::sregex_iterator i(calls.begin(), calls.end(), moment), end; i != end; ++i)
        delays.push_back(std::stod((*i)[1]) - double(start));
    ASSERT_EQ(delays.size(), 2u);
    EXPECT_NEAR(delays[0], 90, 3); // seconds after the call, even if a busy machine sets the timer late
    EXPECT_GE(delays[1], 4);       // a timer for a moment in the past would never ring
    // The times vary, so they are replaced by a fixed word. The dollar sign is doubled because
    // systemd-run expands variables, and "--" keeps a title from being read as an option.
    EXPECT_EQ(std::regex_replace(calls, moment, "@moment"),
        "systemctl|--user|stop|game-notification-*.timer|\n"
        "systemd-run|--user|--collect|--unit=game-notification-1|--on-calendar=@moment|--timer-property=AccuracySec=10s|"
        "game-notification-1|--|notify-send|--print-id|--|$$(touch x); --title|a 'quoted' text|\n"
        "systemd-run|--user|--collect|--unit=game-notification-3|--on-calendar=@moment|--timer-property=AccuracySec=10s|"
        "game-notification-3|--|notify-send|--print-id|--icon=fist|--hint=string:sound-name:message-new-instant|"
        "--hint=string:x-callback-data:{}|--|late||\n");

    // One notification has been shown since. Now the player comes back.
    System::WriteWhole(folder / "game-notification-3", "42\n");
    // The old calls must go, or the wait below would be satisfied by them at once.
    fs::remove(folder / "calls");
    calls.clear();
    // The file written above is named after the timer and holds the number that the notification
    // got, 42. ClearShown closes the notification by that number and removes the file. The first
    // timer has no such file, so there is only one call of busctl.
    Notifications::ClearShown();
    Notifications::CancelAll();
    waitForLines(2);
    EXPECT_EQ(calls,
        "busctl|--user|call|org.freedesktop.Notifications|Notifications|org.freedesktop.Notifications|CloseNotification|u|42|\n"
        "systemctl|--user|stop|game-notification-*.timer|\n");
    EXPECT_FALSE(fs::exists(folder / "game-notification-3"));
    fs::remove_all(folder);
}
