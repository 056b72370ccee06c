#pragma once
#include "UI/Parts/Screen.h"

class UIMasteryScreenRefs;

// Lies over the fight of a mastery, and calls out the waves while the fighter races through them once more.
class UIMasteryScreen : public Screen<UIMasteryScreenRefs> {
public:
    float TotalTime = 0;
    float TickRate = 0; // seconds between two steps
    int TargetValue = 0;
    float Increment = 0; // waves in a step
    float TickTimer = 0;
    float CurrentValue = 0;
    std::optional<int> LastChange; // the wave that was just reached; it is called out with the next kill
    int PreviousKills = 0;
    Vec3 OriginalWaveTextPos;

    void SetContent(Ref<Object> rawContent) override;
    void SetState(eUIElementState newState) override;
    void OnEscape(eEscapeMethod) override { } // the scene closes it
    void Tick(float dt) override;
    void BeginWaveCounting(float totalTime, float tickRate, int targetValue);
    void SpawnWaveText(int value);
    void ResetText();

private:
    void Step();
};
