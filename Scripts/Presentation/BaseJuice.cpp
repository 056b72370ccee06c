/*
 * Keeps the shared clock of an effect and gives effects one way to reach the colour, alpha,
 * position and scale of different kinds of target. Begin starts a leg, and BaseTick then calls
 * Tick, or Finished once the target has no transform or is inactive in the scene. Colour and alpha
 * go to Renderer if it is set and to Target otherwise, while position and scale go to the
 * transform of Target.
 */
#include "Presentation/BaseJuice.h"
#include "Data/Colors.h"
#include "Presentation/IZintGraphic.h"
#include "Presentation/Juice.h"
#include "Render/SpriteRenderer.h"
#include "UI/Canvas.h"
#include "Util/ZintTransformExtensions.h"

void BaseJuice::Begin()
{
    State = 1;
    StateTimer = 0;
    // Duration must be set before this: 0.25 seconds gives a speed of 4. A later change has no
    // effect until the next Begin.
    Speed = 1 / Duration;
}

void BaseJuice::Finished()
{
    State = 0;
    StateTimer = 1;
    GameCode::Execute(OnFinished, this);
    // Calls a copy, so the callback may replace or clear OnFinishedCallback while it runs. State
    // is already 0 here, so it may also begin the effect again.
    if (const auto finished = OnFinishedCallback)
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
    const Transform* transform = TargetT();
    return !transform || !transform->Owner().IsActiveInScene();
}

Transform* BaseJuice::TargetT() const
{
    Component* component = Cast<Component>(Target.Get());
    return component ? &component->GetTransform() : nullptr;
}

Object* BaseJuice::Painted() const
{
    return Renderer ? Renderer.Get() : Target.Get();
}

float BaseJuice::GetAlpha() const
{
    Object* painted = Painted();
    if (const IZintGraphic* graphic = dynamic_cast<IZintGraphic*>(painted))
        return graphic->alpha();
    if (const SpriteRenderer* renderer = Cast<SpriteRenderer>(painted))
        return renderer->GetColor().a;
    // A target of no known kind reads as alpha 0.
    const CanvasGroup* group = Cast<CanvasGroup>(painted);
    return group ? group->Alpha : 0;
}

void BaseJuice::SetAlpha(float value)
{
    Object* painted = Painted();
    if (IZintGraphic* graphic = dynamic_cast<IZintGraphic*>(painted))
        graphic->SetAlpha(value);
    else if (SpriteRenderer* renderer = Cast<SpriteRenderer>(painted))
        renderer->SetColor(renderer->GetColor().WithAlpha(value));
    else if (CanvasGroup* group = Cast<CanvasGroup>(painted))
        group->Alpha = value;
}

Color BaseJuice::GetColor() const
{
    Object* painted = Painted();
    if (const IZintGraphic* graphic = dynamic_cast<IZintGraphic*>(painted))
        return graphic->color();
    const SpriteRenderer* renderer = Cast<SpriteRenderer>(painted);
    // A canvas group has an alpha but no colour, so it reads as magenta here and SetColor leaves
    // it alone.
    return renderer ? renderer->GetColor() : Colors::Magenta;
}

void BaseJuice::SetColor(Color value)
{
    Object* painted = Painted();
    if (IZintGraphic* graphic = dynamic_cast<IZintGraphic*>(painted))
        graphic->SetColor(value);
    else if (SpriteRenderer* renderer = Cast<SpriteRenderer>(painted))
        renderer->SetColor(value);
}

void BaseJuice::SetPosition(Vec3 value, Space space)
{
    if (Transform* transform = TargetT())
        ::SetPosition(*transform, value, space);
}

void BaseJuice::SetScale(Vec3 value)
{
    if (Transform* transform = TargetT())
        transform->SetLocalScale(value);
}

void BaseJuice::TickThereAndBack(float dt)
{
    if (State == 1) {
        StateTimer += Speed * dt;
        // The overshoot is dropped at each turn: with Speed 4 and ticks of 0.1 the timer goes 0.4,
        // 0.8, 1, and then back to 0.6.
        if (StateTimer >= 1) {
            State = 2;
            StateTimer = 1;
        }
        return;
    }
    StateTimer -= Speed * dt;
    if (StateTimer <= 0) {
        State = 1;
        StateTimer = 0;
    }
}

float BaseJuice::GetInterpolatedTime() const
{
    // Without keys the way is linear. A curve that swings below 0 or above 1 is cut off at those
    // limits.
    return std::clamp(Curve.Keys.empty() ? StateTimer : Curve.Evaluate(StateTimer), 0.f, 1.f);
}
