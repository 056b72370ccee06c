#pragma once
#include "Presentation/FloatingTexts/FadingText.h"
#include "Presentation/FloatingTexts/TextLook.h"
#include "Presentation/Juice/BaseJuice.h"

class EnemyInst;

// A number or a word that pops up over the fight, rises and fades.
class DamageText : public BaseJuice {
public:
    FadingText Text;
    float Acceleration = 0;  // units by which the text rises in a frame; Speed is how much this grows in a second
    bool IsFromPool = false; // the label returns to the pool at the end
    float Weight = 0;        // damage of the blow that it shows; 0 if it shows something else
    bool IsQuiet = false;    // shows damage by throwing stars, pets, fire or poison, and not by the fighter's blows
    float Throw = 0;         // the side to which the number flies: -1 left, 1 right, 0 neither
    Ref<EnemyInst> Victim;   // the enemy who was hit; the number moves with him
    Vec2 VictimPlace;        // where the victim was in the last frame, in the FightLayout's units; y never decreases

    static DamageText* Running(const Ref<BaseJuice>& juice); // returns nullptr if the effect is no DamageText, or has ended

    // The number hangs over the victim, or at the point if there is none.
    static void SpawnBlow(float amount, Vec3 worldP, const TextLook& look, const Ref<EnemyInst>& victim = nullptr)
    {
        Spawn(amount, worldP, look, victim);
    }
    static void SpawnQuietly(float amount, Vec3 worldP, const TextLook& look, const Ref<EnemyInst>& victim);

    // Takes a label from the pool if none is given. The point is in the street, not on the screen.
    void Begin(const Ref<UIZintText>& label, const std::string& text, Vec3 worldP, const TextLook& look);
    Ref<UIZintText> HitText() const { return Text.TextLabel; }

    eJuiceType Type() const override { return eJuiceType::None; }
    void Tick(float dt) override;
    void Finished() override;

private:
    using BaseJuice::Begin;
    static DamageText* Spawn(float amount, Vec3 worldP, const TextLook& look, const Ref<EnemyInst>& victim);
    Ref<UIZintText> TakeLabel();
    void ReturnLabel();
    void Fly(float dt);
};
