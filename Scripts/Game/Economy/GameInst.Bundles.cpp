#include "Frame/Diagnostics.h"
#include "Game/GameInst.h"

void GameInst::TickBundle(float dt) { }

void GameInst::CheckBundleValid() { }

void GameInst::ShowBundleOffer()
{
    GameCode::NotImplemented("ShowBundleOffer");
}
