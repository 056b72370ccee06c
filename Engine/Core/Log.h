#pragma once
#include <functional>
#include <string_view>

enum class LogKind { Error, Assert, Warning, Log, Exception };

struct LogLine {
    LogKind Kind;
    std::string_view Message;
    std::string_view Stack; // function names, innermost first; empty for plain lines
};

// The engine's log. Lines go to standard error and to all handlers.
namespace Log {

// Any thread may write. If an error is written without a stack, handlers get the caller's.
void Write(LogKind kind, std::string_view message, std::string_view stack = {});
inline void Info(std::string_view message)
{
    Write(LogKind::Log, message);
}
inline void Warning(std::string_view message)
{
    Write(LogKind::Warning, message);
}
inline void Error(std::string_view message)
{
    Write(LogKind::Error, message);
}

using Handler = std::function<void(const LogLine&)>;

enum class HandlerThread {
    Main, // every line, on the game's thread; lines from other threads wait for the next frame
    Any   // every line, at once, on whichever thread writes it
};

// Returns the handler's number. Once RemoveHandler has returned, the handler is not called again.
int AddHandler(Handler handler, HandlerThread thread = HandlerThread::Main);
void RemoveHandler(int number); // an unknown number does nothing

void DeliverWaiting(); // once a frame: gives the lines of other threads to the handlers of the main thread

// While quiet, standard error gets only errors, and none that begins with the prefix.
void SetQuiet(bool quiet, std::string_view remarkPrefix = {});

}
