#pragma once
#include "Assets/Curve.h"
#include "Core/Color.h"
#include "Frame/ZintObject.h"
#include "Util/Space.h"

class CanvasGroup;
class IZintGraphic;
class SpriteRenderer;
class Transform;

enum class eJuiceType : int { None, Bounce, Pop, Shake, Scale, Fade, FadePingPong, Hover, Move, Color, NumericModifier, DashFX };

// What happens when an effect ends.
enum class eCallback : int { None, GoldHitHud, DestroyTarget, HideTarget, PoolBounce };

// A small effect in time on one thing: it moves, shakes, flashes. All are ticked from the session's JuiceList.
class BaseJuice : public ZintObject {
public:
    Ref<Object> Target;   // a transform, a renderer, a graphic or a group; one effect of a kind at a time
    Ref<Object> Renderer; // whose colour and alpha count, when they are not the target's
    float Duration = 0;   // seconds of one way
    bool IgnoreTS = false;
    AnimationCurve Curve;
    eCallback OnFinished = eCallback::None;
    std::function<void(const Ref<BaseJuice>&)> OnFinishedCallback;
    int State = -1;       // -1: not begun, 0: finished; above, a leg of the way
    float StateTimer = 0; // 0..1 along the leg
    float Speed = 0;      // legs per second
    bool IsKept = false;  // its owner begins it again, and gives it up himself

    virtual eJuiceType Kind() const = 0;
    virtual void Begin();
    virtual void Tick(float dt) { }
    virtual void Finished(); // at once, with its end value in place

    bool IsFinished() const { return State == 0; }
    bool IsRunning() const { return State > 0; }
    void BaseTick(float dt); // ends with its target
    bool ExitCondition() const;

    Transform* TargetT() const;
    float GetAlpha() const;
    void SetAlpha(float value);
    Color GetColor() const;
    void SetColor(Color value);
    void SetPosition(Vec3 value, Space space);
    void SetScale(Vec3 value);
    void SetScale(float value) { SetScale({value, value, value}); }

protected:
    float GetInterpolatedTime() const; // 0..1
    void BeginLeg() { BaseJuice::Begin(); }
    void TickThereAndBack(float dt); // state 1 there, 2 back, and on and on

private:
    Object* Painted() const;
};
