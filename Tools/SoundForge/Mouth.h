#pragma once
#include "Recipe.h"

// A throat without words: groans, shouts, laughs, barks. Vocal cords, breath, and the resonances of the mouth as it moves
// from vowel to vowel ("u > a in 0.2").
class Mouth {
public:
    explicit Mouth(Recipe& recipe);

    // A mouth that begins to speak; one for each time a sound is played.
    class Voice {
    public:
        Voice(const Mouth& mouth, uint32_t seed)
            : mouth(&mouth)
            , dice(seed)
        {
        }

        void Move(float time);       // every few samples
        float Next(float frequency); // the next sample at this pitch

    private:
        static constexpr int Resonances = 5;
        struct Resonator {
            float a = 0, b = 0, c = 0, last = 0, beforeLast = 0;

            void Set(float frequency, float width);
            float operator()(float input);
        };

        const Mouth* mouth;
        Dice dice;
        Resonator resonators[Resonances];
        float phase = 1, period = 1, strength = 1, flow = 0, lastChange = 0, breath = 0, growl = 0;
        bool odd = false;
    };

private:
    Curve formants[3];
    Curve breath, growl;
    float size, tension;
};
