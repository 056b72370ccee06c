#include "Core/Errors.h"
#include "Core/Log.h"
#include "Types/TypeDesc.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <fmt/format.h>

#include <cstdlib>

static std::string NameOfCode(void* address)
{
    Dl_info info{};
    if (!dladdr(address, &info) || !info.dli_sname)
        return fmt::format("{}", address);
    int status = 0;
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &status), std::free);
    return name ? name.get() : info.dli_sname;
}

static std::string DescribeFrames(void* const* frames, int depth)
{
    static thread_local std::unordered_map<void*, std::string> names; // finding a name is slow: it searches all symbols
    std::string text;
    for (void* address : std::span(frames, size_t(depth))) {
        const auto [name, isNew] = names.try_emplace(address);
        if (isNew)
            name->second = NameOfCode(address);
        text += name->second + '\n';
    }
    return text;
}

GameError::GameError(std::string message)
    : message(std::move(message))
    , depth(backtrace(frames, MaxDepth))
{
}

std::string GameError::Stack() const
{
    return DescribeFrames(frames + 1, depth - 1);
}

std::string CallStack()
{
    void* frames[32];
    const int depth = backtrace(frames, 32);
    return DescribeFrames(frames + 1, depth - 1);
}

void RaiseGone(const TypeDesc& type)
{
    throw GameError(fmt::format("Nothing there where a {} was expected", type.Name));
}

void RaiseOutside(long long index, size_t count)
{
    throw GameError(fmt::format("Index {} is outside of {} elements", index, count));
}

void LogCurrentError()
{
    try {
        throw;
    } catch (const GameError& error) {
        Log::Write(LogKind::Exception, fmt::format("GameError: {}", error.what()), error.Stack());
    } catch (const std::exception& error) {
        int status = 0;
        char* name = abi::__cxa_demangle(typeid(error).name(), nullptr, nullptr, &status);
        Log::Write(LogKind::Exception, fmt::format("{}: {}", name ? name : "exception", error.what()), CallStack());
        std::free(name);
    } catch (...) {
        Log::Write(LogKind::Exception, "Unknown error", CallStack());
    }
}
