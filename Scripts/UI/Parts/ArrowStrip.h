#pragma once

// A few slots that show a part of a longer list, with a Part_Arrow at each end. Make one whenever you need it: the screen keeps
// the offset.
struct ArrowStrip {
    int& Offset; // the place of the item in the first slot
    int SlotCount = 0;
    int ItemCount = 0;
    bool Wraps = true; // after the last item comes the first; otherwise the strip stops at its ends

    bool NeedsArrows() const { return SlotCount < ItemCount; }
    void Move(int steps) const;
    int ItemAt(int slot) const; // -1: the slot stays empty
    bool IsInSight(int item) const;
    bool HasOutOfSight(const std::function<bool(int item)>& isNew) const; // for the badge on the arrow
};
