#pragma once
#include "Util/eDirection.h"

// Which way a tap or an attack goes.
inline bool IsTop(eDirection direction)
{
    return int(direction) & int(eDirection::Top);
}
inline bool IsCenter(eDirection direction)
{
    return int(direction) & int(eDirection::Mid);
}
inline bool IsBottom(eDirection direction)
{
    return int(direction) & int(eDirection::Low);
}
inline bool IsLeft(eDirection direction)
{
    return int(direction) & int(eDirection::Left);
}

// Swaps left and right. A direction without a side stays as it is.
inline eDirection GetMirror(eDirection direction)
{
    constexpr int sides = int(eDirection::Left) | int(eDirection::Right);
    return int(direction) & sides ? eDirection(int(direction) ^ sides) : direction;
}
