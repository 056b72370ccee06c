#pragma once
#include "Combat/Abilities/AbilityInst.h"
#include "Core/Routine.h"
#include "Data/DamageParams.h"

class ZintAnimClip;

// The fighter holds poses while bolts or spikes strike around him. Each strike waits for the flash of the one before. All of them
// come, even if the ability ends earlier.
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
    void BeginPoses(float interval); // holds the clip that the fighter has just begun
    void Pose(int frame) const;
    void Turn() const;
    std::function<void()> ExpectFlash(); // Returns a callback for the flash; the next strike waits for it.
    static Routine WaitForNextStrikeCR(Ref<AbilityStrikes> ability);

private:
    bool IsPosing() const;

    Ref<ZintAnimClip> poses;
    float Interval = 0; // seconds from a flash to the next strike
    bool wasFlipped = false;
    bool hasFlashed = false;
};
