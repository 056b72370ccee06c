#include "Game/GameInst.h"

Routine GameInst::IntroCR()
{
    StartPlaying(false);
    PopCutscene();
    co_return;
}
