#include "Frame/Diagnostics.h"

namespace GameCode {

static void Write(LogKind kind, std::string_view prefix, std::string_view message)
{
    Log::Write(kind, std::string(prefix) + std::string(message));
}

void fatal(std::string_view message)
{
    Write(LogKind::Error, "[Fatal] ", message);
}

void Assert(bool expression, std::string_view message)
{
    if (!expression)
        Write(LogKind::Error, "[Assert] ", message);
}

void echo(std::string_view message)
{
    Write(LogKind::Error, EchoPrefix, message);
}

void log(std::string_view message)
{
    Write(LogKind::Log, "[Log] ", message);
}

void TEMP(std::string_view message)
{
    Write(LogKind::Log, "[Temp] ", message);
}

void NotSupported(std::string_view message)
{
    Write(LogKind::Error, "[NotSupported] ", message);
}

void NotImplemented(std::string_view feature)
{
    Write(LogKind::Error, "[NotImplemented] ", feature);
}

}
