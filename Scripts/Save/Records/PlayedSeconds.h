#pragma once

// Adds frames to a time that is stored as a float: after some days of play, a float no longer grows by a single frame.
struct PlayedSeconds {
    double Exact = 0;

    float Add(float stored, double seconds)
    {
        if (float(Exact) != stored) // the stored time was loaded, or set from outside
            Exact = stored;
        return float(Exact += seconds);
    }
};
