#include "Frame/Diagnostics.h"
#include "Game/GameInst.h"
#include "Save/Records/SavedData.h"

constexpr uint64_t LeastForTokens = 100; // mastery points

void GameInst::TickSpecialEvent(float dt) { }

void GameInst::RefreshEventBundle(SavedSpecialEvent& event)
{
    GameCode::NotImplemented("RefreshEventBundle");
}

bool GameInst::IsEventBundleDead()
{
    GameCode::NotImplemented("IsEventBundleDead");
    return true;
}

uint64_t GameInst::TokenToJadePointsConversion(uint64_t tokens)
{
    return tokens == 0 ? 0 : std::max(LeastForTokens, GetAverageMasteryCost(float(tokens) / 1000));
}

eSpecialEvent GameInst::ActiveEvent() const
{
    return SaveData->SpecialEvent->Type;
}
