#pragma once
#include "Filter.h"

#include <array>

// A reverberation: eight delays that feed each other, from a closet to a cathedral.
class Room {
public:
    // Size 1 is a hall; decay is the time until the sound has died away; the walls swallow frequencies above the cutoff.
    Room(float size, float decay, float cutoff);

    void Push(float left, float right);
    float Left() const { return outLeft; }
    float Right() const { return outRight; }

private:
    static constexpr int Lines = 8;
    struct Delay {
        std::vector<float> memory;
        size_t position = 0;

        float Next(float input)
        {
            const float output = memory[position];
            memory[position] = input;
            position = position + 1 == memory.size() ? 0 : position + 1;
            return output;
        }
    };
    struct Diffuser {
        Delay delay;

        float operator()(float input);
    };

    std::array<Diffuser, 3> diffuseLeft, diffuseRight;
    std::array<Delay, Lines> lines;
    std::array<float, Lines> loss{}, wall{}, out{};
    float damping;
    float outLeft = 0, outRight = 0;
};
