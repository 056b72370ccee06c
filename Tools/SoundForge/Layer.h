#pragma once
#include "Effects.h"
#include "Mouth.h"
#include "Speech.h"

#include <memory>
#include <optional>

// How a layer is played. A sound plays its layers as they are written; an instrument gives them a key and how long it is held.
struct Note {
    float Frequency = 0; // 0: the layer's own pitch
    float From = 0;      // glides up or down from this frequency; 0: doesn't glide
    float Length = 0;    // seconds until the key is let go; 0: the layer's own envelope
    float Velocity = 1;
    float Tune = 0;    // semitones
    float Stretch = 1; // longer (above 1) or shorter
    uint32_t Seed = 1;
};

// One voice of a sound (an oscillator, noise, a string, a mouth, words) with its envelope, filters and effects; or a group of
// layers that share effects. A group's fields for the tone hold for all its layers that don't set them.
class Layer {
public:
    explicit Layer(Recipe recipe);

    Signal Play(const Note& note) const;

private:
    enum class Wave { Sine, Triangle, Saw, Pulse, White, Pink, Rumble, Grit, Crackle, Metal, String, Mouth, Words };
    struct Swing {
        Curve Rate = 0;
        float Depth = 0;
        float After = 0;
        bool Sharp = false;
    };
    struct Repeats {
        int Times = 1;
        float Every = 0.1f;
        float Gain = 0;           // decibels from one repeat to the next
        float Tune = 0;           // semitones from one repeat to the next
        std::vector<float> Steps; // or a broken chord: semitones for each in turn
        float Loose = 0;          // share of the time between two repeats by which each may come early or late
    };
    class Source;
    class Strip;

    static Repeats ReadRepeats(Recipe recipe);
    void ReadTone(Recipe& recipe);
    void ReadEnvelope(Recipe& recipe);
    static Swing ReadSwing(Recipe& recipe, const std::string& name);
    static Wave ReadWave(Recipe& recipe);

    Signal PlayOnce(const Note& note) const;
    Signal PlayTone(const Note& note) const;
    float FrequencyAt(float time, const Note& note) const;
    float Brightness(const Note& note) const; // a note that is struck hard sounds brighter
    float Tremble(float beat) const;
    float EnvelopeAt(float time, float released) const;
    float KeyUp(const Note& note) const; // when the key is let go
    float Duration(const Note& note) const;

    std::vector<Layer> layers; // a group has these and no tone of its own
    Effects effects;
    float start = 0, gain = 1, pan = 0, stretch = 1;
    Curve tune;
    Repeats repeats;

    Wave wave = Wave::Sine;
    Curve pitch, pulseWidth, modulationDepth;
    float modulationRatio = 0;
    int voices = 1;
    float detune = 0, spread = 0;
    float damping = 0;
    Swing vibrato, tremolo;
    std::optional<Curve> low, high, band;
    float resonance = 0, follow = 0, touch = 0;
    bool steep = false;
    float attack = 0, hold = 0, decay = 0, sustain = 0, release = 0;
    std::shared_ptr<const Mouth> mouth;
    std::shared_ptr<const std::vector<float>> words;
};
