#pragma once
#include "Frame/ZintObject.h"

enum class eOptionFlags : int { None = 0, MuteSound = 1, MuteMusic = 2 };

struct SavedOptions : ZintObject {
    eOptionFlags Flags = eOptionFlags::None;

    bool HasFlag(eOptionFlags flag) const { return int(Flags) & int(flag); }
    void SetFlag(eOptionFlags flag, bool value)
    {
        Flags = eOptionFlags(value ? int(Flags) | int(flag) : int(Flags) & ~int(flag));
    }
    void ToggleFlag(eOptionFlags flag) { SetFlag(flag, !HasFlag(flag)); }
};
