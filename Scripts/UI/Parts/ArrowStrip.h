#pragma once

// A few slots that show part of a longer list, between two Part_Arrow. Made for the moment: the offset is the screen's.
struct ArrowStrip {
    int& Offset; // of the item in the first slot
    int SlotCount = 0;
    int ItemCount = 0;
    bool Wraps = true; // after the last item comes the first; otherwise the strip stops at its ends

    bool NeedsArrows() const { return SlotCount < ItemCount; }
    void Move(int steps) const;
    int ItemAt(int slot) const; // -1: the slot stays empty
    bool IsInSight(int item) const;
    bool HasOutOfSight(const std::function<bool(int item)>& isNew) const; // for the badge on the arrow
};
