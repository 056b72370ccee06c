/*
 * Describes a daily reward candidate by its type and value.
 */
#include "Data/Defs/DailyRewardDef.h"

std::string DailyRewardDef::ToString() const
{
    return fmt::format("{} (Value: {})", EnumName(Type), Value);
}
