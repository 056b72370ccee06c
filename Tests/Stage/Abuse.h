#pragma once
#include "Core/Random.h"

#include <array>
#include <optional>

// Treats the game badly: taps anywhere and on real buttons, twice and thrice, drags, types, presses the back key, minimises the
// window, moves the clock both ways and changes the language. In between the bot has the pointer, so that the game gets on, and
// it keeps it until it has shown that it can play. If it can't, that is a fatal line.
class Abuse {
public:
    explicit Abuse(uint64_t seed);

    bool Tick(double now);            // before each frame; true: it is the bot's turn
    void Finish(double now);          // no more abuse: the bot has to bring a wave to its end
    bool IsInDoubt(double now) const; // the bot has tried for a while, and has yet to show it
    bool IsFinished() const { return isFinishing && !proof; }

private:
    // What the bot has to bring about.
    struct Proof {
        double Since = 0;
        std::optional<float> Count; // of kills, or of waves and deaths, when the street was his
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
    float Spread(Vec2 ends); // each order of magnitude as often as the next

    RandomSource dice;
    bool isBotsTurn = true;
    bool isFinishing = false;
    double turnEnds = 0;
    float pace = 0; // deeds a second, in this turn
    std::array<uint64_t, 4> purse{};
    std::optional<Proof> proof;
};
