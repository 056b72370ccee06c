#pragma once
#include "Combat/Abilities/AbilityInst.h"
#include "Core/Routine.h"
#include "Data/DamageParams.h"

class PetInst_Real;
class PickupRefs;

// A cutscene: the fighter hurls the cucumber through the crowd. A pup appears, catches it in the air and lands on the enemies.
class AbilityThrowCucumber : public AbilityInst {
public:
    AbilityThrowCucumber() = default;
    explicit AbilityThrowCucumber(const Ref<PickupRefs>& cucumber)
        : Cucumber(cucumber)
    {
    }

    void Initialize(eAbility type) override;
    void Finished() override;
    void Tick(float dt) override;
    bool OutlivesMove() const override { return true; }

    Ref<PickupRefs> Cucumber;
    DamageParams CucumDamage;
    DamageParams PupDamage; // when the pup lands
    Ref<PetInst_Real> Pup;  // belongs to the scene, not to the player

private:
    void TurnToCrowd();
    void MakePayloads();
    void TickCucumberCollision() const;
    void CallPup();
    void Land(Vec2 place) const;
    void CloseScene();

    // Finished() stops these routines, since they use this ability.
    Routine ThrowCucumberCR();
    Routine FlyCR(Vec2 top);
    Routine PupCR(Vec2 top);
    Routine CatchCR(Vec2 top);
    Routine DiveCR();
    Routine FarewellCR();
    static Routine SpawnHeartsCR(Ref<PetInst_Real> pup, int count, float delay);

    RoutineHandle scene;
    RoutineHandle pupScene;
};
