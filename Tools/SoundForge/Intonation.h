#pragma once
#include "Curve.h"

#include <vector>

// Returns the same words with another melody: the pitch follows the curve, while vowels and speed stay as they are.
// With an octave of -1 the pitch lies an octave below the curve.
std::vector<float> Intoned(const std::vector<float>& speech, const Curve& pitch, float octave);
