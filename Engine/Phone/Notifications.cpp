#include "Phone/Notifications.h"
#include "Phone/Process.h"
#include "Phone/System.h"

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>

namespace Notifications {

using Calendar = std::chrono::system_clock; // a clock that counts from the start would stand still while the machine sleeps

// When the game is paused or resumed, it cancels and schedules a dozen notes at once. Only the result is carried out, after this
// time.
constexpr auto SettleTime = std::chrono::milliseconds(200);

// Each of the system's programs ends within a few hundredths of a second, or never. The game waits for them when it quits.
constexpr auto LongestAnswer = std::chrono::seconds(3);

// A note whose time has passed before its timer is set would never be shown.
constexpr auto ShortestDelay = std::chrono::seconds(5);

struct Note {
    Calendar::time_point At;
    std::string Title;
    std::string Text;
    Style Look;
};

// Doubles all dollar signs: the system's service manager takes a single one for the start of a variable.
static std::string Escaped(const std::string& text)
{
    std::string escaped;
    for (const char c : text)
        escaped.append(c == '$' ? 2 : 1, c);
    return escaped;
}

static void AddOptions(std::vector<std::string>& command, const Style& style)
{
    if (!style.Icon.empty())
        command.push_back("--icon=" + Escaped(style.Icon));
    if (style.HasSound)
        command.push_back("--hint=string:sound-name:message-new-instant");
    if (!style.CallbackData.empty())
        command.push_back("--hint=string:x-callback-data:" + Escaped(style.CallbackData));
}

static std::string UnitPrefix()
{
    return System::DataFolder().filename().string() + "-notification-";
}

// Returns the folder with a file for each shown note, which holds the desktop's number for it. Files and numbers are gone when
// the user logs out.
static std::filesystem::path ShownFolder()
{
    return std::getenv("XDG_RUNTIME_DIR");
}

static void CloseShown()
{
    std::error_code failure;
    for (const auto& file : std::filesystem::directory_iterator(ShownFolder(), failure)) {
        std::string number;
        if (!file.path().filename().string().starts_with(UnitPrefix()) || !System::ReadWhole(file.path(), number))
            continue;
        number.resize(std::min(number.find_first_not_of("0123456789"), number.size()));
        const std::vector<std::string> command{"busctl", "--user", "call", "org.freedesktop.Notifications",
            "/org/freedesktop/Notifications", "org.freedesktop.Notifications", "CloseNotification", "u", number};
        std::filesystem::remove(file.path(), failure);
        if (!number.empty() && Process::Run(command, LongestAnswer) < 0)
            return;
    }
}

// Gives the notes to the user's own timers of the system, which go on when the game has ended. The programs that do so take a few
// hundredths of a second each, so another thread runs them. The game waits for it when it quits.
class Scheduler {
public:
    ~Scheduler()
    {
        {
            const std::lock_guard lock(mutex);
            isLeaving = true;
        }
        changed.notify_all();
        if (worker.joinable())
            worker.join();
    }

    template <class F> void Change(F&& change)
    {
        {
            const std::lock_guard lock(mutex);
            change(notes);
            isChanged = true;
            if (!worker.joinable())
                worker = std::thread([this] { Work(); });
        }
        changed.notify_all();
    }

    void ClearShown()
    {
        Change([this](auto&) { clearsShown = true; });
    }

private:
    void Work()
    {
        std::unique_lock lock(mutex);
        while (!isLeaving || isChanged) {
            changed.wait(lock, [this] { return isLeaving || isChanged; });
            changed.wait_for(lock, SettleTime, [this] { return isLeaving; });
            if (!std::exchange(isChanged, false))
                continue;
            const auto current = notes;
            const bool clears = std::exchange(clearsShown, false);
            lock.unlock();
            if (clears)
                CloseShown();
            CarryOut(current);
            lock.lock();
        }
    }

    static void CarryOut(const std::map<int, Note>& notes)
    {
        if (Process::Run({"systemctl", "--user", "stop", UnitPrefix() + "*.timer"}, LongestAnswer) < 0)
            return;
        for (const auto& [id, note] : notes) {
            const std::string unit = UnitPrefix() + std::to_string(id);
            const Calendar::time_point at = std::max(note.At, Calendar::now() + ShortestDelay);
            std::vector<std::string> command{"systemd-run", "--user", "--collect", "--unit=" + unit,
                fmt::format("--on-calendar=@{}", Calendar::to_time_t(at)), "--timer-property=AccuracySec=10s",
                "--property=StandardOutput=file:" + (ShownFolder() / unit).string(), "--", "notify-send", "--print-id"};
            AddOptions(command, note.Look);
            command.insert(command.end(), {"--", Escaped(note.Title), Escaped(note.Text)});
            if (Process::Run(command, LongestAnswer) < 0)
                return;
        }
    }

    std::mutex mutex;
    std::condition_variable changed;
    std::thread worker;
    std::map<int, Note> notes;
    bool clearsShown = false;
    bool isChanged = false;
    bool isLeaving = false;
};

static Scheduler& Shared()
{
    static Scheduler scheduler;
    return scheduler;
}

// A simulated game shows no notifications.
bool IsSupported()
{
    static const bool isInstalled
        = std::getenv("XDG_RUNTIME_DIR") && Process::IsInstalled("systemd-run") && Process::IsInstalled("notify-send");
    return isInstalled && !Clock::IsSimulated();
}

void Schedule(int id, double delaySeconds, const std::string& title, const std::string& text, const Style& style)
{
    if (!IsSupported())
        return;
    const auto delay = std::chrono::milliseconds(::Round<int64_t>(std::clamp(delaySeconds, 0.0, 1e9) * 1000));
    Shared().Change([&](auto& notes) { notes[id] = {Calendar::now() + delay, title, text, style}; });
}

void Cancel(int id)
{
    if (IsSupported())
        Shared().Change([&](auto& notes) { notes.erase(id); });
}

void CancelAll()
{
    if (IsSupported())
        Shared().Change([](auto& notes) { notes.clear(); });
}

void ClearShown()
{
    if (IsSupported())
        Shared().ClearShown();
}

}
