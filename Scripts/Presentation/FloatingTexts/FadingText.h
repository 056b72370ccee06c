#pragma once
#include "Core/Color.h"
#include "Core/Ref.h"
#include "Core/Vec.h"
#include "Presentation/eFadeState.h"

class UIZintText;

// Where the FightLayout draws a text.
struct TextBerth {
    Vec2 Shift;                  // from its position
    float Aside = 0;             // from its position to the middle of whom it tells of
    std::optional<float> Height; // where its middle would like to be; nothing: as its kind does
    float Ceiling = 0;           // its middle rises no higher
    bool IsFound = false;
    bool HasLeft = false; // it was crowded out, and does not come back
};

// How a text over the fight comes and goes: it bulges in, holds, then shrinks and fades.
struct FadingText {
    Ref<UIZintText> TextLabel;
    eFadeState HitState = eFadeState::Invisible;
    float HitTicker = 0; // up to 1 while it comes; from 1 down to 0 while it holds, and again while it goes
    Vec3 HitOriginalPos; // in its parent. It trembles about it, and follows when it is moved.
    Color HitColor1;
    Color HitColor2;
    bool ChangeColors = true;
    float ColorSpeed = 0; // the colour changes so much slower than the size
    bool DoShake = true;
    float PopInScale = 1;
    float VisibleDuration = 0;
    TextBerth Berth;

    void Begin(); // from its label's present place. One that can be read already is not faded in again.
    void Tick(float dt);
    void Hide();

private:
    void Place(bool shakes) const;
    void SetColor(float share) const;
};
