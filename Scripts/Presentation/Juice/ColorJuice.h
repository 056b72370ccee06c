#pragma once
#include "Presentation/Juice/BaseJuice.h"

class ActorInst;

// To another colour, and back if asked for.
class ColorJuice : public BaseJuice {
public:
    std::optional<Color> StartColor; // nothing: the target's own at the beginning
    Color TargetColor;
    bool PingPong = false;
    bool IgnoreAlpha = false;
    float Speed2 = 0;
    float Duration2 = 0; // seconds of the way back

    // The flash of whoever is hit. Begun by its owner; from the second time on it starts at the hit's colour.
    static Ref<ColorJuice> Damage(const ActorInst& actor);

    eJuiceType Type() const override { return eJuiceType::Color; }
    void Begin() override;
    void Tick(float dt) override;
    void Finished() override;
};
