#include "Frame/ZintScript.h"
#include "Frame/Diagnostics.h"

void ZintScript::fatal(std::string_view message)
{
    Log::Error(fmt::format("[Error] {}", message));
}

void ZintScript::Assert(bool expression, std::string_view message)
{
    GameCode::Assert(expression, message);
}

bool ZintScript::SanityCheck(bool expression, std::string_view message)
{
    Assert(expression, message);
    return expression;
}

void ZintScript::echo(std::string_view message)
{
    GameCode::echo(message);
}

void ZintScript::log(std::string_view message)
{
    GameCode::log(message);
}

void ZintScript::NotSupported(std::string_view message)
{
    GameCode::NotSupported(message);
}

void ZintScript::NotImplemented(std::string_view feature)
{
    GameCode::NotImplemented(feature);
}
