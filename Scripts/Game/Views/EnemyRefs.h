#pragma once
#include "Game/Views/ActorRefs.h"

// An enemy.
class EnemyRefs : public ActorRefs { };
