#pragma once
#include "Combat/Pets/PetInst_Base.h"

// Stands in while the player has no pet, so that nobody need ask.
class PetInst_Fake : public PetInst_Base {
public:
    void SetState(ePetState state) override { }
    void TickMain(float dt) override { }
    void TickCutscene(float dt) override { }
    void PlayIdle() override { }
    void Poof(bool in) override { }
    void OnLevelTinted(Color tint) override { }
};
