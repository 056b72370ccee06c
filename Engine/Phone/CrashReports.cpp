#include "Phone/CrashReports.h"
#include "Phone/System.h"

#include <climits>
#include <csignal>
#include <cstring>
#include <execinfo.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace CrashReports {

constexpr int FatalSignals[] = {SIGSEGV, SIGBUS, SIGILL, SIGFPE, SIGABRT};
constexpr int MostFrames = 64;

static std::vector<std::function<void(Status)>> checks;

// The signal handler may neither allocate memory nor take a lock. So all that it needs is prepared here.
static char path[PATH_MAX];
static struct sigaction handlersBefore[NSIG];
static char spareStack[64 << 10]; // for the handler, since a full stack may be the reason of the crash

static void OnFatalSignal(int signal, siginfo_t* info, void*)
{
    if (const int file = open(path, O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, S_IRUSR | S_IWUSR); file >= 0) {
        for (const char* text : {"Ended by SIG", sigabbrev_np(signal), "\n"})
            (void)!write(file, text, std::strlen(text));
        void* frames[MostFrames];
        backtrace_symbols_fd(frames, backtrace(frames, MostFrames), file);
        close(file);
    }
    // Then ends the program as without this handler. A fault happens again by itself; a signal that was sent has to be sent
    // again.
    sigaction(signal, &handlersBefore[signal], nullptr);
    if (info->si_code <= 0)
        raise(signal);
}

static void Install()
{
    void* frame = nullptr;
    backtrace(&frame, 1); // the first call loads a library, which the handler must not do
    if (stack_t stack{}; sigaltstack(nullptr, &stack) == 0 && (stack.ss_flags & SS_DISABLE)) {
        stack = {.ss_sp = spareStack, .ss_flags = 0, .ss_size = sizeof spareStack};
        sigaltstack(&stack, nullptr);
    }
    struct sigaction action { };
    action.sa_sigaction = OnFatalSignal;
    action.sa_flags = SA_SIGINFO | SA_ONSTACK;
    for (const int signal : FatalSignals)
        sigaction(signal, &action, &handlersBefore[signal]);
}

std::filesystem::path File()
{
    return System::DataFolder() / "crash.txt";
}

void CheckDependencies(std::function<void(Status)> answered)
{
    checks.push_back(std::move(answered));
}

void Start()
{
    const bool isFirst = !path[0];
    std::snprintf(path, sizeof path, "%s", File().c_str());
    if (isFirst)
        Install();
}

void Update()
{
    for (const auto& answered : std::exchange(checks, {}))
        answered(access(System::DataFolder().c_str(), W_OK) == 0 ? Status::Available : Status::NoWritableFolder);
}

}
