#pragma once
#include "Combat/Abilities/AbilityInst.h"
#include "Combat/Actors/DamageParams.h"
#include "Core/Routine.h"

class ZintAnimClip;

// The fighter holds poses while strikes fall around him, at the pace of their flashes. They fall to the last, also when
// the ability is ended before.
class AbilityStrikes : public AbilityInst {
public:
    AbilityStrikes() = default;
    explicit AbilityStrikes(const DamageParams& damage)
        : Damage(damage)
    {
    }

    void Tick(float dt) override;
    void Finished() override;

    DamageParams Damage;
    bool IsDone = false;

protected:
    void BeginPoses(float interval); // of the clip that he has just begun
    void Pose(int frame) const;
    void Turn() const;
    std::function<void()> ExpectFlash(); // to be called by it
    static Routine WaitForNextStrikeCR(Ref<AbilityStrikes> ability);

private:
    bool IsPosing() const;

    Ref<ZintAnimClip> poses;
    float Interval = 0; // seconds from a flash to the next strike
    bool wasFlipped = false;
    bool hasFlashed = false;
};
