/*
 * Moves a window of slots along a longer list and tells which item each slot shows and which items
 * are out of sight.
 */
#include "UI/Parts/ArrowStrip.h"

void ArrowStrip::Move(int steps) const
{
    // The second remainder keeps a step back positive: with 5 items, -1 from 0 gives 4. Without
    // wrapping, 5 items in 3 slots stop at offset 2.
    if (Wraps && ItemCount > 0)
        Offset = ((Offset + steps) % ItemCount + ItemCount) % ItemCount;
    else
        Offset = std::clamp(Offset + steps, 0, std::max(0, ItemCount - SlotCount));
}

int ArrowStrip::ItemAt(int slot) const
{
    if (Wraps && ItemCount > 0)
        return (Offset + slot) % ItemCount;
    return Offset + slot < ItemCount ? Offset + slot : -1;
}

bool ArrowStrip::IsInSight(int item) const
{
    for (int slot = 0; slot < SlotCount; ++slot)
        if (ItemAt(slot) == item)
            return true;
    return false;
}

bool ArrowStrip::HasOutOfSight(const std::function<bool(int item)>& isNew) const
{
    for (int item = 0; item < ItemCount; ++item)
        if (!IsInSight(item) && isNew(item))
            return true;
    return false;
}
