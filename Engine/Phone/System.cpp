/*
 * Answers questions about the Linux machine, opens links and pages with xdg-open, and reads and
 * writes whole files. WriteWhole and the thread of the late writer both end in Replace, which
 * writes a fresh file and renames it over the old one. ReadWhole and WriteWhole first wait for
 * late writes of the same file, so a caller finds its own earlier changes. SetFolders chooses the
 * folders and makes Preferences read again; DataFolder calls it by itself when no folder is set
 * yet.
 */
#include "Phone/System.h"
#include "Core/Log.h"
#include "Phone/Preferences.h"
#include "Phone/Process.h"

#include <chrono>
#include <condition_variable>
#include <deque>
#include <fcntl.h>
#include <fstream>
#include <malloc.h>
#include <mutex>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <sys/utsname.h>
#include <thread>
#include <unistd.h>

namespace fs = std::filesystem;

namespace System {

static fs::path dataFolder;
static fs::path bundleFolder;

static std::string Environment(const char* name)
{
    const char* value = std::getenv(name);
    return value ? value : "";
}

static std::string FirstLine(const fs::path& file)
{
    std::string line;
    std::getline(std::ifstream(file), line);
    return line;
}

std::string Language()
{
    constexpr std::pair<std::string_view, std::string_view> names[] = {
        {"ar", "Arabic"},
        {"cs", "Czech"},
        {"da", "Danish"},
        {"de", "German"},
        {"el", "Greek"},
        {"en", "English"},
        {"es", "Spanish"},
        {"fi", "Finnish"},
        {"fr", "French"},
        {"hu", "Hungarian"},
        {"id", "Indonesian"},
        {"it", "Italian"},
        {"ja", "Japanese"},
        {"ko", "Korean"},
        {"nb", "Norwegian"},
        {"nl", "Dutch"},
        {"pl", "Polish"},
        {"pt", "Portuguese"},
        {"ro", "Romanian"},
        {"ru", "Russian"},
        {"sv", "Swedish"},
        {"th", "Thai"},
        {"tr", "Turkish"},
        {"uk", "Ukrainian"},
        {"vi", "Vietnamese"},
        {"zh", "Chinese"},
    };
    // The first variable that is set decides, even when its language is not in the list: with
    // LC_ALL=sk_SK the result is English, whatever LANG says. "de_AT.UTF-8" is cut to "de" and
    // gives German.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const std::string locale = Environment(variable);
        if (locale.empty())
            continue;
        const std::string code = locale.substr(0, locale.find_first_of("_.@")); // "kok_IN" is not Korean
        for (const auto& [language, name] : names)
            if (code == language)
                return std::string(name);
        break;
    }
    return "English";
}

std::string PlatformName()
{
    return "Linux";
}

std::string DeviceName()
{
    // The last byte is kept out of the call, so the name ends with a null even when it is cut off.
    char name[256] = {};
    gethostname(name, sizeof name - 1);
    return name;
}

std::string DeviceModel()
{
    const std::string model = FirstLine("/sys/devices/virtual/dmi/id/product_name");
    return model.empty() ? "PC" : model;
}

std::string OperatingSystem()
{
    std::ifstream release("/etc/os-release");
    // The key includes the opening quote, and the closing one is cut off: PRETTY_NAME="Some Linux
    // 1" gives Some Linux 1.
    constexpr std::string_view key = "PRETTY_NAME=\"";
    for (std::string line; std::getline(release, line);)
        if (line.starts_with(key) && line.ends_with('"'))
            return line.substr(key.size(), line.size() - key.size() - 1);
    utsname system{};
    uname(&system);
    return std::string(system.sysname) + " " + system.release;
}

std::string UserAgent()
{
    return DataFolder().filename().string() + " (" + OperatingSystem() + ")";
}

bool HasPermission(std::string_view)
{
    return true;
}

void RequestPermission(std::string_view) { }

static std::future<int> Ended(int exitCode)
{
    std::promise<int> outcome;
    outcome.set_value(exitCode);
    return outcome.get_future();
}

static std::future<int> Open(const std::string& address)
{
    // Under a simulated clock no program is started, and the caller is told that it went well.
    return Clock::IsSimulated() ? Ended(0) : Process::Start({"xdg-open", address});
}

std::future<int> OpenLink(const std::string& address)
{
    // xdg-open would also take local files and other schemes, so the address must begin with one
    // of these three, in lower case.
    const bool isAllowed = address.starts_with("https://") || address.starts_with("http://") || address.starts_with("mailto:");
    if (isAllowed)
        return Open(address);
    Log::Error("No link that may be opened: " + address);
    return Ended(-1);
}

std::future<int> OpenPage(const fs::path& file)
{
    if (fs::exists(file))
        return Open(fs::absolute(file).string());
    Log::Error("No page that could be opened: " + file.string());
    return Ended(-1);
}

