/*
 * Gives an effect its clock, its end and its access to the object it changes. Begin derives the
 * speed from Duration; BaseTick then ends the effect if its target is gone or hidden, or else
 * calls the subclass's Tick, which can move StateTimer with Advance or ThereAndBack and read the
 * eased progress from GetInterpolatedTime.
 */
#include "Presentation/Juice/BaseJuice.h"
#include "Data/Colors.h"
#include "Presentation/Controls/IZintGraphic.h"
#include "Presentation/Juice/Juice.h"
#include "Render/SpriteRenderer.h"
#include "UI/Canvas.h"
#include "Util/ZintTransformExtensions.h"

const JuiceTarget& JuiceTarget::Of(Object* object)
{
    // Null counts as id 0, which a fresh JuiceTarget also has, so its null pointers already fit.
    // Null after a real object changes the id and clears the old pointers.
    const int id = object ? object->Id() : 0;
    if (id == Id)
        return *this;
    Component* component = Cast<Component>(object);
    Id = id;
    T = component ? &component->GetTransform() : nullptr;
    G = dynamic_cast<IZintGraphic*>(object);
    R = Cast<SpriteRenderer>(object);
    CG = Cast<CanvasGroup>(object);
    return *this;
}

void BaseJuice::Begin()
{
    State = 1;
    StateTimer = 0;
    Speed = RateOf(Duration);
}

void BaseJuice::Finished()
{
    // Set before the callbacks, so that they see a finished effect and one that begins it again is
    // not overwritten.
    State = 0;
    StateTimer = 1;
    // Copied, because Execute may return the effect to its pool, which clears the callback.
    const auto finished = OnFinishedCallback;
    GameCode::Execute(OnFinished, this);
    if (finished)
        finished(this);
}

void BaseJuice::BaseTick(float dt)
{
    if (ExitCondition())
        Finished();
    else
        Tick(dt);
}

bool BaseJuice::ExitCondition() const
{
    return !Target || !IsActiveInHierarchy(TargetT());
}

Ref<Transform> BaseJuice::TargetT() const
{
    // Target and Renderer have a cache each; with a shared one, alternating calls would repeat the
    // lookup every time.
    Transform* transform = place.Of(Target.Get()).T;
    return transform ? transform : Painted().T;
}

const JuiceTarget& BaseJuice::Painted() const
{
    Object* renderer = Renderer.Get();
    return painted.Of(renderer ? renderer : Target.Get());
}

float BaseJuice::GetAlpha() const
{
    // SetAlpha tries the parts in this same order, so it changes the one that is read here.
    const JuiceTarget& on = Painted();
    if (on.G)
        return on.G->alpha();
    if (on.R)
        return on.R->GetColor().a;
    return on.CG ? on.CG->Alpha : 0;
}

void BaseJuice::SetAlpha(float value)
{
    const JuiceTarget& on = Painted();
    if (on.G)
        on.G->SetAlpha(value);
    else if (on.R)
        on.R->SetColor(on.R->GetColor().WithAlpha(value));
    else if (on.CG)
        on.CG->Alpha = value;
}

Color BaseJuice::GetColor() const
{
    const JuiceTarget& on = Painted();
    if (on.G)
        return on.G->color();
    return on.R ? on.R->GetColor() : Colors::Magenta;
}

void BaseJuice::SetColor(Color value)
{
    const JuiceTarget& on = Painted();
    if (on.G)
        on.G->SetColor(value);
    else if (on.R)
        on.R->SetColor(value);
}

void BaseJuice::SetPosition(Vec3 value, Space space)
{
    if (const Ref<Transform> transform = TargetT())
        ::SetPosition(transform, value, space);
}

void BaseJuice::SetScale(Vec3 value)
{
    if (const Ref<Transform> transform = TargetT())
        transform->SetLocalScale(value);
}

// Infinite for a leg without duration, so that it ends even while time stands still.
float BaseJuice::RateOf(float duration)
{
    return duration > 0 ? 1 / duration : std::numeric_limits<float>::infinity();
}

float BaseJuice::Step(float rate, float dt)
{
    // Infinity times a dt of 0 is NaN. The fixed 2 carries the timer past either end of 0..1 in
    // one tick.
    return std::isinf(rate) ? 2 : rate * dt;
}

bool BaseJuice::Advance(float dt)
{
    StateTimer += Step(Speed, dt);
    return StateTimer >= 1;
}

void BaseJuice::ThereAndBack(float dt)
{
    // Overshoot is dropped at the turn: 0.9 plus a step of 0.2 becomes exactly 1.
    if (State == 2) {
        StateTimer -= Step(Speed, dt);
        if (StateTimer <= 0) {
            State = 1;
            StateTimer = 0;
        }
    } else if (Advance(dt)) {
        State = 2;
        StateTimer = 1;
    }
}

float BaseJuice::GetInterpolatedTime() const
{
    // The curve's result is clamped, so a curve that rises to 1.2 yields 1.
    return std::clamp(Curve.Evaluate(StateTimer), 0.f, 1.f);
}
