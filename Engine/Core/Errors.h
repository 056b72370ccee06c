#pragma once
#include <exception>
#include <string>
#include <string_view>

struct TypeDesc;

// A caller broke a rule, or something that was expected is gone. The error ends only the running callback, Tick
// or routine: the engine catches it there, logs it with its call stack, and goes on with the next one.
class GameError : public std::exception {
public:
    explicit GameError(std::string message);

    const char* what() const noexcept override { return message.c_str(); }
    std::string Stack() const; // function names, innermost first

private:
    static constexpr int MaxDepth = 32;

    std::string message;
    void* frames[MaxDepth];
    int depth;
};

std::string CallStack();

[[noreturn]] void RaiseGone(const TypeDesc& type);
[[noreturn]] void RaiseOutside(long long index, size_t count);

// Writes the error that is being handled to the log. Only inside a catch block.
void LogCurrentError();

// Makes the call and logs an error that it raises. Returns false if there was one.
template <class F> bool Guarded(F&& call)
{
    try {
        call();
        return true;
    } catch (...) {
        LogCurrentError();
        return false;
    }
}
