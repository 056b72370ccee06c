/*
 * Blends the target's colour from StartColor to TargetColor and, with PingPong, back again at a
 * speed of its own. StateTimer is the share of the current way, from 0 to 1, and State tells which
 * way it is.
 */
#include "Presentation/Juice/ColorJuice.h"
#include "Combat/Actors/ActorInst.h"
#include "Data/Colors.h"
#include "Render/SpriteRenderer.h"

enum { OnWayThere = 1, OnWayBack }; // states

Ref<ColorJuice> ColorJuice::Damage(const ActorInst& actor)
{
    const Ref<ColorJuice> juice = New<ColorJuice>();
    juice->Target = actor.RefsValue->BodyR;
    juice->StartColor = Colors::White;
    juice->TargetColor = Colors::Red;
    juice->Duration = 0.075f;
    juice->Duration2 = 0.3f;
    juice->PingPong = true;
    juice->IsKept = true;
    return juice;
}

void ColorJuice::Begin()
{
    // Must be read before BaseJuice::Begin sets up the new run: a StateTimer above 0 is left from
    // an earlier one.
    const bool startsOnWayBack = PingPong && StateTimer > 0;
    BaseJuice::Begin();
    if (startsOnWayBack)
        State = OnWayBack;
    Speed2 = RateOf(Duration2);
    const Color color = GetColor();
    if (!StartColor)
        StartColor = color;
    if (IgnoreAlpha)
        TargetColor.a = color.a;
    SetColor(*StartColor);
}

void ColorJuice::Tick(float dt)
{
    const bool isWayBack = State == OnWayBack;
    const Color from = isWayBack ? TargetColor : *StartColor;
    const Color to = isWayBack ? *StartColor : TargetColor;
    SetColor(Lerp(from, to, GetInterpolatedTime()));
    StateTimer += Step(isWayBack ? Speed2 : Speed, dt);
    if (StateTimer <= 1)
        return;
    if (isWayBack || !PingPong) {
        Finished();
        return;
    }
    State = OnWayBack;
    // The way back starts from 0; what the timer had beyond 1 is dropped.
    StateTimer = 0;
    SetColor(TargetColor);
}

void ColorJuice::Finished()
{
    // Sets the exact end colour, since the last blend in Tick can fall short of it.
    SetColor(PingPong && StartColor ? *StartColor : TargetColor);
    BaseJuice::Finished();
}
