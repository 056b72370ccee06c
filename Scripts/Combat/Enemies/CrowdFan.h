#pragma once
#include "Core/Vec.h"

class EnemyInst;

// Who would stand right behind another, or the fighter, moves aside and a row back: a little higher, and into the dusk. All that
// is only in the picture.
void FanOutCrowd();

// Draws him so far from his place, in the light of that row.
void ShowInCrowd(const EnemyInst& enemy, Vec2 shift);
