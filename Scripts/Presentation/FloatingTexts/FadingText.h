#pragma once
#include "Core/Color.h"
#include "Core/Ref.h"
#include "Core/Vec.h"
#include "Presentation/eFadeState.h"

class UIZintText;

// Where the FightLayout draws a text.
struct TextBerth {
    Vec2 Shift;                  // from the text's position
    float Aside = 0;             // from the text's position across to the middle of the enemy that it is about
    std::optional<float> Height; // wanted height of its middle; if empty, the usual one for its kind of text
    float Ceiling = 0;           // its middle rises no higher
    bool IsFound = false;
    bool HasLeft = false; // there was no room for it any more, and it does not come back
};

// How a text over the fight comes and goes: it bulges in, holds, then shrinks and fades.
struct FadingText {
    Ref<UIZintText> TextLabel;
    eFadeState HitState = eFadeState::Invisible;
    float HitTicker = 0; // rises to 1 while the text fades in; falls from 1 to 0 while it holds, and again while it fades out
    Vec3 HitOriginalPos; // in the parent's space; the text shakes around this point, and follows it
    Color HitColor1;
    Color HitColor2;
    bool ChangeColors = true;
    float ColorSpeed = 0; // speed of the colour change, as a share of the size's speed
    bool DoShake = true;
    float PopInScale = 1;
    float VisibleDuration = 0;
    TextBerth Berth;

    void Begin(); // starts at the label's current place. A text that is already visible does not fade in again
    void Tick(float dt);
    void Hide();

private:
    void Place(bool shakes) const;
    void SetColor(float share) const;
};
