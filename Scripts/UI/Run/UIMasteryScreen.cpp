#include "UI/Run/UIMasteryScreen.h"
#include "Combat/Battle/GameBattle.h"
#include "Data/Colors.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIZintText.h"
#include "Presentation/FloatingTexts/HitStreakText.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIMasteryScreenRefs.h"
#include "UI/Parts/Shown.h"
#include "UI/Run/UIHud.h"

void UIMasteryScreen::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    SetShown(Refs()->WaveText, false);
    Refs()->WaveText->SetText(GameCode::TOKEN("g_wave"));
}

void UIMasteryScreen::SetState(eUIElementState newState)
{
    if (newState == eUIElementState::Closed) { // before UIElement::SetState, while the label still exists
        ResetText();
        GameCode::UI->HitText->Text.TextLabel = Hud()->Refs->TextHits;
    }
    UIElement::SetState(newState);
}

void UIMasteryScreen::BeginWaveCounting(float totalTime, float tickRate, int targetValue)
{
    StateTimer = TotalTime = totalTime;
    TickTimer = TickRate = tickRate;
    TargetValue = targetValue;
    Increment = float(targetValue) / (totalTime / tickRate);
    CurrentValue = 0;
    LastChange.reset();
    PreviousKills = 0;
    SetShown(Refs()->WaveText, false);
    OriginalWaveTextPos = Refs()->WaveText->position();
}

void UIMasteryScreen::Tick(float dt)
{
    UIElement::Tick(dt);
    if (!IsOpened() || StateTimer <= 0)
        return;
    StateTimer -= dt;
    TickTimer -= dt;
    if (StateTimer <= 0)
        SpawnWaveText(TargetValue);
    else if (TickTimer <= 0)
        Step();
}

void UIMasteryScreen::Step()
{
    TickTimer += TickRate; // a step that comes a frame late must not delay the next, or the count falls short of its end
    const int before = Truncate(CurrentValue);
    CurrentValue += Increment;
    if (Truncate(CurrentValue) != before)
        LastChange = Truncate(CurrentValue);
    const int kills = GameCode::Game->Battle->SpawnKills();
    if (LastChange && std::exchange(PreviousKills, kills) != kills)
        SpawnWaveText(*std::exchange(LastChange, {}));
}

void UIMasteryScreen::SpawnWaveText(int value)
{
    HitStreakText& callOut = *GameCode::UI->HitText;
    callOut.Text.TextLabel = Refs()->WaveText;
    callOut.Begin(fmt::format("{} {}", GameCode::TOKEN("g_wave"), value), OriginalWaveTextPos, false, Colors::Red, Colors::White);
}

void UIMasteryScreen::ResetText()
{
    Refs()->WaveText->SetPosition(OriginalWaveTextPos);
}
