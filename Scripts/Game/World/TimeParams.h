/*
 * Holds the timings of a flash, either given one by one or set from a single duration, which
 * leaves the delay at 0.
 */
#pragma once

// Seconds of a flash.
struct TimeParams {
    float TIn = 0;
    float TOut = 0;
    float THold = 0;
    float TDelay = 0; // before it starts

    TimeParams() = default;
    explicit TimeParams(float duration)
        : TIn(duration / 2)
        , TOut(duration / 2)
        , THold(duration / 2)
    {
    }
    TimeParams(float in, float out, float hold, float delay = 0)
        : TIn(in)
        , TOut(out)
        , THold(hold)
        , TDelay(delay)
    {
    }
};
