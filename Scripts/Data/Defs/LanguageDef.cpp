/*
 * Names a language's icon after its type and describes it as text.
 */
#include "Data/Defs/LanguageDef.h"

Ref<Sprite> LanguageDef::GetUncachedIcon()
{
    return FindIcon("Language_" + EnumName(Type));
}

std::string LanguageDef::ToString() const
{
    return fmt::format("{} ({})", EnumName(Type), IsDisabled ? "Disabled" : "Enabled");
}
