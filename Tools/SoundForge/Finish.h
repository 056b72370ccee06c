#pragma once
#include "Signal.h"

// The last touches before a signal becomes a file.

// Removes tones that are too deep for the players' speakers.
void RemoveRumble(Signal& signal);
// Cuts the silence before and after a sound, and fades its end out.
void CutSilence(Signal& signal);
// Turns loud moments down, so that no peak exceeds the ceiling. This does not distort.
void Limit(Signal& signal, float ceiling);
