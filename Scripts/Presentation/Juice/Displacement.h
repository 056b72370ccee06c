/*
 * Describes the end of a move with four optional numbers, and GetValueFrom turns them into a point
 * once the start is known. The GameCode functions build the usual cases and leave the other fields
 * empty.
 */
#pragma once
#include "Core/Vec.h"

#include <optional>

// Where a move ends: at a position, or by an offset from where it starts. Offsets count only when no position is given.
struct Displacement {
    std::optional<float> PositionX;
    std::optional<float> PositionY;
    std::optional<float> OffsetX;
    std::optional<float> OffsetY;

    Vec3 GetValueFrom(Vec3 current) const
    {
        // A single position is enough to switch off both offsets: from (1, 2), PositionX 5 with
        // OffsetY 3 gives (5, 2). An axis without a value stays where it is, and so does z.
        if (!PositionX && !PositionY)
            return {current.x + OffsetX.value_or(0), current.y + OffsetY.value_or(0), current.z};
        return {PositionX.value_or(current.x), PositionY.value_or(current.y), current.z};
    }
};

namespace GameCode {

inline Displacement ToPosition(float x, float y)
{
    return {x, y, {}, {}};
}
inline Displacement ToPosition(Vec2 position)
{
    return ToPosition(position.x, position.y);
}
inline Displacement ToPositionX(float value)
{
    return {value, {}, {}, {}};
}
inline Displacement ToPositionY(float value)
{
    return {{}, value, {}, {}};
}
inline Displacement ToOffset(float x, float y)
{
    return {{}, {}, x, y};
}
inline Displacement ToOffset(Vec2 value)
{
    return ToOffset(value.x, value.y);
}
inline Displacement ToOffsetX(float value)
{
    return {{}, {}, value, {}};
}
inline Displacement ToOffsetY(float value)
{
    return {{}, {}, {}, value};
}
// A move to the origin, not a move by nothing.
inline Displacement ToZero()
{
    return ToPosition(0, 0);
}
inline Displacement ToZeroX()
{
    return ToPositionX(0);
}
inline Displacement ToZeroY()
{
    return ToPositionY(0);
}

}
