#pragma once

class GameInst;

// The street lights up again, and those who live there come to cheer the fighter. The beaten boss has left something behind.
void GatherCrowd(GameInst& game);
