#pragma once
// Headers that most files of the game need and that hardly ever change. They are compiled once.
#include "../Engine/Pch.h"

#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintRandom.h"
