#pragma once
#include "Recipe.h"

#include <functional>

// For effects in music: echoes can be told in steps, and in a loop what swings by itself (chorus, phaser) does so a whole
// number of times.
struct Tempo {
    float StepSeconds = 0;
    float LoopSeconds = 0;
};

// A chain of effects as a recipe lists them: "- drive: 6", "- room: {size: 0.3, decay: 0.5, mix: 0.2}".
// The chain keeps no state, so it can be applied to any number of signals.
class Effects {
public:
    Effects() = default;
    Effects(Recipe& recipe, const std::string& field, const Tempo& tempo = {});

    void Apply(Signal& signal) const;
    bool Empty() const { return chain.empty(); }

private:
    std::vector<std::function<void(Signal&)>> chain;
};

// Treats a loop as it sounds in the middle of endless repeats: the tails of its end come in at its start.
void TreatLoop(Signal& loop, const std::function<void(Signal&)>& treatment);

// Holds the peaks below the ceiling without bending the wave.
void Limit(Signal& signal, float ceiling);
