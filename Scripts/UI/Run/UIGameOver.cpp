#include "UI/Run/UIGameOver.h"
#include "Combat/Battle/GameBattle.h"
#include "Data/CurvesAsset.h"
#include "Data/DamageParams.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Frame/GameEngine.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Online/Server/GameSessionStats.h"
#include "Online/Services/AdManager.h"
#include "Online/Services/GameMetrics.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/PopJuice.h"
#include "Presentation/Juice/ScaleJuice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIGameOverRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Shown.h"
#include "Util/ZintRandom.h"

constexpr int TipCount = 11;
constexpr float SecondsToRead = 1;  // before a button counts
constexpr float SecondsOfBlows = 2; // with the lit buttons before him, until a tap beside them counts: he may be fighting on
constexpr Vec2 ScrollIconSize{10, 10};
constexpr Vec2 GemsIconSize{10, 7};

std::string UIGameOver::GetRandomTip()
{
    return GameCode::TOKEN("gameover_tip_" + std::to_string(ZintRandom::Exclusive(0, TipCount)));
}

void UIGameOver::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    const UIGameOverRefs& views = *Refs();
    for (const Ref<UIZintButton>& button : {views.ReviveButton, views.AdButton, views.SkipButton})
        SetShown(button, false);
    EnableButtons(false);
    RunLocal(KOLettersCR());
    views.CurrentWaveText->SetText(GameCode::TOKEN("g_currentwave") + ":");
    views.BestWaveText->SetText(GameCode::TOKEN("g_highestwave") + ":");
    views.CurrentWaveValue->SetText(GameCode::TEXT_K(GameCode::Game->Battle->WavesCleared() + 1));
    views.BestWaveValue->SetText(GameCode::TEXT_K(GameCode::Game->SaveData->GetHighestWave()));
    views.ReviveTitle->SetText(GameCode::TOKEN("g_revive"));
    views.TipText->SetText(GetRandomTip());
    HasClickedPlayAgain = false;
    HasClickedRevive = false;
    FailedFrenzyThreeTimes = false;
    ShowReviveCost();
    AutoTapTimer = GameParams::AutoTapTime_GameOver;
}

void UIGameOver::SetCallbacks()
{
    const UIGameOverRefs& views = *Refs();
    views.CloseButton->SetCallback([this] { ClickedPlayAgain(); });
    views.SkipButton->SetCallback([this] { ClickedPlayAgain(); });
    views.SkipText->SetText(GameCode::TOKEN(Content()->FallsBack ? "gameover_fall_back" : "g_skip"));
    views.ReviveButton->SetCallback([this] { ClickedRevive(); });
    views.AdButton->SetCallback([this] { ClickedAd(); });
}

void UIGameOver::OnEscape(eEscapeMethod)
{
    if (Refs()->SkipButton->Interactable)
        ClickedPlayAgain();
}

void UIGameOver::EnableButtons(bool value)
{
    const UIGameOverRefs& views = *Refs();
    for (const Ref<UIZintButton>& button : {views.ReviveButton, views.AdButton, views.SkipButton})
        button->Interactable = value;
}

void UIGameOver::Tick(float dt)
{
    UIElement::Tick(dt);
    if (!IsLoaded()) // it has just closed
        return;
    const bool isOnTop = GameCode::UI->GetActiveElement() == this;
    secondsOnTop = isOnTop && Refs()->SkipButton->Interactable ? secondsOnTop + dt : 0;
    SetShown(Refs()->CloseButton, secondsOnTop >= SecondsOfBlows);
    const Ref<UIZintText>& prompt = Refs()->TapText;
    SetShown(prompt, !HasClickedRevive && !HasClickedPlayAgain);
    // The count-down waits while the player buys gems for the revive, and leaves out the time for which he was away.
    const bool isCounting = IsOpened() && !HasClickedRevive && isOnTop && !GameCode::Game->SkipOneGameTickFrame
        && !GameEngine::Instance->IsInterruptedByExternalApp();
    if (!isCounting)
        return;
    const int secondsLeft = Truncate(AutoTapTimer);
    const bool isNewSecond = GameCode::UI->TickTapToContinue(dt, AutoTapTimer, prompt, [this] { ClickedPlayAgain(); });
    if (isNewSecond && Content()->FallsBack)
        prompt->SetText(GameCode::TOKEN("gameover_tap_fall_back", secondsLeft));
}

// What a revive costs

bool UIGameOver::PaysWithScroll() const
{
    const UIGameOverContent& offer = *Content();
    return offer.reviveType == ReviveType::ReviveScroll && offer.PlayerReviveScroll && offer.PlayerReviveScroll->Count > 0;
}

void UIGameOver::ShowReviveCost()
{
    const UIGameOverRefs& views = *Refs();
    const ReviveType type = Content()->reviveType;
    if (type == ReviveType::AdWatch)
        views.AdText->SetText(GameCode::TOKEN("g_ad"));
    if (type != ReviveType::Gems && type != ReviveType::ReviveScroll)
        return;
    const bool usesScroll = PaysWithScroll();
    views.ReviveIcon->transform().SetSizeDelta(usesScroll ? ScrollIconSize : GemsIconSize);
    if (usesScroll) {
        views.ReviveValue->SetText("x" + std::to_string(Content()->PlayerReviveScroll->Count));
        return;
    }
    views.ReviveIcon->SetSprite(GameCode::GetCurrencyIcon(eCurrency::Gems));
    UpdateRevivePrice();
}

