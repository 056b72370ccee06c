#pragma once
#include "Core/Vec.h"

#include <deque>
#include <string>

class Button;
class Transform;

// Plays as a person would, with nothing but the pointer: sees things a moment late, taps where the nearest enemy was, now and
// then beside it, and presses the buttons of whatever screen opens.
class Bot {
public:
    void Tick(double now); // once a frame, before the game's own

private:
    // Where the nearest enemy stood, as a person keeps it in mind.
    struct Glimpse {
        double Second = 0;
        bool HasEnemy = false;
        Vec2 Place; // in shares of the picture
        float FighterX = 0;
    };

    void Look(double now);
    void Act(double now);
    bool UseHud(); // true: pressed something
    bool DaresBoss();
    void Fight();
    void UseScreen(const Transform& screen);
    Ref<Button> ChooseButton(const Transform& screen);
    void TapStreet(Vec2 place);
    void Press(Vec2 pixel);

    std::deque<Glimpse> seen; // oldest first
    double nextTap = 1;
    double releaseAt = 0;
    bool isPressed = false;
    int screenId = 0; // the one that was open at the last look
    int triesOnScreen = 0;
    int deathsSeen = 0;
    int upgradesWanted = 0; // before the next boss is called
};
