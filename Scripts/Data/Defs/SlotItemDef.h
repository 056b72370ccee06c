#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// Something that can wait in an action slot of the fight's screen.
struct SlotItemDef : ZintObject {
    eActionItem Type = eActionItem::None;
    std::string IconName;
    int SlotIndex = 0;
    int Priority = 0; // a new item goes in front of the first one of lower priority
    eSlotFlags Flags = eSlotFlags::Nothing;
    std::string BGAnimation;

    static Ref<SlotItemDef> Get(eActionItem itemType);
    bool CanHaveDuplicates() const { return !HasFlag(Flags, eSlotFlags::NoDuplicates); }
    bool IsSaved() const { return HasFlag(Flags, eSlotFlags::Saved); }
};
