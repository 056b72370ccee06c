#pragma once
#include "Core/Vec.h"

class EnemyInst;

// Draws enemies a little aside, higher and darker if another enemy or the fighter would hide them. Only the pictures move.
void FanOutCrowd();

bool IsOfCrowd(const EnemyInst& enemy);

// Draws the enemy this far from his position. The depth, from 0 (front) to 1 (back), darkens him; by default, his place decides.
void ShowInCrowd(const EnemyInst& enemy, Vec2 shift);
void ShowInCrowd(const EnemyInst& enemy, Vec2 shift, float depth);
