#pragma once
#include "Recipe.h"

#include <functional>

// The tempo of a piece of music, for its effects: an echo's time can be given in steps, and in a loop a chorus or phaser swings a
// whole number of times.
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

// Treats a loop as if it had always been repeating: echoes of its end are heard at its start.
void TreatLoop(Signal& loop, const std::function<void(Signal&)>& treatment);
