#pragma once
#include "Presentation/FloatingTexts/FadingText.h"
#include "Presentation/FloatingTexts/TextLook.h"
#include "Presentation/Juice/BaseJuice.h"

class EnemyInst;

// A number or a word that pops up over the fight, rises and fades.
class DamageText : public BaseJuice {
public:
    FadingText Text;
    float Acceleration = 0;  // units that it rises in a frame, by now; Speed is what that gains in a second
    bool IsFromPool = false; // the label goes back there in the end
    float Weight = 0;        // of the blow that it tells of; 0: it tells of something else
    bool IsQuiet = false;    // it tells of what stars, pets, fire and poison do
    float Throw = 0;         // the side that a number flies to: -1 or 1
    Ref<EnemyInst> Victim;   // a number moves with whom it tells of
    Vec2 VictimPlace;        // in the last frame, and as high as he has been, in the FightLayout's units

    static DamageText* Running(const Ref<BaseJuice>& juice); // nothing for another effect, or one that has ended

    // The number hangs over the victim. Without one it hangs at the point.
    static void SpawnBlow(float amount, Vec3 worldP, const TextLook& look, const Ref<EnemyInst>& victim = nullptr)
    {
        Spawn(amount, worldP, look, victim);
    }
    static void SpawnQuietly(float amount, Vec3 worldP, const TextLook& look, const Ref<EnemyInst>& victim);

    // Without a label it takes one from the pool. The point is one of the street.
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
