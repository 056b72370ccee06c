#pragma once
#include "Combat/Pets/PetInst_Base.h"

// Stands in while the player has no pet, so that callers need not check for one. It has no view.
class PetInst_Fake : public PetInst_Base {
public:
    static Ref<PetInst_Fake> Instance();

    bool SetState(ePetState) override { return false; }
    void TickMain(float) override { }
    void TickCutscene(float) override { }
    void PlayIdle() override { }
    void Poof(bool) override { }
    void OnLevelTinted(Color) override { }

    int BodySortOrder() const override { return 0; }
    bool BodyIsVisible() const override { return false; }
    void SetBodyIsVisible(bool) override { }
    void SetRenderer(eActorRenderer, bool, const RendererFade&) override { }
};
