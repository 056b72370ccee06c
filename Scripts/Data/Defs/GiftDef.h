#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// One thing that the developers give to a single player.
struct GiftDef : ZintObject {
    eGiftType Type = eGiftType::Gold;
    eGiftOperation Operation = eGiftOperation::Add;
    int ValueInt = 0;
    std::string ValueString; // the value as text: a title, a message, or numbers with colons between them

    std::string ToString() const { return EnumName(Type); }
};
