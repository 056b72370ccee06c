#pragma once
#include <filesystem>
#include <functional>
#include <string>

// For build scripts. Failures of files and folders are logged, and never raised.
namespace ZintDLLTools {

// The text names a script and its arguments, as it would behind "bash". Waits, and answers the command, its exit code and all it
// wrote.
std::string ExecuteCommand(const std::string& command);

bool TryRun(const std::function<void()>& operation, const std::string& errorMessage = {});
void DeleteDirectorySafe(const std::filesystem::path& path); // with all that is in it; never the root, or an empty path
void DeleteFileSafe(const std::filesystem::path& path);
void CreateDirectorySafe(const std::filesystem::path& path);
void DirectoryCopy(
    const std::filesystem::path& source, const std::filesystem::path& destination, bool overwrite); // not into itself

}
