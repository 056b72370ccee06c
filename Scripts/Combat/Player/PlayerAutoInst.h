#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// The autopilot: it fights on while the player does nothing. Every tap and every ability pauses it for a while.
class PlayerAutoInst : public ZintObject {
public:
    PlayerAutoInst();

    bool IsDoingSequence() const { return !CurrentSequence.empty(); }
    bool IsActive() const { return IdleTimer <= 0 || IsDoingSequence(); }
    void SetIdle(float idleTime) { IdleTimer = IdleWaitTime = idleTime; }
    void TerminateSequence() { CurrentSequence.clear(); }
    void Reset()
    {
        SetIdle(0);
        TerminateSequence();
    }

    List<eAttackType> CurrentSequence; // empty: none
    int NextAttackIndex = 0;
    float IdleTimer = 0;                     // seconds of pause left
    float IdleWaitTime = 0;                  // the last pause
    List<List<eAttackType>> PlayerSequences; // for taps
    List<List<eAttackType>> NormalSequences;
    List<List<eAttackType>> SuperSequences; // during a super ability
};
