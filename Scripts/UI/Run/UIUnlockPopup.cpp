#include "UI/Run/UIUnlockPopup.h"
#include "Data/Colors.h"
#include "Data/Defs/BaseDef.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Data/eAnimTag.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"

constexpr float SecondsToRead = 4;
constexpr float CloseAfter = 0.2f;

void UIUnlockPopup::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    GameCode::Stop(closing); // started for the previous item, it would close the popup for this one
    const Parts parts = GetParts();
    if (const Ref<BaseDef> item = GetItem()) {
        parts.TitleText->SetText(GameCode::TOKEN(GetTitle()));
        parts.TapText->SetText(GameCode::TOKEN("rewards_tap_to_continue"));
        ShowItem(*item);
    }
    AutoTapTicker = SecondsToRead;
    TapWaitTime = GameParams::UnlockContinueWait;
    GameCode::JuiceFadeItRetro(parts.Shine, 1, 0.888f, 0.666f, eTime::Real);
    GameCode::JuiceFadeItRetro(parts.TapText, 1, 0.5f, 0.5f, eTime::Real);
    GameCode::Game->Audio->Play(eAudio::UIRewardAppear);
}

void UIUnlockPopup::ShowItem(BaseDef& item)
{
    const Parts parts = GetParts();
    parts.Name->Show(item.GetName());
    GameCode::JuicePopIt(parts.Name, 0.2f, 0.1f, eTime::Real);
    parts.Icon->Owner().SetActive(true);
    parts.Icon->SetAlpha(1);
    parts.Icon->SetSprite(item.GetIcon());
    parts.Icon->SetNativeSize();
    GameCode::JuiceFadeItIn(parts.Icon, 0.075f, eTime::Real);
    GameCode::JuicePopIt(parts.Icon, 0.25f, 0.15f, eTime::Real);
    GameCode::UI->SpawnUIAnimation2(parts.Icon, eAnimTag::HitSpark_4, Colors::Yellow, 1);
}

void UIUnlockPopup::SetCallbacks()
{
    const Ref<UIZintButton> button = GetParts().ContinueButton;
    button->Interactable = true;
    button->SetCallback([this] { ClickedContinue(); });
}

void UIUnlockPopup::Tick(float dt)
{
    UIElement::Tick(dt);
    if (!IsOpened())
        return;
    TapWaitTime = std::max(TapWaitTime - dt, 0.f);
    if (AutoTapTicker <= 0)
        return;
    AutoTapTicker -= dt;
    if (AutoTapTicker <= 0)
        ClickedContinue();
}

void UIUnlockPopup::ClickedContinue()
{
    const Parts parts = GetParts();
    if (!IsOpened() || TapWaitTime > 0 || !parts.ContinueButton->Interactable)
        return;
    GameCode::Game->Audio->Play(eAudio::UICollect2);
    if (GetItem())
        OnContinue();
    parts.ContinueButton->Interactable = false;
    parts.Name->Owner().SetActive(false);
    GameCode::JuiceFadeItOut(parts.Icon, 0.25f, eTime::Real);
    GameCode::JuicePopIt(parts.Shine, 0.5f, 0.15f, eTime::Real);
    closing = GameCode::Run(CloseSoonCR());
}

Routine UIUnlockPopup::CloseSoonCR()
{
    co_await GameCode::WaitReal(CloseAfter);
    Close();
}
