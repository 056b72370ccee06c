#pragma once
#include "Core/Log.h"
#include "Core/Ref.h"
#include "Util/IsPresent.h"

#include <string>
#include <string_view>

// Failures are logged, and the game goes on. The prefix tells what kind of line it is; lines that start with "[Fatal]" or
// "[Assert]" are kept in the log file.
namespace GameCode {

void fatal(std::string_view message);
void Assert(bool expression, std::string_view message);   // "assert" is a macro of the language
inline constexpr std::string_view EchoPrefix = "[Echo] "; // an error line, only so that every console shows it
void echo(std::string_view message);
void log(std::string_view message);
void TEMP(std::string_view message);
void NotSupported(std::string_view message);
void NotImplemented(std::string_view feature);
inline void InvalidCodePath() { }

// Guards: on false the caller skips its work silently.
inline bool SanityCheck(bool expression, std::string_view /*message*/)
{
    return expression;
}
template <class T> bool SanityNull(const T& value, std::string_view /*message*/)
{
    return ZintUtils::IsPresent(value);
}

}

// Marks a region that a profiler may measure: "const Profile& sample = Profile::Begin("Name");". It does nothing by itself.
class Profile {
public:
    static const Profile& Begin(std::string_view /*sampleName*/)
    {
        static const Profile shared;
        return shared;
    }
    void Dispose() const { }
};
