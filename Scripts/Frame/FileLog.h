#pragma once
#include "Core/Log.h"

#include <string>

// Keeps errors of the engine and lines that start with "[Fatal]" or "[Assert]" in a file that support can ask for.
// The file is scrambled, not encrypted: no passwords, tokens or addresses may stand in logged lines.
namespace FileLog {

inline constexpr int64_t MaxLogFileSizeInBytes = 32 << 20; // past it the file starts anew
inline int Handler = 0;                                    // number of the log's handler; stays when the code is reloaded

void Register(); // adds LogToFile to the engine's log; a second call changes nothing
void LogToFile(const LogLine& line);
void FlushLogFile();
std::string GetLogFilepath();
std::string GetLogFileContent(); // empty without a file

}
