#pragma once

class GameInst;

// When a street is cleared, its lamps light up, and the people who live there come to cheer the fighter. A beaten boss leaves a
// trophy.
void GatherCrowd(GameInst& game);
