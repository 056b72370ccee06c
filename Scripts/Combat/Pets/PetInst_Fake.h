#pragma once
#include "Combat/Pets/PetInst_Base.h"

// Stands in while the player has no pet, so that nobody need ask. It has no view.
class PetInst_Fake : public PetInst_Base {
public:
    static Ref<PetInst_Fake> Instance();

    bool SetState(ePetState newState) override { return false; }
    void TickMain(float dt) override { }
    void TickCutscene(float dt) override { }
    void PlayIdle() override { }
    void Poof(bool in) override { }
    void OnLevelTinted(Color tint) override { }

    int BodySortOrder() const override { return 0; }
    bool BodyIsVisible() const override { return false; }
    void SetBodyIsVisible(bool value) override { }
    void SetRenderer(eActorRenderer rendererType, bool value, bool fade) override { }
};
