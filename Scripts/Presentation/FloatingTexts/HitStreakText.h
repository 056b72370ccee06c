#pragma once
#include "Frame/ZintObject.h"
#include "Presentation/FloatingTexts/FadingText.h"

// The counter of the player's hits. When a streak ends, the announcer calls it if it was a long one.
class HitStreakText : public ZintObject {
public:
    explicit HitStreakText(const Ref<UIZintText>& label);

    // The point is one of the screen. Without a size the label keeps its own.
    void Begin(const std::string& text, Vec3 spawnPos, bool isStreak, Color c1, Color c2, int fontSize = 0);
    void Tick(float dt);

    FadingText Text;
    bool IsStreakText = false; // it counts hits now, and says nothing else

private:
    void EndStreak();
    void CallOut(int streak);
    void SpawnStreakText(const std::string& words, int streak);
};
