#pragma once
#include "Frame/ZintObject.h"
#include "Presentation/FloatingTexts/FadingText.h"

// The counter of the player's hits. When a long streak ends, the announcer praises it.
class HitStreakText : public ZintObject {
public:
    explicit HitStreakText(const Ref<UIZintText>& label);

    // The position is on the screen. With a font size of 0 the label keeps its own.
    void Begin(const std::string& text, Vec3 spawnPos, bool isStreak, Color c1, Color c2, int fontSize = 0);
    void Tick(float dt);
    void BreakOff(); // the fight is over: the streak is recorded, but not praised

    FadingText Text;
    bool IsStreakText = false; // true while the label shows the number of hits, and no other text

private:
    static void RecordStreak();
    void CallOut(int streak);
    void SpawnStreakText(const std::string& words, int streak);
};
