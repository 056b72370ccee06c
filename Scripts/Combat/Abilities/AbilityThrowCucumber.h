#pragma once
#include "Combat/Abilities/AbilityInst.h"


