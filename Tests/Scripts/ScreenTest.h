#pragma once
#include "GameTest.h"
#include "Presentation/Screens/UIClickShield.h"

// A new player stands in the street of the tutorial, and no enemy disturbs him.
class ScreenTest : public GameTest {
protected:
    ScreenTest()
    {
        StartNewPlayer();
        SkipFirstScene();
        GameCode::Game->HoldBattle();
        Play(0.5f);
    }

    // Presses the back key until the story and the sensei's dialogs are over.
    static void SkipFirstScene()
    {
        constexpr int longest = 120 * 60, pause = 30;
        for (int frame = 0; frame < longest && !GameCode::UI->IsHudActive(); ++frame) {
            if (frame % pause == 0)
                Input::PressBack();
            Loop::Step();
        }
        ASSERT_TRUE(GameCode::UI->IsHudActive());
    }

    static int PlaceOf(const Ref<Transform>& part) { return part->SiblingIndex(); }
};
