#pragma once
#include "UI/Parts/Screen.h"

class UIFakeAdRefs;

// A stand-in for an ad. While it is shown, the game behaves as if another program had the screen.
class UIFakeAd : public Screen<UIFakeAdRefs> {
public:
    void SetState(eUIElementState newState) override;
    void SetCallbacks() override;
};
