#pragma once
#include "Frame/ZintScript.h"

// Starts the crash reports, a few frames after the game.
class CrashlyticsInitializer : public ZintScript {
public:
    inline static Ref<CrashlyticsInitializer> instance;

    bool isInitialized = false;
    int frameDelay = 5;

protected:
    void OnEnable() override;

private:
    Routine StartCR();
};
