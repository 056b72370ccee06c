#pragma once
#include "Data/eAudio.h"
#include "Frame/ZintObject.h"

// What the announcer calls when a streak has grown to a number of hits.
struct StreakLabel : ZintObject {
    std::string Text; // in the current language
    int Value = 0;
    eAudio StreakCallout = eAudio::None;

    StreakLabel() = default;
    StreakLabel(int value, std::string text, eAudio callout)
        : Text(std::move(text))
        , Value(value)
        , StreakCallout(callout)
    {
    }

    std::string ToString() const { return fmt::format("{} ({})", Text, Value); }
};
