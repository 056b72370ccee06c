#include "Game/GameInst.h"

void GameInst::TickBundle(float dt) { }
void GameInst::TickFeaturedSidekick(float dt) { }
void GameInst::TickSpecialEvent(float dt) { }
bool GameInst::IsPromoActive() const
{
    return false;
}
