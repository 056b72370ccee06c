/*
 * Runs a screen in one of two modes: a strip of panels that appear on a timer, or regions that are
 * marked one by one until the player taps them. SetContent resets the steps and shows the views of
 * the mode; Tick then drives both modes through IntroState, with IntroIndex as the shared
 * position. In the strip a tap just runs the timer out, while in the other mode ClickedRegion
 * moves the index on. Both modes end with Finished and Close.
 */
#include "UI/Run/UIIntro.h"
#include "Data/CurvesAsset.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Displacement.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIIntroRefs.h"

constexpr float SlideTime = 0.75f;
constexpr float SlideInterval = 0.15f; // from one panel to the next
constexpr float FadeTime = 0.5f;
constexpr float SoundPause = 1;
// The way each panel leaves, in multiples of its own size: two to the left, one along y, two to
// the right.
constexpr std::array<Vec2, 5> Exits{{{-1, 0}, {-1, 0}, {0, 1}, {1, 0}, {1, 0}}};

bool UIIntro::TellsStory() const
{
    const Ref<UIIntroContent> content = Content();
    return content && content->Mode == eUIIntroMode::StoryPanels;
}

void UIIntro::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    const UIIntroRefs& views = *Refs();
    for (const Ref<UIZintImage>& panel : views.PanelImages)
        panel->Owner().SetActive(false);
    for (const Ref<UIZintImage>& icon : views.RegionIcons)
        icon->Owner().SetActive(false);
    for (const Ref<UIZintButton>& button : views.RegionButtons)
        button->Owner().SetActive(!TellsStory());
    views.Background->Owner().SetActive(TellsStory());
    DurationMul = 1;
    IntroState = Step::ShowNext;
    IntroIndex = 0;
}

void UIIntro::SetCallbacks()
{
    const UIIntroRefs& views = *Refs();
    views.ContinueButton->SetCallback([this] { ClickedContinue(); });
    for (int i = 0; i < views.RegionButtons.Count(); ++i)
        views.RegionButtons[size_t(i)]->SetCallback(i, [this](int index) { ClickedRegion(index); });
}

void UIIntro::Tick(float dt)
{
    UIElement::Tick(dt);
    if (!IsOpened() || !Content())
        return;
    if (TellsStory())
        TickStory(dt);
    else if (IntroState == Step::ShowNext)
        MarkRegion();
}

// The comic strip

void UIIntro::ClickedContinue()
{
    // The next tick finds the timer run out and goes on. The halved factor shortens the next
    // panel's pop and fade; after a tap in the final wait it lasts into BeginClose, where a slide
    // then takes 0.375 instead of 0.75 seconds.
    IntroTimer = 0;
    DurationMul = 0.5f;
}

void UIIntro::TickStory(float dt)
{
    if (!GameCode::UI->IsLastElementActive(Type()))
        return; // the player cannot see the strip behind a question
    IntroTimer -= dt;
    if (IntroState == Step::ShowNext || (IntroState == Step::Wait && IntroTimer <= 0)) {
        ShowPanel(IntroIndex++);
        // IntroIndex has already moved on, so with five panels it is 5 once the last one, index 4,
        // has been shown. Left alone, that strip begins to close 4 * 1.75 + 1 = 8 seconds after
        // its first panel.
        const bool isLast = IntroIndex == Refs()->PanelImages.Count();
        IntroState = isLast ? Step::FinalWait : Step::Wait;
        IntroTimer = isLast ? PANEL_FINAL_WAIT * DurationMul : PANEL_INTERVAL;
        // Reset after ShowPanel and the final wait have used it, so that a tap speeds up one
        // panel.
        DurationMul = 1;
    } else if (IntroState == Step::FinalWait && IntroTimer <= 0) {
        IntroState = Step::Finished;
        Close();
    }
}

