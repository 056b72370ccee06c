#pragma once
#include "Core/Vec.h"

class EnemyInst;

// Who would stand right behind another, or the fighter, moves aside and a row back: a little higher, and into the dusk. All that
// is only in the picture.
void FanOutCrowd();

bool IsOfCrowd(const EnemyInst& enemy);

// Draws him so far from his place, in the light of that row, or of a depth from 0 (at the front) to 1.
void ShowInCrowd(const EnemyInst& enemy, Vec2 shift);
void ShowInCrowd(const EnemyInst& enemy, Vec2 shift, float depth);
