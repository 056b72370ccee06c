#pragma once
#include <filesystem>
#include <functional>
#include <future>
#include <string>

// The machine that the game runs on.
namespace System {

std::string Language();     // "English", "German", "Chinese"...: of the locale
std::string PlatformName(); // "Linux"
std::string DeviceName();
std::string DeviceModel();
std::string OperatingSystem(); // with its version
std::string UserAgent();
bool HasPermission(std::string_view name); // a desktop grants all
void RequestPermission(std::string_view name);

// Opens an http, https or mailto address with the system's own program, which is started directly and never through a shell.
// The result is the exit code of that program, once it has ended: 0 when it has opened the address.
std::future<int> OpenLink(const std::string& address);
std::future<int> OpenPage(const std::filesystem::path& file); // a page that came with the game, in the same way

std::filesystem::path DataFolder(); // the user's own folder for this game, readable by nobody else
std::filesystem::path BundleFolder();
// To be called before anything is read or written. An empty path for data means a folder with the name of the program, in the
// place where the desktop keeps such data.
void SetFolders(std::filesystem::path data, std::filesystem::path bundles);
// Locks the data folder until the process ends: two games on the same files would wipe each other's progress. Returns false when
// another game has locked it.
bool LockDataFolder();

// Writes a new file beside the old one, then gives it the old one's name: a reader finds either the old content or the new one,
// whole. Returns false when that failed.
bool WriteWhole(const std::filesystem::path& file, std::string_view bytes, bool waitsForDisk = false);
// Returns false when the file cannot be read, or has more than 64 MB: the game writes no such file.
bool ReadWhole(const std::filesystem::path& file, std::string& bytes);
bool MayWriteTo(const std::filesystem::path& folder);
bool IsLocked(const std::filesystem::path& file); // it exists, or may exist, but cannot be read: no rights, a broken disk

// Does the same as WriteWhole with waitsForDisk, but on a thread of its own, one file after the other. Bytes that still wait are
// replaced by newer ones for the same file. `done` is called on that thread. ReadWhole and WriteWhole wait until the file is
// written.
void WriteWholeLater(std::filesystem::path file, std::string bytes, std::function<void(bool isWritten)> done);
void WaitForWrites();

// Removes the unfinished files of killed processes. SetFolders does so in the data folder.
void RemoveUnfinished(const std::filesystem::path& folder);

struct MemoryFigures {
    size_t Allocated = 0;
    size_t Resident = 0;
    size_t Virtual = 0;
};
MemoryFigures Memory();

}
