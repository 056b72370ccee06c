#include "Frame/GameMessage.h"
#include "Types/TypeDesc.h"

std::string GameMessage::ToString() const
{
    return EnumName(Type);
}
