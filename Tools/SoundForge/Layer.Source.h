#pragma once
#include "Layer.h"

// Makes the wave of one of a layer's voices for one note, before the filters.
class Layer::Source {
public:
    // The ratio detunes this voice against the others; 1 is in tune.
    Source(const Layer& layer, const Note& note, uint32_t seed, float ratio);

    void Move(float time); // reads the layer's curves; called every few samples
    float Next();

private:
    float Modulation(float step);
    float Pink();
    float Rumble();
    float Clang(float step);
    void Pluck(float pitch);
    float Vibrate();
    float Speak();

    const Layer& layer;
    const Note& note;
    float ratio;
    Chance chance;
    float frequency = 0, width = 0.5f, depth = 0, speed = 1; // as they are now
    float phase = 0, modulator = 0, held = 0, spoken = 0;
    float noise[3] = {}, clang[6] = {};
    std::vector<float> string;
    size_t newest = 0;
    float before = 0;
    std::optional<Mouth::Voice> mouth;
};
