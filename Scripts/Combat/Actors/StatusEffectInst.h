#pragma once
#include "Data/DamageParams.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

class ActorInst;

enum class eStatusOperator : int { Add, Mul };

// An effect that an actor has for a while: it burns, is frozen, or hits harder. Several effects of the same kind do not merge.
class StatusEffectInst : public ZintObject {
public:
    Ref<ActorInst> Target;
    eAttrib Attrib = eAttrib::None; // the attribute that the effect changes; None if the effect has a Type
    float Value = 0;                // the change, or the damage of each tick, or the share of health that each tick heals
    float Timer = 0;                // seconds left
    float Duration = 0;
    eStatusOperator Operator = eStatusOperator::Add;
    eStatusEffect Type = eStatusEffect::Attribute;
    float TickRate = 0; // seconds between two ticks; 0: none
    float TickTack = 0; // seconds to the next tick
    float PushBack = 0;
    eDamageFlags Flags = eDamageFlags::None;
    int SourceId = 0;  // the actor who caused it
    float Flicker = 0; // phase of the effect's icon on the HUD

    bool IsActive() const { return Timer > 0; }
    bool IsFinished() const { return Timer <= 0; }
    void Finish() { Timer = 0; } // the effect ends with the next tick
    std::string ToString() const { return fmt::format("Target={}, Value={}, Timer={}", EnumName(Attrib), Value, Timer); }
};
