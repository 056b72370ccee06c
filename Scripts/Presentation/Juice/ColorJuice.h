#pragma once
#include "Presentation/Juice/BaseJuice.h"

class ActorInst;

// Changes the target's colour, and with PingPong changes it back.
class ColorJuice : public BaseJuice {
public:
    std::optional<Color> StartColor; // if empty, the target's colour when the effect begins
    Color TargetColor;
    bool PingPong = false;
    bool IgnoreAlpha = false;
    float Speed2 = 0;
    float Duration2 = 0; // seconds of the way back

    // Makes the flash of an actor who is hit. The actor begins it again at each hit. The first flash changes from white to red
    // and back; later ones start with red.
    static Ref<ColorJuice> Damage(const ActorInst& actor);

    eJuiceType Type() const override { return eJuiceType::Color; }
    void Begin() override;
    void Tick(float dt) override;
    void Finished() override;
};
