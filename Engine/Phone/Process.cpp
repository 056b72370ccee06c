/*
 * Starts other programs with posix_spawnp and collects their exit codes. Start leaves the wait to
 * a detached thread and answers through a future, while Run waits on the calling thread and kills
 * the program at the limit. Either way, a child that was started is waited for once, which also
 * frees its process entry.
 */
#include "Phone/Process.h"

#include <cerrno>
#include <csignal>
#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <sstream>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

extern char** environ;

namespace Process {

static pid_t Spawn(const std::vector<std::string>& command)
{
    // These pointers lead into the strings of the command, which must therefore outlive the spawn.
    // The command needs at least one entry, the program's name, and the list must end with a null.
    std::vector<char*> arguments;
    for (const std::string& argument : command)
        arguments.push_back(const_cast<char*>(argument.c_str()));
    arguments.push_back(nullptr);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    for (const int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
        posix_spawn_file_actions_addopen(&files, stream, "/dev/null", O_RDWR, 0);
    pid_t child = -1;
    const int error = posix_spawnp(&child, arguments[0], &files, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&files);
    return error ? -1 : child;
}

static int WaitFor(pid_t child)
{
    int status = 0;
    while (waitpid(child, &status, 0) < 0)
        if (errno != EINTR)
            return -1;
    // A program that was ended by a signal has no exit code and gives -1, as one that Run kills
    // does.
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

std::future<int> Start(const std::vector<std::string>& command)
{
    std::promise<int> outcome;
    std::future<int> exitCode = outcome.get_future();
    if (const pid_t child = Spawn(command); child < 0)
        outcome.set_value(-1);
    else // a thread waits for the program, which would otherwise stay a zombie when it ends
        std::thread([child, outcome = std::move(outcome)]() mutable { outcome.set_value(WaitFor(child)); }).detach();
    return exitCode;
}

int Run(const std::vector<std::string>& command, std::chrono::milliseconds limit)
{
    const pid_t child = Spawn(command);
    if (child < 0)
        return -1;
    // waitpid knows no time limit. This descriptor becomes readable when the child ends, so poll
    // can wait for it with one.
    pollfd end{.fd = int(syscall(SYS_pidfd_open, child, 0)), .events = POLLIN};
    if (end.fd < 0)
        return WaitFor(child); // an old system has no such call: then there is no limit
    int hasEnded = 0;
    while ((hasEnded = poll(&end, 1, int(limit.count()))) < 0 && errno == EINTR) { }
    // A result of 0 means that the limit has passed. The child has not been waited for yet, so its
    // number cannot belong to another process.
    if (!hasEnded)
        kill(child, SIGKILL);
    close(end.fd);
    return WaitFor(child);
}

bool IsInstalled(const std::string& program)
{
    const char* path = std::getenv("PATH");
    std::istringstream folders(path ? path : "/usr/bin:/bin");
    for (std::string folder; std::getline(folders, folder, ':');)
        if (access((folder + "/" + program).c_str(), X_OK) == 0)
            return true;
    return false;
}

}
