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

// After the session's tick, so that it is there in the very frame of the tap.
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

// A jingle of its own, while the music waits.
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
    if (std::exchange(hasPausedMusic, false))
        GameCode::Game->Audio->MusicSource->Resume(); // at once: a screen may hold the game's time, and so its slow return
}

void Interlude::TickTill()
{
    const Store::Question* question = Store::OpenQuestion();
    if (!IsShown(TillPopup))
        tillShownAt = Clock::RealTime();
    SetShown(TillPopup, question != nullptr);
    if (!question)
        return;
    TillBox->TitleText->SetText(question->Title);
    TillBox->BodyText->SetText(question->Text);
    TillBox->YesText->SetText(question->Yes);
    TillBox->NoText->SetText(question->No);
    const auto answer = [this](bool isYes) {
        if (Clock::RealTime() - tillShownAt >= PointerEvents::DoubleTapSeconds) // the second tap of one is no answer
            Store::Answer(isYes);
    };
    TillBox->YesButton->SetCallback(true, answer);
    TillBox->NoButton->SetCallback(false, answer);
}
