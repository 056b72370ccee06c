#pragma once
#include "Signal.h"

// Loudness as the ear hears it (K-weighted, in LUFS): deep rumble counts less than a sharp sound at 3 kHz.
// Returns the loudness of the loudest fifth of a second, which is what counts in a blow or a click.
float LoudestMoment(const Signal& signal);
// Returns the mean loudness of a whole piece without its quiet passages.
float MeanLoudness(const Signal& signal);
