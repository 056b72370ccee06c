#pragma once
#include <compare>
#include <string>
#include <vector>

// Words, spoken by the speech synthesiser espeak-ng.
struct Speech {
    std::string Words; // or phonemes in [[...]]
    std::string Speaker = "en-us";
    int Speed = 150; // words a minute
    int Height = 40; // pitch, 0 to 99

    // Returns one channel at SampleRate, from the first to the last audible moment. Keeps the result for the next call.
    const std::vector<float>& Say() const;

    auto operator<=>(const Speech&) const = default;
};
