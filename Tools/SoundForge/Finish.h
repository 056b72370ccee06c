#pragma once
#include "Signal.h"

// The last touches before a signal becomes a file.

// Takes away what no speaker of the players can move.
void RemoveRumble(Signal& signal);
// Sounds begin with their first audible moment, and end softly after the last.
void CutSilence(Signal& signal);
// Holds the peaks below the ceiling without bending the wave.
void Limit(Signal& signal, float ceiling);
