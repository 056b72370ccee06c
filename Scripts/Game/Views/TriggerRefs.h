#pragma once
#include "Presentation/Views/BaseRefs.h"

enum class eTriggerType : int { PlayerEntrance, PlayerExit, TrainSpawn, TrainDepart, BasketBall, BallTarget };

// A marked place in a piece of street.
class TriggerRefs : public BaseRefs {
public:
    eTriggerType Type = eTriggerType::PlayerEntrance;
};
