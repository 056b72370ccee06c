/*
 * Builds an achievement's texts from its Type, so variants of a type share them, and its icon from
 * its Id.
 */
#include "Data/Defs/AchDef.h"

#include "Data/Texts/Texts.h"
#include "Util/ZintUtils.Text.h"

Ref<Sprite> AchDef::GetUncachedIcon()
{
    return FindIcon(fmt::format("Ach_{}", Id));
}

std::string AchDef::GetUncachedDesc()
{
    // Keys count from 1, so the type with value 0 reads ach_desc_1.
    const std::string text = GameCode::TOKEN(fmt::format("ach_desc_{}", int(Type) + 1));
    return GameCode::Fill(text, "{VALUE}", GameCode::TEXT_K(TargetValue));
}

std::string AchDef::GetUncachedName()
{
    const std::string name = GameCode::TOKEN(fmt::format("ach_name_{}", int(Type) + 1));
    return Variant >= 2 ? name + ZintUtils::GetRomanNumber(Variant) : name;
}

std::string AchDef::ToString() const
{
    return fmt::format("{} ({})", EnumName(Type), TargetValue);
}
