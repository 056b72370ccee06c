#include "Data/GameData.h"

#include "Data/Defs/GameXPData.h"

namespace {

// The experience that each level takes, counted from the level before it.
constexpr int BeltSteps[] = {0, 450, 4000, 18750, 75000, 197000, 422000, 937500};

// clang-format off
constexpr int PlayerSteps[] = {
    0, 28, 780, 1200, 4200, 8700, 14000, 23500, 31500, 43000, // up to level 10
    57750, 77600, 99000, 126000, 156000, 186000, 219000, 256000, 295000, 341000, // up to level 20
    390000, 439000, 497000, 560000, 624000, 695000, 780000, 858000, 942000, 1040000, // up to level 30
};
// clang-format on

void FillLadder(GameXPData& ladder, std::span<const int> steps)
{
    for (const int step : steps) {
        const Ref<XPDef> def = New<XPDef>();
        def->Level = ladder.Items.Count() + 1;
        def->ReqXPLocal = step;
        ladder.Items.push_back(def);
    }
    ladder.CalcAbsoluteValues();
}

}

void GameData::InitBeltLevelsData()
{
    BeltLevels = New<GameXPData>();
    FillLadder(*BeltLevels, BeltSteps);
}

void GameData::InitPlayerLevelsData()
{
    PlayerLevels = New<GameXPData>();
    FillLadder(*PlayerLevels, PlayerSteps);
}
