#pragma once
#include "Core/List.h"
#include "Core/Ref.h"
#include "Game/eFacing.h"

class EnemyInst;

// Sets up a fight in the running game that shows a single move: an ability, or a pet's attack. For tests and for stage --move.
namespace Sparring {

List<std::string> Moves(); // returns the names that Begin() takes: of abilities that hurt enemies, and of pets
void ClearStreet();        // removes all enemies, projectiles and pickups; no new wave comes
void HoldFighter();        // call it each frame: the fighter then does nothing by himself, and keeps full health
List<Ref<EnemyInst>> GatherCrowd();
// Starts the move amid a new crowd of enemies, and returns the crowd.
List<Ref<EnemyInst>> Begin(const std::string& move, eFacing facing);

}
