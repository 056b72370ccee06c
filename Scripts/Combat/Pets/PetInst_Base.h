#pragma once
#include "Combat/Actors/ActorInst.h"

enum class ePetState : int { Pause, Chill, Chase, Attack, DoingAbility };

// The player's pet.
class PetInst_Base : public ActorInst {
public:
    bool IsActive = false; // it ticks and hits

    virtual bool SetState(ePetState newState) = 0; // false: refused
    virtual void TickMain(float dt) = 0;
    virtual void TickCutscene(float dt) = 0;
    virtual void PlayIdle() = 0;
    virtual void Poof(bool in) = 0; // comes or goes in a puff of smoke
    virtual void OnLevelTinted(Color tint) = 0;

    // Also of the one that stands in, which is nowhere.
    Vec2 Position() const { return RefsValue ? ActorInst::Position() : Vec2{}; }
    void SetPosition(Vec2 value)
    {
        if (RefsValue)
            ActorInst::SetPosition(value);
    }
};
