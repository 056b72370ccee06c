#pragma once
#include "Core/Random.h"
#include "Core/Ref.h"

#include <unordered_set>

class Button;
class ScrollView;

// All that the bot can do to the game: the pointer, its wheel and the keys, at the pace of a person.
class Hand {
public:
    void Tick(double second);
    bool IsDown() const { return isDown; }
    bool IsFree() const { return !isDown && now >= restsUntil; }
    void Rest(Vec2 seconds) { restsUntil = now + Between(seconds); }

    // Each returns whether the hand has moved, so that a second choice can follow the first: Press(collect) || Press(close).
    bool Tap(Vec2 pixel);
    bool Press(const Ref<Button>& button);            // a button out of sight is only scrolled nearer
    bool PressOnce(const Ref<Button>& button);        // unless it has been pressed before
    bool Scroll(const ScrollView& view, float steps); // steps of the wheel; above 0 is towards the start
    bool PressBack();
    bool Type(std::string_view text);

    bool HasPressed(const Ref<Button>& button) const { return pressed.contains(button.Id()); }
    float Between(Vec2 ends) { return chance.Range(ends.x, ends.y); }
    bool Happens(float share) { return chance.Value() < share; }

private:
    RandomSource chance{7}; // the bot's own, so that it doesn't change the game's random numbers
    std::unordered_set<int> pressed;
    double now = 0;
    double restsUntil = 1;
    double releaseAt = 0;
    bool isDown = false;
};
