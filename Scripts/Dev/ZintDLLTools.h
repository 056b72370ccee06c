#pragma once
#include <filesystem>
#include <functional>
#include <string>

// Tools for build scripts. Failures with files and folders are logged, never raised.
namespace ZintDLLTools {

// Runs bash with a script and its arguments, and waits for the end. Returns the command, its exit code and all that it wrote.
std::string ExecuteCommand(const std::string& command);

bool TryRun(const std::function<void()>& operation, const std::string& errorMessage = {});
void DeleteDirectorySafe(const std::filesystem::path& path); // with all that is in it; never the root, or an empty path
void DeleteFileSafe(const std::filesystem::path& path);
void CreateDirectorySafe(const std::filesystem::path& path);
// A folder cannot be copied into itself.
void DirectoryCopy(const std::filesystem::path& source, const std::filesystem::path& destination, bool overwrite);

}
