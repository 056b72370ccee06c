#pragma once
#include "Core/Log.h"

#include <string>

// Keeps errors of the engine and lines that start with "[Fatal]" or "[Assert]" in a file that support can ask for.
// Scrambled against a passing glance only: no passwords, tokens or addresses in logged lines.
namespace FileLog {

inline constexpr int64_t MaxLogFileSizeInBytes = 32 << 20; // past it the file starts anew
inline int Handler = 0;                                    // its number with the log; outlives a reload of the code

void Register(); // with the engine's log; again changes nothing
void LogToFile(const LogLine& line);
void FlushLogFile();
std::string GetLogFilepath();
std::string GetLogFileContent(); // empty without a file

}
