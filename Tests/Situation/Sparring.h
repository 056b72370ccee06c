#pragma once
#include "Core/List.h"
#include "Core/Ref.h"
#include "Game/eFacing.h"

class EnemyInst;

// A fight that is set up to try one move in, in the running game. For tests, and to look at on the stage.
namespace Sparring {

List<std::string> Moves(); // the abilities that hurt, and the pets for theirs
void ClearStreet();        // and no wave comes
void HoldFighter();        // each frame: he does nothing by himself, and stays well
List<Ref<EnemyInst>> GatherCrowd();
List<Ref<EnemyInst>> Begin(const std::string& move, eFacing facing); // in a fresh crowd, which it gives

}
