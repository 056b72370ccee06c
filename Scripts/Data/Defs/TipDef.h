/*
 * Pairs a tip with its flags, and prints its type.
 */
#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

struct TipDef : ZintObject {
    eTip Type = eTip::GearUpgrades;
    eTipFlags Flags = eTipFlags::None;

    std::string ToString() const { return EnumName(Type); }
};
