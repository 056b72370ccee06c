#include "Dev/ZintDLLTools.h"

#include <fstream>
#include <spawn.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace ZintDLLTools {

namespace fs = std::filesystem;

// Splits a command line at its blanks. Quotes of either kind keep words together; no other character has a meaning.
static List<std::string> SplitWords(std::string_view text)
{
    List<std::string> words;
    char quote = 0;
    bool isInWord = false;
    for (const char character : text) {
        const bool wasInWord = std::exchange(isInWord, quote || character != ' ');
        if (isInWord && !wasInWord)
            words.emplace_back();
        if (quote ? character == quote : character == '"' || character == '\'')
            quote = quote ? 0 : character;
        else if (isInWord)
            words.back() += character;
    }
    return words;
}

static std::string TakeLines(int file)
{
    std::string text;
    std::ifstream stream(fmt::format("/proc/self/fd/{}", file));
    for (std::string line; std::getline(stream, line);)
        text += line + '\n';
    close(file);
    return text;
}

std::string ExecuteCommand(const std::string& command)
{
    List<std::string> words = SplitWords("/bin/bash " + command);
    std::vector<char*> arguments;
    for (std::string& word : words)
        arguments.push_back(word.data());
    arguments.push_back(nullptr);

    const int output = memfd_create("output", MFD_CLOEXEC), errors = memfd_create("errors", MFD_CLOEXEC);
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, output, STDOUT_FILENO);
    posix_spawn_file_actions_adddup2(&files, errors, STDERR_FILENO);
    pid_t child = 0;
    int status = -1;
    if (posix_spawn(&child, arguments[0], &files, nullptr, arguments.data(), environ) == 0)
        while (waitpid(child, &status, 0) < 0 && errno == EINTR) { }
    posix_spawn_file_actions_destroy(&files);
    return fmt::format("{}\n--exitcode>> {}\n--output>>\n{}\n--error>>\n{}", command,
        WIFEXITED(status) ? WEXITSTATUS(status) : -1, TakeLines(output), TakeLines(errors));
}

bool TryRun(const std::function<void()>& operation, const std::string& errorMessage)
{
    try {
        operation();
        return true;
    } catch (const std::exception& error) {
        Log::Error((errorMessage.empty() ? "Error: " : "Error (" + errorMessage + ") :") + error.what());
        return false;
    }
}

static void RefuseRoot(const fs::path& path)
{
    if (path.empty() || !fs::weakly_canonical(fs::absolute(path)).has_relative_path())
        throw GameError(fmt::format("'{}' is not to be deleted", path.string()));
}

void DeleteDirectorySafe(const fs::path& path)
{
    TryRun([&] {
        RefuseRoot(path);
        if (fs::is_directory(path))
            fs::remove_all(path);
    });
}

void DeleteFileSafe(const fs::path& path)
{
    TryRun([&] {
        RefuseRoot(path);
        if (fs::is_regular_file(path))
            fs::remove(path);
    });
}

void CreateDirectorySafe(const fs::path& path)
{
    TryRun([&] { fs::create_directories(path); }, "Failed to create directory " + path.string());
}

static void CopyContents(const fs::path& source, const fs::path& destination, bool overwrite)
{
    if (*fs::weakly_canonical(fs::absolute(destination)).lexically_relative(fs::canonical(source)).begin() != "..")
        throw GameError(fmt::format("{} cannot be copied into itself", source.string()));
    const std::vector<fs::directory_entry> entries(fs::directory_iterator(source), {});
    CreateDirectorySafe(destination);
    for (const fs::directory_entry& entry : entries) {
        const fs::path copy = destination / entry.path().filename();
        const auto options = overwrite ? fs::copy_options::overwrite_existing : fs::copy_options::none;
        if (entry.is_directory())
            DirectoryCopy(entry.path(), copy, overwrite);
        else
            TryRun([&] { fs::copy_file(entry.path(), copy, options); }, "Failed to copy file " + copy.string());
    }
}

void DirectoryCopy(const fs::path& source, const fs::path& destination, bool overwrite)
{
    if (std::error_code failure; !fs::is_directory(source, failure))
        return Log::Error("Source directory does not exist or could not be found: " + source.string());
    TryRun([&] { CopyContents(source, destination, overwrite); });
}

}
