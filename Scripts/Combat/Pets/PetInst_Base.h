#pragma once
#include "Combat/Actors/ActorInst.h"

enum class ePetState : int;

// The player's pet.
class PetInst_Base : public ActorInst {
public:
    bool IsActive = false;

    virtual void SetState(ePetState state) = 0;
    virtual void TickMain(float dt) = 0;
    virtual void TickCutscene(float dt) = 0;
    virtual void PlayIdle() = 0;
    virtual void Poof(bool in) = 0; // comes or goes in a puff of smoke
    virtual void OnLevelTinted(Color tint) = 0;
};
