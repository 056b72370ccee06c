#include "Presentation/Screens/UIClickShield.h"
#include "Frame/Globals.h"
#include "Presentation/Controls/UIZintButton.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIElement.h"
#include "Presentation/Views/UIRootRefs.h"
#include "UI/Canvas.h"
#include "UI/Pointer.h"

constexpr float FadeTime = 0.2f;
constexpr float FullAlpha = 0.666f;

void UIClickShield::Initialize(const UIRootRefs& root)
{
    T = &root.ShieldImage->transform();
    Image = root.ShieldImage;
    Button = root.ShieldButton;
    Canvas = root.ShieldCanvas;
    Group = root.ShieldGroup;
    Caster = root.ShieldCaster;
    Image->SetAlpha(0);
    Button->SetCallback([this] { ClickedShield(); });
    SetEnabled(false);
}

void UIClickShield::SetEnabled(bool on)
{
    T->Owner().SetActive(on);
    Canvas->SetEnabled(on);
    Group->Interactable = on;
    Caster->SetEnabled(on);
}

void UIClickShield::FadeIn()
{
    State = eFadeState::FadingIn; // starts with the current alpha, because the shield may be fading out
    SetEnabled(true);
}

void UIClickShield::FadeOut()
{
    if (State == eFadeState::FadingIn || State == eFadeState::Visible)
        State = eFadeState::FadingOut;
}

void UIClickShield::Tick(float dt)
{
    // A tap beside a screen that must be seen may close it, and so is refused like one on it.
    if (const Ref<UIElement> top = GameCode::UI->GetActiveElement()) {
        Button->IsHarmless = !top->Data->HasFlag(eUIFlags::MustBeSeen);
        Group->Glance = top->Group->Glance;
        Group->GlanceThere = top->Group->GlanceThere;
        Group->AwokenAt = top->Group->AwokenAt;
    }
    if (State != eFadeState::FadingIn && State != eFadeState::FadingOut)
        return;
    Image->SetAlpha(Progress * FullAlpha);
    const bool isFadingIn = State == eFadeState::FadingIn;
    Progress += (isFadingIn ? dt : -dt) / FadeTime;
    if (isFadingIn && Progress >= 1) {
        Progress = 1;
        Image->SetAlpha(FullAlpha);
        State = eFadeState::Visible;
    } else if (!isFadingIn && Progress <= 0) {
        Progress = 0;
        Image->SetAlpha(0);
        SetEnabled(false);
        State = eFadeState::Invisible;
    }
}

void UIClickShield::ClickedShield()
{
    const Ref<UIElement> top = GameCode::UI->GetActiveElement();
    if (State == eFadeState::Visible && top && top->IsInteractable() && !top->Data->IgnoreEscapeShield())
        top->OnEscape(eEscapeMethod::Shield);
}
