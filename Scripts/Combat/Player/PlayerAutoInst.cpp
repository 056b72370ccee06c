#include "Combat/Player/PlayerAutoInst.h"

using enum eAttackType;

// clang-format off
static const List<List<eAttackType>> TapSequences{
    {MidPunchLeft, MidPunchRight, MidPunchLeft},
    {MidPunchRight, MidPunchRight, PalmStrikes},
    {LowKickSweep, MidPunchRight, TripleKick},
    {MidPunchRight, MidPunchRight, MidPunchRight, Headbutt},
    {MidPunchLeft, MidPunchRight, LowKickSweep, Uppercut_2},
    {MidPunchLeft, MidPunchRight, LowKickSweep, TripleKick},
    {LowKickSweep, LowKickSweep, LowKickSweep, TripleKick},
    {LowKickSweep, HighKickJump, HighKickJump, SupermanPunch},
    {HighKickJump, LowKickLeft, HighKickJump, SupermanPunch},
    {LowKickRight, LowKickLeft, MidKick},
    {LowKickSweep, LowKickLeft, MidPunchLeft, Headbutt},
    {HighKickJump, MidKick, LowKickSweep},
    {LowKickRight, LowKickLeft, LowKickRight, Uppercut_1},
    {MidPunchLeft, MidPunchRight, LowKickSweep},
    {MidPunchLeft, MidPunchRight, MidPunchLeft, MidPunchRight},
    {MidPunchLeft, MidPunchLeft, MidKick},
    {LowKickSweep, MidKick, Uppercut_2},
    {LowKickSweep, LowKickSweep, HighKickJump},
    {LowKickRight, MidPunchLeft, MidPunchRight, Uppercut_1},
    {LowKickLeft, MidKick, LowKickSweep},
    {LowKickRight, LowKickSweep, HighKickJump, HighKickHurricane},
    {LowKickSweep, MidPunchLeft, MidPunchRight},
    {LowKickSweep, LowKickSweep, LowKickSweep, Uppercut_1},
    {MidKick, MidKick, PalmStrikes},
    {MidPunchLeft, MidPunchRight, PalmStrikes},
    {MidKick, LowKickSweep, HighKickHurricane},
    {MidKick, LowKickRight, MidKick},
    {LowKickLeft, Uppercut_2, MidKick},
    {LowKickLeft, Uppercut_2, MidKick},
};

static const List<List<eAttackType>> CalmSequences{
    {MidPunchLeft, MidPunchRight, LowKickSweep},
    {MidPunchRight, MidPunchLeft, HighKickJump},
    {LowKickRight, LowKickLeft, MidKick},
    {LowKickLeft, HighKickJump, LowKickSweep},
    {HighKickJump, MidKick, LowKickSweep},
    {LowKickRight, LowKickLeft, LowKickRight},
    {MidPunchLeft, MidPunchRight, LowKickSweep},
    {MidPunchLeft, MidPunchRight, MidPunchLeft, MidPunchRight},
    {MidPunchLeft, MidPunchLeft, MidKick},
    {LowKickSweep, MidKick, HighKickJump},
    {LowKickSweep, LowKickSweep, HighKickJump},
    {LowKickRight, MidPunchLeft, MidPunchRight},
    {LowKickLeft, MidKick, LowKickSweep},
    {LowKickRight, LowKickSweep, HighKickJump},
    {LowKickSweep, MidPunchLeft, MidPunchRight},
    {LowKickSweep, LowKickSweep, LowKickSweep},
    {MidKick, MidKick, MidKick},
    {HighKickJump, MidKick, LowKickSweep},
    {MidKick, LowKickRight, MidKick},
    {MidPunchRight, MidPunchRight, MidPunchRight, Headbutt},
};

static const List<List<eAttackType>> FierceSequences{
    {MidPunchLeft, MidPunchRight, MidPunchLeft, MidPunchRight, LowKickSweep},
    {MidPunchRight, MidPunchLeft, LowKickRight, HighKickJump},
    {LowKickRight, LowKickLeft, LowKickSweep, MidKick},
    {HighKickJump, LowKickSweep, HighKickJump, HighKickHurricane},
    {HighKickJump, MidKick, LowKickSweep, MidPunchLeft, MidPunchRight, Uppercut_2},
    {LowKickRight, LowKickLeft, LowKickRight, Uppercut_2},
    {MidPunchLeft, MidPunchRight, LowKickSweep, LowKickSweep, Uppercut_2},
    {MidPunchLeft, MidPunchRight, MidPunchLeft, MidPunchRight},
    {MidPunchLeft, MidPunchLeft, MidKick, MidKick},
    {LowKickSweep, MidKick, HighKickJump, HighKickHurricane},
    {LowKickSweep, LowKickSweep, Uppercut_2, Uppercut_1},
    {LowKickRight, MidPunchLeft, MidPunchRight, MidPunchLeft, Uppercut_1},
    {LowKickLeft, MidPunchLeft, MidKick, HighKickHurricane},
    {LowKickRight, LowKickSweep, MidPunchLeft, MidPunchRight, HighKickJump},
    {LowKickSweep, MidPunchLeft, MidPunchLeft, MidPunchRight, Uppercut_2},
    {LowKickSweep, LowKickSweep, LowKickSweep, MidPunchLeft, MidPunchRight},
    {MidKick, LowKickSweep, MidKick, LowKickSweep, MidKick},
    {HighKickJump, MidKick, LowKickSweep, LowKickSweep, Uppercut_2},
    {MidKick, LowKickRight, LowKickLeft, Uppercut_1},
    {MidPunchRight, MidPunchRight, MidPunchRight, Headbutt},
};

// clang-format on

PlayerAutoInst::PlayerAutoInst()
    : PlayerSequences(TapSequences)
    , NormalSequences(CalmSequences)
    , SuperSequences(FierceSequences)
{
}