static fs::path HomeFolder()
{
    const fs::path home = Environment("HOME");
    // The user database is asked only when HOME is missing or relative.
    const passwd* user = home.is_absolute() ? nullptr : getpwuid(getuid());
    return user ? user->pw_dir : home;
}

static fs::path DefaultDataFolder()
{
    fs::path base = Environment("XDG_DATA_HOME");
    if (!base.is_absolute())
        base = HomeFolder() / ".local/share";
    // The folder is named after the executable, so a renamed program looks for its data elsewhere.
    return base / fs::read_symlink("/proc/self/exe").filename();
}

fs::path DataFolder()
{
    // The bundle folder is passed on because SetFolders sets both, and an empty path would wipe
    // it.
    if (dataFolder.empty())
        SetFolders({}, bundleFolder);
    return dataFolder;
}

fs::path BundleFolder()
{
    // Without a set folder, a program at /opt/game/bin/game uses /opt/game/bundles.
    return bundleFolder.empty() ? fs::read_symlink("/proc/self/exe").parent_path().parent_path() / "bundles" : bundleFolder;
}

// A file is written under a name with this ending, and gets its own name when it is whole. If the process is killed before, the
// unfinished file stays.
constexpr std::string_view UnfinishedSuffix = ".new";

void RemoveUnfinished(const fs::path& folder)
{
    constexpr std::chrono::minutes LongestWrite{1}; // another process may still be writing a younger file
    // With an error code, a folder that cannot be opened gives an empty loop instead of an
    // exception.
    std::error_code failure;
    for (const fs::directory_entry& file : fs::directory_iterator(folder, failure))
        if (file.path().extension() == UnfinishedSuffix
            && fs::file_time_type::clock::now() - file.last_write_time(failure) > LongestWrite)
            fs::remove(file, failure);
}

void SetFolders(fs::path data, fs::path bundles)
{
    dataFolder = data.empty() ? DefaultDataFolder() : std::move(data);
    bundleFolder = std::move(bundles);
    std::error_code failure;
    fs::create_directories(dataFolder, failure);
    // The rights are set on each call, because create_directories leaves those of an existing
    // folder alone and lets the umask decide on a new one.
    if (!failure)
        fs::permissions(dataFolder, fs::perms::owner_all, failure);
    if (failure)
        Log::Error(fmt::format("Nothing can be kept in {}: {}", dataFolder.string(), failure.message()));
    RemoveUnfinished(dataFolder);
    // Values kept from the former folder must not end up in the file of the new one.
    Preferences::Forget();
}

