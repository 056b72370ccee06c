#pragma once
#include "Core/Vec.h"

// A field in which rectangles take their places one after the other, each off all that came before.
class FreeRoom {
public:
    FreeRoom();

    Rect Field() const { return field; }
    void Clear(Rect newField);
    void SetField(Rect newField) { field = newField; } // what is taken stays so
    void Take(Rect area) { taken.push_back(area); }    // free or not
    size_t Count() const { return taken.size(); }      // of all that is taken, in the order in which it was
    void Release(size_t first, size_t last) { taken.erase(taken.begin() + ptrdiff_t(first), taken.begin() + ptrdiff_t(last)); }
    // The shortest move that brings the area into the field and off all that is taken. A step along an axis counts as so many
    // as its cost says; nothing when every way is longer than the reach.
    std::optional<Vec2> WayOut(Rect area, Vec2 cost, float reach) const;

private:
    bool IsFree(Rect area) const;

    Rect field;
    std::vector<Rect> taken;
};

inline Rect Moved(Rect area, Vec2 by)
{
    return {area.x + by.x, area.y + by.y, area.w, area.h};
}

inline Rect Around(Vec2 middle, Vec2 size)
{
    return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
}
