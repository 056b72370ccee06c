#pragma once
#include "Curve.h"

#include <vector>

// Speaks the same words to another melody: the pitch follows the curve, while vowels and speed stay as they are.
// At an octave of -1 it follows an octave below.
std::vector<float> Intoned(const std::vector<float>& speech, const Curve& pitch, float octave);
