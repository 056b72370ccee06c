#pragma once
#include "Core/Vec.h"

// A field in which rectangles take their places one after the other, without overlapping earlier ones.
class FreeRoom {
public:
    FreeRoom();

    Rect Field() const { return field; }
    void Clear(Rect newField);
    void SetField(Rect newField) { field = newField; } // taken areas stay taken
    void Take(Rect area) { taken.push_back(area); }    // the area may overlap others
    size_t Count() const { return taken.size(); }      // number of taken areas, which are kept in the order of the calls
    void Release(size_t first, size_t last) { taken.erase(taken.begin() + ptrdiff_t(first), taken.begin() + ptrdiff_t(last)); }
    // Returns the shortest move that brings the area into the field and off all taken areas; nothing if it is longer than the
    // reach. The cost is the weight of a step along each axis.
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
