#pragma once
#include <filesystem>
#include <functional>
#include <future>
#include <string>

// The machine around the game.
namespace System {

std::string Language();     // "English", "German", "Chinese"...: of the locale
std::string PlatformName(); // "Linux"
std::string DeviceName();
std::string DeviceModel();
std::string OperatingSystem(); // with its version
std::string UserAgent();
bool HasPermission(std::string_view name); // a desktop grants all
void RequestPermission(std::string_view name);

// With the system's own program, started directly and never through a shell. Only http, https and mailto.
// The exit code of that program comes once it has ended: 0 when it has opened the address.
std::future<int> OpenLink(const std::string& address);
std::future<int> OpenPage(const std::filesystem::path& file); // a page that came with the game, in the same way

std::filesystem::path DataFolder(); // the user's own for this game, readable by nobody else
std::filesystem::path BundleFolder();
// Before anything reads or writes. Nothing for data: named after the program, where the desktop keeps such things.
void SetFolders(std::filesystem::path data, std::filesystem::path bundles);
// Two games on the same files would wipe each other's progress. False when another one has them; held until the process ends.
bool LockDataFolder();

// Writes beside the file, then renames: whoever reads finds the old content or the new one, whole. False when it failed.
bool WriteWhole(const std::filesystem::path& file, std::string_view bytes, bool waitsForDisk = false);
bool ReadWhole(
    const std::filesystem::path& file, std::string& bytes); // false also for more than 64 MB: the game writes no such file
bool MayWriteTo(const std::filesystem::path& folder);
bool IsLocked(const std::filesystem::path& file); // it is there, or may be, but cannot be opened: its rights, a broken disk

// The same as WriteWhole that waits for the disk, but on a thread of its own, one file after the other. Bytes that still wait
// give way to newer ones for the same file. The outcome is told on that thread. Reading or writing the file waits for it.
void WriteWholeLater(std::filesystem::path file, std::string bytes, std::function<void(bool isWritten)> done);
void WaitForWrites();

// Removes what killed processes have left half written. The data folder is tidied at the start.
void RemoveUnfinished(const std::filesystem::path& folder);

struct MemoryFigures {
    size_t Allocated = 0;
    size_t Resident = 0;
    size_t Virtual = 0;
};
MemoryFigures Memory();

}
