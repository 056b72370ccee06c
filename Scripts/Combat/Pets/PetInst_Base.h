#pragma once
#include "Combat/Actors/ActorInst.h"

enum class ePetState : int { Pause, Chill, Chase, Attack, DoingAbility };

// The player's pet.
class PetInst_Base : public ActorInst {
public:
    bool IsActive = false; // the pet ticks and hits

    virtual bool SetState(ePetState newState) = 0; // Returns false if the state is refused.
    virtual void TickMain(float dt) = 0;
    virtual void TickCutscene(float dt) = 0;
    virtual void PlayIdle() = 0;
    virtual void Poof(bool in) = 0; // the pet appears or disappears in a puff of smoke
    virtual void OnLevelTinted(Color tint) = 0;

    // These also work for PetInst_Fake, which has no view.
    Vec2 Position() const { return RefsValue ? ActorInst::Position() : Vec2{}; }
    void SetPosition(Vec2 value)
    {
        if (RefsValue)
            ActorInst::SetPosition(value);
    }
};
