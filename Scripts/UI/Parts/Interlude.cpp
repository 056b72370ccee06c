#include "UI/Parts/Interlude.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Phone/RewardedAds.h"
#include "Phone/Store.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIQuestionRefs.h"
#include "UI/Input.h"
#include "UI/Parts/Shown.h"
#include "UI/Pointer.h"

// Runs after the session's tick, so that the panel appears in the same frame as the tap.
void Interlude::LateTick()
{
    if (Input::BackPressed() && (IsShown(AdPopup) || IsShown(TillPopup))) {
        RewardedAds::Close();
        Store::Answer(false);
    }
    TickAd();
    TickTill();
}

void Interlude::TickAd()
{
    const std::optional<double> left = RewardedAds::SecondsLeft();
    if (left && !IsShown(AdPopup)) {
        AdTitle->SetText(GameCode::TOKEN("ad_break_title"));
        AdMessage->SetText(GameCode::TOKEN("ad_break_message"));
        AdCloseText->SetText(GameCode::TOKEN("ad_break_close"));
        AdCloseButton->SetCallback(RewardedAds::Close);
        ComeUp();
        BeginSound();
    }
    SetShown(AdPopup, left.has_value());
    if (!left) {
        EndSound();
        return;
    }
    AdSeconds->SetText(std::to_string(Truncate(std::ceil(*left))));
    AdProgress->FillAmount = float(1 - *left / RewardedAds::ShowSeconds);
}

// Neither an ad nor a purchase takes the taps of a player who hasn't seen it.
void Interlude::ComeUp() const
{
    PointerEvents::NoteChange();
    PointerEvents::Awaken(
        *Owner().Find<CanvasGroup>(), PointerEvents::HasAsked() ? 0 : PointerEvents::Glance, PointerEvents::Glance);
}

void Interlude::BeginSound()
{
    GameAudio& audio = *GameCode::Game->Audio;
    hasPausedMusic = audio.MusicState == eMusicState::Playing || audio.MusicState == eMusicState::FadingIn;
    if (hasPausedMusic)
        audio.MusicSource->Pause();
    audio.Play(eAudio::UIAdBreak);
}

void Interlude::EndSound()
{
    // ResumeMusic would fade the music in on the game's time, which a screen may stop.
    if (std::exchange(hasPausedMusic, false))
        GameCode::Game->Audio->MusicSource->Resume();
}

void Interlude::TickTill()
{
    const Store::Question* question = Store::OpenQuestion();
    if (question && !IsShown(TillPopup))
        ComeUp();
    SetShown(TillPopup, question != nullptr);
    if (!question)
        return;
    TillBox->TitleText->SetText(question->Title);
    TillBox->BodyText->SetText(question->Text);
    TillBox->YesText->SetText(question->Yes);
    TillBox->NoText->SetText(question->No);
    TillBox->YesButton->SetCallback(true, Store::Answer);
    TillBox->NoButton->SetCallback(false, Store::Answer);
}
