#include "Frame/FileLog.h"
#include "Core/DateTime.h"
#include "Net/WebRequest.h"
#include "Phone/System.h"
#include "Util/ZintUtils.Text.h"

#include <fstream>

namespace FileLog {

static std::string logBuffer;

void Register()
{
    Log::RemoveHandler(Handler);
    Handler = Log::AddHandler(LogToFile);
}

void LogToFile(const LogLine& line)
{
    const bool isKept
        = line.Kind == LogKind::Exception || line.Message.starts_with("[Assert]") || line.Message.starts_with("[Fatal]");
    if (!isKept)
        return;
    logBuffer += fmt::format("\n(ZWS) Timestamp: {}\n{}\n{}", DateTime::Now().Text(), line.Message, line.Stack);
    FlushLogFile();
}

// Text that cannot be written is dropped without a message, since the line about it would come back here.
void FlushLogFile()
{
    if (logBuffer.empty())
        return;
    const std::string chunk = WebRequest::Escape(ZintUtils::XORString(std::exchange(logBuffer, {}), ZintUtils::SharedXORKey));
    std::error_code failure;
    const auto size = std::filesystem::file_size(GetLogFilepath(), failure);
    const bool startsAnew = !failure && int64_t(size) > MaxLogFileSizeInBytes;
    std::ofstream file(GetLogFilepath(), std::ios::binary | (startsAnew ? std::ios::trunc : std::ios::app));
    file << chunk;
}

std::string GetLogFilepath()
{
    return System::DataFolder().string() + "/vqr_log.txt";
}

std::string GetLogFileContent()
{
    std::error_code failure;
    if (!std::filesystem::exists(GetLogFilepath(), failure))
        return {};
    FlushLogFile();
    std::string content;
    System::ReadWhole(GetLogFilepath(), content);
    return content;
}

}
