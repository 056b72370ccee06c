#include "Game/GameInst.h"

void GameInst::TickSubway(float dt) { }
void GameInst::TickDepart(float dt) { }
void GameInst::DepartCountdown() { }
void GameInst::TrainDepart() { }
