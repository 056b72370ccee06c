/*
 * Builds a scroll's icon and texts, and finds scrolls by type. Name and icon follow from the Id,
 * while the description depends on the Type.
 */
#include "Data/Defs/ScrollDef.h"

#include "Data/Tables/RowOf.h"
#include "Data/Texts/Texts.h"

Ref<Sprite> ScrollDef::GetUncachedIcon()
{
    return FindIcon(fmt::format("Scroll_{}", Id));
}

std::string ScrollDef::GetUncachedDesc()
{
    // Adds the duration on a line of its own, for the scrolls whose effect lasts.
    const auto withDuration
        = [&](const std::string& effect) { return effect + "<br>" + GameCode::TOKEN("g_duration", EffectDuration); };
    switch (Type) {
    case eScroll::Teleport:
        return GameCode::TOKEN("scroll_desc_1");
    case eScroll::Revive:
        return GameCode::TOKEN("scroll_desc_2");
    case eScroll::Fury:
    case eScroll::Gold:
    case eScroll::AbCooldown:
    case eScroll::SpeedUp:
        // The sign picks the sentence and abs removes it from the number: 3 uses scroll_desc_3
        // with 3, and -0.75 uses scroll_desc_4 with 0.75. A value of 0 counts as not positive.
        return withDuration(GameCode::TOKEN(EffectValue > 0 ? "scroll_desc_3" : "scroll_desc_4",
            GameCode::GetAttribName(EffectAttrib), GameCode::TEXT100(std::abs(EffectValue))));
    case eScroll::RegenHP:
        return withDuration(GameCode::TOKEN("scroll_desc_7", GameCode::GetAttribName(EffectAttrib)));
    default:
        // A type without a case has an empty description.
        return {};
    }
}

std::string ScrollDef::GetUncachedName()
{
    return GameCode::TOKEN(fmt::format("scroll_name_{}", Id));
}

std::string ScrollDef::ToString() const
{
    return EnumName(Type);
}

Ref<ScrollDef> GameScrollData::GetByType(eScroll type) const
{
    return RowOf(Items, type);
}
