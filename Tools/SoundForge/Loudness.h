#pragma once
#include "Signal.h"

// Loudness as the ear has it (K-weighted, in LUFS): deep rumble counts less than a bite at 3 kHz.
// The loudest fifth of a second; what counts for a blow or a click.
float LoudestMoment(const Signal& signal);
// The mean over a whole piece, quiet passages left out.
float MeanLoudness(const Signal& signal);
