#include "Presentation/FloatingTexts/FadingText.h"
#include "Data/CurvesAsset.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIZintText.h"
#include "Util/GameMath.h"
#include "Util/ZintTransformExtensions.h"

constexpr float FadeInDuration = 0.075f;
constexpr float FadeOutDuration = 0.2f;
constexpr float PopBackDuration = 0.05f; // share of the visible time
constexpr float ShakesUntil = 0.85f;     // the text stops shaking when this share of its visible time is left
constexpr float PopOutScale = 0.75f;
constexpr float ShakeAmount = 1.5f;

static float Share(float value)
{
    return std::clamp(value, 0.f, 1.f);
}

void FadingText::Begin()
{
    HitOriginalPos = TextLabel->localPosition();
    Berth = {};
    const bool isGone = HitState == eFadeState::Invisible || HitState == eFadeState::FadingOut;
    if (isGone)
        HitState = eFadeState::FadingIn;
    HitTicker = isGone ? 0 : 1;
}

void FadingText::Tick(float dt)
{
    const auto goOn = [this](eFadeState next) {
        HitState = next;
        HitTicker = 1;
    };
    switch (HitState) {
    case eFadeState::FadingIn:
        TextLabel->SetAlpha(HitTicker);
        SetScale(TextLabel, Lerp(1.f, PopInScale, Share(GameCode::Game->Curves->bulgeIn.Evaluate(HitTicker))));
        SetColor(0);
        Place(DoShake);
        HitTicker += dt / FadeInDuration;
        if (HitTicker >= 1)
            goOn(eFadeState::Visible);
        return;
    case eFadeState::Visible: {
        const float popped = (1 - HitTicker) / PopBackDuration;
        TextLabel->SetAlpha(1);
        SetScale(TextLabel, Lerp(PopInScale, 1.f, Share(popped)));
        SetColor(Share(popped * ColorSpeed));
        Place(DoShake && HitTicker > ShakesUntil);
        HitTicker = VisibleDuration > 0 ? HitTicker - dt / VisibleDuration : 0;
        if (HitTicker <= 0)
            goOn(eFadeState::FadingOut);
        return;
    }
    case eFadeState::FadingOut:
        TextLabel->SetAlpha(HitTicker);
        SetScale(TextLabel, Lerp(1.f, PopOutScale, Share(1 - HitTicker)));
        Place(false);
        HitTicker -= dt / FadeOutDuration;
        if (HitTicker <= 0)
            Hide();
        return;
    case eFadeState::Invisible:
        return;
    }
}

void FadingText::Hide()
{
    HitState = eFadeState::Invisible;
    HitTicker = 0;
    if (TextLabel)
        ::Hide(TextLabel);
}

void FadingText::Place(bool shakes) const
{
    const Vec2 offset = shakes ? GameCode::GetRandomCircle(ShakeAmount, ShakeAmount) : Vec2();
    TextLabel->SetLocalPosition(HitOriginalPos + Vec3(offset));
}

void FadingText::SetColor(float share) const
{
    if (ChangeColors)
        TextLabel->SetColor(Lerp(HitColor1, HitColor2, share).WithAlpha(TextLabel->alpha()));
}
