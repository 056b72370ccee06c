/*
 * Looks up an actor's attributes, caps their values, and picks animation variants by adding one
 * variant bit to a tag.
 */
#include "Data/Defs/ActorDef.h"

#include "Data/Texts/Texts.h"
#include "Util/ZintRandom.h"

namespace {

constexpr int FirstVariantBit = 11;

}

void AttribDef::CapValue(float& finalValue) const
{
    if (ValueCap > 0)
        finalValue = std::min(finalValue, ValueCap);
}

std::string AttribDef::ToString() const
{
    return EnumName(Type) + "=" + GameCode::PlainText(ValueBase);
}

// The pointer leads into Attribs, so don't keep it across a change to that list.
const AttribDef* ActorDef::GetAttrib(eAttrib attrib) const
{
    for (const AttribDef& def : Attribs)
        if (def.Type == attrib)
            return &def;
    return nullptr;
}

eAnimTag ActorDef::GetAnimVariant(eAnimTag tag, int variant)
{
    // Variant 1 gives bit 11 and variant 2 bit 12; the remainder keeps the shift below 32, as the
    // language demands.
    const unsigned bit = unsigned(FirstVariantBit - 1 + variant) % 32;
    return tag | eAnimTag(1u << bit);
}

eAnimTag ActorDef::GetRandomAttackVariant(int maxCount)
{
    return GetAnimVariant(eAnimTag::Attack, ZintRandom::Inclusive(1, maxCount));
}

eAnimTag ActorDef::GetRandomIdleVariant(int maxCount)
{
    return GetAnimVariant(eAnimTag::Idle, ZintRandom::Inclusive(1, maxCount));
}
