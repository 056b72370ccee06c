#pragma once
#include "Recipe.h"

// A voice without words: groans, shouts, laughs, barks. It has vocal cords, breath, and the resonances of a mouth that moves from
// vowel to vowel ("u > a in 0.2").
class Mouth {
public:
    explicit Mouth(Recipe& recipe);

    // The voice of the mouth in one note. Each note has its own.
    class Voice {
    public:
        Voice(const Mouth& mouth, uint32_t seed)
            : mouth(&mouth)
            , chance(seed)
        {
        }

        void Move(float time);       // reads the mouth's curves; called every few samples
        float Next(float frequency); // the next sample at this pitch

    private:
        static constexpr int Resonances = 5;
        struct Resonator {
            float a = 0, b = 0, c = 0, last = 0, beforeLast = 0;

            void Set(float frequency, float width);
            float operator()(float input);
        };

        const Mouth* mouth;
        Chance chance;
        Resonator resonators[Resonances];
        float phase = 1, period = 1, strength = 1, flow = 0, lastChange = 0, breath = 0, growl = 0;
        bool odd = false;
    };

private:
    Curve formants[3];
    Curve breath, growl;
    float size, tension;
};
