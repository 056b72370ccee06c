#include "Presentation/FloatingTexts/FadingText.h"
#include "Data/CurvesAsset.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIZintText.h"
#include "Util/GameMath.h"
#include "Util/ZintTransformExtensions.h"

constexpr float FadeInDuration = 0.075f;
constexpr float FadeOutDuration = 0.2f;
constexpr float PopBackDuration = 0.05f; // share of the time that it holds
constexpr float ShakesUntil = 0.85f;     // share that is left
constexpr float PopOutScale = 0.75f;
constexpr float ShakeAmount = 1.5f;

static float Share(float value)
{
    return std::clamp(value, 0.f, 1.f);
}

void FadingText::Begin()
{
    OriginalPos = Label->localPosition();
    const bool isGone = State == eFadeState::Invisible || State == eFadeState::FadingOut;
    if (isGone)
        State = eFadeState::FadingIn;
    Ticker = isGone ? 0 : 1;
}

void FadingText::Tick(float dt)
{
    const auto goOn = [this](eFadeState next) {
        State = next;
        Ticker = 1;
    };
    switch (State) {
    case eFadeState::FadingIn:
        Label->SetAlpha(Ticker);
        SetScale(Label, Lerp(1.f, PopInScale, Share(GameCode::Game->Curves->bulgeIn.Evaluate(Ticker))));
        SetColor(0);
        Place(DoShake);
        Ticker += dt / FadeInDuration;
        if (Ticker >= 1)
            goOn(eFadeState::Visible);
        return;
    case eFadeState::Visible: {
        const float popped = (1 - Ticker) / PopBackDuration;
        Label->SetAlpha(1);
        SetScale(Label, Lerp(PopInScale, 1.f, Share(popped)));
        SetColor(Share(popped * ColorSpeed));
        Place(DoShake && Ticker > ShakesUntil);
        Ticker = VisibleDuration > 0 ? Ticker - dt / VisibleDuration : 0;
        if (Ticker <= 0)
            goOn(eFadeState::FadingOut);
        return;
    }
    case eFadeState::FadingOut:
        Label->SetAlpha(Ticker);
        SetScale(Label, Lerp(1.f, PopOutScale, Share(1 - Ticker)));
        Place(false);
        Ticker -= dt / FadeOutDuration;
        if (Ticker <= 0)
            Hide();
        return;
    case eFadeState::Invisible:
        return;
    }
}

void FadingText::Hide()
{
    State = eFadeState::Invisible;
    Ticker = 0;
    if (Label)
        ::Hide(Label);
}

void FadingText::Place(bool shakes) const
{
    const Vec2 offset = shakes ? GameCode::GetRandomCircle(ShakeAmount, ShakeAmount) : Vec2();
    Label->SetLocalPosition(OriginalPos + Vec3(offset));
}

void FadingText::SetColor(float share) const
{
    if (ChangeColors)
        Label->SetColor(Lerp(Color1, Color2, share).WithAlpha(Label->alpha()));
}
