#include "Game/GameInst.h"

void GameInst::SubmitLBValue(eLeaderboard leaderboard, int value) { }
