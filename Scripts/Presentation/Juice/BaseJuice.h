#pragma once
#include "Assets/Curve.h"
#include "Core/Color.h"
#include "Frame/ZintObject.h"
#include "Util/Space.h"

class CanvasGroup;
class IZintGraphic;
class SpriteRenderer;
class Transform;

// A target has at most one running effect of each type, but any number of type None.
enum class eJuiceType : int { None, Bounce, Pop, Shake, Scale, Fade, FadePingPong, Hover, Move, Color, NumericModifier, DashFX };

// What happens when an effect ends.
enum class eCallback : int { None, GoldHitHud, DestroyTarget, HideTarget, PoolBounce };

// The parts of an object that an effect can change. They are looked up once for each object, which is recognised by its id.
struct JuiceTarget {
    int Id = 0;
    Transform* T = nullptr;
    IZintGraphic* G = nullptr;
    SpriteRenderer* R = nullptr;
    CanvasGroup* CG = nullptr;

    const JuiceTarget& Of(Object* object);
};

// A small effect on one object, which moves, shakes or flashes for example. JuiceTick ticks all in the session's JuiceList. An
// effect ends when its target is hidden or destroyed, and leaves its end value behind.
class BaseJuice : public ZintObject {
public:
    Ref<Object> Target;   // a transform, a sprite renderer, a picture, a label, a canvas group
    Ref<Object> Renderer; // if set, its colour and alpha change in place of the target's
    float Duration = 0;   // seconds of one leg (one way of a movement there and back); 0: it ends with its first tick
    bool IgnoreTS = false;
    CurveCopy Curve; // changes the progress; without keys it is linear
    eCallback OnFinished = eCallback::None;
    std::function<void(const Ref<BaseJuice>&)> OnFinishedCallback;
    float WaitTimer = 0;  // not used: each effect starts at once
    Ref<Object> UserData; // for the code that started the effect
    int State = -1;       // -1: not begun, 0: finished, above 0: the number of the current leg
    float StateTimer = 0; // 0..1 along the leg, and 1 in the end
    float Speed = 0;      // legs a second
    bool IsKept = false;  // its owner will begin it again; if false, it is freed after its end

    virtual eJuiceType Type() const = 0;
    virtual void Begin();
    virtual void Tick(float) { }
    virtual void Finished(); // sets the end value, then calls back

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
    Color GetColor() const; // returns magenta if the target has no colour
    void SetColor(Color value);
    void SetPosition(Vec3 value, Space space);
    void SetScale(Vec3 value);
    void SetScale(float value) { SetScale({value, value, value}); }

protected:
    static float RateOf(float duration); // legs a second
    static float Step(float rate, float dt);
    float GetInterpolatedTime() const; // the progress through the curve, 0..1
    bool Advance(float dt);            // returns true at the end of the leg
    void ThereAndBack(float dt);       // repeats for ever: state 1 is the way there, 2 the way back

private:
    const JuiceTarget& Painted() const;

    mutable JuiceTarget place;
    mutable JuiceTarget painted;
};