void UIIntro::ShowPanel(int index)
{
    const Ref<UIZintImage> panel = Refs()->PanelImages[size_t(index)];
    panel->Owner().SetActive(true);
    GameCode::JuicePopIt(panel, 0.05f, DurationMul * 0.1f, eTime::Game, GameCode::Game->Curves->bulgeIn);
    GameCode::JuiceFadeItIn(panel, DurationMul * 0.1f);

    const Ref<GameAudio> audio = GameCode::Game->Audio;
    // The volume holds for the first entry of further; the exchange then puts it back to 1. In
    // case 3 the idle sound gets 0.25 and the attack 1.
    const auto play = [&](eAudio first, std::initializer_list<eAudio> further, float volume = 1) {
        audio->Play(first);
        for (const eAudio sound : further)
            audio->PlayAtMostEvery(SoundPause, sound, std::exchange(volume, 1.f));
    };
    switch (index) {
    case 0:
        return play(eAudio::Sensei_3, {eAudio::Sensei_3});
    case 1:
        return play(eAudio::UIGong, {eAudio::UIGong});
    case 2:
        return play(eAudio::UIGong, {eAudio::UIGong, eAudio::EnemyZombieIdle});
    case 3:
        return play(eAudio::EnemyZombieIdle, {eAudio::EnemyZombieIdle, eAudio::EnemyZombieAttack_1}, 0.25f);
    default:
        play(eAudio::PlayerVoiceAttack_4, {eAudio::PlayerVoiceYell});
        GameCode::RunDelayed(0.4f, [audio] {
            audio->PlayAtMostEvery(SoundPause, eAudio::EnemyZombieDeath_2);
            audio->PlayAtMostEvery(SoundPause, eAudio::PlayerKick_2);
        });
    }
}

void UIIntro::SlideOut(int index, float duration)
{
    const Ref<UIZintImage> panel = Refs()->PanelImages[size_t(index)];
    const Vec2 way = panel->transform().Size() * Exits[size_t(index)] * GameCode::UI->CanvasScale();
    GameCode::JuiceMoveItWorld(
        &panel->transform(), GameCode::ToOffset(way), duration, eTime::Real, GameCode::Game->Curves->transOut);
}

float UIIntro::BeginClose()
{
    if (!TellsStory())
        return UIElement::BeginClose();
    const float slide = DurationMul * SlideTime;
    const int count = std::min(Refs()->PanelImages.Count(), int(Exits.size()));
    // The captured Ref keeps the screen alive until the delayed call, but its views may be
    // unloaded by then, hence the test.
    for (int i = 0; i < count; ++i)
        GameCode::RunDelayed(float(i) * SlideInterval, [self = Ref<UIIntro>(this), i, slide] {
            if (self->IsLoaded())
                self->SlideOut(i, slide);
        });
    // With five panels and a factor of 1 the last one starts after 0.6 seconds and is gone after
    // 1.35. The background begins to fade at 0.675, and the returned time is 1.85.
    const float away = slide + float(count - 1) * SlideInterval;
    GameCode::RunDelayed(away / 2, [self = Ref<UIIntro>(this)] {
        if (const UIAction fading = self->Content()->OnFadingOut)
            fading();
        if (self->IsLoaded())
            GameCode::JuiceFadeItOut(self->Refs()->Background, FadeTime, eTime::Real);
    });
    return away + FadeTime;
}

// Regions to tap

int UIIntro::WantedRegion() const
{
    const Ref<UIIntroContent> content = Content();
    // -1 matches no button, so taps are ignored once the list is done.
    return content && IntroIndex < content->WantedTapRegions.Count() ? content->WantedTapRegions[size_t(IntroIndex)] : -1;
}

void UIIntro::MarkRegion()
{
    const Ref<UIZintImage> icon = Refs()->RegionIcons[size_t(WantedRegion())];
    icon->Owner().SetActive(true);
    RunLocal(GameCode::AlphaTweenItWhileActive(icon, 0.5f, 0.15f, 0.666f));
    // Wait keeps Tick from marking the region again until ClickedRegion asks for the next.
    IntroState = Step::Wait;
}

void UIIntro::ClickedRegion(int clickedRegionIndex)
{
    if (!IsOpened() || clickedRegionIndex != WantedRegion())
        return;
    Refs()->RegionIcons[size_t(clickedRegionIndex)]->Owner().SetActive(false);
    const List<UIAction>& actions = Content()->TapMetActions;
    // There may be fewer actions than regions, and an empty action is skipped. The index moves on
    // after the action has run.
    if (IntroIndex < actions.Count())
        if (const UIAction action = actions[size_t(IntroIndex)])
            action();
    ++IntroIndex;
    const bool isLast = IntroIndex >= Content()->WantedTapRegions.Count();
    IntroState = isLast ? Step::Finished : Step::ShowNext;
    if (isLast)
        Close();
}
