#include "Game/GameInst.h"

bool GameInst::IsPromoActive() const
{
    return false;
}
