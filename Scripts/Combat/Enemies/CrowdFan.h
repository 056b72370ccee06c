#pragma once
#include "Core/Vec.h"

class EnemyInst;

// Draws an enemy who would stand right behind another, or behind the fighter, a little aside and a row further back, where it is
// higher and darker. Only the pictures move.
void FanOutCrowd();

bool IsOfCrowd(const EnemyInst& enemy);

// Draws the enemy this far from his position. His light is that of the row there, or of a depth from 0 (front) to 1 (back).
void ShowInCrowd(const EnemyInst& enemy, Vec2 shift);
void ShowInCrowd(const EnemyInst& enemy, Vec2 shift, float depth);
