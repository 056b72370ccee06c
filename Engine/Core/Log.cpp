#include "Core/Log.h"
#include "Core/Errors.h"

#include <algorithm>
#include <cstdio>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace Log {

struct Listener {
    int Number;
    HandlerThread Thread;
    Handler Call;
};

struct WaitingLine {
    LogKind Kind;
    std::string Message;
    std::string Stack;
};

static std::recursive_mutex mutex;
static std::vector<std::shared_ptr<Listener>> listeners;
static std::vector<WaitingLine> waiting;
static int lastNumber = 0;
static bool isQuiet = false;
static std::string_view remarks;
static const std::thread::id mainThread = std::this_thread::get_id();

static void Deliver(const LogLine& line, HandlerThread thread)
{
    // A copy, since a handler may add and remove handlers, or write lines of its own.
    const auto current = listeners;
    for (const auto& listener : current)
        if (listener->Thread == thread && listener->Call)
            listener->Call(line);
}

void Write(LogKind kind, std::string_view message, std::string_view stack)
{
    const std::lock_guard lock(mutex);
    const bool isError = kind != LogKind::Log && kind != LogKind::Warning;
    const bool isRemark = !remarks.empty() && message.starts_with(remarks);
    std::string ownStack;
    if (isError && !isRemark && stack.empty() && !listeners.empty()) { // finding the stack is slow: only for handlers
        ownStack = CallStack();
        stack = ownStack;
    }
    if (!isQuiet || (isError && !isRemark))
        std::fprintf(stderr, "%.*s\n", int(message.size()), message.data());
    if (kind == LogKind::Exception)
        std::fprintf(stderr, "%.*s", int(stack.size()), stack.data());

    const LogLine line{kind, message, stack};
    Deliver(line, HandlerThread::Any);
    if (std::this_thread::get_id() == mainThread)
        Deliver(line, HandlerThread::Main);
    else
        waiting.push_back({kind, std::string(message), std::string(stack)});
}

int AddHandler(Handler handler, HandlerThread thread)
{
    const std::lock_guard lock(mutex);
    listeners.push_back(std::make_shared<Listener>(Listener{++lastNumber, thread, std::move(handler)}));
    return lastNumber;
}

void RemoveHandler(int number)
{
    const std::lock_guard lock(mutex);
    std::erase_if(listeners, [&](const auto& listener) {
        if (listener->Number != number)
            return false;
        listener->Call = nullptr; // a delivery that is under way skips it
        return true;
    });
}

void DeliverWaiting()
{
    const std::lock_guard lock(mutex);
    const auto lines = std::exchange(waiting, {});
    for (const WaitingLine& line : lines)
        Deliver({line.Kind, line.Message, line.Stack}, HandlerThread::Main);
}

void SetQuiet(bool quiet, std::string_view remarkPrefix)
{
    remarks = remarkPrefix;
    isQuiet = quiet;
}

}