void UIGameOver::UpdateRevivePrice()
{
    if (IsLoaded())
        GameCode::SetCurrencyLabel(Refs()->ReviveValue, uint64_t(Content()->ReviveScrollData->BuyPrice), eCurrency::Gems);
}

bool UIGameOver::PayRevive()
{
    GameInst& game = *GameCode::Game;
    const UIGameOverContent& offer = *Content();
    if (PaysWithScroll()) {
        game.UseScroll(offer.PlayerReviveScroll);
        Refs()->ReviveValue->SetText("x" + std::to_string(offer.PlayerReviveScroll->Count));
        game.Metrics->SubmitReviveDone("Scrolls");
        return true;
    }
    const uint64_t price = uint64_t(offer.ReviveScrollData->BuyPrice);
    if (!game.TryDecreaseCurrency(eCurrency::Gems, price)) {
        GameCode::NotEnoughCurrency(eCurrency::Gems, Refs()->ReviveValue);
        game.ShowGemOffer(price, [this] { UpdateRevivePrice(); });
        return false;
    }
    ++game.SaveData->GemRevives;
    game.Metrics->SubmitReviveDone("Gems");
    UpdateRevivePrice();
    return true;
}

// The player's choice

void UIGameOver::ClickedRevive()
{
    if (HasClickedRevive || !PayRevive())
        return;
    HasClickedRevive = true;
    for (const Ref<UIZintButton>& other : {Refs()->AdButton, Refs()->SkipButton})
        SetShown(other, false);
    PopAway(Refs()->ReviveButton);
    ++GameCode::Game->SessionStats->Revives;
}

void UIGameOver::ClickedAd()
{
    AdManager::Instance->ShowRewardedVideoAd([this] { OnWatchedAd(true); }, [this](const std::string&) { OnWatchedAd(false); });
    const UIGameOverRefs& views = *Refs();
    for (const Ref<UIZintButton>& button : {views.ReviveButton, views.SkipButton, views.AdButton})
        SetShown(button, false);
}

void UIGameOver::OnWatchedAd(bool success)
{
    HasClickedRevive = success;
    if (!success)
        return;
    GameCode::Game->Metrics->SubmitReviveDone("Ads");
    if (IsLoaded())
        PopAway(Refs()->AdButton);
}

void UIGameOver::PopAway(const Ref<UIZintButton>& button)
{
    button->Interactable = false;
    GameCode::JuicePopIt(&button->transform(), 0.1f, 0.1f, eTime::Real, {}, eCallback::HideTarget);
}

// K and O

void UIGameOver::StampLetter(const Ref<UIZintImage>& letter, eTime time)
{
    const Ref<Transform> place = &letter->transform();
    GameCode::JuiceScaleIt(place, 0.1f, 1.25f, 0.1f, eTime::Real);
    GameCode::JuiceByForce([place] { return GameCode::JuiceScaleIt(place, 1.25f, 1, 0.05f, eTime::Real); });
    GameCode::JuiceShakeIt(place, {2, 2}, 0.3f, eTime::Real);
    GameCode::JuiceFadeItIn(letter, 0.1f, eTime::Real);
    GameCode::Game->Camera->Shake(eCameraShake::SuperPowerful, time);
    GameCode::Game->Audio->Play(eAudio::Shoop_1);
}

Routine UIGameOver::KOLettersCR()
{
    const Ref<UIGameOverRefs> views = Refs();
    SetShown(views->BestWaveText, false);
    SetShown(views->CurrentWaveText, false);
    for (const Ref<UIZintText>& label : {views->TapText, views->TipText})
        label->SetAlpha(0);
    for (const Ref<UIZintImage>& letter : {views->LetterK, views->LetterO})
        letter->SetAlpha(0);

    GameCode::Game->Audio->Play(eAudio::UIKO);
    StampLetter(views->LetterK, eTime::Real);
    co_await GameCode::Wait(0.5f);
    if (!IsLoaded()) // in slow motion, the back key may have closed the screen
        co_return;
    StampLetter(views->LetterO, eTime::Game);
    GameCode::JuiceFadeItIn(views->TapText, 0.3f);
    GameCode::JuiceFadeItIn(views->TipText, 0.3f);
    if (!GameCode::Game->IsInsideEvent()) {
        PopUp(&views->BestWaveText->transform());
        PopUp(&views->CurrentWaveText->transform());
    }
    PopUp(&views->SkipButton->transform());
    ShowRevive();
    views->ButtonLayout->PerformLayout();
    co_await GameCode::WaitReal(SecondsToRead);
    if (IsLoaded())
        EnableButtons(true);
}

void UIGameOver::PopUp(const Ref<Transform>& part)
{
    part->Owner().SetActive(true);
    GameCode::JuicePopIt(part, 0.1f, 0.1f, eTime::Real, GameCode::Game->Curves->bulgeIn);
}

void UIGameOver::ShowRevive()
{
    const ReviveType type = Content()->reviveType;
    if (type == ReviveType::None)
        return;
    const bool isAd = type == ReviveType::AdWatch;
    PopUp(&(isAd ? Refs()->AdButton : Refs()->ReviveButton)->transform());
    GameCode::Game->Metrics->SubmitReviveOffer(isAd ? "Ads" : PaysWithScroll() ? "Scrolls" : "Gems");
}
