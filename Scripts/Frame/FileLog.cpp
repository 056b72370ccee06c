#include "Frame/FileLog.h"
#include "Core/DateTime.h"
#include "Core/Text.h"
#include "Net/WebRequest.h"
#include "Phone/System.h"

#include <fstream>

namespace FileLog {

constexpr char16_t ScrambleKey = 0x17; // support's reader uses the same

static std::string logBuffer;
static int handler = 0;

void Register()
{
    Log::RemoveHandler(handler);
    handler = Log::AddHandler(LogToFile);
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

static std::string Scramble(std::string_view text)
{
    std::u16string units = Text::ToUnits(text);
    for (char16_t& unit : units)
        unit ^= ScrambleKey;
    return WebRequest::Escape(Text::FromUnits(units));
}

// A chunk that cannot be written is dropped, without a word: a line about it would come back here.
void FlushLogFile()
{
    if (logBuffer.empty())
        return;
    const std::string chunk = Scramble(std::exchange(logBuffer, {}));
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
