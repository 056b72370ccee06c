#pragma once
#include "Presentation/UIElement.h"

// Offers a revive, or another try.
class UIGameOver : public UIElement {
public:
    bool HasClickedPlayAgain = false;
    bool HasClickedRevive = false; // and paid for it
    bool FailedFrenzyThreeTimes = false;
};
