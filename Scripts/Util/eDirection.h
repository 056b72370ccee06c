#pragma once
#include "Core/Flags.h"

// Where a tap fell and where an attack goes: a height, and for taps a side.
enum class eDirection : int {
    None = 0,
    Top = 1,
    Mid = 2,
    Low = 4,
    Left = 8,
    Right = 16,
    LeftTop = Left | Top,
    LeftMid = Left | Mid,
    LeftLow = Left | Low,
    RightTop = Right | Top,
    RightMid = Right | Mid,
    RightLow = Right | Low,
};
FLAG_SET(eDirection)
