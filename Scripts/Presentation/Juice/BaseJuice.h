#pragma once
#include "Assets/Curve.h"
#include "Core/Color.h"
#include "Frame/ZintObject.h"
#include "Util/Space.h"

class CanvasGroup;
class IZintGraphic;
class SpriteRenderer;
class Transform;

// One effect of a kind at a time on a target; of None as many as are started.
enum class eJuiceType : int { None, Bounce, Pop, Shake, Scale, Fade, FadePingPong, Hover, Move, Color, NumericModifier, DashFX };

// What happens when an effect ends.
enum class eCallback : int { None, GoldHitHud, DestroyTarget, HideTarget, PoolBounce };

// What an effect can do with an object. Found out once: a number is never given to another object.
struct JuiceTarget {
    int Id = 0;
    Transform* T = nullptr;
    IZintGraphic* G = nullptr;
    SpriteRenderer* R = nullptr;
    CanvasGroup* CG = nullptr;

    const JuiceTarget& Of(Object* object);
};

// A small effect in time on one thing: it moves, shakes, flashes. The session's JuiceList ticks them all.
// It ends with its target, also when that is only hidden, and leaves its end value behind.
class BaseJuice : public ZintObject {
public:
    Ref<Object> Target;   // a transform, a sprite renderer, a picture, a label, a canvas group
    Ref<Object> Renderer; // whose colour and alpha change, when they are not the target's
    float Duration = 0;   // seconds of one leg; none: it ends with its first tick
    bool IgnoreTS = false;
    CurveCopy Curve; // of the progress; without keys it is even
    eCallback OnFinished = eCallback::None;
    std::function<void(const Ref<BaseJuice>&)> OnFinishedCallback;
    float WaitTimer = 0;  // no effect reads it: each starts at once
    Ref<Object> UserData; // for whoever started it
    int State = -1;       // -1: not begun, 0: finished; above, the leg that it is on
    float StateTimer = 0; // 0..1 along the leg, and 1 in the end
    float Speed = 0;      // legs a second
    bool IsKept = false;  // its owner begins it again. Without, it is freed after its end.

    virtual eJuiceType Type() const = 0;
    virtual void Begin();
    virtual void Tick(float) { }
    virtual void Finished(); // puts the end value in place, then calls back

    std::string ToString() const { return std::string(EnumName(Type())); }
    bool IsFinished() const { return State == 0; }
    bool IsRunning() const { return State > 0; }
    void BaseTick(float dt);
    bool ExitCondition() const;

    Ref<Transform> TargetT() const;
    SpriteRenderer* TargetR() const { return Painted().R; }
    CanvasGroup* TargetCG() const { return Painted().CG; }
    IZintGraphic* TargetG() const { return Painted().G; }
    float GetAlpha() const;
    void SetAlpha(float value);
    Color GetColor() const; // magenta for what has none
    void SetColor(Color value);
    void SetPosition(Vec3 value, Space space);
    void SetScale(Vec3 value);
    void SetScale(float value) { SetScale({value, value, value}); }

protected:
    static float RateOf(float duration); // legs a second
    static float Step(float rate, float dt);
    float GetInterpolatedTime() const; // the progress through the curve, 0..1
    bool Advance(float dt);            // true at the end of the leg
    void ThereAndBack(float dt);       // state 1 there, 2 back, and on and on

private:
    const JuiceTarget& Painted() const;

    mutable JuiceTarget place;
    mutable JuiceTarget painted;
};
