#pragma once
// What most files of the game need and hardly ever changes, compiled once.
#include "../Engine/Pch.h"

#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintRandom.h"
