#pragma once
#include "Core/Color.h"
#include "Core/Ref.h"
#include "Core/Vec.h"
#include "Presentation/eFadeState.h"

class UIZintText;

// Where the FightLayout draws a text.
struct TextBerth {
    Vec2 Shift;                  // from the text's position
    float Aside = 0;             // horizontal distance from the text's position to the enemy who was hit
    std::optional<float> Height; // wanted height of the text's middle; if empty, the usual one for its kind of text
    float Ceiling = 0;           // greatest height of the text's middle
    bool IsFound = false;
    bool HasLeft = false; // true if the FightLayout has hidden the text for good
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
    float ColorSpeed = 0; // how fast the colour changes, compared with the size: 0.5 is half as fast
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