bool LockDataFolder()
{
    // The handle stays open because closing it gives up the lock. A second call has to close the
    // old one first: flock treats a newly opened handle as another owner, so the game would lock
    // itself out. O_CLOEXEC keeps started programs from holding the lock after the game has ended.
    static int handle = -1;
    if (handle >= 0)
        close(handle);
    handle = open(DataFolder().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // On a file system without locks, the game starts all the same.
    return handle < 0 || flock(handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

static bool WriteAll(int file, std::string_view bytes)
{
    // One write may take only a part of the bytes, so the rest is tried again until nothing is
    // left.
    while (!bytes.empty()) {
        const ssize_t written = write(file, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR)
            continue;
        if (written <= 0)
            return false;
        bytes.remove_prefix(size_t(written));
    }
    return true;
}

static void SyncFolder(const fs::path& folder)
{
    // A rename changes the folder, not the file, so it is sure to survive a power cut only when
    // the folder is synced too.
    const int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle < 0)
        return;
    fsync(handle);
    close(handle);
}

static bool Replace(const fs::path& file, std::string_view bytes, bool waitsForDisk)
{
    // The name is this process's own: two games at a time may overwrite each other's file, but never mix them.
    const fs::path fresh = file.string() + "." + std::to_string(getpid()) + std::string(UnfinishedSuffix);
    const int handle = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, S_IRUSR | S_IWUSR);
    if (handle < 0)
        return false;
    // The sync has to come before the rename. Otherwise a power cut could leave the file's own
    // name on content that never reached the disk.
    bool isWritten = WriteAll(handle, bytes) && (!waitsForDisk || fsync(handle) == 0);
    // close stands first so that it runs even after a failed write; its own error counts too,
    // since some file systems report a failed write only there.
    isWritten = close(handle) == 0 && isWritten;
    isWritten = isWritten && rename(fresh.c_str(), file.c_str()) == 0;
    if (!isWritten)
        unlink(fresh.c_str());
    else if (waitsForDisk)
        SyncFolder(file.parent_path());
    return isWritten;
}

namespace {

// Writes files on a thread, which exists only while there is something to write.
class LateWriter {
public:
    // A thread that is still joinable when it is destroyed would end the process, so the queue is
    // finished and the thread joined first.
    ~LateWriter() { Wait(); }

    // An empty queue means that the last thread has left its loop or that there was none. Joining
    // it under the lock is therefore harmless, as it needs the lock no more. A `done` function may
    // add jobs, but must not wait for a file in the queue, because only its own thread could write
    // that file.
    void Add(fs::path file, std::string bytes, std::function<void(bool)> done)
    {
        const std::lock_guard lock(mutex);
        if (jobs.empty()) {
            if (worker.joinable())
                worker.join();
            worker = std::thread([this] { Work(); });
        }
        // A job that has begun is left alone, since Work reads it without the lock. If a file is
        // being written and two newer versions arrive, one job waits behind it, with the last
        // bytes and both `done` functions.
        const auto waiting = std::ranges::find_if(jobs, [&](const Job& other) { return !other.IsBegun && other.File == file; });
        Job& job = waiting == jobs.end() ? jobs.emplace_back(Job{.File = std::move(file)}) : *waiting;
        job.Bytes = std::move(bytes);
        job.Done.push_back(std::move(done));
    }

    // Waits until one file is written, or all of them.
    void Wait(const fs::path& file = {})
    {
        std::unique_lock lock(mutex);
        finished.wait(
            lock, [&] { return std::ranges::none_of(jobs, [&](const Job& job) { return file.empty() || job.File == file; }); });
        if (jobs.empty() && worker.joinable())
            worker.join();
    }

private:
    struct Job {
        fs::path File;
        std::string Bytes;
        std::vector<std::function<void(bool)>> Done;
        bool IsBegun = false;
    };

    void Work()
    {
        std::unique_lock lock(mutex);
        while (!jobs.empty()) {
            Job& job = jobs.front(); // stays where it is while others are added behind it
            job.IsBegun = true;
            // The lock is released during the slow write, so that Add need not wait for the disk.
            lock.unlock();
            const bool isWritten = Replace(job.File, job.Bytes, true);
            for (const auto& done : job.Done)
                if (done)
                    done(isWritten);
            lock.lock();
            // The job leaves the queue only after its `done` functions have run, so whoever waits
            // for the file finds them finished too.
            jobs.pop_front();
            finished.notify_all();
        }
    }

    std::mutex mutex;
    std::condition_variable finished;
    std::deque<Job> jobs;
    std::thread worker;
};

LateWriter& Writer()
{
    static LateWriter writer;
    return writer;
}

}

void WriteWholeLater(fs::path file, std::string bytes, std::function<void(bool)> done)
{
    Writer().Add(std::move(file), std::move(bytes), std::move(done));
}

void WaitForWrites()
{
    Writer().Wait();
}

bool WriteWhole(const fs::path& file, std::string_view bytes, bool waitsForDisk)
{
    // A late write that is still under way could otherwise put its older bytes over these.
    Writer().Wait(file);
    return Replace(file, bytes, waitsForDisk);
}

static bool IsTooLarge(const fs::path& file)
{
    // This is 67,108,864 bytes, and a file of just that size may still be read. An unknown size
    // does not count as too large.
    constexpr uintmax_t LargestFile = 64 << 20;
    std::error_code failure;
    const uintmax_t size = fs::file_size(file, failure);
    return !failure && size > LargestFile;
}

bool ReadWhole(const fs::path& file, std::string& bytes)
{
    Writer().Wait(file);
    std::error_code failure;
    if (!fs::is_regular_file(file, failure) || IsTooLarge(file))
        return false;
    const int handle = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (handle < 0)
        return false;
    bytes.clear();
    char part[1 << 16];
    ssize_t count = 0;
    // An interrupted read gives -1, which adds nothing and is tried again. After the loop, 0 means
    // the end of the file and -1 a real error, with the bytes read so far left in the string.
    while ((count = read(handle, part, sizeof part)) > 0 || (count < 0 && errno == EINTR))
        bytes.append(part, size_t(std::max<ssize_t>(count, 0)));
    close(handle);
    return count == 0;
}

bool MayWriteTo(const fs::path& folder)
{
    // Replacing a file creates and renames entries in its folder, so the rights to the folder
    // matter and not those to the file.
    return access(folder.c_str(), W_OK | X_OK) == 0;
}

bool IsLocked(const fs::path& file)
{
    std::error_code failure;
    std::string bytes;
    // A status that fails for want of rights is not the same as not_found, so such a file goes on
    // to the read and counts as locked.
    return fs::status(file, failure).type() != fs::file_type::not_found && !IsTooLarge(file) && !ReadWhole(file, bytes);
}

MemoryFigures Memory()
{
    const struct mallinfo2 heap = mallinfo2();
    size_t pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    const size_t pageSize = size_t(sysconf(_SC_PAGESIZE));
    // statm counts in pages: 5,000 pages of 4,096 bytes are 20,480,000 bytes. Large blocks that
    // malloc maps on their own are missing from uordblks, so hblkhd is added.
    return {heap.uordblks + heap.hblkhd, resident * pageSize, pages * pageSize};
}

}
