#pragma once
#include "Core/Random.h"

#include <array>
#include <optional>

// Treats the game badly: taps anywhere and on real buttons, twice and thrice, drags, types, presses the back key, minimises the
// window, moves the clock both ways and changes the language. In between the bot plays, so that the game gets on. Its turn lasts
// until it has shown that the game can still be played; if it can't show that, a fatal line is logged.
class Abuse {
public:
    explicit Abuse(uint64_t seed);

    bool Tick(double now);            // call it before each frame; returns whether it is the bot's turn
    void Finish(double now);          // ends the abuse; the bot must still bring a wave to its end
    bool IsInDoubt(double now) const; // the bot has tried for a while, but not yet shown that it can play
    bool IsFinished() const { return isFinishing && !proof; }

private:
    // What the bot must show before its turn can end: that this count changes.
    struct Proof {
        double Since = 0;
        std::optional<float> Count; // deaths + kills when no screen was open any more; after Finish(), deaths + waves
    };

    void BeginAbuse(double now);
    void BeginBot(double now);
    void CheckProof(double now);
    void UseHand();
    void Disturb();
    void TapButton();
    void Tap(Vec2 pixel);
    void Drag();
    void Type();
    void MoveClock(bool mayGoBack);
    Vec2 Anywhere();
    bool Chance(float share) { return dice.Value() < share; }
    float Spread(Vec2 ends); // random; each order of magnitude is equally likely

    RandomSource dice;
    bool isBotsTurn = true;
    bool isFinishing = false;
    double turnEnds = 0;
    float pace = 0; // actions per second in this turn
    std::array<uint64_t, 4> purse{};
    std::optional<Proof> proof;
};
